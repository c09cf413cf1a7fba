"""Rules for the databases. `python3 tools/catalogue/rules.py` checks those in content/."""

import json
import re
import sys
from collections import Counter, defaultdict
from pathlib import Path

from nations import LANGUAGES
from people import HAIR, HAIR_GROUPS
from plan import CUPS, LEAGUES, REGIONS, SQUAD

DATABASES = (
    "teams_cartoon",
    "players_v2",
    "nationalities",
    "faces",
    "kit_elements",
    "name_dictionary",
    "team_logos",
    "kits",
    "realCareerTeams",
    "realCareerCosmetics",
    "balls",
    *CUPS,
)


class Checker:
    def __init__(self, world, texts, pictures):
        self.world, self.texts, self.pictures, self.problems = world, texts, pictures, []
        self.teams = {team["id"]: team for team in world["teams_cartoon"]["teams"]}

    def expect(self, holds, problem):
        if not holds:
            self.problems.append(problem)

    def unique(self, values, what):
        duplicates = [value for value, count in Counter(values).items() if count > 1]
        self.expect(not duplicates, f"{what} not unique: {duplicates}")

    def is_picture(self, address):
        for drawn in ("kits", "balls"):
            if address.startswith(drawn + "/"):
                return int(address.split("/")[1]) in {look["id"] for look in self.world[drawn][drawn]}
        return address.startswith("#") or address in self.pictures

    def check_teams(self):
        database = self.world["teams_cartoon"]
        self.unique([team["id"] for team in database["teams"]], "team ids")
        self.unique([team["shortestName"] for team in database["teams"]], "names on the score display")
        self.unique([team["name"] for team in database["teams"]], "team names")
        self.unique([kit["id"] for kit in self.world["kits"]["kits"]], "kits")
        self.expect(
            {number: team["typeFlag"] for number, team in self.teams.items()} == REGIONS,
            "teams or their regions differ from the plan",
        )
        self.expect(
            Counter(team["type"] for team in database["teams"]) == {"Club": 100, "Nation": 52},
            "not 100 clubs and 52 nations",
        )
        keepers = {jersey["id"] for jersey in database["goalieJerseys3rdGen"]}
        nationalities = {entry["id"] for entry in self.world["nationalities"]["nationalities"]}
        for name in ("goalieJerseys", "goalieJerseys2ndGen", "goalieGloves"):
            self.expect(len(database[name]) > 1, f"{name} has fewer than two entries")
        for number, team in self.teams.items():
            who = f"team {number} {team['name']}"
            self.expect(
                team["homeJersey"]["type"] != team["awayJersey"]["type"],
                f"{who}: both kits are {team['homeJersey']['type']}",
            )
            self.expect(
                team["gkJerseyId"] != team["gkAlternateJerseyId"]
                and {team["gkJerseyId"], team["gkAlternateJerseyId"]} <= keepers,
                f"{who}: keeper's kits",
            )
            self.expect(all(45 <= rating <= 99 for rating in team["stats"].values()), f"{who}: ratings {team['stats']}")
            self.expect(team["nationality"] in nationalities, f"{who}: nationality {team['nationality']}")
            for address in (team["refFlag"], team["homeJersey"]["refTexture"], team["awayJersey"]["refTexture"]):
                self.expect(self.is_picture(address), f"{who}: no picture {address}")
            if team["type"] == "Nation":
                self.expect(team["nationality"] == number, f"{who}: its id differs from its nationality")
                for language, texts in self.texts.items():
                    self.expect(texts.get(f"nation_{number}"), f"{who}: no name in {language}")
                    self.expect(
                        not team["shortName"] or texts.get(team["shortName"]), f"{who}: no short name in {language}"
                    )

    def check_leagues(self):
        def overall(club):
            return sum(self.teams[club]["stats"].values()) // 3

        groups = [group["teamIds"] for group in self.world["realCareerTeams"]["groups"]]
        self.expect(groups == LEAGUES, "leagues differ from the plan")
        for lower, higher in zip(groups, groups[1:]):
            self.expect(
                max(map(overall, lower)) < min(map(overall, higher)),
                f"a club of {lower} is as strong as one of {higher}",
            )

    def check_cups(self):
        for name, (teams, count) in CUPS.items():
            groups = [group["teamIds"] for group in self.world[name]["groups"]]
            members = [team for group in groups for team in group]
            self.expect([len(group) for group in groups] == [4] * count, f"{name}: not {count} groups of four")
            self.expect(sorted(members) == sorted(teams), f"{name}: not the teams of the plan")
            if name == "locTeams2023":
                for group in groups:
                    self.unique(
                        [self.teams[team].get("association", "Unknown") for team in group],
                        f"{name}: associations of {group}",
                    )

    def check_players(self):
        database = self.world["players_v2"]
        players = {player["id"]: player for player in database["players"]}
        faces = {face["id"]: face for face in self.world["faces"]["levels"]}
        nationalities = {entry["id"] for entry in self.world["nationalities"]["nationalities"]}
        self.unique([player["id"] for player in database["players"]], "player ids")
        self.unique(
            [(player["defName"]["firstName"], player["defName"]["lastName"]) for player in players.values()],
            "names of players",
        )
        for number, player in players.items():
            self.expect(
                number > 0 and player["faceId"] in faces and player["defName"]["nationality"] in nationalities,
                f"player {number}: face or nationality",
            )
        squads, teams_of = defaultdict(list), defaultdict(list)
        for link in database["playersToTeams"]:
            squads[link["teamId"]].append(link)
            teams_of[link["playerId"]].append(self.teams[link["teamId"]]["type"])
        self.expect(squads.keys() == self.teams.keys(), "squads and teams differ")
        self.expect(teams_of.keys() == players.keys(), "a player has no team, or a team has an unknown player")
        for player, kinds in teams_of.items():
            self.expect(len(kinds) == len(set(kinds)), f"player {player} is in two clubs or two nations")
        for team, squad in squads.items():
            self.expect(len(squad) == len(SQUAD), f"team {team} has {len(squad)} players")
            self.expect(sum(link["isCaptain"] for link in squad) == 1, f"team {team} must have exactly one captain")
            self.unique([players[link["playerId"]]["faceId"] for link in squad], f"team {team}: faces")
            self.expect(all(1 <= link["jerseyNumber"] <= 99 for link in squad), f"team {team}: numbers")
            self.unique([link["jerseyNumber"] for link in squad], f"team {team}: numbers")
            self.unique(
                [players[link["playerId"]]["defName"]["lastName"] for link in squad], f"team {team}: last names"
            )
            self.expect(
                faces[players[squad[-1]["playerId"]]["faceId"]]["position"] == "Attacker",
                f"team {team}: the last player has no attacker's face",
            )
            if self.teams[team]["type"] == "Nation":
                self.expect(
                    all(players[link["playerId"]]["defName"]["nationality"] == team for link in squad),
                    f"team {team}: foreigners",
                )

    def check_looks(self, faces):
        elements = self.world["kit_elements"]["elements"]
        self.unique([element["id"] for element in elements], "kit elements")
        types = {element["id"]: element["type"] for element in elements if not element.get("isLowPoly")}
        for face in faces:
            for kind in ("Head", "Hair", "Beard"):
                self.expect(types.get(face[f"{kind.lower()}ElementId"]) == kind, f"face {face['id']}: {kind}")

    def check_people(self):
        faces, languages = self.world["faces"], {
            entry["id"]: entry for entry in self.world["name_dictionary"]["languages"]
        }
        self.check_looks(faces["levels"])
        self.unique([face["id"] for face in faces["levels"]], "face ids")
        self.expect(all(face["skinTexture"] for face in faces["levels"]), "a face without skin")
        self.expect(
            ("None", "None") in {(face["position"], face["side"]) for face in faces["levels"]},
            "no face for all positions",
        )
        self.expect(
            {group["hairGroup"] for group in faces["hairGroups"] if group["hair"]} == set(HAIR_GROUPS)
            and len(HAIR_GROUPS) == 14,
            "hair groups",
        )
        self.expect(sorted(beard["color"] for beard in faces["beard"]) == sorted(HAIR), "not one beard per hair colour")
        self.expect(
            all(faces.get(f"default{side}{part}") for side in ("Home", "Away") for part in ("Face", "Skin")),
            "default faces",
        )
        entries = self.world["nationalities"]["nationalities"]
        self.expect(
            sorted(entry["id"] for entry in entries)
            == sorted(team for team in self.teams if self.teams[team]["type"] == "Nation"),
            "nationalities",
        )
        for entry in entries:
            language = languages.get(entry["nameDictionaryId"])
            self.expect(
                language and language["firstNames"] and language["lastNames"],
                f"{entry['name']}: no names for its people",
            )
            self.expect(self.is_picture(entry["flag"]), f"{entry['name']}: no flag")
        items = self.world["team_logos"]["items"]
        self.expect(sorted(item["teamId"] for item in items) == sorted(self.teams), "there must be one logo per team")
        self.expect(all(self.is_picture(item["smallLogo"]) for item in items), "a logo without a picture")
        self.unique([item["smallLogo"] for item in items], "logos")

    def check_cosmetics(self):
        for kind, items in self.world["realCareerCosmetics"].items():
            own = [item for item in items if not item.get("fromShop")]  # the shop sets its own prices
            prices = [item.get("price", 0) for item in own]
            leagues = [item.get("leagueUnlock", 11) for item in own]
            self.expect([item["id"] for item in items] == list(range(1, len(items) + 1)), f"{kind}: ids")
            self.unique([item["name"] for item in items], f"{kind}: names")
            self.expect(prices == sorted(prices) and leagues == sorted(leagues, reverse=True), f"{kind}: not sorted")
            for item in items:
                who = f"{kind} {item['id']}"
                is_given = item.get("useDefault", False) or item.get("fromDailyQuests", False)
                self.expect(is_given == ("price" not in item), f"{who}: must be either free or for sale")
                for key, address in (item | item.get("kit", {})).items():
                    is_address = key.startswith("ref") or key.endswith("RefTexture")
                    self.expect(not is_address or self.is_picture(address), f"{who}: no picture {address}")


def check(world, texts, pictures):
    """Returns a line for each broken rule. `world` has the databases by name, `texts` the texts by language, `pictures`
    the addresses of all pictures."""
    checker = Checker(world, texts, pictures)
    for part in (
        checker.check_teams,
        checker.check_leagues,
        checker.check_cups,
        checker.check_players,
        checker.check_people,
        checker.check_cosmetics,
    ):
        part()
    return checker.problems


def read(file):
    """Loads a JSON file, which may begin with a comment line."""
    return json.loads(re.sub(r"\A//.*", "", file.read_text(encoding="utf-8")))


def check_files(content):
    pictures = content / "pictures"
    return check(
        {name: read(content / f"databases/{name}.json") for name in DATABASES},
        {language: read(content / f"localization/{language}.json") for language in LANGUAGES},
        {str(path.relative_to(pictures).with_suffix("")) for path in pictures.rglob("*.svg")},
    )


if __name__ == "__main__":
    found = check_files(Path(__file__).parents[2] / "content")
    print("\n".join(found) or "No rule is broken.")
    sys.exit(bool(found))
