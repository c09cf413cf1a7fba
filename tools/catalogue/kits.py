"""The kits of teams, goalkeepers and officials."""

from colors import COLORS, contrast, distance, least_distance, luminance

# Patterns in which each colour covers about half of the shirt.
MIXED = ("Stripes", "Hoops", "Halves", "Chevrons", "Diamonds", "Dots", "Rays")
KEEPERS = ("lime", "violet", "black", "orange", "pink", "teal", "silver", "yellow")  # kits 1 to 8
OFFICIALS = ("#7a3fd0", "#17191f", "#fbe34a", "#ff5fa2", "#f4f4ee", "#2fd6e8")  # kits 9 to 14
HOME, AWAY = 1000, 2000  # added to a team's id


def blend(kit):
    """The colour of a shirt when seen from far away."""
    if kit["pattern"] not in MIXED:
        return kit["shirt"]
    pairs = [(int(kit["shirt"][i : i + 2], 16), int(kit["secondaryColor"][i : i + 2], 16)) for i in (1, 3, 5)]
    return "#" + "".join(f"{(a + b) // 2:02x}" for a, b in pairs)


def is_light(kit):
    return luminance(blend(kit)) > 0.35


def make_kit(number, pattern, shirt, second, shorts):
    """The record of a kit, from colour names. The shirt number gets the colour with the highest contrast."""
    a, b = COLORS[shirt], COLORS[second]
    figures = max(("#f4f4ee", "#17191f", b), key=lambda color: contrast(color, a))
    return {
        "id": number,
        "pattern": pattern,
        "shirt": a,
        "secondaryColor": b,
        "numberColor": figures,
        "shorts": COLORS[shorts],
        "socks": a,
    }


def away_kit(number, home, colors):
    """A kit that can't be confused with the home kit: in one of the club's colours if it differs enough, otherwise in
    another."""
    wanted = (
        ("navy", "black", "forest", "wine", "blue") if is_light(home) else ("white", "yellow", "cream", "mint", "white")
    )
    turn = number % len(wanted)
    for shirt in (*colors, *wanted[turn:], *wanted):
        second = next(color for color in (*colors, "white", "navy") if contrast(COLORS[color], COLORS[shirt]) > 2.5)
        kit = make_kit(number, ("Plain", "Sleeves", "Sash")[number % 3], shirt, second, (shirt, second)[number % 2])
        differs = kit["shirt"] != home["shirt"] and least_distance(blend(kit), blend(home)) > 260
        if differs and is_light(kit) != is_light(home):
            return kit
    raise ValueError(f"no away kit for {home}")


def jersey(kit):
    address = f"kits/{kit['id']}"
    return {
        "id": kit["id"],
        "type": "Light" if is_light(kit) else "Dark",
        "nameColor": kit["numberColor"],
        "refTexture": f"{address}/shirt",
        "refRenderSprite": f"{address}/dress",
    }


def keeper_kits():
    return [
        make_kit(number, "Plain", color, "white" if luminance(COLORS[color]) < 0.3 else "black", color)
        for number, color in enumerate(KEEPERS, 1)
    ]


def officials_kits():
    black, white = COLORS["black"], COLORS["white"]
    kits = []
    for number, shirt in enumerate(OFFICIALS, len(KEEPERS) + 1):
        trim = white if shirt == black else black
        colors = {"shirt": shirt, "secondaryColor": trim, "numberColor": trim, "shorts": black, "socks": black}
        kits.append({"id": number, "pattern": "Plain"} | colors)
    return kits


def keeper_choice(team, kits, keepers):
    """The ids of two goalkeeper kits that look very different from all kits of the team."""
    far = sorted(keepers, key=lambda keeper: -min(distance(keeper["shirt"], blend(kit)) for kit in kits))
    return far[team % 3]["id"], far[(team + 1) % 3]["id"]
