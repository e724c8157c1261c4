"""The ember mage: a hood with a curl of fire in it, and a staff that carries a lantern."""

from figures import CELL, born, fallen, held, hold, limb, sparkles
from kit import Grid, clip, drawn, save_sheet

HEAD = drawn("""
..qR.........
.qRRRRRRR....
.RRRRRRRRRR..
..qRRRRRRRRR.
.qRRRRvvvvvRv
.RRRRvOaYaaOv
RRRRvOaYYaaaO
RRRvOaaYaaSaO
RRRvuaSSaSSSS
RRvuSSkSSSkSS
vRvuSSkSSSkSS
.vvurqSSSSSq.
..vvvrSSSSr..
""")
SHUT = drawn("""
uSSSSSSSS
urkkSSSkk
""")
ROBE = [
    drawn("""
..aaYYaa...
..RRRRRRv..
.qRRRvRRRv.
.qRRRvRRRv.
.RRaaYaaRv.
.RRRRvRRRv.
qRRRRvRRRRv
RRRRRvRRRRv
aaYYaoaaaat
"""),
    drawn("""
..aaYYaa...
..RRRRRRv..
.qRRRvRRRv.
.qRRRvRRRv.
.RRaaYaaRv.
qRRRRvRRRv.
RRRRRvRRRRv
RRRRRRvRRRv
.aYYaaoaaa.
"""),
    drawn("""
..aaYYaa...
..RRRRRRv..
.qRRRvRRRv.
.qRRRvRRRv.
.RRaaYaaRv.
.RRRRvRRRRv
qRRRvRRRRRv
RRRRvRRRRRv
.aYaoaaaaa.
"""),
]
FEET = {
    "stand": "..ou..uu..",
    "near": ".oou..u...",
    "far": "..o...uuu.",
    "none": ".",
}
STAFF = held(
    drawn("""
..aa..
.a..a.
.YYYa.
aYWYa.
aYWYO.
aaYaO.
.oaO..
..t...
..t...
..to..
..to..
..to..
..to..
..to..
..to..
..to..
"""),
    drawn("""
.......aaa..
......aYYYa.
......YWWYa.
......YWWYO.
......aYYaO.
.....taaOO..
....to......
...to.......
..to........
.to.........
to..........
"""),
    (3, 11),
    (2, 9),
)
FLAME = [
    drawn("""
..Y..
.YY..
.YaY.
YaWaY
aWWWa
.aaa.
"""),
    drawn("""
.Y...
..YY.
.YaYY
YaWaa
aWWWa
.aaa.
"""),
]


def mage(
    sink=0,
    lean=0,
    step=0,
    robe=0,
    feet="stand",
    hand=(24, 24),
    staff="up",
    palm=(12, 25),
    nod=0,
    shut=False,
):
    """One frame. The hand behind the body carries the staff, the palm is the one before it."""
    cell = Grid(CELL, CELL)
    chest = 10 + step, 21 + sink
    cell.stamp(drawn(FEET[feet]), 11 + step, 30)
    hand = hand[0] + step, hand[1] + sink
    if staff:
        hold(cell, STAFF[staff], hand)
    cell.overlay(sleeve((chest[0] + 7, chest[1] + 2), hand, "R", "v"), 0, 0, "u")
    cell.overlay(gown(robe, sink), *chest, "u")
    head = 8 + step + lean, 10 + sink + nod
    cell.overlay(HEAD, *head, "u")
    if shut:
        cell.stamp(SHUT, head[0] + 4, head[1] + 9)
    palm = palm[0] + step, palm[1] + sink
    cell.overlay(sleeve((chest[0] + 2, chest[1] + 2), palm, "q", "R"), 0, 0, "v")
    return cell.outlined()


def gown(robe, sink):
    """The robe, shorter by some rows; its hem stays on the ground."""
    height = ROBE[robe].height - sink
    hem = ROBE[robe].cut(0, ROBE[robe].height - 1, 11, 1)
    return ROBE[robe].cut(0, 0, 11, height).stamp(hem, 0, height - 1)


def sleeve(shoulder, hand, light, dark):
    return limb(shoulder, hand, light, dark).stamp(drawn("SS\nSr"), *hand)


def idle():
    return [mage(), mage(nod=1), mage(sink=1, robe=1), mage(sink=1, nod=-1)]


def walk():
    return [
        mage(sink=1, robe=1, feet="near"),
        mage(robe=0, feet="stand"),
        mage(sink=1, robe=2, feet="far"),
        mage(robe=0, feet="stand"),
    ]


def frames():
    return clip("idle", idle()) | clip("walk", walk())


def main():
    save_sheet("hero_2", frames(), pivot=(0.5, 0))


if __name__ == "__main__":
    main()
