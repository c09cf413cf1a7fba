"""Badges, balls and kits that the career club can buy. More expensive ones look more elaborate. The first of each kind
is the club's own and is free."""

from badges import badge
from colors import COLORS
from kits import jersey, make_kit

# price | league in which it is for sale, 0 for any | name | shield (see crests.py) | field | charge | three colours |
# honour (see badges.py)
BADGES = """
  300 | 0 | Green Leaf     | 0 | plain    | leaf    | forest white lime     | none
  400 | 0 | Harbour        | 1 | halves   | anchor  | sky navy white        | none
  500 | 0 | Thunder        | 2 | sash     | bolt    | black yellow white    | none
  600 | 0 | Kick-off       | 5 | rays     | ball    | orange cream black    | none
  800 | 0 | Red Rose       | 3 | quarters | rose    | white crimson forest  | star
 1000 | 0 | Lone Wolf      | 6 | chevron  | wolf    | navy silver white     | stars
 1200 | 9 | White Horse    | 1 | plain    | horse   | teal white amber      | laurel
 1500 | 8 | Tall Ship      | 4 | stripes  | ship    | blue white red        | ribbon
 1800 | 6 | High Eagle     | 0 | slant    | eagle   | wine crimson amber    | starred laurel
 2200 | 5 | Night Comet    | 9 | plain    | comet   | violet pink yellow    | wings
 2800 | 3 | Royal Bull     | 7 | halves   | bull    | crimson black white   | crown
 4000 | 1 | Golden Lion    | 8 | plain    | lion    | black amber yellow    | glory
"""

# price | league | name | pattern | colour of the leather, two of the pattern
BALLS = """
    0 | 0 | Classic    | Patches   | #fafcff #1c2440 #fafcff
  300 | 0 | Triangles  | Triangles | #fafcff #1f5fd3 #fafcff
  700 | 0 | Winter     | Stars     | #ffd130 #17191f #ffd130
 1100 | 8 | Network    | Web       | #fafcff #f0327d #6a37b5
 1700 | 6 | Propeller  | Blades    | #fafcff #0c9c9c #f7761c
 2500 | 3 | Ribbons    | Ribbons   | #fafcff #d81e30 #ffd130
 4500 | 1 | Champion   | Crowns    | #14161d #f5b400 #fafcff
"""

# price | league | name | pattern | colours of shirt, pattern, shorts, socks, sleeves, and of collar and cuffs
KITS = """
  500 | 0 | Meadow     | Plain      | green white white green green white
  700 | 0 | Ember      | Sleeves    | orange black black orange black orange
 1000 | 0 | Lagoon     | Chevrons   | white teal teal white white teal
 1400 | 9 | Pinstripe  | Pinstripes | navy sky navy navy navy amber
 1800 | 7 | Harlequin  | Diamonds   | pink wine wine pink wine white
 2400 | 5 | Sunrise    | Rays       | crimson amber crimson amber crimson white
 3200 | 2 | Aurora     | Dots       | mint violet violet violet mint violet
 5000 | 1 | Champion   | Scales     | black amber black amber black amber
"""
KEEPERS_KITS = """
    0 | 0 | Lime       | Plain      | lime black black lime lime black
  400 | 0 | Sky        | Sleeves    | sky navy navy sky navy white
  900 | 0 | Flamingo   | Chevrons   | pink white pink pink pink white
 1600 | 7 | Tiger      | Dots       | yellow black black yellow yellow black
 2600 | 4 | Panther    | Diamonds   | black violet black black violet lime
"""
FIRST_KIT, FIRST_KEEPERS_KIT = 3000, 3100  # added to the ids of the items


def rows(table, first=1):
    for number, row in enumerate(table.strip().splitlines(), first):
        price, league, *rest = [cell.strip() for cell in row.split("|")]
        yield number, int(price), int(league), *rest


def item(kind, number, price, league, name, **looks):
    beginning = {"name": name, "id": number, "type": kind}
    conditions = {"price": price} if price else {"useDefault": True}
    if league:
        conditions["leagueUnlock"] = league
    return beginning | conditions | looks


def career_kit(number, pattern, colors):
    shirt, second, shorts, socks, sleeves, trim = colors.split()
    extra = {"socks": socks, "sleeves": sleeves, "trimColor": trim}
    return make_kit(number, pattern, shirt, second, shorts) | {part: COLORS[color] for part, color in extra.items()}


def kits_for_sale(kind, table, first, base):
    items, kits = [], []
    for number, price, league, name, pattern, colors in rows(table, first):
        kit = career_kit(base + number, pattern, colors)
        kits.append(kit)
        worn = jersey(kit)
        items.append(item(kind, number, price, league, name, cosmeticRefTexture=worn["refRenderSprite"], kit=worn))
    return items, kits


def badge_pictures():
    """The pictures of all badges by address."""
    return {
        f"badges/{number}": badge(int(shield), field, charge, colors.split(), honour)
        for number, _, _, _, shield, field, charge, colors, honour in rows(BADGES, 2)
    }


def make_badges():
    items = [item("Logos", 1, 0, 0, "Own badge")]
    for number, price, league, name, *_ in rows(BADGES, 2):
        address = f"badges/{number}"
        looks = {"cosmeticRefTexture": address, "spriteRefTexture": address}
        items.append(item("Logos", number, price, league, name, **looks))
    return items


def make_balls():
    items, balls = [], []
    for number, price, league, name, pattern, colors in rows(BALLS):
        balls.append({"id": number, "pattern": pattern} | dict(zip(("leather", "secondaryColor", "accentColor"), colors.split())))
        looks = {"cosmeticRefTexture": f"balls/{number}"}
        if number > 1:
            looks["text2DRefTexture"] = f"balls/{number}/cover"
        items.append(item("Balls", number, price, league, name, **looks))
    return items, balls


def make_cosmetics():
    """The databases of all items for sale by name, and the records of the kits among them."""
    balls, looks = make_balls()
    own = [item("PlayerKits", number, 0, 0, name) for number, name in enumerate(("Home kit", "Away kit"), 1)]
    kits, worn = kits_for_sale("PlayerKits", KITS, len(own) + 1, FIRST_KIT)
    keepers, worn_by_keepers = kits_for_sale("GoalieKits", KEEPERS_KITS, 1, FIRST_KEEPERS_KIT)
    databases = {
        "realCareerCosmetics": {
            "logos": make_badges(),
            "balls": balls,
            "playerKits": own + kits,
            "goalieKits": keepers,
            "gloves": [item("Gloves", 1, 0, 0, "Gloves", text2DRefTexture=COLORS["white"])],
            "boots": [item("Boots", 1, 0, 0, "Boots", text2DRefTexture=COLORS["black"])],
        },
        "balls": {"balls": looks},
    }
    return databases, worn + worn_by_keepers
