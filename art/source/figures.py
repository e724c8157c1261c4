"""Helpers for figures: the cell they are posed in, what a hand holds, limbs, trails, the fall.

Poses count in steps of two pixels; half a step is one.
"""

import math

from kit import CLEAR, INK, PALETTE, Grid, drawn, fine

CELL = 64
GROUND = 63  # the row of the line under the feet


# Trousers and boots of the heroes who wear them.
LEGS = {
    "stand": fine(
        """
..sn.nn..
..sn.nn..
..to.oo..
..tto.ooo
"""
    ),
    "forth": fine(
        """
...snnn..
.nn..sn..
.oo..tto.
.o....tto
"""
    ),
    "near": fine(
        """
...snn...
...snnn..
...toooo.
...tto...
"""
    ),
    "back": fine(
        """
...nnnn..
.sn...nn.
.to...oo.
.t.....oo
"""
    ),
    "far": fine(
        """
...nnn...
..snnnn..
..to.oo..
.....ooo.
"""
    ),
    "wide": fine(
        """
..snnnnn.
.sn....nn
.to....oo
.tto...oo
"""
    ),
    "lunge": fine(
        """
...snnnnn..
.sn.....nn.
to......ooo
t.......ooo
"""
    ),
    "kneel": fine(
        """
.........
..snnnnn.
.tton.nn.
.tttotooo
"""
    ),
}


class Pose(Grid):
    """A cell in which a figure is put together."""

    def __init__(self):
        super().__init__(CELL, CELL)

    def put(self, art, x, y):
        return self.stamp(art, round(2 * x), round(2 * y))

    def cover(self, art, x, y, line=INK):
        """With a line round the art where it covers what is there."""
        return self.overlay(art, round(2 * x), round(2 * y), line)


def centred(art, hand):
    """The thing in a square with the hand in its middle, so that it can be turned."""
    size = 2 * max(art.width, art.height) + 1
    return Grid(size, size).stamp(art, size // 2 - hand[0], size // 2 - hand[1])


def held(upright, slanted, hand, slanted_hand):
    """A thing in eight directions, from one drawing that points up and one that points up right.

    Each direction is a square with the hand in its middle. The lit side stays up or left.
    """

    def relit(art):
        return art.swapped({"W": "g", "g": "W"})

    up, rise = centred(upright, hand), centred(slanted, slanted_hand)
    right = up.turned().turned().turned()
    fall = relit(rise.upended())
    return {
        "up": up,
        "rise": rise,
        "right": right,
        "fall": fall,
        "down": up.upended(),
        "back_fall": fall.mirrored(),
        "back": right.mirrored(),
        "back_rise": rise.mirrored(),
    }


def hold(cell, thing, hand):
    middle = thing.width // 2
    return cell.overlay(thing, round(2 * hand[0]) - middle + 1, round(2 * hand[1]) - middle + 1)


FIST = drawn(".SS.\nSSSr\nSSrr\n.rr.")
PALM = drawn(".SS.\nSSSS\nSSSr\n.Sr.")


def limb(start, end, light, dark, hand=FIST):
    """A sleeve four pixels thick with a hand at its end, as a cell of its own."""
    result = Pose()
    steps = round(2 * max(abs(end[0] - start[0]), abs(end[1] - start[1]), 0.5))
    places = [
        tuple(round(2 * (a + (b - a) * step / steps)) for a, b in zip(start, end))
        for step in range(steps + 1)
    ]
    for x, y in places:
        result.fill(x, y + 1, 4, 2, dark)
        result.fill(x + 1, y, 2, 4, dark)
    for x, y in places:
        result.fill(x, y + 1, 3, 1, light)
        result.fill(x + 1, y, 2, 1, light)
    return result.put(hand, *end)


def trail(centre, radius, start, end, letters, fine=2):
    """A swing's crescent from one angle to another (degrees, 0 right, 90 up), widest at its end.

    The letters colour it from the outside in, a step each. A step is so many pixels.
    """
    result = Grid(fine * CELL // 2, fine * CELL // 2)
    for x, y in result.places():
        right, up = x / fine - centre[0], centre[1] - y / fine
        along = ((start - math.degrees(math.atan2(up, right))) % 360) / (start - end)
        depth = radius - math.hypot(right, up)
        if along <= 1 and 0 <= depth < len(letters) * along**0.7:
            result[x, y] = letters[int(depth)]
    return result


def sparkles(places, letters="WY", fine=2):
    """Small four-pointed lights: (x, y, size), size 0 to 3. A step is so many pixels."""
    result = Grid(fine * CELL // 2, fine * CELL // 2)
    for x, y, size in places:
        x, y = round(fine * x), round(fine * y)
        reach = fine * size
        for right in range(-reach, reach + 1):
            for down in range(-reach, reach + 1):
                far, near = sorted((abs(right), abs(down)), reverse=True)
                if far + 3 * near <= reach:
                    result[x + right, y + down] = letters[-1]
        result.fill(x, y, fine, fine, letters[-1])
        result[x, y] = letters[0]
        for right, down in ((1, 0), (-1, 0), (0, 1), (0, -1)) if fine > 1 and size else ():
            result[x + right, y + down] = letters[0]
    return result


def flat(figure, letter, line):
    """The bare shape in one colour."""
    return figure.swapped({x: letter for x in PALETTE if x not in (CLEAR, INK)} | {INK: line})


def born(figure):
    """A beam of light comes down, and the figure steps out of it."""
    beam = Grid(CELL, CELL)
    beam.fill(25, 0, 15, GROUND, "Y")
    beam.fill(29, 0, 7, GROUND, "W")
    thin = Grid(CELL, CELL)
    thin.fill(30, 0, 5, GROUND, "Y")
    thin.fill(31, 0, 3, GROUND, "W")
    lights = [(6, 26, 1), (26, 24, 1), (9, 14, 0), (24, 12, 1)]
    return [
        thin.stamp(sparkles([(12, 29, 1), (21, 28, 1)])),
        beam.stamp(flat(figure, "W", "Y")).stamp(sparkles(lights)),
        flat(figure, "Y", "a").stamp(sparkles([(x, y - 4, 1) for x, y, _ in lights])),
        figure.copy().stamp(sparkles([(x, y - 8, 0) for x, y, _ in lights])),
    ]


def fallen(figure):
    """The figure on its back, head to the left; then it fades into rising lights."""
    turned = figure.turned()
    shape = [place for place in turned.places() if turned[place] != CLEAR]
    left = min(x for x, _ in shape)
    right = max(x for x, _ in shape)
    lowest = max(y for _, y in shape)
    down = turned.moved((CELL - left - right) // 2, GROUND - lowest)
    faded = down.copy()
    for x, y in down.places():
        if (x + y) % 2:
            faded[x, y] = CLEAR
    return [
        down,
        down.copy().stamp(sparkles([(9, 14, 0), (19, 16, 0)], "Wc")),
        faded.stamp(sparkles([(8, 8, 1), (15, 13, 1), (22, 6, 1), (26, 15, 0)], "Wc")),
    ]
