"""The people of the villages who serve the player; they only stand and breathe."""

from figures import Pose
from kit import clip, fine, save_sheet

SHOPKEEPER = {
    "head": """
....YaaaaO...
...YaaaaaaO..
...YaaaaaaO..
..OvvvvvvvvO.
.uorSSSSSSSS.
.uoSSkSSSkSS.
.uorSkSSSkSS.
..oSqSSSSSqS.
..rwwwWSWwww.
..wwWWWWWWWww
...wwwwwwwww.
....gwwwwwg..
""",
    "body": """
..lLWeeeWLl..
.lLLWeeeWLLl.
lLLLeeeeeLLLm
lLlWeeeeeWmLm
SSlWehhheWmSS
.rmWehhheWmr.
..mWeeeeeWm..
...nnn..nnn..
..tooo..tooo.
""",
    # a basket of apples on his arm
    "thing": """
..R.RR..
.qRRqRR.
qRRLRRRR
httttttto
htotototo
.totototo
.ottttto.
""",
    "thing_at": (21, 23),
    "face": [(10, 11, "W       W"), (11, 2, "Y Y"), (8, 8, "rrrrrrrrrrrrrr"), (14, 19, "g  g")],
}

TEACHER = {
    "head": """
....gwwg.....
...gWWwwg....
....wwwg.....
..wWWwwwwwg..
.wWWwwwwwwwg.
.wWwwwwwwwwgg
.wwgSSSSSSSgg
.wgSSkSSSkSS.
.wSgSkSgSkSg.
.gSSgggSgggS.
..rqSSSSSSSq.
...rSSrrSSr..
""",
    "body": """
..xPPPPPPPV..
.xPPPYYPPPPV.
.xPVddYddVPV.
xPdbbbdbbddPV
PSdbbbdbbddSV
..bbbbdbbbd..
..bbbbdbbbd..
.bbbbbdbbbbd.
.aaaaaaaaaaa.
""",
    # an open book
    "thing": """
.WWW.WWW.
vWgWwWgWv
vWWWwWWWv
vvvvvvvvv
""",
    "thing_at": (12, 25),
    "face": [(10, 17, "W       W"), (8, 11, "W W"), (10, 10, "g   g"), (13, 21, "r")],
}

FERRYMAN = {
    "head": """
......eehh.......
.....eehhht......
....eehhhhtt.....
..eeRRRRRRvvtt...
eehhhhhhhhhhhhttt
.ttuuuuuuuuuuutt.
...uoSSSSSSSSS...
...uoSSkSSSkSS...
...uooSkSSSkSS...
....ooSSSSSSSo...
.....oooooooo....
......oooooo.....
""",
    "body": """
...bbBBBBbb..
..cBBBBBBBbb.
.cBBBBBBBbbb.
.cBBdBBBBBbbS
.BBBdBBBBbbbS
cBBBdBBBBbbbd
.b.bbBBbbd.d.
...nnn..nnn..
..uuuu..uuuu.
""",
    # the pole he pushes the boat with
    "thing": """
...h.
...ht
...ht
...aO
...ht
...ht
...ht
...ht
...ht
...ht
...ht
...ht
...ht
...ht
...ht
...ht
...ht
...ht
...ht
bb.ht
BBbSr
.bBSr
...to
...to
...to
...gs
...gs
""",
    "thing_at": (22, 4),
    "face": [(14, 15, "W       W"), (12, 4, "t"), (16, 5, "t"), (8, 9, "t  t  t  t  t"), (12, 21, "u  u  u")],
}

FISHWIFE = {
    "head": """
....qRRRR....
..qRRRRRRRR..
.qRRWRRRWRRv.
.RRRRRWRRRRRv
.RWRRRRRRWRRv
.vvOOOOOOvvvv
.vOOSSSSSSSvv
.vOSSkSSSkSv.
..OSSkSSSkSv.
..ooSSSSSSSvv
...oSSrrSS.vv
....ooSSo...v
""",
    "body": """
..cBBWWWBBb..
.cBBBWWWBBBb.
cBBbWWWWWbBBd
SSBWWwwwWWBSS
.rBWWwwwWWBr.
..BWWWWWWWb..
..BWWWWWWWb..
...nnn..nnn..
..ooo...ooo..
""",
    # a tub of fish
    "thing": """
..c...cB.
.cBBccBBb
cBkBBkBbb
wwwwwwwwg
gttttttts
.ottotto.
.ttotttt.
..ooooo..
""",
    "thing_at": (21, 23),
    "face": [(10, 15, "W       W"), (10, 21, "q"), (18, 21, "q"), (10, 4, "a")],
}

KEEPER = {
    "head": """
....dddddd...
...dbbbbbbd..
..dbbbaabbbd.
..dddddddddd.
.nnnnnnnnnnnn
..wSSSSSSSSw.
..wSSkSSSkSw.
..wSSkSSSkSw.
..wSSSSSSSSw.
..wwwWWWWwww.
..gwwwSSwwwg.
....gwwwwg...
""",
    "body": """
..bbdaddabd..
.bbddaddadbd.
bbbddddddddbn
bbddaddaddddn
SSddddddddSSn
.rddaddadddr.
..dddddddd...
...nnn..nnn..
..kkkn..kkk..
""",
    # the lantern that he lights in the tower
    "thing": """
..ggg..
.g...g.
.ggggg.
.gYYYg.
.gYWYg.
.gYYag.
.gaaag.
.ggggg.
.sssss.
""",
    "thing_at": (22, 22),
    "face": [(10, 13, "W       W"), (8, 2, "B B"), (12, 21, "r  r")],
}

OARSWOMAN = {
    "head": """
.....eehh....
...eeehhhht..
..eeehhhhhht.
..bbbbbbbbbb.
.eehhhhhhhhtt
..OOOOOOOOOO.
.OaOSSSSSSSO.
.OOSSkSSSkSO.
.OOSSkSSSkSO.
.OOqSSSSSSqO.
.OO.SSrrSS.OO
.OO...SS...OO
""",
    "body": """
.OWWWWWWWWWO.
.abbbbbbbbba.
.WWWWWWWWWWw.
SSbbbbbbbbbbS
.rWWWWWWWWwr.
..nnnnnnnnn..
..nnnnnnnnn..
...SSS..SSS..
..uuuu..uuuu.
""",
    # an oar
    "thing": """
..hh
.eht
.eht
.eht
.eht
.eht
.eht
..ht
..ht
..ht
..ht
..ht
..ht
..ht
..ht
..ht
..ht
..ht
..ht
.SSr
.SSr
..ht
..ht
..ht
..ht
..to
""",
    "thing_at": (22, 4),
    "face": [(10, 15, "W       W"), (12, 11, "a a a a"), (6, 4, "Y")],
}

# Those of the village by the brook, those of the cove, and those of the burning isle, who are
# relatives of the first in other colours.
PEOPLE = (
    (SHOPKEEPER, {}),
    (TEACHER, {}),
    (FERRYMAN, {}),
    (FISHWIFE, {}),
    (KEEPER, {}),
    (OARSWOMAN, {}),
    (SHOPKEEPER, dict(zip("YaOLlmW", "gsnORvw"))),
    (TEACHER, dict(zip("xPVbdgwW", "YaOvuotS"))),
    (FERRYMAN, dict(zip("cBbd", "qRvu"))),
)


def villager(look, sink=0, nod=0):
    """One frame: sink lowers the body; the feet and the thing stay where they are."""
    cell = Pose()
    body, head, thing = (fine(look[part]) for part in ("body", "head", "thing"))
    head.touched(*look["face"])
    high = body.height - 4
    cell.put(body.cut(0, high, body.width, 4), 10, 29)
    cell.put(body.cut(0, 0, body.width, high), 10, 22 + sink)
    cell.cover(head, 16 - head.width / 4, 11 + sink + nod, "u")
    return cell.cover(thing, *look["thing_at"]).outlined()


def main():
    for number, (look, colours) in enumerate(PEOPLE, 1):
        idle = [
            villager(look),
            villager(look, nod=1),
            villager(look, sink=1),
            villager(look, sink=1, nod=-1),
        ]
        idle = [frame.swapped(colours) for frame in idle]
        save_sheet(f"npc_{number}", clip("idle", idle), pivot=(0.5, 0))


if __name__ == "__main__":
    main()
