"""What an adventure shows: doors, the signs above them, and the torn map that leads there, with the
compass that lies beside it."""

import random
from math import hypot

from ember_isle import EmberIsle
from goods import EQUIPMENT, ITEMS, thing
from kit import INK, Grid, drawn, icon, save_picture
from icons import HUD
from map_marks import disc
from relief import relief
from world_map import origin_land

PIECE = 76
FADED = {"L": "i", "M": "L", "l": "M", "m": "l", "f": "m", "b": "B", "B": "c", "o": "t", "t": "h"}
TARGET = drawn(
    """
...kkkkk...
.kkYYYYYkk.
.kYWWWWWYk.
kYWWRRRWWYk
kYWRRRRRWYk
kYWRRYRRWYk
kYWRRRRRWYk
kYWWRRRWWYk
.kYWWWWWYk.
.kkYYYYYkk.
...kkkkk...
"""
)
CROSS = drawn(
    """
kkk.....kkk
kRRk...kRRk
kRRRk.kRRRk
.kRRRkRRRk.
..kRRRRRk..
...kRRRk...
..kRRRRRk..
.kRRRkRRRk.
kRRRk.kRRRk
kRRk...kRRk
kkk.....kkk
"""
)


def door():
    """White and grey, to be tinted with the colour of what waits behind it."""
    cell = Grid(46, 60)

    def inside(x, y, rim):
        if y > 55 - rim * 0.4:
            return False
        away = hypot(x - 22.5, min(y - 23, 0))
        return away < 21.5 - rim

    arch = [p for p in cell.places() if inside(*p, 0) and not inside(*p, 7)]
    for place, letter in relief(arch, "WWwwgs", 3).items():
        cell[place] = letter
    for x, y in cell.places():
        if inside(x, y, 7):
            away = hypot((x - 22.5) / 13, (y - 32) / 22)
            cell[x, y] = "gwWgwWW"[int(away * 9 + (x + y) / 40) % 7]
        elif (x, y) in arch and (y % 9 == 5 if y > 23 else (x - y) % 13 == 0):
            cell[x, y] = "s"
    cell.fill(1, 55, 44, 4, "w")
    cell.fill(1, 58, 44, 1, "g")
    return cell.outlined()


def compass():
    """Its needle is red to the north."""
    face = disc(41, 3, "e", "o", "a", "Y")
    for x, y in ((20, 5), (20, 34), (5, 20), (34, 20), (10, 10), (30, 10), (10, 30), (30, 30)):
        face.fill(x, y, 2 if x == 5 or x == 34 else 1, 2 if x == 20 else 1, "o")
    needle = Grid(41, 41)
    for x, y in needle.places():
        if abs(x - 20) <= 4.5 - abs(y - 20) * 0.38:
            needle[x, y] = ("R" if x > 19 else "q") if y < 20 else ("b" if x > 19 else "B")
    needle.fill(19, 19, 3, 3, "k")
    return face.stamp(needle.outlined())


def chart(world, left, top, seed):
    """Four pieces of a world's map that fit side by side, with a way from a ring to a cross."""
    chance = random.Random(seed)
    paper = world.cut(left, top, 4 * PIECE, PIECE).swapped(FADED)
    height = PIECE / 2
    for x in range(14, 4 * PIECE - 12):
        height = min(max(height + chance.uniform(-1.2, 1.2), 20), PIECE - 20)
        if x % 9 == 0:
            paper.fill(x - 1, round(height) - 1, 6, 6, INK)
            paper.fill(x, round(height), 4, 4, "R")
        if x == 14:
            start = round(height)
    paper.stamp(TARGET, 8, start - 5).stamp(CROSS, 4 * PIECE - 20, round(height) - 5)

    def torn():
        edge, offset = [], 0
        for _ in range(4 * PIECE):
            offset = min(max(offset + chance.choice((-1, 0, 0, 1)), -3), 3)
            edge.append(offset)
        return edge

    above, below = torn(), torn()
    tears = [torn() for _ in range(5)]
    pieces = []
    for number in range(4):
        piece = Grid(PIECE, PIECE)
        for x, y in piece.places():
            place = number * PIECE + x
            out = (
                x - 3 - tears[number][y] * (number > 0),
                PIECE - 4 - x + tears[number + 1][y] * (number < 3),
                y - 3 - abs(above[place]),
                PIECE - 4 - y - abs(below[place]),
            )
            if min(out) >= 0:
                piece[x, y] = "e" if min(out) < 2 else paper[place, y]
        pieces.append(piece.outlined())
    return pieces


def main():
    save_picture("adventure", "door", door(), pivot=[0.5, 0])
    signs = thing(*ITEMS[5]), thing(*EQUIPMENT[15]), drawn(HUD["star"]), thing(*ITEMS[19])
    for kind, sign in enumerate(signs):
        save_picture("adventure", f"door_sign_{kind}", icon(sign))
    save_picture("adventure", "door_ring", disc(44, 2, "n", "h", "e", "W"))
    save_picture("adventure", "compass", compass())
    land, isle = origin_land(), EmberIsle().draw()
    charts = {
        "fragment": chart(land, 165, 425, 1),
        "fragment_forest": chart(land, 170, 275, 2),
        "fragment_isle": chart(isle, 175, 570, 3),
    }
    for stem, pieces in charts.items():
        for number, piece in enumerate(pieces):
            save_picture("adventure", f"{stem}_{number}", piece)


if __name__ == "__main__":
    main()
