"""The colours that clubs and nations play in."""

COLORS = {
    "white": "#f4f4ee",
    "cream": "#f5e6bd",
    "silver": "#b9c3cf",
    "black": "#17191f",
    "red": "#d81e30",
    "crimson": "#a01233",
    "wine": "#6f1631",
    "orange": "#f7761c",
    "amber": "#f5a300",
    "yellow": "#ffd130",
    "lime": "#a5cf2f",
    "green": "#12964a",
    "forest": "#0b5935",
    "teal": "#0c8c8c",
    "mint": "#7fdcb5",
    "sky": "#74bdee",
    "blue": "#1f5fd3",
    "navy": "#14285a",
    "violet": "#6a37b5",
    "pink": "#f27aa8",
    "brown": "#70421f",
}


def luminance(color):
    """The perceived brightness of a colour, from 0 to 1."""

    def linear(part):
        value = int(part, 16) / 255
        return value / 12.92 if value <= 0.04045 else ((value + 0.055) / 1.055) ** 2.4

    return 0.2126 * linear(color[1:3]) + 0.7152 * linear(color[3:5]) + 0.0722 * linear(color[5:7])


def contrast(a, b):
    """The contrast ratio of two colours: 1 for the same colour, 21 for black on white."""
    high, low = sorted((luminance(a), luminance(b)), reverse=True)
    return (high + 0.05) / (low + 0.05)


def distance(a, b):
    """The approximate perceived difference of two colours, from 0 to 765."""
    (r, g, b1), (r2, g2, b2) = [[int(color[i : i + 2], 16) for i in (1, 3, 5)] for color in (a, b)]
    return (2 * (r - r2) ** 2 + 4 * (g - g2) ** 2 + 3 * (b1 - b2) ** 2) ** 0.5


def least_distance(a, b):
    """The smaller one of two distances: for normal vision, and for red-green colour blindness."""

    def mixed(color):
        yellow = round(0.3 * int(color[1:3], 16) + 0.7 * int(color[3:5], 16))
        return f"#{yellow:02x}{yellow:02x}{color[5:]}"

    return min(distance(a, b), distance(mixed(a), mixed(b)))
