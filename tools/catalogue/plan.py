"""Which team ids belong to which region, league and cup, and the roles in a squad."""

from itertools import chain

EUROPE, AMERICA, OTHER = 2, 4, 8  # typeFlag of a team


def span(first, last):
    return range(first, last + 1)


EUROPEANS = (1, 2, 72, *span(104, 124))
NATION_REGIONS = {
    **dict.fromkeys(EUROPEANS, EUROPE),
    **dict.fromkeys(span(125, 140), AMERICA),
    **dict.fromkeys(span(141, 152), OTHER),
}

# The clubs of the ten leagues, from the lowest to the highest. A club's place in this list determines its region.
LEAGUES = [
    [95, 3, *span(96, 103)],
    [*span(85, 94)],
    [*span(75, 84)],
    [*span(64, 71), 73, 74],
    *([*span(first, first + 9)] for first in (54, 44, 34, 24, 14, 4)),
]


def club_regions():
    """The first six clubs of each league are European, the next two American, and the last two from other regions."""
    seats = [EUROPE] * 6 + [AMERICA] * 2 + [OTHER] * 2
    return {club: region for league in LEAGUES for club, region in zip(league, seats)}


REGIONS = NATION_REGIONS | club_regions()

# For the database of each cup, its teams and the number of groups.
CUPS = {
    "copaTeams2024": (span(125, 140), 4),
    "euroTeams2024": (EUROPEANS, 6),
    "qatarTeams2022": ((1, 2, 72, *span(104, 113), *span(125, 132), *span(141, 151)), 8),
    "locTeams2023": ((54, 55, *chain(*(league[:6] for league in LEAGUES[5:]))), 8),
}


def cup_groups(teams, count):
    """Distributes the teams to the groups in turn, in the order of their ids."""
    return [sorted(teams)[group::count] for group in range(count)]


def all_groups():
    leagues = {"realCareerTeams": LEAGUES} | {name: cup_groups(*cup) for name, cup in CUPS.items()}
    return {
        name: {"groups": [{"groupNum": number, "teamIds": list(teams)} for number, teams in enumerate(groups, 1)]}
        for name, groups in leagues.items()
    }


ASSOCIATIONS = {
    "ESP": "Spain",
    "ENG": "England",
    "GER": "Germany",
    "BEL": "Belgium",
    "SRB": "Serbia",
    "FRA": "France",
    "ITA": "Italy",
    "UKR": "Ukraine",
    "NED": "Netherlands",
    "TUR": "Turkey",
    "POR": "Portugal",
    "GRE": "Greece",
    "CRO": "Croatia",
    "AUT": "Austria",
    "CZE": "CzechRepublic",
    "HUN": "Hungary",
    "DEN": "Denmark",
    "SWE": "Sweden",
    "SUI": "Switzerland",
    "SCO": "Scotland",
}

# The roles in a squad, and the usual shirt number of each.
SQUAD = ("GK", "DL", "DC", "DC", "DR", "ML", "MC", "MC", "MR", "FC", "FC")
NUMBERS = (1, 2, 3, 4, 6, 11, 5, 8, 7, 9, 10)

assert len(list(chain(*LEAGUES))) == 100 and len(NATION_REGIONS) == 52
