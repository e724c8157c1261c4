"""The ember mage: a hood with a curl of fire in it, and a staff that carries a lantern."""

from figures import PALM, Pose, born, fallen, held, hold, limb, sparkles
from kit import clip, fine, save_sheet
from skins import save_skins

HEAD = fine(
    """
..PV.........
.PVVVVVVV....
.VVVVVVVVVV..
..PVVVVVVVVV.
.PVVVVnnnnnVn
.VVVVnROaOORn
VVVVnROaaOOOR
VVVnROOaOOSOR
VVVnuOSSOSSSS
VVnuSSkSSSkSS
nVnuSSkSSSkSS
.nnurqSSSSSq.
..nnnrSSSSr..
"""
).touched(
    (8, 5, "P"),
    (6, 6, "PP"),
    (14, 4, "PPP"),
    (12, 5, "P"),
    (4, 12, "P"),
    (3, 14, "P"),
    (3, 16, "n"),
    (4, 18, "n"),
    (2, 17, "P"),
    (11, 13, "Y"),
    (16, 13, "Y"),
    (17, 15, "Y"),
    (20, 13, "Y"),
    (12, 15, "Y"),
    (12, 19, "W       W"),
    (16, 23, "rr"),
    (8, 9, "n"),
    (7, 10, "n"),
    (6, 12, "n"),
)
SHUT = fine(
    """
uSSSSSSSS
urkkSSSkk
"""
)
ROBE = [
    fine(
        """
..aaYYaa...
..VVVVVVn..
.PVVVnVVVn.
.VVaaYaaVn.
.VVVVnVVVn.
PVVVVnVVVVn
VVVVVnVVVVn
aaYYaoaaaat
"""
    ),
    fine(
        """
..aaYYaa...
..VVVVVVn..
.PVVVnVVVn.
.VVaaYaaVn.
PVVVVnVVVn.
VVVVVnVVVVn
VVVVVVnVVVn
.aYYaaoaaa.
"""
    ),
    fine(
        """
..aaYYaa...
..VVVVVVn..
.PVVVnVVVn.
.VVaaYaaVn.
.VVVVnVVVVn
PVVVnVVVVVn
VVVVnVVVVVn
.aYaoaaaaa.
"""
    ),
]
FEET = {
    "stand": """
..ot..uo..
..ott.uoo.
""",
    "forth": """
.uo...ot..
.u....ott.
""",
    "near": """
...otuo...
...ott....
""",
    "back": """
.ot...uo..
.o....uoo.
""",
    "far": """
...otuo...
.....uoo..
""",
    "none": ".",
}
STAFF = held(
    fine(
        """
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
"""
    ),
    fine(
        """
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
"""
    ),
    (6, 22),
    (4, 18),
)
EMBERS = [
    fine(
        """
.aa.
aYWO
aWYO
.OO.
"""
    ),
    fine(
        """
..aaa..
.aYYYO.
aYWWWYO
aYWWWYO
aYWWWYO
.OYYYO.
..OOO..
"""
    ),
    fine(
        """
..a....a..
...aYYa..a
a.aYWWYaa.
.aYWWWWYa.
.YWWWWWWYa
aYWWWWWWY.
.aYWWWWYO.
a.OYWWYO.a
...OYYO...
..a....O..
"""
    ),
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
    cell = Pose()
    chest = 10 + step, 21 + sink
    cell.put(fine(FEET[feet]), 11 + step, 29)
    hand = hand[0] + step, hand[1] + sink
    if staff:
        hold(cell, STAFF[staff], hand)
    cell.cover(limb((chest[0] + 7, chest[1] + 2), hand, "V", "n", PALM), 0, 0, "n")
    cell.cover(gown(robe, sink), *chest, "u")
    head = 8 + step + lean, 10 + sink + nod
    cell.cover(HEAD, *head, "u")
    if shut:
        cell.put(SHUT, head[0] + 4, head[1] + 9)
    palm = palm[0] + step, palm[1] + sink
    cell.cover(limb((chest[0] + 2, chest[1] + 2), palm, "P", "V", PALM), 0, 0, "n")
    return cell.outlined()


def gown(robe, sink):
    """The robe, shorter by some steps; its hem stays on the ground."""
    whole = ROBE[robe]
    height = whole.height - 2 * sink
    hem = whole.cut(0, whole.height - 2, whole.width, 2)
    return whole.cut(0, 0, whole.width, height).stamp(hem, 0, height - 2)


def idle():
    return [mage(), mage(nod=1), mage(sink=1, robe=1), mage(sink=1, nod=-1)]


def walk():
    return [
        mage(sink=1, robe=1, feet="forth", palm=(13, 25)),
        mage(feet="near"),
        mage(sink=1, robe=2, feet="back", palm=(11, 25)),
        mage(feet="far"),
    ]


def lit(frame, size, place):
    """An ember over the frame, its middle at the place."""
    ember = EMBERS[size]
    return frame.stamp(ember, 2 * place[0] - ember.width // 2, 2 * place[1] - ember.height // 2)


def attack():
    """The lantern swings forward and spits a flame in the fourth frame."""
    return [
        mage(sink=1, lean=-1, hand=(22, 22)),
        mage(lean=-2, step=-1, hand=(22, 19), robe=1),
        mage(lean=1, hand=(22, 19), staff="rise", robe=2),
        lit(mage(sink=1, lean=2, hand=(21, 22), staff="rise", robe=2, feet="back"), 2, (27, 15)),
        lit(mage(sink=1, lean=2, hand=(21, 22), staff="rise", robe=2, feet="back"), 1, (27, 15)),
        mage(lean=1, hand=(23, 23), robe=1),
    ]


def bolt():
    """Skill 1: an ember grows over the palm and leaves it in the third frame."""
    return [
        lit(mage(sink=1, palm=(17, 25), shut=True, hand=(25, 24)), 0, (19, 23)),
        lit(mage(lean=1, palm=(8, 21), robe=1, hand=(25, 23)), 1, (6, 16)),
        lit(
            mage(sink=1, lean=2, step=1, palm=(22, 23), robe=2, feet="back", staff=None),
            2,
            (27, 23),
        ),
        lit(
            mage(sink=1, lean=2, step=1, palm=(22, 23), robe=2, feet="back", staff=None),
            0,
            (29, 23),
        ),
        mage(sink=1, lean=1, palm=(20, 24), robe=1),
        mage(),
    ]


def ring():
    """Skill 2: embers circle the lantern held high."""
    high = {"hand": (24, 17), "lean": 0, "shut": True}
    return [
        mage(sink=1, nod=1, shut=True),
        mage(hand=(24, 20), shut=True, robe=1),
        mage(**high).stamp(sparkles([(18, 3, 1), (29, 11, 1)], "YO")),
        mage(**high, robe=1).stamp(sparkles([(17, 8, 1), (29, 4, 1), (6, 12, 0)], "YO")),
        mage(**high, robe=2).stamp(sparkles([(20, 2, 1), (28, 13, 1), (4, 6, 0)], "YO")),
        mage(hand=(24, 22)),
    ]


def hurt():
    return [
        mage(sink=1, lean=-3, step=-1, shut=True, robe=2, palm=(9, 23)),
        mage(sink=1, lean=-1, shut=True, robe=1),
    ]


def death():
    return [
        mage(sink=1, lean=-3, step=-1, shut=True, robe=2, palm=(9, 23)),
        mage(sink=3, lean=1, shut=True, feet="none"),
        mage(sink=4, lean=2, nod=1, shut=True, feet="none", staff=None, hand=(21, 24)),
    ] + fallen(mage(shut=True, staff=None, hand=(19, 25)))


def frames():
    return (
        clip("idle", idle())
        | clip("walk", walk())
        | clip("attack", attack())
        | clip("skill_1", bolt())
        | clip("skill_2", ring())
        | clip("hurt", hurt())
        | clip("birth", born(mage()))
        | clip("death", death())
    )


SKINS = {
    # snowy night
    1: (3, {"P": "c", "V": "B", "n": "b"}),
}


def main():
    plain = frames()
    save_sheet("hero_2", plain, pivot=(0.5, 0))
    save_skins("hero_2", plain, HEAD, SKINS)


if __name__ == "__main__":
    main()
