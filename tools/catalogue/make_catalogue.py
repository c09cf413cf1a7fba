#!/usr/bin/env python3
"""Generates the databases and images of all teams: make_catalogue.py [CONTENT]

Generates teams, players, faces, kits, the groups of the cups, flags, crests and the items that a career club can buy
from the tables in this folder. The same tables always give the same files. Change the tables, not the databases in
CONTENT, which are overwritten. If a rule is broken (see rules.py), nothing is written."""

import json
import sys
from itertools import chain
from pathlib import Path

from bodies import element_id, faces, kit_elements
from charges import CHARGES
from clubs import CLUBS, SQUADS
from colors import COLORS
from cosmetics import badge_pictures, make_cosmetics
from crests import FIELDS, LETTERS, SHIELDS, crest
from flags import flag
from kits import AWAY, HOME, away_kit, jersey, keeper_choice, keeper_kits, make_kit, officials_kits
from nations import LANGUAGES, NATION_NAMES, NATIONS
from people import HAIR, HAIR_GROUPS, NAMES, SKIN
from plan import ASSOCIATIONS, LEAGUES, REGIONS, SQUAD, all_groups
from rules import check, read
from squads import Dice, People, names_of, usual_faces

WIDTH = 120
NOTE = "// tools/catalogue/make_catalogue.py writes this file anew: correct its tables instead.\n"


def stop_for(problems):
    if problems:
        sys.exit("Nothing was written:\n" + "\n".join(problems))


def read_table(table, *columns):
    rows = [[cell.strip() for cell in row.split("|")] for row in table.strip().splitlines()]
    stop_for([f'"{" | ".join(row)}" should have {len(columns)} columns' for row in rows if len(row) != len(columns)])
    return [dict(zip(columns, row, strict=True)) | {"id": int(row[0])} for row in rows]


def check_clubs(clubs, nations):
    """Exits if the club tables contain invalid values."""
    problems = []
    if sorted(club["id"] for club in clubs) != sorted(chain(*LEAGUES)):
        problems.append("The clubs' ids differ from LEAGUES in plan.py")
    for club in clubs:
        cells = [
            (" ".join(club["code"]), LETTERS, LETTERS, LETTERS),
            (club["country"], [nation["code"] for nation in nations]),
            (club["colors"], COLORS, COLORS, COLORS),
        ]
        if club["crest"]:
            cells.append((club["crest"], FIELDS, CHARGES))
        for cell, *known in cells:
            words = cell.split()
            if len(words) != len(known):
                problems.append(f'{club["name"]}: "{cell}" should have {len(known)} words')
            problems += [
                f'{club["name"]}: no "{word}" among {", ".join(choice)}'
                for word, choice in zip(words, known)
                if word not in choice
            ]
    for club, names in SQUADS.items():
        if [len(name.split(" ", 1)) for name in names.split(", ")] != [2] * len(SQUAD):
            problems.append(f"club {club}: not {len(SQUAD)} first and last names")
    stop_for(problems)


def read_nations():
    names = dict(row.split(" | ") for row in NATION_NAMES.strip().splitlines())
    nations = read_table(NATIONS, "id", "code", "language", "complexion", "strength", "home", "away")
    for nation in nations:
        nation["strength"] = int(nation["strength"])
        nation["names"] = dict(zip(LANGUAGES, names[nation["code"]].split(", "), strict=True))
    return nations


def ratings(team, overall):
    """Attack, midfield and defence, whose mean is `overall`. All teams defend better than they attack. Otherwise,
    simulated matches would have 4 goals on average instead of 2.7."""
    dice = Dice(f"ratings {team}")
    attack, midfield = dice.below(3) - 4, dice.below(3) - 3
    return {"attack": overall + attack, "midfield": overall + midfield, "defense": overall - attack - midfield}


def faint(color):
    return COLORS[color] + "50"


def make_team(row, beginning, strength, nation, kits, keepers, colors):
    """The record of a team. `beginning` holds its first fields: kind, names and flag."""
    keeper, alternate = keeper_choice(row["id"], kits, keepers)
    face, selection_face = usual_faces(nation)
    return beginning | {
        "shortestName": row["code"],
        "id": row["id"],
        "typeFlag": REGIONS[row["id"]],
        "nationality": nation["id"],
        "faceId": face,
        "selectionFaceId": selection_face,
        "color": faint(colors[0]),
        "alternateColor": faint(colors[1]),
        "gkJerseyId": keeper,
        "gkAlternateJerseyId": alternate,
        "homeJersey": jersey(kits[0]),
        "awayJersey": jersey(kits[1]),
        "stats": ratings(row["id"], strength),
    }


def make_nation(nation, keepers):
    kits = []
    for base, look in ((HOME, nation["home"]), (AWAY, nation["away"])):
        *colors, pattern = look.split()
        kits.append(make_kit(base + nation["id"], pattern, *colors))
    address = f"flags/{nation['code'].lower()}"
    beginning = {"type": "Nation", "name": nation["names"]["en"], "shortName": "", "refFlag": address}
    team = make_team(nation, beginning, nation["strength"], nation, kits, keepers, nation["home"].split())
    return team | {"refAlternateFlag": address}, kits


def make_club(club, strength, nation, keepers):
    """`strength` is from 49 to 88. The ratings only differ by half as much, because a season has clubs from all
    leagues."""
    colors = club["colors"].split()
    shorts = colors[1] if club["pattern"] == "Plain" else colors[2]
    home = make_kit(HOME + club["id"], club["pattern"], colors[0], colors[1], shorts)
    kits = [home, away_kit(AWAY + club["id"], home, colors)]
    crest_address = f"crests/{club['id']}"
    beginning = {"type": "Club", "name": club["name"], "shortName": club["short"], "refFlag": crest_address}
    team = make_team(club, beginning, 66 + (strength - 49) // 2, nation, kits, keepers, colors)
    return team | {"association": ASSOCIATIONS.get(nation["code"], "Unknown")}, kits


def make_faces():
    def colored(colors):
        return [{"color": color, "texture": HAIR[color]} for color in colors]

    groups = [
        {"name": name, "id": number, "hairGroup": name, "hair": colored(colors)}
        for number, (name, colors) in enumerate(HAIR_GROUPS.items(), 1)
    ]
    beards = [{"name": beard["color"], "id": number} | beard for number, beard in enumerate(colored(HAIR), 1)]
    home, away = SKIN["medium"], SKIN["light"]
    return {
        "levels": faces(),
        "hairGroups": groups,
        "beard": beards,
        "defaultHomeFace": home,
        "defaultHomeSkin": home,
        "defaultHomeHeadElementId": element_id("Head", "Plain"),
        "defaultAwayFace": away,
        "defaultAwaySkin": away,
        "defaultAwayHeadElementId": element_id("Head", "Friendly"),
        "defaultFallbackFace": home,
    }


def make_world(nations, clubs):
    """All databases by name."""
    cosmetics, career_kits = make_cosmetics()
    keepers = keeper_kits()
    nation_of = {nation["code"]: nation for nation in nations}
    strengths = {
        club: 49 + 4 * step + Dice(f"strength {club}").below(4)
        for step, league in enumerate(LEAGUES)
        for club in league
    }
    made = [make_club(club, strengths[club["id"]], nation_of[club["country"]], keepers) for club in clubs]
    made += [make_nation(nation, keepers) for nation in nations]
    teams = [team for team, _ in made]

    people = People(nations)
    for club in clubs:
        people.fill_club(club["id"], nation_of[club["country"]]["id"], strengths[club["id"]])
    for club, names in SQUADS.items():
        people.rename(club, names)
    for nation in nations:
        people.fill_nation(nation["id"])
    people.vary_first_names()
    people.give_faces()

    shirts = [f"kits/{kit['id']}/shirt" for kit in keepers]
    languages = {name: number for number, name in enumerate(NAMES, 1)}
    return all_groups() | cosmetics | {
        "teams_cartoon": {
            "goalieJerseys": shirts[:4],
            "goalieJerseys2ndGen": shirts[4:],
            "goalieJerseys3rdGen": [jersey(kit) for kit in keepers],
            "goalieGloves": [COLORS[color] for color in ("white", "yellow", "sky", "orange")],
            "teams": teams,
        },
        "kits": {"kits": [*keepers, *officials_kits()] + [kit for _, kits in made for kit in kits] + career_kits},
        "players_v2": {"players": people.players, "playersToTeams": people.links},
        "nationalities": {
            "nationalities": [
                {
                    "name": nation["names"]["en"],
                    "id": nation["id"],
                    "flag": f"flags/{nation['code'].lower()}",
                    "nameDictionaryId": languages[nation["language"]],
                }
                for nation in nations
            ]
        },
        "name_dictionary": {
            "languages": [
                dict(zip(("name", "id", "firstNames", "lastNames"), (name, number, *names_of(name))))
                for name, number in languages.items()
            ]
        },
        "faces": make_faces(),
        "kit_elements": {
            "hairMaterial": {"color": HAIR["DarkBrown"]},
            "skinMaterial": {"color": SKIN["medium"]},
            "beardMaterial": {"color": HAIR["DarkBrown"]},
            "elements": kit_elements(),
        },
        "team_logos": {"items": [{"teamId": team["id"], "smallLogo": team["refFlag"]} for team in teams]},
    }


def make_pictures(nations, clubs):
    """All flags, crests and badges by address."""
    pictures = {f"flags/{nation['code'].lower()}": flag(nation["code"]) for nation in nations}
    for place, club in enumerate(clubs):
        if not club["crest"]:
            continue
        field, charge = club["crest"].split()
        shield = SHIELDS[(place * 3 + place // 10) % len(SHIELDS)]
        pictures[f"crests/{club['id']}"] = crest(shield, field, charge, club["code"], *club["colors"].split())
    return pictures | badge_pictures()


def make_texts(nations, content):
    """All texts by language, including the names of the nations, sorted by key."""
    result = {}
    for language in LANGUAGES:
        texts = json.loads((content / f"localization/{language}.json").read_text(encoding="utf-8"))
        texts |= {f"nation_{nation['id']}": nation["names"][language] for nation in nations}
        result[language] = dict(sorted(texts.items()))
    return result


def keep_shop(world, content):
    """Keeps the shop's kits, and the same kits in the career, from the existing databases, because they are made by
    hand."""
    first_of_shop = 4000
    for name, key, is_shops in (
        ("kits", "kits", lambda kit: kit["id"] > first_of_shop),
        ("realCareerCosmetics", "playerKits", lambda item: item.get("fromShop", False)),
    ):
        known = read(content / f"databases/{name}.json")
        world[name][key] += filter(is_shops, known[key])


def in_one_line(value):
    if isinstance(value, dict):
        return "{ " + ", ".join(f"{json.dumps(key)}: {in_one_line(part)}" for key, part in value.items()) + " }"
    if isinstance(value, list):
        return "[" + ", ".join(map(in_one_line, value)) + "]"
    return json.dumps(value, ensure_ascii=False)


def laid_out(value, indent="", key=""):
    """Formats JSON with one record per line. Short values share a line."""
    line = indent + key + in_one_line(value)
    if len(line) < WIDTH or not isinstance(value, (dict, list)):
        return line
    inner, lines = indent + "    ", []
    parts = (
        [(json.dumps(name) + ": ", part) for name, part in value.items()]
        if isinstance(value, dict)
        else [("", part) for part in value]
    )
    shares = False
    for name, part in parts:
        text = laid_out(part, inner, name)
        is_short = not isinstance(part, (dict, list))
        if shares and is_short and len(lines[-1]) + len(text) - len(inner) + 3 < WIDTH:
            lines[-1] += ", " + text.lstrip()
        else:
            lines.append(text)
        shares = is_short
    opening, closing = "{}" if isinstance(value, dict) else "[]"
    return f"{indent}{key}{opening}\n" + ",\n".join(lines) + f"\n{indent}{closing}"


def write(files):
    for path, text in files.items():
        path.parent.mkdir(parents=True, exist_ok=True)
        if not path.exists() or path.read_text(encoding="utf-8") != text:
            path.write_text(text, encoding="utf-8")


def main():
    content = Path(sys.argv[1]) if len(sys.argv) > 1 else Path(__file__).parents[2] / "content"
    nations = read_nations()
    clubs = read_table(CLUBS, "id", "name", "short", "code", "country", "colors", "pattern", "crest")
    check_clubs(clubs, nations)
    world, pictures, texts = make_world(nations, clubs), make_pictures(nations, clubs), make_texts(nations, content)
    keep_shop(world, content)
    own_crests = {f"crests/{club['id']}" for club in clubs if not club["crest"]}
    stop_for(check(world, texts, pictures.keys() | own_crests))
    write({content / f"databases/{name}.json": NOTE + laid_out(database) + "\n" for name, database in world.items()})
    write({content / f"pictures/{address}.svg": picture for address, picture in pictures.items()})
    write(
        {
            content / f"localization/{language}.json": json.dumps(vocabulary, indent=4, ensure_ascii=False) + "\n"
            for language, vocabulary in texts.items()
        }
    )


if __name__ == "__main__":
    main()
