"""The sword guard, with the two skins that are recolours."""

from figures import LEGS, Pose, born, fallen, held, hold, limb, sparkles, trail
from kit import clip, fine, save_sheet
from skins import save_skins

FACE = """
......li.....
.....lL......
....gwwwwg...
..gwWWwwwwgg.
.gwWWwwwwwgs.
.gwWwwwwwwgss
.ggwwwwwwggss
haYYYaaaaaaat
.uorSSSSSSSS.
.uoSSkSSSkSS.
.uorSkSSSkSS.
..orqSSSSSqS.
....rSSSSr...
"""
HEAD = fine(FACE).touched(
    (15, 5, "g"),
    (16, 6, "gg"),
    (17, 8, "g"),
    (18, 9, "g"),
    (18, 10, "gW"),
    (19, 12, "g"),
    (19, 13, "gW"),
    (6, 15, "t   t       t     t"),
    (7, 16, "orrrrrrrrrrrrrrrr"),
    (10, 19, "W       W"),
    (14, 23, "rr"),
    (3, 18, "o"),
    (4, 20, "u"),
    (5, 22, "u"),
)
SHUT = fine(
    """
haYYYaaaaaaat
.uorSSSSSSSS.
.uoSSSSSSSSS.
.uorkkSSkkSS.
..orqSSSSSqS.
"""
)
TORSO = fine(
    """
.RRRRRRR.
vRRRRRRRv
.bBbbbbd.
.bBbbbbd.
.otYYtoo.
.bbbbbdd.
"""
).touched(
    (5, 1, "q    q"),
    (6, 3, "v"),
    (4, 6, "B  d     d"),
    (8, 7, "b"),
    (6, 9, "W  a"),
    (3, 11, "d     d     n"),
)
SCARF = [
    fine(
        """
..vRR
.vRRv
.RRv.
.Rv..
"""
    ),
    fine(
        """
..vRR
.RRRv
vRv..
Rv...
"""
    ),
    fine(
        """
.vRRR
vRRvv
RRv..
.....
"""
    ),
    fine(
        """
RR.vR
vRRRR
.vvv.
.....
"""
    ),
]
SHIELD = fine(
    """
.aaa.
aBBba
aBYba
aBYba
abbda
.aaa.
"""
).touched(
    (4, 3, "c"),
    (4, 7, "W"),
    (7, 8, "n"),
)
SWORD = held(
    fine(
        """
.W..
.Wg.
.Wg.
.Wg.
.Wg.
.Wg.
.Wg.
.wg.
aYat
.oo.
.ht.
"""
    ),
    fine(
        """
.......WW
......WWg
.....WWg.
....WWg..
...WWg...
a.WWg....
tYwg.....
.oYa.....
oo.ta....
"""
    ),
    (2, 18),
    (2, 14),
)


def guard(
    sink=0,
    lean=0,
    step=0,
    legs="stand",
    hand=(10, 24),
    sword="back_rise",
    shield=(20, 21),
    scarf=0,
    nod=0,
    shut=False,
):
    """One frame. sink lowers the body, lean pushes head and chest ahead, step moves all."""
    cell = Pose()
    top = 21 + sink
    chest = 11 + step + lean // 2
    cell.put(SCARF[scarf], chest - 4, top)
    if shield:
        cell.cover(SHIELD, shield[0] + step + lean // 2 - 2, shield[1] + sink)
    cell.cover(LEGS[legs], 11 + step, 27, "n")
    cell.cover(TORSO, chest, top, "n")
    head = 9 + step + lean, 9 + sink + nod
    cell.cover(HEAD, *head, "u")
    if shut:
        cell.put(SHUT, head[0], head[1] + 7)
    hand = hand[0] + step, hand[1] + sink
    if sword:
        hold(cell, SWORD[sword], hand)
    return cell.cover(limb((chest + 2, top + 2), hand, "B", "b"), 0, 0, "n").outlined()


def idle():
    return [guard(), guard(nod=1, scarf=1), guard(sink=1, scarf=1), guard(sink=1, nod=-1)]


def walk():
    return [
        guard(sink=1, legs="forth", scarf=1, hand=(9, 24)),
        guard(legs="near", scarf=2),
        guard(sink=1, legs="back", scarf=3, hand=(11, 24)),
        guard(legs="far", scarf=2),
    ]


def attack():
    return [
        guard(sink=1, lean=-1, legs="wide", hand=(10, 21)),
        guard(lean=-2, legs="wide", hand=(11, 16), sword="up", scarf=1),
        guard(lean=1, step=1, legs="wide", hand=(19, 17), sword="rise", scarf=2),
        guard(sink=1, lean=2, step=2, legs="lunge", hand=(20, 24), sword="fall", scarf=3).stamp(
            trail((17, 19), 13.5, 110, -25, "WWWcB")
        ),
        guard(sink=1, lean=2, step=2, legs="lunge", hand=(18, 25), sword="fall", scarf=2).stamp(
            trail((17, 19), 13.5, 20, -30, "cB")
        ),
        guard(lean=1, step=1, legs="wide", hand=(14, 25), sword="right", scarf=1),
    ]


def strike():
    """Skill 1: a leap and a heavy blow that lands in the third frame."""
    return [
        guard(sink=2, lean=-1, legs="wide", hand=(9, 22), scarf=1).stamp(sparkles([(3, 14, 2)])),
        guard(lean=-1, step=1, legs="lunge", hand=(12, 19), scarf=3).moved(0, -10),
        guard(sink=2, lean=3, step=2, legs="lunge", hand=(20, 25), sword="fall", scarf=3).stamp(
            trail((16, 17), 15.5, 130, -45, "YYWWaO")
        ),
        guard(sink=2, lean=3, step=2, legs="lunge", hand=(20, 25), sword="fall", scarf=2)
        .stamp(trail((16, 17), 15.5, 40, -45, "YaO"))
        .stamp(sparkles([(29, 21, 1), (26, 17, 0)], "WY")),
        guard(sink=1, lean=2, step=2, legs="lunge", hand=(18, 25), sword="fall", scarf=1),
        guard(lean=1, step=1, legs="wide", hand=(14, 25), sword="right", scarf=1),
    ]


def vow():
    """Skill 2: the sword held up, and a light on its tip."""
    return [
        guard(sink=1, nod=1, legs="stand", hand=(11, 24), sword="up", shut=True),
        guard(legs="wide", hand=(8, 18), sword="up", shut=True),
        guard(legs="wide", hand=(8, 14), sword="up", scarf=2).stamp(sparkles([(7, 4, 3)])),
        guard(legs="wide", hand=(8, 14), sword="up", scarf=3).stamp(
            sparkles([(7, 4, 2), (2, 9, 1), (14, 2, 1), (1, 1, 0), (13, 8, 0)])
        ),
        guard(legs="wide", hand=(8, 15), sword="up", scarf=2).stamp(
            sparkles([(3, 3, 0), (12, 5, 0)])
        ),
        guard(sink=1, hand=(10, 22), scarf=1),
    ]


def hurt():
    return [
        guard(
            sink=1, lean=-3, step=-1, legs="wide", shut=True, scarf=3, hand=(11, 26), sword="back"
        ),
        guard(sink=1, lean=-1, legs="wide", shut=True, scarf=2, hand=(10, 25), sword="back"),
    ]


def death():
    return [
        guard(
            sink=1, lean=-3, step=-1, legs="wide", shut=True, scarf=3, hand=(11, 26), sword="back"
        ),
        guard(sink=2, lean=2, legs="kneel", shut=True, hand=(20, 20), sword="down", shield=None),
        guard(
            sink=3, lean=3, nod=1, legs="kneel", shut=True, hand=(20, 19), sword="down", shield=None
        ),
    ] + fallen(guard(shield=None, shut=True, hand=(14, 25), sword=None))


def frames():
    return (
        clip("idle", idle())
        | clip("walk", walk())
        | clip("attack", attack())
        | clip("skill_1", strike())
        | clip("skill_2", vow())
        | clip("hurt", hurt())
        | clip("birth", born(guard()))
        | clip("death", death())
    )


SKINS = {
    # meadow runner: green cloth, cream scarf, a cap of bronze
    1: (1, {"B": "L", "b": "l", "d": "m", "R": "e", "v": "h", "w": "h", "g": "t", "s": "o"}),
    # night watch: violet cloth, ice-blue scarf, dark steel
    2: (2, {"B": "x", "b": "P", "d": "V", "R": "B", "v": "b", "w": "g", "g": "s", "s": "n"}),
}


def main():
    plain = frames()
    save_sheet("hero_1", plain, pivot=(0.5, 0))
    save_skins("hero_1", plain, HEAD, SKINS)


if __name__ == "__main__":
    main()
