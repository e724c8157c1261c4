"""The leaf archer: a broad leaf for a hat, a dark braid, and a bow that turns to any side."""

import math

from figures import CELL, LEGS, PALM, Pose, born, fallen, hold, limb, sparkles
from kit import Grid, clip, fine, save_sheet
from skins import save_skins

HEAD = fine(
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
).touched(
    (12, 6, "i"),
    (9, 7, "i"),
    (20, 7, "l"),
    (6, 9, "l"),
    (16, 13, "l"),
    (21, 12, "l"),
    (23, 10, "l"),
    (8, 14, "M"),
    (13, 5, "W"),
    (8, 16, "rrrrrrrrrrrrrrr"),
    (10, 19, "W       W"),
    (14, 23, "rr"),
)
SHUT = fine("SSSSSSSS\nkkSSSkkS")
TORSO = fine(
    """
.RRRRRRR.
heWeeeehh
.heRReht.
.heeeeht.
.ouYYouu.
.heeehht.
"""
).touched(
    (6, 3, "W"),
    (9, 5, "t"),
    (8, 7, "t"),
    (8, 8, "W"),
    (9, 11, "r"),
)
BRAID = [
    fine("..to\n.tou\n.otu\n.ou.\n.R.."),
    fine("..to\n.tou\ntou.\nou..\nR..."),
    fine("..to\ntoou\noou.\nR...\n"),
    fine("R.to\ntoou\n.ou.\n....\n"),
]
QUIVER = fine("W.R.W\nWRRWW\n.toto\n.toto\n..too\n..too")
BUCKSKIN = {"s": "h", "n": "t", "t": "o", "o": "u"}


def bow(aim, pull=None):
    """Aimed at an angle (degrees, 0 right, 90 up), its grip in the middle.

    With a pull there is an arrow on the string, drawn back by so many pixels.
    """
    size = 63
    result = Grid(size, size)
    right, up = math.cos(math.radians(aim)), math.sin(math.radians(aim))

    def dot(ahead, aside, letter):
        """Counted in steps from the grip, as everything here."""
        x = size // 2 + 2 * (ahead * right - aside * up)
        y = size // 2 - 2 * (ahead * up + aside * right)
        result[round(x), round(y)] = letter

    nock = -4 - (pull or 0)
    for place in range(-56, 57):
        aside = place / 8
        dot(nock + (nock + 4) * -abs(aside) / 7, aside, "W")
    for layer, letter in enumerate("ehtto"):
        for place in range(-56, 57):
            aside = place / 8
            ahead = -4 * (abs(aside) / 7) ** 2 + 0.5 - layer / 2
            dot(ahead, aside, letter if abs(aside) > 1 else "RRRvv"[layer])
    if pull is not None:
        for place in range(4 * nock, 4 * nock + 41):
            dot(place / 4, 0, "e")
            dot(place / 4, -0.5, "t")
        for place in range(4):
            for aside in (-1, -0.5, 0, 0.5):
                dot(nock + place / 2, aside, "R" if aside < 0.5 else "q")
                dot(nock + 10 + place / 2, aside if place < 2 else 0, "w" if place < 2 else "W")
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
    cell = Pose()
    top = 21 + sink
    chest = 11 + step + lean // 2
    cell.put(QUIVER, chest - 4, top - 1)
    cell.cover(LEGS[legs].swapped(BUCKSKIN), 11 + step, 27, "n")
    hand = hand[0] + step, hand[1] + sink
    cell.cover(limb((chest + 6, top + 2), hand, "h", "t"), 0, 0, "n")
    if aim is not None:
        hold(cell, bow(aim, pull), hand)
    cell.cover(TORSO, chest, top, "n")
    head = 9 + step + lean, 8 + sink + nod
    cell.cover(HEAD, *head, "u")
    cell.cover(BRAID[braid], head[0] - 1, head[1] + 10, "u")
    if shut:
        cell.put(SHUT, head[0] + 4, head[1] + 9)
    palm = palm[0] + step, palm[1] + sink
    return cell.cover(limb((chest + 2, top + 2), palm, "W", "h", PALM), 0, 0, "n").outlined()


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
        aside = line - len(letters) // 2
        inset = abs(aside) * 6
        result.fill(CELL - 2 * length + inset, 2 * (height + aside), 2 * length, 2, letter)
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
    leaf = fine("iL\nLl")

    def falling(frame, *places):
        for x, y in places:
            frame.stamp(leaf.outlined("m"), 2 * x, 2 * y)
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


SKINS = {
    # autumn leaf
    1: (4, {"i": "Y", "L": "a", "M": "a", "l": "O", "m": "R", "f": "v", "R": "l", "v": "m"}),
}


def main():
    plain = frames()
    save_sheet("hero_3", plain, pivot=(0.5, 0))
    save_skins("hero_3", plain, HEAD, SKINS)


if __name__ == "__main__":
    main()
