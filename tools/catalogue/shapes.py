"""Shapes as SVG text. The game's SVG renderer doesn't support text, <use> or clipping. So letters and copies are
written out as shapes, and shapes are cut off geometrically."""

from math import acos, atan2, cos, hypot, pi, radians, sin


def number(value):
    return f"{round(value, 2) + 0:g}"


def polygon(points, color, extra=""):
    path = " ".join(f"{number(x)},{number(y)}" for x, y in points)
    return f'<polygon points="{path}" fill="{color}"{extra}/>' if len(points) > 2 else ""


def rectangle(x, y, width, height, color):
    return f'<rect x="{number(x)}" y="{number(y)}" width="{number(width)}" height="{number(height)}" fill="{color}"/>'


def circle(x, y, radius, color, extra=""):
    return f'<circle cx="{number(x)}" cy="{number(y)}" r="{number(radius)}" fill="{color}"{extra}/>'


def path(data, color, extra=""):
    return f'<path d="{data}" fill="{color}"{extra}/>'


def line(data, color, width):
    round_ends = 'stroke-linecap="round" stroke-linejoin="round"'
    return f'<path d="{data}" fill="none" stroke="{color}" stroke-width="{number(width)}" {round_ends}/>'


def box(x, y, width, height):
    return [(x, y), (x + width, y), (x + width, y + height), (x, y + height)]


def turn(points, degrees, center=(0, 0)):
    c, s = cos(radians(degrees)), sin(radians(degrees))
    (a, b) = center
    return [(a + (x - a) * c - (y - b) * s, b + (x - a) * s + (y - b) * c) for x, y in points]


def ring(x, y, radius, count, start=-90):
    """`count` points on a circle, clockwise from `start` in degrees; -90 is the top."""
    return [
        (x + radius * cos(radians(start + 360 * i / count)), y + radius * sin(radians(start + 360 * i / count)))
        for i in range(count)
    ]


def spikes(x, y, outer, inner, count, start=-90):
    """The outline of a star with `count` points."""
    far, near = ring(x, y, outer, count, start), ring(x, y, inner, count, start + 180 / count)
    return [point for pair in zip(far, near) for point in pair]


def star(x, y, radius, color, start=-90, count=5, inner=0.382):
    return polygon(spikes(x, y, radius, radius * inner, count, start), color)


def crescent(x, y, radius, cut_x, cut_y, cut_radius, color):
    """A disc without the part that another disc covers."""
    distance = hypot(cut_x - x, cut_y - y)
    toward = atan2(cut_y - y, cut_x - x)
    half = acos((radius**2 + distance**2 - cut_radius**2) / (2 * radius * distance))
    (ax, ay), (bx, by) = [(x + radius * cos(toward + a), y + radius * sin(toward + a)) for a in (half, -half)]
    beyond = int(radius * cos(half) > distance)
    return path(
        f"M{number(ax)},{number(ay)} "
        f"A{number(radius)},{number(radius)} 0 {int(half < pi / 2)} 1 {number(bx)},{number(by)} "
        f"A{number(cut_radius)},{number(cut_radius)} 0 {beyond} 0 {number(ax)},{number(ay)} Z",
        color,
    )


def cut(points, convex):
    """The part of a polygon inside a convex one, whose points are in clockwise order on the screen."""
    for (ax, ay), (bx, by) in zip(convex, convex[1:] + convex[:1]):

        def side(point):
            return (bx - ax) * (point[1] - ay) - (by - ay) * (point[0] - ax)

        result = []
        for start, end in zip(points, points[1:] + points[:1]):
            s, e = side(start), side(end)
            if s >= 0:
                result.append(start)
            if (s > 0) != (e > 0) and s != e:
                t = s / (s - e)
                if 0 < t < 1:
                    result.append((start[0] + (end[0] - start[0]) * t, start[1] + (end[1] - start[1]) * t))
        points = result
        if not points:
            break
    return points


def band(start, end, width):
    """The corners of a bar along a line."""
    (ax, ay), (bx, by) = start, end
    length = hypot(bx - ax, by - ay)
    x, y = (by - ay) / length * width / 2, -(bx - ax) / length * width / 2
    return [(ax + x, ay + y), (bx + x, by + y), (bx - x, by - y), (ax - x, ay - y)]


def curve(start, first, second, end, steps=8):
    """Points along a Bezier curve, without its start."""
    result = []
    for i in range(1, steps + 1):
        t = i / steps
        a, b, c, d = (1 - t) ** 3, 3 * t * (1 - t) ** 2, 3 * t * t * (1 - t), t**3
        result.append(tuple(a * start[k] + b * first[k] + c * second[k] + d * end[k] for k in (0, 1)))
    return result


def picture(width, height, shapes):
    return (
        f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}" viewBox="0 0 {width} {height}">\n'
        + "\n".join(shape for shape in shapes if shape)
        + "\n</svg>\n"
    )
