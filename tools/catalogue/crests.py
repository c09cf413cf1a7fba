"""Crests of clubs: a shield, a field in two colours, a charge, and for some their letters. 128 wide and high."""

from charges import CHARGES
from colors import COLORS, contrast, luminance
from shapes import band, box, curve, cut, picture, polygon, ring

INK = "#0d1626"
MIDDLE = (64, 62)


def both_sides(right):
    """A symmetrical outline. `right` is its right half, from top to bottom."""
    return right + [(128 - x, y) for x, y in reversed(right) if x != 64]


def heater():
    return both_sides([(64, 14), (110, 14), (110, 56)] + curve((110, 56), (110, 88), (86, 108), (64, 118)))


def crowned():
    return both_sides(
        [(64, 10)]
        + curve((64, 10), (78, 20), (96, 20), (108, 14))
        + curve((108, 14), (104, 36), (114, 48), (112, 64))
        + curve((112, 64), (108, 96), (82, 106), (64, 118))
    )


def disc():
    return ring(64, 64, 52, 48)


def plate():
    return both_sides([(64, 12), (106, 12), (106, 92)] + curve((106, 92), (106, 106), (78, 104), (64, 118)))


def pointed():
    return both_sides([(64, 12), (110, 12), (110, 78), (64, 118)])


def hexagon():
    return ring(64, 64, 55, 6)


def oval():
    return [(64 + (x - 64) * 0.82, y) for x, y in ring(64, 64, 54, 48)]


def notched():
    return both_sides(
        [(64, 18), (88, 18), (100, 11), (112, 22)]
        + curve((112, 22), (107, 38), (112, 54), (108, 72))
        + curve((108, 72), (102, 98), (80, 106), (64, 118))
    )


def diamond():
    return ring(64, 64, 57, 4)


def tombstone():
    return both_sides([(64, 10)] + curve((64, 10), (92, 10), (108, 28), (108, 52)) + [(108, 90), (64, 118)])


SHIELDS = (heater, disc, pointed, crowned, plate, hexagon, tombstone, notched, oval, diamond)


def bars(count, upright):
    size = 128 / count
    return [box(i * size, 0, size, 128) if upright else box(0, i * size, 128, size) for i in range(1, count, 2)]


def wedges(count):
    points = ring(*MIDDLE, 120, count, -90 + 180 / count)
    return [[MIDDLE, points[i], points[(i + 1) % count]] for i in range(0, count, 2)]


# For each field, its parts in the second colour as convex polygons, and whether the charge needs a disc behind it to be
# visible.
FIELDS = {
    "plain": ([], False),
    "chief": ([box(0, 0, 128, 40)], False),
    "base": ([box(0, 88, 128, 40)], False),
    "sides": ([box(0, 0, 30, 128), box(98, 0, 30, 128)], False),
    "stripes": (bars(9, True), True),
    "hoops": (bars(9, False), True),
    "halves": ([box(64, 0, 64, 128)], True),
    "slant": ([[(78, 0), (128, 0), (128, 128), (44, 128)]], True),
    "sash": ([band((4, 2), (124, 122), 34)], True),
    "quarters": ([box(64, 0, 64, 62), box(0, 62, 64, 66)], True),
    "rays": (wedges(16), True),
    "cross": ([box(50, 0, 28, 128), box(0, 48, 128, 28)], True),
    "chevron": ([[(64, 36), (128, 100), (128, 128), (64, 64)], [(0, 100), (64, 36), (64, 64), (0, 128)]], True),
}

LETTERS = {
    "A": "M0,14 L5,0 L10,14 M2,9.5 H8",
    "B": "M0,0 V14 H6 Q10,14 10,10.5 Q10,7 6,7 H0 M6,7 Q9.5,7 9.5,3.5 Q9.5,0 6,0 H0",
    "C": "M10,2.5 Q8,0 5.5,0 Q0,0 0,7 Q0,14 5.5,14 Q8,14 10,11.5",
    "D": "M0,0 V14 H4 Q10,14 10,7 Q10,0 4,0 Z",
    "E": "M9,0 H0 V14 H9 M0,7 H7.5",
    "F": "M9,0 H0 V14 M0,7 H7.5",
    "G": "M10,2.5 Q8,0 5.5,0 Q0,0 0,7 Q0,14 5.5,14 Q10,14 10,10 V7.5 H6",
    "H": "M0,0 V14 M10,0 V14 M0,7 H10",
    "I": "M5,0 V14",
    "J": "M8.5,0 V10 Q8.5,14 4.5,14 Q1,14 0.5,11",
    "K": "M0,0 V14 M9.5,0 L0,8.5 M4,5.5 L10,14",
    "L": "M0.5,0 V14 H9",
    "M": "M-0.5,14 V0 L5,8 L10.5,0 V14",
    "N": "M0,14 V0 L10,14 V0",
    "O": "M5,0 Q10,0 10,7 Q10,14 5,14 Q0,14 0,7 Q0,0 5,0 Z",
    "P": "M0,14 V0 H6 Q10,0 10,4 Q10,8 6,8 H0",
    "Q": "M5,0 Q10,0 10,7 Q10,14 5,14 Q0,14 0,7 Q0,0 5,0 Z M6,10 L10,15",
    "R": "M0,14 V0 H6 Q10,0 10,4 Q10,8 6,8 H0 M5,8 L10,14",
    "S": "M9.5,2 Q8,0 5,0 Q0.5,0 0.5,3.5 Q0.5,7 5,7 Q9.5,7 9.5,10.5 Q9.5,14 5,14 Q1.5,14 0,11.8",
    "T": "M0,0 H10 M5,0 V14",
    "U": "M0,0 V9 Q0,14 5,14 Q10,14 10,9 V0",
    "V": "M0,0 L5,14 L10,0",
    "W": "M-1,0 L2,14 L5,4 L8,14 L11,0",
    "X": "M0,0 L10,14 M10,0 L0,14",
    "Y": "M0,0 L5,7 L10,0 M5,7 V14",
    "Z": "M0,0 H10 L0,14 H10",
}


def legible(colors, ground):
    """The first colour that is legible on a background, or the one with the most contrast if none is."""
    return next(
        (color for color in colors if contrast(color, ground) > 3.4),
        max(colors, key=lambda color: contrast(color, ground)),
    )


def written(text, y, height, color):
    scale = height / 14
    left = 64 - (len(text) * 14 - 4) / 2 * scale
    return "".join(
        f'<path d="{LETTERS[letter]}" transform="translate({left + i * 14 * scale:g} {y}) scale({scale:g})" '
        f'fill="none" stroke="{color}" '
        f'stroke-width="3" stroke-linejoin="round" stroke-linecap="round"/>'
        for i, letter in enumerate(text)
    )


def placed(shapes, x, y, size):
    return f'<g transform="translate({x} {y}) scale({size / 100:g})">' + "".join(shapes) + "</g>"


def crest(shield, field, charge, letters, first, second, third):
    return picture(128, 128, crest_shapes(shield, field, charge, letters, first, second, third))


def crest_shapes(shield, field, charge, letters, first, second, third):
    """The shapes of a crest. `first` and `second` are the field's colours, `third` is the colour of rim and charge."""
    a, b, c = COLORS[first], COLORS[second], COLORS[third]
    outline = shield()
    pieces, needs_disc = FIELDS[field]
    rim = max((b, c, "#f4f4ee"), key=lambda color: min(contrast(color, a), 2.5) + min(contrast(color, INK), 4))
    shapes = [
        polygon(outline, INK, f' stroke="{INK}" stroke-width="13" stroke-linejoin="round"'),
        polygon(outline, rim, f' stroke="{rim}" stroke-width="8" stroke-linejoin="round"'),
        polygon(outline, a),
    ]
    shapes += [polygon(cut(outline, piece), b) for piece in pieces]
    # Highlights the left half.
    shapes.append(polygon(cut(outline, box(0, 0, 64, 128)), "#ffffff", ' fill-opacity="0.1"'))
    x, y, size = 64, 62, 62
    ground = a
    if field == "chief":
        shapes.append(written(letters, 20, 14, legible((a, c, INK), b)))
        y, size = 73, 50
    elif field == "base":
        shapes.append(written(letters, 92, 11, legible((a, c, INK), b)))
        y, size = 52, 56
    elif field == "sides":
        size = 56
    elif needs_disc:
        ground = a if luminance(a) < luminance(b) else b
        edge = max((a, b, c, "#f4f4ee"), key=lambda color: contrast(color, ground))
        shapes.append(polygon(ring(x, y, 31, 40), ground, f' stroke="{edge}" stroke-width="4"'))
        size = 44
    main = max((c, b, a), key=lambda color: min(contrast(color, ground), 4))
    if contrast(main, ground) < 2.2:
        main = INK if luminance(ground) > 0.3 else "#f4f4ee"
    shapes.append(placed(CHARGES[charge](main, ground), x, y, size))
    return shapes
