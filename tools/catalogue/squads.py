"""Generates footballers and their squads."""

from collections import defaultdict
from random import Random

from bodies import faces_with
from people import COMPLEXIONS, NAMES
from plan import NUMBERS, SQUAD

SEED = "keldar"


class Dice:
    """Random choices for one team, independent of changes to other teams."""

    def __init__(self, name):
        self.random = Random(f"{SEED} {name}").random

    def below(self, count):
        return int(self.random() * count)

    def one_of(self, items):
        return items[self.below(len(items))]

    def weighted(self, weights):
        left = self.random() * sum(weights.values())
        for item, weight in weights.items():
            left -= weight
            if left < 0:
                return item
        return item


def names_of(language):
    first, last = (part.split() for part in NAMES[language].split("/"))
    return first, last


def usual_faces(nation):
    """The ids of two typical faces of a nation: for footballers without a face of their own, and for the footballer who
    represents the team where teams are chosen."""
    skins = COMPLEXIONS[nation["complexion"]]
    skin = max(skins, key=skins.get)
    return faces_with(skin)[0], faces_with(skin, True)[0]


class People:
    def __init__(self, nations):
        self.nations = {nation["id"]: nation for nation in nations}
        self.players, self.links, self.taken, self.club_of = [], [], set(), {}
        self.looks, self.teammates = {}, defaultdict(list)

    def create(self, dice, nationality, role, squad_names):
        """Creates a footballer with a unique name."""
        nation = self.nations[nationality]
        first_names, last_names = names_of(nation["language"])
        while True:
            name = dice.one_of(first_names), dice.one_of(last_names)
            if name not in self.taken and name[1] not in squad_names:
                break
        self.taken.add(name)
        player = {
            "id": len(self.players) + 1,
            "faceId": 0,
            "defName": {"firstName": name[0], "lastName": name[1], "nationality": nationality},
        }
        self.looks[player["id"]] = (dice.weighted(COMPLEXIONS[nation["complexion"]]), role == "FC", dice.random())
        self.players.append(player)
        return player

    def vary_first_names(self):
        """Gives a footballer another first name if two of his teammates have the same one."""
        for player in self.players:
            name = player["defName"]
            others = {other["id"]: other["defName"] for other in self.teammates[player["id"]] if other is not player}
            used = [other["firstName"] for other in others.values()]
            if used.count(name["firstName"]) < 2:
                continue
            first_names, _ = names_of(self.nations[name["nationality"]]["language"])
            name["firstName"] = next(
                first for first in first_names if first not in used and (first, name["lastName"]) not in self.taken
            )
            self.taken.add((name["firstName"], name["lastName"]))

    def give_faces(self):
        """Gives each footballer a face with his skin colour that none of his teammates has."""
        for player in self.players:
            skin, is_attacker, place = self.looks[player["id"]]
            worn = {teammate["faceId"] for teammate in self.teammates[player["id"]]}
            free = [face for face in faces_with(skin, is_attacker) if face not in worn]
            player["faceId"] = free[int(place * len(free))]

    def join(self, dice, team, squad):
        """Adds a squad to a team, with random shirt numbers and a random captain."""
        captain = dice.one_of((0, 2, 3, 6, 7, 9, 10))
        worn = set()
        for player in squad:
            self.teammates[player["id"]] += squad
        for place, player in enumerate(squad):
            number = NUMBERS[place]
            if dice.random() < 0.2:
                number = dice.one_of([other for other in range(12, 40) if other not in worn])
            worn.add(number)
            self.links.append(
                {"playerId": player["id"], "teamId": team, "jerseyNumber": number, "isCaptain": place == captain}
            )

    def fill_club(self, team, home, strength):
        """Creates a club's squad. Most footballers are from its country, but strong clubs have more from abroad."""
        dice, squad = Dice(f"club {team}"), []
        abroad = {nation: (row["strength"] - 66) ** 2 for nation, row in self.nations.items() if nation != home}
        for role in SQUAD:
            is_local = dice.random() > 0.1 + (strength - 45) / 130
            nationality = home if is_local else dice.weighted(abroad)
            player = self.create(dice, nationality, role, [teammate["defName"]["lastName"] for teammate in squad])
            self.club_of[player["id"]] = (strength, role)
            squad.append(player)
        self.join(dice, team, squad)

    def rename(self, team, names):
        """Replaces the random names of a club's footballers with given ones."""
        squad = [link["playerId"] for link in self.links if link["teamId"] == team]
        for player, name in zip(squad, names.split(", "), strict=True):
            first, last = name.split(" ", 1)
            self.players[player - 1]["defName"] |= {"firstName": first, "lastName": last}

    def fill_nation(self, team):
        """Picks a nation's squad: for each role the footballer from the strongest club, or a new one if there is
        none."""
        dice, squad = Dice(f"nation {team}"), []
        candidates = [
            player
            for player in self.players
            if player["defName"]["nationality"] == team and player["id"] in self.club_of
        ]
        candidates.sort(key=lambda player: -self.club_of[player["id"]][0])
        for role in SQUAD:
            names = [teammate["defName"]["lastName"] for teammate in squad]
            fitting = [
                player
                for player in candidates
                if self.club_of[player["id"]][1] == role
                and player not in squad
                and player["defName"]["lastName"] not in names
            ]
            squad.append(fitting[0] if fitting else self.create(dice, team, role, names))
        self.join(dice, team, squad)
