"""The people of the village who serve the player; they only stand and breathe."""

from figures import CELL
from kit import Grid, clip, drawn, save_sheet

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
}


def villager(look, sink=0, nod=0):
    """One frame: sink lowers the body; the feet and the thing stay where they are."""
    cell = Grid(CELL, CELL)
    body, head, thing = (drawn(look[part]) for part in ("body", "head", "thing"))
    high = body.height - 2
    cell.stamp(body.cut(0, high, body.width, 2), 10, 29)
    cell.stamp(body.cut(0, 0, body.width, high), 10, 22 + sink)
    cell.overlay(head, 16 - head.width // 2, 11 + sink + nod, "u")
    return cell.overlay(thing, *look["thing_at"]).outlined()


def main():
    for number, look in enumerate((SHOPKEEPER, TEACHER, FERRYMAN), 1):
        idle = [
            villager(look),
            villager(look, nod=1),
            villager(look, sink=1),
            villager(look, sink=1, nod=-1),
        ]
        save_sheet(f"npc_{number}", clip("idle", idle), pivot=(0.5, 0))


if __name__ == "__main__":
    main()
