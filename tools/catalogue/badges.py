"""Badges that a club can buy: a crest with honours around it. 128 wide and high."""

from math import cos, radians, sin

from charges import CHARGES
from crests import INK, SHIELDS, crest_shapes, placed
from shapes import path, picture, polygon, spikes, star

GOLD, LIGHT_GOLD, DARK_GOLD = "#f5a300", "#ffd75e", "#b36b00"
LINE = f' stroke="{INK}" stroke-width="3" stroke-linejoin="round"'


def stars_above(count):
    """Stars on an arc over the crest."""
    shapes = []
    for i in range(count):
        turn = radians((i - (count - 1) / 2) * 19)
        x, y = 64 + 62 * sin(turn), 74 - 62 * cos(turn)
        shapes += [star(x, y, 11.5, INK, inner=0.5), star(x, y, 8, LIGHT_GOLD, inner=0.5)]
    return shapes


def leaf(x, y, turn, length, color):
    """A leaf with two pointed ends, whose stalk is at (x, y)."""
    c, s = cos(radians(turn)), sin(radians(turn))
    tip = (x + length * c, y + length * s)
    (ax, ay), (bx, by) = [
        (x + length * (0.45 * c - side * s), y + length * (0.45 * s + side * c)) for side in (0.5, -0.5)
    ]
    return path(
        f"M{x:.1f},{y:.1f} Q{ax:.1f},{ay:.1f} {tip[0]:.1f},{tip[1]:.1f} Q{bx:.1f},{by:.1f} {x:.1f},{y:.1f} Z",
        color,
        f' stroke="{INK}" stroke-width="2" stroke-linejoin="round"',
    )


def laurel():
    """Two branches of laurel that rise from the foot of the badge on both sides."""
    shapes = []
    for side in (1, -1):
        for i in range(8):
            around = 80 - i * 17
            x, y = 64 + side * 50 * cos(radians(around)), 63 + 50 * sin(radians(around))
            for outward, tone in ((-38, LIGHT_GOLD), (38, GOLD)):
                turn = around - 90 + outward
                shapes.append(leaf(x, y, turn if side > 0 else 180 - turn, 17, tone))
    return shapes


SIDES = (lambda x: 64 + x, lambda x: 64 - x)


def wings(color, light):
    """Two wings of three feathers each, the longest on top."""
    shapes = []
    for at in SIDES:
        for y, length, tone in ((88, 45, color), (69, 53, light), (50, 61, color)):
            outline = (
                f"M{at(20)},{y - 14} Q{at(length * 0.7):.1f},{y - 12} {at(length)},{y - 30} "
                f"Q{at(length + 1)},{y + 4} {at(20)},{y + 14} Z"
            )
            shapes.append(path(outline, tone, LINE))
    return shapes


def ribbon(color, dark):
    """A ribbon across the foot of the badge, its ends folded behind it."""
    ends = [(34, 97), (60, 93), (53, 103), (60, 114), (34, 117)]
    return [
        *(polygon([(at(x), y) for x, y in ends], dark, LINE) for at in SIDES),
        path("M22,95 Q64,111 106,95 L106,112 Q64,128 22,112 Z", color, LINE),
        *(star(64 + x, 111.5 - abs(x) * 0.1, 5.5, INK, inner=0.5) for x in (-20, 0, 20)),
    ]


def crown_above():
    return placed(CHARGES["crown"](INK, INK), 64, 16, 39), placed(CHARGES["crown"](LIGHT_GOLD, DARK_GOLD), 64, 16, 31)


def sunburst():
    """Rays in all directions, alternately long and short."""
    x, y = 64, 62
    short, long = spikes(x, y, 52, 38, 16, -90 + 360 / 32), spikes(x, y, 60, 38, 16)
    return polygon(short, GOLD, LINE), polygon(long, LIGHT_GOLD, LINE)


# For each honour, the shapes behind and in front of the crest, the crest's size in percent, and the y position of its
# centre.
HONOURS = {
    "none": ((), (), 100, 64),
    "star": ((), stars_above(1), 88, 72),
    "stars": ((), stars_above(3), 84, 74),
    "laurel": (laurel(), (), 76, 60),
    "ribbon": ((), ribbon(LIGHT_GOLD, DARK_GOLD), 88, 56),
    "starred laurel": (laurel(), stars_above(3), 68, 68),
    "wings": (wings("#b9c3cf", "#f4f4ee"), stars_above(1), 76, 70),
    "crown": (wings(GOLD, LIGHT_GOLD), (*crown_above(), *ribbon("#f4f4ee", "#b9c3cf")), 68, 66),
    "glory": (sunburst(), (*crown_above(), *ribbon("#d81e30", "#8d1030")), 70, 64),
}


def badge(shield, field, charge, colors, honour):
    behind, before, size, y = HONOURS[honour]
    middle = f"translate({64 - 0.64 * size:g} {y - 0.64 * size:g}) scale({size / 100:g})"
    inner = "".join(crest_shapes(SHIELDS[shield], field, charge, "", *colors))
    return picture(128, 128, [*behind, f'<g transform="{middle}">{inner}</g>', *before])
