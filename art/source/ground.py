"""Ground tiles whose edges fit: patches of path, water or paving that lie in the turf."""

import math

from kit import Grid

TILE = 20

# Which corners of a tile the patch covers: north-west, north-east, south-west, south-east.
EDGES = {
    "nw": (0, 0, 0, 1),
    "n": (0, 0, 1, 1),
    "ne": (0, 0, 1, 0),
    "w": (0, 1, 0, 1),
    "": (1, 1, 1, 1),
    "e": (1, 0, 1, 0),
    "sw": (0, 1, 0, 0),
    "s": (1, 1, 0, 0),
    "se": (1, 0, 0, 0),
}
# The bends that look into a patch.
BENDS = {
    "in_nw": (0, 1, 1, 1),
    "in_ne": (1, 0, 1, 1),
    "in_sw": (1, 1, 0, 1),
    "in_se": (1, 1, 1, 0),
}
BLADE_TIPS = (0, 1, 0, 0, 0, 1, 2, 0, 0, 1, 0, 0, 1, 0, 0, 0, 2, 1, 0, 0)


def covered(corners, x, y):
    """Does the patch reach this pixel? Its border wanders a little, the same way in every tile."""
    right = min(max((x + 0.5) / TILE, 0), 1)
    down = min(max((y + 0.5) / TILE, 0), 1)
    north_west, north_east, south_west, south_east = corners
    north = north_west + (north_east - north_west) * right
    south = south_west + (south_east - south_west) * right
    turn = 2 * math.pi / TILE
    wander = 0.06 * math.cos(turn * x) + 0.03 * math.cos(2 * turn * x) + 0.06 * math.cos(turn * y)
    tip = BLADE_TIPS[x % TILE] * 0.035
    return north + (south - north) * down + wander + tip > 0.5


def tile(face, marks):
    """A full tile of one letter with marks on it: (drawing, x, y)."""
    result = Grid(TILE, TILE, face)
    for mark, x, y in marks:
        result.stamp(mark, x, y)
    return result


def patch(corners, face, bank, shore):
    """A tile of turf that the face, a full tile, covers in part.

    bank: letters that follow the turf downwards; shore: the line above the turf.
    """
    result = tile("M", [])
    for x, y in result.places():
        if covered(corners, x, y):
            result[x, y] = face[x, y] if covered(corners, x, y + 1) else shore
            for depth, letter in enumerate(bank, 1):
                if not covered(corners, x, y - depth):
                    result[x, y] = letter
                    break
        elif covered(corners, x, y + 1) or covered(corners, x + 1, y):
            result[x, y] = "l"
        elif covered(corners, x, y - 1) or covered(corners, x - 1, y):
            result[x, y] = "L"
    return result


def patches(name, sides, face, bank, shore):
    """The tiles of a patch for EDGES or BENDS, each named after its side."""
    return {
        f"{name}_{side}".rstrip("_"): patch(corners, face, bank, shore)
        for side, corners in sides.items()
    }
