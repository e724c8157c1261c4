"""Gives flat shapes their light: a shape bulges, and the sun stands at the top left."""

from math import hypot, sqrt

from kit import CLEAR, Grid

SUN = (-0.5, -0.62, 0.6)


def _depth(shape, x, y, reach):
    """How far the nearest place outside the shape is, up to `reach`."""
    best = reach
    for row in range(y - reach, y + reach + 1):
        for column in range(x - reach, x + reach + 1):
            if (column, row) not in shape:
                best = min(best, hypot(column - x, row - y))
    return best


def relief(shape, ramp, bulge=4):
    """Shape: places -> the letter of each. Ramp: letters from light to dark."""
    shape = set(shape)
    height = {}
    for x, y in shape:
        rise = min(_depth(shape, x, y, bulge + 1) / (bulge + 1), 1)
        height[x, y] = sqrt(1 - (1 - rise) ** 2) * bulge
    result = {}
    for x, y in shape:
        here = height[x, y]
        slope_x = (height.get((x + 1, y), here * 0.4) - height.get((x - 1, y), here * 0.4)) / 2
        slope_y = (height.get((x, y + 1), here * 0.4) - height.get((x, y - 1), here * 0.4)) / 2
        length = sqrt(slope_x**2 + slope_y**2 + 1)
        light = (-slope_x * SUN[0] - slope_y * SUN[1] + SUN[2]) / length
        dark = min(max(0.8 - light * 0.85, 0), 0.999)
        result[x, y] = ramp[int(dark * len(ramp))]
    return result


def lit(art, ramps, bulge=3):
    """Letters of `ramps` mark shapes that get their light; all others stay as they are drawn."""
    result = Grid(art.width, art.height)
    for letter, ramp in ramps.items():
        shape = [place for place in art.places() if art[place] == letter]
        for place, shade in relief(shape, ramp, bulge).items():
            result[place] = shade
    for place in art.places():
        if art[place] not in ramps and art[place] != CLEAR:
            result[place] = art[place]
    return result
