"""The night at the foot of full screens. It is laid over their dark ground half faded."""

import math
import random

from kit import Grid, drawn, save_picture
from title import waves

WIDTH, HEIGHT = 352, 310

PINE = drawn(
    """
.......#.......
......###......
......###......
.....#####.....
....#######....
...#########...
.....#####.....
....#######....
...#########...
..###########..
....#######....
...#########...
..###########..
.#############.
...#########...
..###########..
.#############.
###############
......###......
......###......
"""
)
HOUSE = drawn(
    """
...................###....
...................###....
......##############.#....
.....###################..
...######################.
..#######################.
##########################
##########################
..######################..
..######################..
..###aa###aa####aa######..
..###aa###aa####aa######..
..##############aa######..
..##############aa######..
..######################..
"""
)
MILL = drawn(
    """
......#####......
.....#######.....
....#########....
....####a####....
....####a####....
....#########....
....#########....
....#########....
...###########...
...###########...
...###########...
...###########...
..#############..
..#####aaa#####..
..#####aaa#####..
.######aaa######.
.######aaa######.
.###############.
"""
)
MOON = drawn(
    """
.....###.......
...####........
..####.........
.####..........
.####..........
####...........
####...........
####..........#
#####........##
.#####......##.
.#############.
..###########..
....#######....
"""
)


def hills(scene, height_at, letter):
    for x in range(WIDTH):
        scene.fill(x, round(height_at(x)), 1, HEIGHT, letter)


def standing(scene, art, x, height_at, letter):
    """Sunk a little into the hill, which is its colour."""
    ground = round(height_at(x + art.width / 2))
    scene.stamp(art.swapped({"#": letter}), x, ground - art.height + 2)


def stars(scene):
    generator = random.Random(4)
    for row in range(0, 190, 30):
        for column in range(0, WIDTH, 88):
            x, y = column + generator.randrange(10, 78), row + generator.randrange(30)
            scene[x, y] = "w"
            if generator.random() < 0.35:
                scene.stamp(drawn(".g.\ngWg\n.g."), x - 1, y - 1)


def sails(scene, x, y, letter):
    for turn in (0.65, 2.22, 3.79, 5.36):
        for far in range(2, 24):
            for wide in range(4 if far > 5 else 1):
                side = turn + 1.57
                scene[
                    round(x + far * math.cos(turn) + wide * 0.7 * math.cos(side)),
                    round(y - far * math.sin(turn) - wide * 0.7 * math.sin(side)),
                ] = letter


def night():
    scene = Grid(WIDTH, HEIGHT)
    stars(scene)
    scene.stamp(MOON.swapped({"#": "w"}), 284, 36)
    hills(scene, waves(194, (11, 29, 0.9), (5, 13, 2.4)), "d")
    middle = waves(226, (10, 41, 3.6), (4, 17, 1))
    for x in (10, 32, 142, 160, 178, 326):
        standing(scene, PINE, x, middle, "s")
    standing(scene, MILL, 262, middle, "s")
    sails(scene, 270, round(middle(270)) - 14, "s")
    hills(scene, middle, "s")
    near = waves(252, (9, 52, 2.9), (3, 19, 0.4))
    for x in (30, 50, 112, 212, 230):
        standing(scene, PINE, x, near, "k")
    standing(scene, HOUSE, 78, near, "k")
    hills(scene, near, "k")
    return scene


def main():
    save_picture("ui", "ui_night", night())


if __name__ == "__main__":
    main()
