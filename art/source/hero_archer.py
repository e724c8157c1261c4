"""The leaf archer: a broad leaf for a hat, a dark braid, and a bow that turns to any side."""

import math

from figures import CELL, LEGS, born, fallen, hold, limb, sparkles
from kit import Grid, clip, drawn, save_sheet

HEAD = drawn(
    """
............i.
......LLLL.il.
....LLLLLLLi..
..LLLLLiLLiLL.
.lLLLLLLiiLLLL
llLLiiiiiLLLLL
mlllLLLLLLiLLl
.ffmmmllllllmm
.uotSSSSSSSSf.
.uooSkSSSkSS..
.uotSkSSSkSS..
..uoqSSSSSqS..
....rSSSSr....
"""
)
SHUT = drawn("SSSSSSSS\nkkSSSkkS")
TORSO = drawn(
    """
.RRRRRRR.
heWeeeehh
.heRReht.
.heeeeht.
.ouYYouu.
.heeehht.
"""
)
BRAID = [
    drawn("..to\n.tou\n.otu\n.ou.\n.R.."),
    drawn("..to\n.tou\ntou.\nou..\nR..."),
    drawn("..to\ntoou\noou.\nR...\n"),
    drawn("R.to\ntoou\n.ou.\n....\n"),
]
QUIVER = drawn("W.R.W\nWRRWW\n.toto\n.toto\n..too\n..too")
BUCKSKIN = {"s": "h", "n": "t", "t": "o", "o": "u"}


def bow(aim, pull=None):
    """Aimed at an angle (degrees, 0 right, 90 up), its grip in the middle.

    With a pull there is an arrow on the string, drawn back by so many pixels.
    """
    size = 31
    result = Grid(size, size)
    right, up = math.cos(math.radians(aim)), math.sin(math.radians(aim))

    def dot(ahead, aside, letter):
        x = size // 2 + ahead * right - aside * up
        y = size // 2 - ahead * up - aside * right
        result[round(x), round(y)] = letter

    nock = -4 - (pull or 0)
    for step in range(-14, 15):
        aside = step / 2
        dot(nock + (nock + 4) * -abs(aside) / 7, aside, "W")
    for step in range(-14, 15):
        aside = step / 2
        ahead = -4 * (abs(aside) / 7) ** 2
        dot(ahead - 1, aside, "h" if abs(aside) > 1 else "R")
        dot(ahead, aside, "t" if abs(aside) > 1 else "v")
    if pull is not None:
        for ahead in range(nock, nock + 11):
            dot(ahead, 0, "e")
        for ahead, letter in ((nock, "R"), (nock + 1, "R"), (nock + 10, "w"), (nock + 11, "W")):
            dot(ahead, 0, letter)
    return result


def archer(
    sink=0,
    lean=0,
    step=0,
    legs="stand",
    hand=(26, 22),
    aim=-20,
    pull=None,
    palm=(12, 25),
    braid=0,
    nod=0,
    shut=False,
):
    """One frame. The hand behind the body holds the bow, the palm draws the string."""
    cell = Grid(CELL, CELL)
    top = 21 + sink
    chest = 11 + step + lean // 2
    cell.stamp(QUIVER, chest - 4, top - 1)
    cell.overlay(LEGS[legs].swapped(BUCKSKIN), 11 + step, 27, "n")
    hand = hand[0] + step, hand[1] + sink
    arm = limb((chest + 6, top + 2), hand, "h", "t")
    cell.overlay(arm.stamp(drawn("Sr\nrr"), *hand), 0, 0, "n")
    if aim is not None:
        hold(cell, bow(aim, pull), hand)
    cell.overlay(TORSO, chest, top, "n")
    head = 9 + step + lean, 8 + sink + nod
    cell.overlay(HEAD, *head, "u")
    cell.overlay(BRAID[braid], head[0] - 1, head[1] + 10, "u")
    if shut:
        cell.stamp(SHUT, head[0] + 4, head[1] + 9)
    palm = palm[0] + step, palm[1] + sink
    arm = limb((chest + 2, top + 2), palm, "W", "h")
    return cell.overlay(arm.stamp(drawn("SS\nSr"), *palm), 0, 0, "n").outlined()


def idle():
    return [archer(), archer(nod=1, braid=1), archer(sink=1, braid=1), archer(sink=1, nod=-1)]


def walk():
    return [
        archer(sink=1, legs="forth", braid=1, palm=(13, 25)),
        archer(legs="near", braid=2),
        archer(sink=1, legs="back", braid=3, palm=(11, 25)),
        archer(legs="far", braid=2),
    ]


def flight(length, height, letters):
    """What an arrow leaves in the air on its way to the right."""
    result = Grid(CELL, CELL)
    for line, letter in enumerate(letters):
        inset = abs(line - len(letters) // 2) * 3
        result.fill(CELL - length + inset, height + line - len(letters) // 2, length, 1, letter)
    return result


def attack():
    level = {"legs": "wide", "hand": (25, 22), "aim": 0}
    return [
        archer(sink=1, palm=(9, 22), braid=1),
        archer(**level, pull=2, palm=(19, 22), braid=1),
        archer(**level, lean=-1, pull=6, palm=(15, 22), braid=1),
        archer(**level, lean=1, palm=(11, 22), braid=2).stamp(flight(6, 22, "W")),
        archer(**level, palm=(11, 23), braid=3),
        archer(hand=(26, 22), aim=-10, braid=1),
    ]


def heavy_shot():
    """Skill 1: the arrow gathers light and leaves in the third frame."""
    level = {"sink": 1, "legs": "lunge", "hand": (25, 21), "aim": 0}
    return [
        archer(**level, lean=-1, pull=3, palm=(16, 21), shut=True, braid=1).stamp(
            sparkles([(27, 22, 1)], "Wi")
        ),
        archer(**level, lean=-2, pull=5, palm=(14, 21), braid=1).stamp(
            sparkles([(26, 22, 3), (29, 15, 0), (30, 28, 0)], "Wi")
        ),
        archer(**level, lean=1, palm=(10, 21), braid=3)
        .stamp(flight(9, 22, "LiWiL"))
        .stamp(sparkles([(25, 15, 1), (26, 29, 1)], "Wi")),
        archer(**level, lean=1, palm=(10, 21), braid=3).stamp(flight(4, 22, "iWi")),
        archer(legs="wide", hand=(25, 22), aim=0, palm=(11, 23), braid=2),
        archer(hand=(26, 22), aim=-10, braid=1),
    ]


def leaf_rain():
    """Skill 2: an arrow into the sky, and leaves that come down."""
    high = {"hand": (24, 17), "aim": 70, "legs": "wide"}
    leaf = drawn("iL\nLl")

    def falling(frame, *places):
        for x, y in places:
            frame.stamp(leaf.outlined("m"), x, y)
        return frame

    return [
        archer(sink=1, palm=(9, 22), nod=1, braid=1),
        archer(**high, pull=3, palm=(19, 22), braid=1),
        archer(**high, lean=-1, palm=(15, 23), braid=2).stamp(
            sparkles([(25, 5, 2), (26, 1, 1)], "Wi")
        ),
        falling(archer(**high, lean=-1, palm=(14, 24), braid=3), (3, 3), (28, 7), (13, 1)),
        falling(archer(hand=(26, 21), aim=20, braid=2), (2, 11), (29, 15), (11, 4)),
        falling(archer(hand=(26, 22), aim=0, braid=1), (1, 21), (29, 26)),
    ]


STRUCK = {"sink": 1, "lean": -3, "step": -1, "legs": "wide", "shut": True, "braid": 3}


def hurt():
    return [
        archer(**STRUCK, palm=(9, 23), aim=-40),
        archer(sink=1, lean=-1, legs="wide", shut=True, braid=2, aim=-30),
    ]


def death():
    return [
        archer(**STRUCK, palm=(9, 23), aim=-40),
        archer(sink=2, lean=2, legs="kneel", shut=True, hand=(23, 24), aim=-60, braid=1),
        archer(sink=3, lean=3, nod=1, legs="kneel", shut=True, hand=(22, 24), aim=None),
    ] + fallen(archer(shut=True, hand=(19, 25), aim=None))


def frames():
    return (
        clip("idle", idle())
        | clip("walk", walk())
        | clip("attack", attack())
        | clip("skill_1", heavy_shot())
        | clip("skill_2", leaf_rain())
        | clip("hurt", hurt())
        | clip("birth", born(archer()))
        | clip("death", death())
    )


def main():
    save_sheet("hero_3", frames(), pivot=(0.5, 0))


if __name__ == "__main__":
    main()
