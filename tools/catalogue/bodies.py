"""The body parts of footballers, and the faces, which are combinations of them."""

from itertools import product
from random import Random

from people import BLACK_HAIR, FACES, HAIR, SKIN

# Width of the jaw, length of the nose, fierceness of the brows (-1 to 1), size of the head.
HEADS = {
    "Plain": (1.0, 1.0, 0.0, 1.0),
    "Friendly": (0.96, 0.9, -0.7, 1.02),
    "Strong jaw": (1.12, 1.05, 0.5, 1.0),
    "Fierce": (1.04, 1.1, 1.0, 0.99),
    "Narrow": (0.88, 1.15, 0.1, 0.97),
    "Big nose": (1.0, 1.4, -0.3, 1.0),
    "Boyish": (0.9, 0.75, -0.5, 1.04),
    "Square": (1.16, 0.9, 0.2, 1.02),
    "Calm": (1.0, 0.85, -1.0, 0.98),
    "Hawk": (0.94, 1.3, 0.8, 0.98),
}

# Haircuts with their KitElementHairGroup, and beards, in the order of the shapes in the game.
CUTS = {
    "Bald": "Bald",
    "Short": "Basic",
    "Cropped": "Short",
    "Curls": "Cop",
    "Long": "Long",
    "Crest": "Mohawk",
    "Tied up": "Varlo",
    "Swept aside": "Default",
    "Flat top": "Square",
    "Big and round": "Afro",
    "Tail": "Dravik",
}
BEARDS = ("Shaved", "Full", "On the chin", "Moustache", "Long", "A few days")

# The first id of each type of part. The low-detail version of a part has the same id plus LOW_DETAIL.
FIRST_ID = {"Head": 1, "Eyes": 30, "Hair": 40, "Beard": 60, "Body": 70, "CaptainArmband": 80, "Gloves": 90}
LOW_DETAIL = 100

# Hair colours and haircuts by skin colour, for random_faces. Common ones are listed more than once.
BLACK = ("Black",)
USUAL = {
    "fair": (("LightBlonde", "DarkBlonde", "LightBrown"), "Short/Swept aside/Cropped/Long/Short/Tied up/Bald"),
    "light": (("DarkBlonde", "LightBrown", "DarkBrown"), "Short/Swept aside/Cropped/Long/Flat top/Tied up/Curls"),
    "medium": (("LightBrown", "DarkBrown", "DarkBrown"), "Short/Swept aside/Cropped/Long/Curls/Crest/Tail"),
    "warm": (BLACK, "Short/Swept aside/Cropped/Swept aside/Crest/Tied up/Tail"),
    "tan": (("DarkBrown",), "Short/Swept aside/Cropped/Curls/Crest/Flat top/Bald"),
    "brown": (("DarkBrown",), "Curls/Short/Cropped/Big and round/Flat top/Bald/Crest"),
    "dark": (BLACK, "Curls/Cropped/Flat top/Big and round/Bald/Tail/Cropped"),
}
ATTACKERS, OTHERS = 6, 18  # faces per skin colour, enough for different faces in each team


def element_id(kind, name):
    names = {"Head": list(HEADS), "Hair": list(CUTS), "Beard": list(BEARDS)}[kind]
    return FIRST_ID[kind] + names.index(name)


def kit_elements():
    """The records of all parts, each followed by its low-detail version. Every part fits every head."""

    def part(kind, group, name, index=0, **more):
        return {"name": name, "type": kind, "group": group, "typeIndex": index, "headGroup": 1} | more

    parts = [
        part("Head", "Skin", name, index, head={"jaw": jaw, "nose": nose, "brow": brow, "head": size})
        for index, (name, (jaw, nose, brow, size)) in enumerate(HEADS.items())
    ]
    parts.append(part("Eyes", "Skin", "Closed eyes"))
    parts += [part("Hair", "Hair", name, index, hairGroup=group) for index, (name, group) in enumerate(CUTS.items())]
    parts += [part("Beard", "Beard", name, index) for index, name in enumerate(BEARDS)]
    for index, (keeper, captain) in enumerate(product(("No", "Yes"), repeat=2)):
        name = ("Goalkeeper" if keeper == "Yes" else "Field player") + (" and captain" if captain == "Yes" else "")
        parts.append(part("Body", "Body", name, index, gkReq=keeper, cptReq=captain))
    parts.append(part("CaptainArmband", "Kit", "Armband", cptReq="Yes"))
    parts.append(part("Gloves", "Gloves", "Gloves", gkReq="Yes"))

    result = []
    for each in parts:
        number = FIRST_ID[each["type"]] + each["typeIndex"]
        result.append({"id": number, "lowPolyChildId": number + LOW_DETAIL} | each)
        each.pop("head", None)
        result.append({"id": number + LOW_DETAIL, "isLowPoly": True} | each)
    return result


def random_faces():
    """Random faces in the format of FACES, which are added until there are enough for each skin colour."""

    def one_of(items):
        return items[int(random() * len(items))]

    for skin, (colors, cuts) in USUAL.items():
        random = Random(f"faces {skin}").random
        looks = []
        count = ATTACKERS + OTHERS - sum(face[3] == skin for face in FACES)
        attackers = ATTACKERS - sum(face[3] == skin and face[1] == "Attacker" for face in FACES)
        while len(looks) < count:
            cut = one_of(cuts.split("/"))
            beard = one_of(BEARDS) if random() < 0.45 else "Shaved"
            if (cut, beard) in looks[-8:]:
                continue
            looks.append((cut, beard))
            position = "Attacker" if len(looks) <= attackers else "None"
            side = "None" if position == "Attacker" else "Center"
            yield f"{skin.title()} {len(looks)}", position, side, skin, one_of(colors), cut, beard


ALL_FACES = [*FACES, *random_faces()]


def faces():
    """The records of all faces. The heads are chosen so that no two faces look the same."""
    heads, taken, result = list(HEADS), set(), []
    for number, (name, position, side, skin, hair, cut, beard) in enumerate(ALL_FACES, 1):
        color = BLACK_HAIR if skin in ("dark", "warm") else HAIR[hair]
        head = number * 7 % len(heads)
        while (skin, cut, color, beard, head) in taken:
            head = (head + 1) % len(heads)
        taken.add((skin, cut, color, beard, head))
        result.append(
            {
                "name": name,
                "id": number,
                "position": position,
                "side": side,
                "headElementId": element_id("Head", heads[head]),
                "skinTexture": SKIN[skin],
                "hairElementId": element_id("Hair", cut),
                "hairTexture": color,
                "beardElementId": element_id("Beard", beard),
                "beardTexture": color,
            }
        )
    return result


def faces_with(skin, attackers=None):
    """The ids of the faces with a skin colour. `attackers`: True for only attackers' faces, False for only the
    others."""
    return [
        number
        for number, face in enumerate(ALL_FACES, 1)
        if face[3] == skin and attackers in (None, face[1] == "Attacker")
    ]
