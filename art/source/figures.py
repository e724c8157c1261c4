"""Helpers for fighting figures: what a hand holds, limbs, trails of a swing, the fall."""

import math

from kit import CLEAR, INK, PALETTE, Grid, drawn

CELL = 32
GROUND = 31  # the row of the line under the feet


# Trousers and boots of the heroes who wear them.
LEGS = {
    "stand": drawn(
        """
..sn.nn..
..sn.nn..
..to.oo..
..tto.ooo
"""
    ),
    "forth": drawn(
        """
...snnn..
.nn..sn..
.oo..tto.
.o....tto
"""
    ),
    "near": drawn(
        """
...snn...
...snnn..
...toooo.
...tto...
"""
    ),
    "back": drawn(
        """
...nnnn..
.sn...nn.
.to...oo.
.t.....oo
"""
    ),
    "far": drawn(
        """
...nnn...
..snnnn..
..to.oo..
.....ooo.
"""
    ),
    "wide": drawn(
        """
..snnnnn.
.sn....nn
.to....oo
.tto...oo
"""
    ),
    "lunge": drawn(
        """
...snnnnn..
.sn.....nn.
to......ooo
t.......ooo
"""
    ),
    "kneel": drawn(
        """
.........
..snnnnn.
.tton.nn.
.tttotooo
"""
    ),
}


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
    return cell.overlay(thing, hand[0] - middle, hand[1] - middle)


def limb(start, end, light, dark):
    """A sleeve two pixels thick, as a cell of its own."""
    result = Grid(CELL, CELL)
    steps = max(abs(end[0] - start[0]), abs(end[1] - start[1]), 1)
    for step in range(steps + 1):
        x = round(start[0] + (end[0] - start[0]) * step / steps)
        y = round(start[1] + (end[1] - start[1]) * step / steps)
        result[x, y] = light
        result[x + 1, y] = dark
        result[x, y + 1] = dark if result[x, y + 1] == CLEAR else result[x, y + 1]
    return result


def trail(centre, radius, start, end, letters):
    """A swing's crescent from one angle to another (degrees, 0 right, 90 up), widest at its end.

    The letters colour it from the outside in.
    """
    result = Grid(CELL, CELL)
    for x, y in result.places():
        right, up = x - centre[0], centre[1] - y
        along = ((start - math.degrees(math.atan2(up, right))) % 360) / (start - end)
        depth = radius - math.hypot(right, up)
        if along <= 1 and 0 <= depth < len(letters) * along**0.7:
            result[x, y] = letters[int(depth)]
    return result


def sparkles(places, letters="WY"):
    """Small four-pointed lights: (x, y, size), size 0 to 2."""
    result = Grid(CELL, CELL)
    for x, y, size in places:
        for arm in range(1, size + 1):
            for right, down in ((arm, 0), (-arm, 0), (0, arm), (0, -arm)):
                result[x + right, y + down] = letters[-1]
        result[x, y] = letters[0]
    return result


def flat(figure, letter, line):
    """The bare shape in one colour."""
    return figure.swapped({x: letter for x in PALETTE if x not in (CLEAR, INK)} | {INK: line})


def born(figure):
    """A beam of light comes down, and the figure steps out of it."""
    beam = Grid(CELL, CELL)
    beam.fill(13, 0, 7, GROUND, "Y")
    beam.fill(15, 0, 3, GROUND, "W")
    thin = Grid(CELL, CELL)
    thin.fill(15, 0, 3, GROUND, "Y")
    thin.fill(16, 0, 1, GROUND, "W")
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
