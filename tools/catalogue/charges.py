"""Charges, the symbols on crests. Each is drawn around (0, 0), about 100 wide and high, in a main colour `a` with
details in a colour `b`."""

from shapes import band, box, circle, crescent, line, path, polygon, rectangle, ring, spikes, star, turn


def mirrored(data_of, color):
    """A path and its mirror image. data_of(1) returns the path's data, data_of(-1) the same with all x negated."""
    return [path(data_of(side), color) for side in (1, -1)]


def ellipse(x, y, rx, ry, color, angle=0):
    return f'<ellipse cx="{x}" cy="{y}" rx="{rx}" ry="{ry}" fill="{color}" transform="rotate({angle} {x} {y})"/>'


def crown(a, b):
    return [
        path("M-40,24 L-48,-22 L-22,2 L0,-34 L22,2 L48,-22 L40,24 Z", a),
        rectangle(-40, 30, 80, 12, a),
        circle(-48, -26, 6, a),
        circle(0, -38, 7, a),
        circle(48, -26, 6, a),
        circle(0, 10, 6, b),
        circle(-22, 13, 4.5, b),
        circle(22, 13, 4.5, b),
    ]


def tower(a, b):
    return [
        path("M-28,46 V-10 H-38 V-44 H-22 V-32 H-8 V-44 H8 V-32 H22 V-44 H38 V-10 H28 V46 Z", a),
        path("M-10,46 V24 Q-10,12 0,12 Q10,12 10,24 V46 Z", b),
        rectangle(-18, -4, 8, 12, b),
        rectangle(10, -4, 8, 12, b),
    ]


def anchor(a, b):
    return [
        circle(0, -36, 9, "none", f' stroke="{a}" stroke-width="7"'),
        line("M0,-26 V40 M-20,-12 H20 M-38,14 Q-32,42 0,42 Q32,42 38,14", a, 9),
        polygon([(-50, 18), (-38, -2), (-26, 18)], a),
        polygon([(50, 18), (38, -2), (26, 18)], a),
    ]


def ship(a, b):
    return [
        path("M-48,18 H48 L32,44 H-32 Z", a),
        rectangle(-3, -46, 6, 64, a),
        path("M8,-44 Q42,-20 40,10 H8 Z", a),
        path("M-8,-34 Q-34,-14 -34,10 H-8 Z", a),
        line("M-34,30 H34", b, 4),
    ]


def pine(a, b):
    return [rectangle(-6, 30, 12, 18, a)] + [
        polygon([(0, top), (half, top + 30), (-half, top + 30)], a) for top, half in ((-48, 22), (-28, 30), (-4, 38))
    ]


def tree(a, b):
    return [
        path("M-7,4 H7 L10,46 H-10 Z", a),
        circle(0, -22, 24, a),
        circle(-24, -6, 19, a),
        circle(24, -6, 19, a),
        line("M0,18 L-16,4 M0,10 L14,-4", b, 4),
    ]


def leaf(a, b):
    return [
        path(
            "M0,-48 Q18,-40 14,-26 Q32,-26 28,-8 Q42,2 28,16 Q24,30 6,28 L4,48 "
            "H-4 L-6,28 Q-24,30 -28,16 Q-42,2 -28,-8 Q-32,-26 -14,-26 "
            "Q-18,-40 0,-48 Z",
            a,
        ),
        line("M0,-30 V28 M0,-6 L14,-14 M0,-6 L-14,-14 M0,12 L16,4 M0,12 L-16,4", b, 3.5),
    ]


def sun(a, b):
    return [polygon(spikes(0, 0, 48, 30, 12), a), circle(0, 0, 24, b), circle(0, 0, 19, a)]


def mountain(a, b):
    return [
        path("M-50,36 L-14,-38 L6,2 L18,-18 L50,36 Z", a),
        path("M-14,-38 L-25,-15 L-17,-18 L-11,-10 L-3,-16 Z", b),
        path("M18,-18 L11,-5 L18,-6 L24,-7 Z", b),
    ]


def waves(a, b):
    return [
        line(
            f"M-42,{y} Q-31.5,{y - 18} -21,{y} Q-10.5,{y + 18} 0,{y} Q10.5,{y - 18} 21,{y} Q31.5,{y + 18} 42,{y}", a, 9
        )
        for y in (-24, 0, 24)
    ]


def eagle(a, b):
    wings = mirrored(
        lambda s: f"M{s * 3},-16 Q{s * 18},-46 {s * 50},-42 Q{s * 42},-32 {s * 47},-22 "
        f"Q{s * 37},-18 {s * 39},-6 Q{s * 29},-3 "
        f"{s * 28},8 Q{s * 16},8 {s * 3},20 Z",
        a,
    )
    return wings + [
        ellipse(0, 2, 11, 24, a),
        path("M-14,46 L-7,18 H7 L14,46 L5,40 L0,48 L-5,40 Z", a),
        circle(2, -26, 10, a),
        path("M9,-32 L22,-25 L10,-20 Z", a),
        circle(4, -28, 2.5, b),
    ]


def lion(a, b):
    return [
        polygon(spikes(0, 0, 48, 36, 13), a),
        path("M-24,-18 Q0,-34 24,-18 L20,14 Q10,32 0,32 Q-10,32 -20,14 Z", b),
        path("M-8,6 H8 L0,15 Z", a),
        line("M0,14 V20 M0,20 Q-6,25 -10,20 M0,20 Q6,25 10,20", a, 3.5),
        circle(-11, -7, 4, a),
        circle(11, -7, 4, a),
    ]


def wolf(a, b):
    return [
        path("M-42,-46 L-16,-26 H16 L42,-46 L46,0 L24,20 L10,42 H-10 L-24,20 L-46,0 Z", a),
        polygon([(-26, -8), (-8, 2), (-20, 6)], b),
        polygon([(26, -8), (8, 2), (20, 6)], b),
        polygon([(-8, 30), (8, 30), (0, 40)], b),
    ]


def bull(a, b):
    horns = mirrored(lambda s: f"M{s * 14},-16 Q{s * 36},-12 {s * 36},-44 Q{s * 62},-6 {s * 16},4 Z", a)
    return horns + [
        path("M-18,-20 H18 L24,0 L14,40 Q0,50 -14,40 L-24,0 Z", a),
        circle(-10, 2, 4, b),
        circle(10, 2, 4, b),
        circle(-6, 34, 3, b),
        circle(6, 34, 3, b),
    ]


def horse(a, b):
    return [
        path(
            "M-22,48 Q-24,28 -4,14 Q0,6 -8,6 L-28,20 L-42,8 Q-34,-18 -12,-32 "
            "L-12,-48 L2,-38 Q34,-30 36,8 Q37,32 32,48 Z",
            a,
        ),
        circle(-13, -14, 4, b),
        line("M14,-24 Q26,-6 22,18", b, 4),
    ]


def fish(a, b):
    return [
        path("M-48,2 Q-20,-34 18,-10 L44,-30 Q36,0 44,30 L18,12 Q-20,36 -48,2 Z", a),
        circle(-28, -3, 4, b),
        line("M-12,-14 Q-4,2 -12,16", b, 4),
    ]


def key(a, b):
    return [
        circle(0, -26, 15, "none", f' stroke="{a}" stroke-width="9"'),
        rectangle(-5, -10, 10, 58, a),
        rectangle(0, 22, 22, 9, a),
        rectangle(0, 38, 16, 9, a),
    ]


def swords(a, b):
    result = []
    for side in (1, -1):
        blade = [(0, -54), (5, -44), (5, 22), (-5, 22), (-5, -44)]
        result += [polygon(turn(part, side * 38), a) for part in (blade, box(-15, 22, 30, 7), box(-4, 28, 8, 18))]
    return result


def hammers(a, b):
    return [
        polygon(turn(part, side * 40), a) for side in (1, -1) for part in (box(-4.5, -30, 9, 82), box(-20, -46, 40, 20))
    ]


def wheel(a, b):
    return [circle(0, 0, 28, "none", f' stroke="{a}" stroke-width="8"'), circle(0, 0, 9, a)] + [
        polygon(band((0, 0), point, 6), a) for point in ring(0, 0, 47, 8)
    ]


def bridge(a, b):
    return [
        path("M-50,-14 Q0,-34 50,-14 V34 H38 Q36,6 21,6 Q6,6 5,34 H-5 Q-6,6 -21,6 Q-36,6 -38,34 H-50 Z", a),
        line("M-46,42 H46", a, 5),
    ]


def flame(a, b):
    return [
        path("M4,-50 Q38,-12 34,16 Q30,48 0,48 Q-30,48 -34,16 Q-34,-2 -18,-18 Q-16,-4 -6,-2 Q-14,-26 4,-50 Z", a),
        path("M2,2 Q18,16 14,30 Q10,41 0,41 Q-12,40 -13,28 Q-12,16 2,2 Z", b),
    ]


def wheat(a, b):
    grains = [ellipse(side * 11, y, 7, 12, a, side * 35) for side in (1, -1) for y in (-22, -4, 14)]
    return [line("M0,-30 V48", a, 5), ellipse(0, -38, 7, 12, a)] + grains


def rose(a, b):
    return (
        [circle(x, y, 19, a) for x, y in ring(0, 0, 24, 5)]
        + [circle(x, y, 9, b) for x, y in ring(0, 0, 12, 5)]
        + [circle(0, 0, 9, a)]
    )


def lily(a, b):
    sides = mirrored(
        lambda s: (
            f"M{s * 5},12 Q{s * 10},-26 {s * 34},-26 Q{s * 52},-14 {s * 36},6 "
            f"Q{s * 38},-8 {s * 28},-8 Q{s * 18},-6 {s * 16},12 Z"
        ),
        a,
    )
    return sides + [
        path("M0,-50 Q22,-22 8,12 H-8 Q-22,-22 0,-50 Z", a),
        rectangle(-24, 14, 48, 8, a),
        path("M-7,24 H7 L12,36 L0,50 L-12,36 Z", a),
    ]


def moon(a, b):
    return [crescent(-6, 0, 44, 12, 0, 35, a), star(20, 0, 20, a, 180)]


def palm(a, b):
    return [
        line("M4,46 Q-4,10 4,-16", a, 8),
        line(
            "M4,-16 Q-20,-34 -42,-8 M4,-16 Q-16,-20 -26,12 M4,-16 Q26,-34 46,-6 "
            "M4,-16 Q24,-18 30,14 M4,-16 Q0,-38 -18,-42 "
            "M4,-16 Q10,-38 28,-42",
            a,
            7,
        ),
    ]


def lighthouse(a, b):
    return [
        path("M-12,-24 H12 L20,46 H-20 Z", a),
        rectangle(-9, -42, 18, 16, a),
        polygon([(-14, -42), (0, -52), (14, -42)], a),
        path("M-14,-6 H14 L15.5,8 H-15.5 Z", b),
        path("M-17,22 H17 L18.5,34 H-18.5 Z", b),
        polygon([(-14, -36), (-48, -46), (-48, -22), (-14, -32)], a),
        polygon([(14, -36), (48, -46), (48, -22), (14, -32)], a),
    ]


def windmill(a, b):
    blades = [
        polygon(turn(part, angle, (0, -14)), a)
        for angle in (45, 135, 225, 315)
        for part in (box(-2, -54, 4, 40), box(2, -52, 11, 26))
    ]
    return [path("M-10,-10 H10 L20,48 H-20 Z", a)] + blades + [circle(0, -14, 5, b), rectangle(-5, 32, 10, 16, b)]


def swallow(a, b):
    return [
        path("M-50,-26 Q-16,-34 2,-6 Q22,-34 50,-30 Q28,-16 14,10 L20,46 L4,24 L-14,44 L-8,10 Q-24,-14 -50,-26 Z", a)
    ]


def bear(a, b):
    return [
        circle(-28, -28, 14, a),
        circle(28, -28, 14, a),
        circle(0, 2, 40, a),
        ellipse(0, 16, 17, 14, b),
        ellipse(0, 10, 7, 5, a),
        circle(-15, -8, 4.5, b),
        circle(15, -8, 4.5, b),
    ]


def shark(a, b):
    return [
        path("M-34,18 Q-10,-42 34,-46 Q16,-14 28,18 Z", a),
        line("M-46,32 Q-34,20 -23,32 Q-11,44 0,32 Q11,20 23,32 Q34,44 46,32", a, 8),
    ]


def bolt(a, b):
    return [polygon([(12, -50), (-30, 8), (-4, 8), (-14, 50), (30, -14), (4, -14)], a)]


def gem(a, b):
    return [
        polygon([(-28, -36), (28, -36), (48, -10), (0, 44), (-48, -10)], a),
        line("M-46,-10 H46 M-18,-10 L0,38 L18,-10 L0,-34 L-18,-10", b, 4),
    ]


def ball(a, b):
    seams = " ".join(f"M{x:.1f},{y:.1f} L{x * 2:.1f},{y * 2:.1f}" for x, y in ring(0, 0, 18, 5))
    edge = [
        polygon([(x * 0.72, y * 0.72), *turn([(x, y)], -18), (x * 1.03, y * 1.03), *turn([(x, y)], 18)], b)
        for x, y in ring(0, 0, 44, 5)
    ]
    return [circle(0, 0, 46, a), polygon(ring(0, 0, 18, 5), b), line(seams, b, 5)] + edge


def blossom(a, b):
    petals = []
    for angle in range(0, 360, 72):
        petals.append(path("M0,0 Q-26,-24 -12,-44 L0,-36 L12,-44 Q26,-24 0,0 Z", a, f' transform="rotate({angle})"'))
    return petals + [circle(x, y, 3.5, b) for x, y in ring(0, 0, 15, 5)] + [circle(0, 0, 5, b)]


def snow(a, b):
    arm = "M0,0 V-46 M0,-28 L-12,-40 M0,-28 L12,-40"
    return [line(arm, a, 7).replace("/>", f' transform="rotate({angle})"/>') for angle in range(0, 360, 60)]


def comet(a, b):
    return [polygon([(-48, 44), (-2, -30), (30, 2)], a), star(16, -14, 34, b), star(16, -14, 27, a)]


def trident(a, b):
    return [line("M0,-30 V46 M-28,-26 V-10 Q-28,8 0,8 Q28,8 28,-10 V-26", a, 8)] + [
        polygon([(x - 11, -26), (x, -48), (x + 11, -26)], a) for x in (-28, 0, 28)
    ]


def stars(a, b):
    return [star(0, -22, 24, a), star(-26, 22, 20, a), star(26, 22, 20, a)]


def bean(a, b):
    return [
        ellipse(-16, 4, 20, 34, a, 20),
        line("M-8,-22 Q-26,-2 -14,10 Q-10,20 -22,32", b, 5),
        ellipse(24, 10, 16, 28, a, -20),
        line("M16,-10 Q30,6 22,16 Q20,24 30,30", b, 4),
    ]


def dune(a, b):
    return [
        circle(14, -22, 17, a),
        path("M-50,34 Q-22,-22 2,6 Q16,18 24,8 Q36,-2 50,34 Z", a),
        line("M-22,-2 Q-24,16 -10,34", b, 4),
    ]


def horn(a, b):
    """A stag's antlers."""
    antlers = [
        line(
            f"M{s * 8},10 Q{s * 12},-8 {s * 28},-14 Q{s * 42},-22 {s * 40},-46 M{s * 26},-13 "
            f"Q{s * 22},-28 {s * 24},-40 M{s * 38},-24 L{s * 50},-32",
            a,
            7,
        )
        for s in (1, -1)
    ]
    return antlers + [
        path("M-16,2 H16 L10,36 Q0,50 -10,36 Z", a),
        polygon([(-14, 6), (-30, 0), (-18, 16)], a),
        polygon([(14, 6), (30, 0), (18, 16)], a),
        circle(-6, 16, 2.5, b),
        circle(6, 16, 2.5, b),
    ]


CHARGES = {
    charge.__name__: charge
    for charge in (
        crown,
        tower,
        anchor,
        ship,
        pine,
        tree,
        leaf,
        sun,
        mountain,
        waves,
        eagle,
        lion,
        wolf,
        bull,
        horse,
        fish,
        key,
        swords,
        hammers,
        wheel,
        bridge,
        flame,
        wheat,
        rose,
        lily,
        moon,
        palm,
        lighthouse,
        windmill,
        swallow,
        bear,
        shark,
        bolt,
        gem,
        ball,
        blossom,
        snow,
        comet,
        trident,
        stars,
        bean,
        dune,
        horn,
    )
}
