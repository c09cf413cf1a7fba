"""Which ids are which teams, who plays where, and how the groups of the cups come about."""

from itertools import chain

COPA, EUROPE, AMERICA, OTHER, CHAMPIONS, EURO, QATAR = (1 << bit for bit in range(7))


def span(first, last):
    return range(first, last + 1)


NATION_FLAGS = {
    **dict.fromkeys((1, 2, 72, *span(104, 113)), EUROPE | EURO | QATAR),
    **dict.fromkeys(span(114, 124), EUROPE | EURO),
    **dict.fromkeys(span(125, 132), AMERICA | COPA | QATAR),
    **dict.fromkeys(span(133, 140), AMERICA | COPA),
    **dict.fromkeys(span(141, 151), OTHER | QATAR),
    152: OTHER,
}

# From the lowest to the top, clubs in the order of their seats.
LEAGUES = [
    [95, 3, *span(96, 103)],
    [*span(85, 94)],
    [*span(75, 84)],
    [*span(64, 71), 73, 74],
    *([*span(first, first + 9)] for first in (54, 44, 34, 24, 14, 4)),
]


def club_flags():
    """Six clubs of a league are European, two American, two others. The best Europeans play for the champions cup."""
    flags = {}
    for number, league in enumerate(LEAGUES, 1):
        for seat, club in enumerate(league):
            flags[club] = EUROPE if seat < 6 else AMERICA if seat < 8 else OTHER
            if seat < 6 and (number > 5 or club in (54, 55)):
                flags[club] |= CHAMPIONS
    return flags


TYPE_FLAGS = NATION_FLAGS | club_flags()

CUPS = {
    "copaTeams2024": (COPA, 4),
    "euroTeams2024": (EURO, 6),
    "qatarTeams2022": (QATAR, 8),
    "locTeams2023": (CHAMPIONS, 8),
}


def cup_groups(flag, count):
    """Everybody with the cup's flag, dealt round the groups."""
    teams = sorted(team for team, flags in TYPE_FLAGS.items() if flags & flag)
    return [teams[group::count] for group in range(count)]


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

# Who stands where in a squad, and the shirt numbers that go with it.
SQUAD = ("GK", "DL", "DC", "DC", "DR", "ML", "MC", "MC", "MR", "FC", "FC")
NUMBERS = (1, 2, 3, 4, 6, 11, 5, 8, 7, 9, 10)

assert len(list(chain(*LEAGUES))) == 100 and len(NATION_FLAGS) == 52
