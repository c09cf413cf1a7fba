"""The nations' flags, all 240 wide and 160 high. Flags with an optional coat of arms are drawn without it."""

from math import atan, degrees

from shapes import (
    band,
    box,
    circle,
    crescent,
    curve,
    cut,
    line,
    number,
    path,
    picture,
    polygon,
    rectangle,
    ring,
    spikes,
    star,
    turn,
)

W, H = 240, 160
FIELD = box(0, 0, W, H)
WHITE, BLACK = "#ffffff", "#111111"


def rows(*colors, heights=None):
    heights = heights or [1] * len(colors)
    unit, y, result = H / sum(heights), 0, []
    for color, height in zip(colors, heights):
        result.append(rectangle(0, y, W, height * unit, color))
        y += height * unit
    return result


def columns(*colors, widths=None):
    widths = widths or [1] * len(colors)
    unit, x, result = W / sum(widths), 0, []
    for color, width in zip(colors, widths):
        result.append(rectangle(x, 0, width * unit, H, color))
        x += width * unit
    return result


def cross(color, width, center=W / 2):
    return [rectangle(center - width / 2, 0, width, H, color), rectangle(0, (H - width) / 2, W, width, color)]


def nordic(field, color, inner=None):
    return rows(field) + cross(color, 40 if inner else 32, 84) + (cross(inner, 20, 84) if inner else [])


def saltire(color, width, area=FIELD):
    (left, top), (right, bottom) = area[0], area[2]
    dx, dy = right - left, bottom - top
    return [
        polygon(cut(band((left - dx, top - dy), (right + dx, bottom + dy), width), area), color),
        polygon(cut(band((left - dx, bottom + dy), (right + dx, top - dy), width), area), color),
    ]


def sun(x, y, radius, color):
    return [
        polygon(spikes(x, y, radius, radius * 0.55, 16), color),
        circle(x, y, radius * 0.52, color),
        circle(x, y, radius * 0.44, "none", ' stroke="#9c5a12" stroke-width="1"'),
    ]


def union_flag(width, height):
    """The Union Flag, for the corner of Australia's."""
    area, middle = box(0, 0, width, height), (width / 2, height / 2)
    red, result = "#c8102e", saltire(WHITE, height * 0.2, box(0, 0, width, height))
    for x, y in area:
        # The red arms aren't centred on the white ones. Seen from the centre, all are shifted to the same side.
        _, _, inner, outer = band((x, y), middle, height * 0.133)
        quarter = box(min(x, middle[0]), min(y, middle[1]), middle[0], middle[1])
        result.append(polygon(cut([(x, y), middle, inner, outer], quarter), red))
    for color, thick in ((WHITE, height / 3), (red, height / 5)):
        result += [
            rectangle((width - thick) / 2, 0, thick, height, color),
            rectangle(0, (height - thick) / 2, width, thick, color),
        ]
    return result


def portugal():
    x, y = 96, 80
    globe = [
        circle(x, y, 30, "none", ' stroke="#ffe000" stroke-width="5"'),
        line(f"M{x - 30},{y} H{x + 30}", "#ffe000", 4),
        line(
            f"M{x - 27},{y - 14} Q{x},{y - 2} {x + 27},{y - 14} M{x - 27},{y + 14} Q{x},{y + 2} {x + 27},{y + 14}",
            "#ffe000",
            3,
        ),
    ]

    def shield(half, top, height, color):
        return path(
            f"M{x - half},{y - top} H{x + half} V{y + height * 0.3} Q{x + half},{y + height} {x},{y + height} "
            f"Q{x - half},{y + height} {x - half},{y + height * 0.3} Z",
            color,
        )

    dots = [
        rectangle(x + dx - 2.5, y + dy - 3, 5, 6.5, "#003399") for dx, dy in ((0, -8), (-7, 0), (0, 0), (7, 0), (0, 8))
    ]
    return (
        columns("#046a38", "#da291c", widths=[2, 3])
        + globe
        + [shield(19, 21, 24, WHITE), shield(17, 19, 22, "#da291c"), shield(11.5, 13.5, 16, WHITE)]
        + dots
    )


def croatia():
    left, top, size = 96, 46, 9.6
    outline = [(left, top), (left + 48, top), (left + 48, top + 34)]
    outline += curve(outline[-1], (left + 48, top + 52), (left + 32, top + 60), (left + 24, top + 62))
    outline += curve(outline[-1], (left + 16, top + 60), (left, top + 52), (left, top + 34))
    squares = [
        polygon(cut(outline, box(left + i * size, top + j * size * 1.3, size, size * 1.3)), "#e1001a")
        for i in range(5)
        for j in range(5)
        if (i + j) % 2 == 0
    ]
    crown = [
        polygon(
            [
                (left + i * size, top - 1),
                (left + i * size, top - 10 - (i % 2 == 0) * 2),
                (left + (i + 0.5) * size, top - 14),
                (left + (i + 1) * size, top - 10 - (i % 2 == 0) * 2),
                (left + (i + 1) * size, top - 1),
            ],
            color,
        )
        for i, color in enumerate(("#5aa7e0", "#171796", "#5aa7e0", "#171796", "#5aa7e0"))
    ]
    rim = polygon(outline, WHITE, ' stroke="#e1001a" stroke-width="3"')
    return rows("#e1001a", WHITE, "#171796") + crown + [rim] + squares


def slovakia():
    x, top = 78, 32

    def shield(grow):
        start = [(x - 34 - grow, top - grow), (x + 34 + grow, top - grow), (x + 35 + grow, top + 48)]
        return (
            start
            + curve(start[-1], (x + 34 + grow, top + 78), (x + 16, top + 92 + grow), (x, top + 98 + grow))
            + curve(
                (x, top + 98 + grow), (x - 16, top + 92 + grow), (x - 34 - grow, top + 78), (x - 35 - grow, top + 48)
            )
        )

    inside = shield(0)
    hills = (
        [(x - 40, top + 100)]
        + [(x - 40, top + 78)]
        + curve((x - 40, top + 78), (x - 34, top + 60), (x - 18, top + 60), (x - 13, top + 68))
    )
    hills += curve(hills[-1], (x - 8, top + 52), (x + 8, top + 52), (x + 13, top + 68))
    hills += curve(hills[-1], (x + 18, top + 60), (x + 34, top + 60), (x + 40, top + 78)) + [(x + 40, top + 100)]
    # `cut` needs a convex shape, and the shield is convex only in its lower half.
    lower = [point for point in inside if point[1] >= top + 48]
    arms = [
        rectangle(x - 3.5, top + 9, 7, 56, WHITE),
        rectangle(x - 13, top + 18, 26, 7, WHITE),
        rectangle(x - 19, top + 33, 38, 7, WHITE),
    ]
    return (
        rows(WHITE, "#0b4ea2", "#ee1c25")
        + [polygon(shield(4), WHITE), polygon(inside, "#ee1c25")]
        + arms
        + [polygon(cut(hills, lower), "#0b4ea2")]
    )


def greece():
    blue = "#0d5eaf"
    unit = H / 9
    return rows(*[blue, WHITE] * 4, blue) + [
        rectangle(0, 0, unit * 5, unit * 5, blue),
        rectangle(unit * 2, 0, unit, unit * 5, WHITE),
        rectangle(0, unit * 2, unit * 5, unit, WHITE),
    ]


def brazil():
    x, y, radius = 120, 80, 36
    # A part of a ring, whose ends follow the edge of the disc.
    motto = path(
        "M85.2,70.8 A92,92 0 0 1 153.2,93.5 A36,36 0 0 0 155.4,86.8 A99,99 0 0 0 87.6,64.2 A36,36 0 0 0 85.2,70.8 Z",
        WHITE,
    )
    stars = [
        (100, 86),
        (108, 95),
        (120, 88),
        (121, 102),
        (132, 98),
        (128, 108),
        (110, 106),
        (141, 96),
        (135, 62),
        (98, 96),
        (119, 110),
    ]
    return (
        rows("#009739")
        + [polygon([(14, y), (x, 14), (226, y), (x, 146)], "#fedd00"), circle(x, y, radius, "#012169"), motto]
        + [star(a, b, 2.6, WHITE) for a, b in stars]
    )


def mexico():
    x, y, brown, green = 120, 80, "#8c5a2b", "#2f8f4e"
    wreath = line(f"M{x - 19},{y + 5} Q{x - 17},{y + 23} {x},{y + 24} Q{x + 17},{y + 23} {x + 19},{y + 5}", green, 4)
    cactus = [
        path(f"M{x - 4},{y + 19} V{y + 8} H{x + 4} V{y + 19} Z", green),
        circle(x - 8, y + 10, 4, green),
        circle(x + 8, y + 10, 4, green),
        line(f"M{x - 12},{y + 19} H{x + 12}", "#37a5c9", 3),
    ]
    eagle = [
        path(
            f"M{x - 3},{y + 9} Q{x - 14},{y + 6} {x - 17},{y - 8} "
            f"Q{x - 15},{y - 19} {x - 4},{y - 18} L{x + 1},{y - 12} "
            f"Q{x + 3},{y - 21} {x + 10},{y - 20} L{x + 16},{y - 15} "
            f"L{x + 10},{y - 14} Q{x + 13},{y - 2} {x + 5},{y + 9} Z",
            brown,
        ),
        line(
            f"M{x - 12},{y - 12} Q{x - 11},{y} {x - 4},{y + 3} M{x - 7},{y - 13} Q{x - 6},{y - 5} {x},{y - 2}",
            "#5b3716",
            1.6,
        ),
        line(
            f"M{x + 16},{y - 14} Q{x + 22},{y - 8} {x + 16},{y - 3} Q{x + 12},{y + 3} {x + 18},{y + 6}", "#4d9d54", 2.4
        ),
    ]
    return columns("#006341", WHITE, "#c8102e") + [wreath] + cactus + eagle


def united_states():
    red, height, width = "#b31942", H / 13, 96
    stars = [
        star(8 + (i + (row % 2) / 2) * 16, 9.5 + row * 8.4, 3.6, WHITE) for row in range(9) for i in range(6 - row % 2)
    ]
    return rows(*[red, WHITE] * 6, red) + [rectangle(0, 0, width, height * 7, "#0a3161")] + stars


def ecuador():
    x, y = 120, 80
    return rows("#ffd100", "#0072ce", "#ef3340", heights=[2, 1, 1]) + [
        line(f"M{x - 16},{y + 4} L{x - 25},{y + 24} M{x + 16},{y + 4} L{x + 25},{y + 24}", "#d8a300", 4),
        path(
            f"M{x},{y - 19} Q{x - 12},{y - 34} {x - 30},{y - 25} "
            f"Q{x - 22},{y - 22} {x - 15},{y - 13} L{x},{y - 10} L{x + 15},{y - 13} "
            f"Q{x + 22},{y - 22} {x + 30},{y - 25} Q{x + 12},{y - 34} {x},{y - 19} Z",
            "#3d3327",
        ),
        f'<ellipse cx="{x}" cy="{y + 5}" rx="17" ry="22" fill="#8fd3f4" stroke="#d8a300" stroke-width="3"/>',
        path(f"M{x - 15},{y + 10} L{x},{y - 7} L{x + 15},{y + 10} Z", "#4b8f3a"),
        polygon([(x - 5, y - 1), (x, y - 7), (x + 5, y - 1)], WHITE),
        path(
            f"M{x - 16},{y + 10} H{x + 16} Q{x + 12},{y + 25} {x},{y + 26} Q{x - 12},{y + 25} {x - 16},{y + 10} Z",
            "#2f7fb8",
        ),
        circle(x, y - 11, 3, "#ffd100"),
    ]


def canada():
    right = "0,-60 10.5,-40.5 22,-46.5 16.5,-14 31,-29 34.5,-21 51,-24.5 45.5,-7 52,-4 24,19 27,28.5 2,25 3,50"
    half = [tuple(map(float, point.split(","))) for point in right.split()]
    leaf = half + [(-x, y) for x, y in reversed(half)]
    return columns("#d80621", WHITE, "#d80621", widths=[1, 2, 1]) + [
        polygon([(120 + x, 84 + y) for x, y in leaf], "#d80621")
    ]


def paraguay():
    x, y = 120, 80
    return rows("#d52b1e", WHITE, "#0038a8") + [
        circle(x, y, 22, WHITE, ' stroke="#222222" stroke-width="1.5"'),
        circle(x, y, 16.5, "none", ' stroke="#d52b1e" stroke-width="3"'),
        line(f"M{x - 9},{y - 8} Q{x - 12},{y + 8} {x},{y + 11} Q{x + 12},{y + 8} {x + 9},{y - 8}", "#1f8a3d", 3),
        star(x, y - 1, 7, "#f6c500"),
    ]


def venezuela():
    stars = [
        star(*turn([(120, 62)], angle, (120, 104))[0], 5.5, WHITE, angle - 90)
        for angle in (-70, -50, -30, -10, 10, 30, 50, 70)
    ]
    return rows("#ffcc00", "#00247d", "#cf142b") + stars


def south_korea():
    x, y, radius, tilt = 120, 80, 40, degrees(atan(2 / 3))
    points = turn([(x - radius, y), (x, y), (x + radius, y)], tilt, (x, y))
    (ax, ay), (bx, by), (cx, cy) = [(number(a), number(b)) for a, b in points]
    red = path(f"M{ax},{ay} A40,40 0 0 1 {cx},{cy} A20,20 0 0 0 {bx},{by} A20,20 0 0 1 {ax},{ay} Z", "#cd2e3a")
    result = rows(WHITE) + [circle(x, y, radius, "#0047a0"), red]
    # The bars in each corner, from the outside in: 1 is a whole one, 0 one with a gap.
    for (dx, dy), bars in {(-1, -1): (1, 1, 1), (1, 1): (0, 0, 0), (1, -1): (0, 1, 0), (-1, 1): (1, 0, 1)}.items():
        angle = tilt * dx * dy
        for i, whole in enumerate(bars):
            middle = dx * (80 - i * 10)
            for low, high in [(-20, 20)] if whole else [(-20, -1.7), (1.7, 20)]:
                result.append(polygon(turn(box(x + middle - 3.3, y + low, 6.6, high - low), angle, (x, y)), BLACK))
    return result


def australia():
    blue = "#00205b"
    stars = [star(60, 120, 20, WHITE, count=7, inner=0.45)]
    stars += [star(a, b, 9.5, WHITE, count=7, inner=0.45) for a, b in ((180, 26), (152, 70), (208, 60), (180, 134))]
    return rows(blue) + union_flag(120, 80) + stars + [star(192, 88, 5.5, WHITE)]


def qatar():
    teeth = [(W, 0), (80, 0)]
    for i in range(9):
        teeth += [(104, (i + 0.5) * H / 9), (80, (i + 1) * H / 9)]
    return rows(WHITE) + [polygon(teeth + [(W, H)], "#8a1538")]


def south_africa():
    green, gold = "#007749", "#ffb81c"
    result = rows("#e03c31", "#001489")

    # A Y lying on its side: its arms start in both left corners and meet a third of the way in.
    def shape(width):
        return [
            cut(band((-80, -80), (80, 80), width), FIELD),
            cut(band((-80, 240), (80, 80), width), FIELD),
            box(80, 80 - width / 2, 160, width),
            cut(ring(80, 80, width / 2, 32), FIELD),
        ]

    result += [polygon(part, WHITE) for part in shape(54)]
    result.append(polygon([(0, 16), (64, 80), (0, 144)], gold))
    result += [polygon(part, green) for part in shape(32)]
    result.append(polygon([(0, 38), (42, 80), (0, 122)], BLACK))
    return result


FLAGS = {
    "ESP": lambda: rows("#c60b1e", "#ffc400", "#c60b1e", heights=[1, 2, 1]),
    "FRA": lambda: columns("#0055a4", WHITE, "#ef4135"),
    "GER": lambda: rows(BLACK, "#dd0000", "#ffce00"),
    "ENG": lambda: rows(WHITE) + cross("#ce1124", 32),
    "ITA": lambda: columns("#009246", WHITE, "#ce2b37"),
    "POR": portugal,
    "NED": lambda: rows("#ae1c28", WHITE, "#21468b"),
    "BEL": lambda: columns(BLACK, "#fdda24", "#ef3340"),
    "CRO": croatia,
    "DEN": lambda: nordic("#c8102e", WHITE),
    "SUI": lambda: rows("#da291c") + [rectangle(105, 30, 30, 100, WHITE), rectangle(70, 65, 100, 30, WHITE)],
    "SRB": lambda: rows("#c6363c", "#0c4076", WHITE),
    "POL": lambda: rows(WHITE, "#dc143c"),
    "UKR": lambda: rows("#0057b7", "#ffd700"),
    "TUR": lambda: rows("#e30a17") + [crescent(86, 80, 40, 96, 80, 32, WHITE), star(141, 80, 20, WHITE, 180)],
    "AUT": lambda: rows("#ed2939", WHITE, "#ed2939"),
    "CZE": lambda: rows(WHITE, "#d7141a") + [polygon([(0, 0), (120, 80), (0, 160)], "#11457e")],
    "SWE": lambda: nordic("#006aa7", "#fecc02"),
    "HUN": lambda: rows("#ce2939", WHITE, "#477050"),
    "SCO": lambda: rows("#005eb8") + saltire(WHITE, 30),
    "NOR": lambda: nordic("#ba0c2f", WHITE, "#00205b"),
    "SVK": slovakia,
    "GRE": greece,
    "ROU": lambda: columns("#002b7f", "#fcd116", "#ce1126"),
    "ARG": lambda: rows("#74acdf", WHITE, "#74acdf") + sun(120, 80, 22, "#f6b40e"),
    "BRA": brazil,
    "URU": lambda: rows(*[WHITE, "#0038a8"] * 4, WHITE)
    + [rectangle(0, 0, 89, H * 5 / 9, WHITE)]
    + sun(44, 44, 34, "#fcd116"),
    "COL": lambda: rows("#fcd116", "#003893", "#ce1126", heights=[2, 1, 1]),
    "MEX": mexico,
    "USA": united_states,
    "ECU": ecuador,
    "CAN": canada,
    "CHI": lambda: rows(WHITE, "#d52b1e") + [rectangle(0, 0, 80, 80, "#0039a6"), star(40, 40, 20, WHITE)],
    "PER": lambda: columns("#d91023", WHITE, "#d91023"),
    "PAR": paraguay,
    "VEN": venezuela,
    "BOL": lambda: rows("#d52b1e", "#f9e300", "#007934"),
    "PAN": lambda: rows(WHITE)
    + [
        rectangle(120, 0, 120, 80, "#da121a"),
        rectangle(0, 80, 120, 80, "#072357"),
        star(60, 40, 22, "#072357"),
        star(180, 120, 22, "#da121a"),
    ],
    "CRC": lambda: rows("#002b7f", WHITE, "#ce1126", WHITE, "#002b7f", heights=[1, 1, 2, 1, 1]),
    "JAM": lambda: rows("#009b3a")
    + [polygon([(0, 0), (120, 80), (0, 160)], BLACK), polygon([(240, 0), (240, 160), (120, 80)], BLACK)]
    + saltire("#fed100", 30),
    "MAR": lambda: rows("#c1272d")
    + [
        line(
            "M"
            + " L".join(f"{number(x)},{number(y)}" for x, y in (ring(120, 84, 36, 5)[i] for i in (0, 2, 4, 1, 3)))
            + " Z",
            "#006233",
            6,
        )
    ],
    "JPN": lambda: rows(WHITE) + [circle(120, 80, 48, "#bc002d")],
    "SEN": lambda: columns("#00853f", "#fdef42", "#e31b23") + [star(120, 82, 26, "#00853f")],
    "KOR": south_korea,
    "AUS": australia,
    "NGA": lambda: columns("#008751", WHITE, "#008751"),
    "GHA": lambda: rows("#ce1126", "#fcd116", "#006b3f") + [star(120, 82, 28, BLACK)],
    "CMR": lambda: columns("#007a5e", "#ce1126", "#fcd116") + [star(120, 82, 26, "#fcd116")],
    "TUN": lambda: rows("#e70013")
    + [circle(120, 80, 40, WHITE), crescent(120, 80, 30, 128, 80, 24, "#e70013"), star(131, 80, 16, "#e70013", 180)],
    "ALG": lambda: columns("#006633", WHITE)
    + [crescent(120, 80, 40, 128, 80, 33, "#d21034"), star(136, 80, 20, "#d21034", 180)],
    "QAT": qatar,
    "RSA": south_africa,
}


def flag(code):
    return picture(W, H, FLAGS[code]())
