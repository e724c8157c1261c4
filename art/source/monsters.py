"""Monsters: one picture each, facing right, feet at the bottom; the game's motions move them."""

from kit import Grid, drawn, fine, save_picture

CELL = 48

MONSTERS = {
    # moss rat
    1: """
.......i..............
......Li......qq......
...LLMLLLM...qrrt.....
..LMLiMMMLLLLhrrtt....
.LMMMMLMMMMMLhhhttt...
.lMMmMMMMLMMhhhhhhtt..
..lMMMMmMMMMhhhkhhhht.
r.lmMLMMMMmMthhkhhhhhR
r.lmmMMMmMmtttqhhhhhh.
r..omlmMmttttttteeee..
rr.ottmtttttttteeee...
.rrotttttttttteeet....
...oottttoottttto.....
....ott..oo.ott.oo....
....rr...r..rr..r.....
""",
    # burr ball
    2: """
......x..x..x.......
.....xPxxPxxPx......
.....PPxPPPxPPP.....
..t...PPVPPVPV...t..
..ht.htPVPPVPto.to..
...hhheehhhhhhttto..
....heeehhhhhhhtt...
.thhheehhhhhhhhttoo.
..hhhhhhhhhhhhhhtt..
...hhhhkkhhhhkkhtt..
ththhhhkkhhhhkkhttoo
..hhhhhkkhhhhkkhtt..
...hhhqqhhkkhhqqto..
.thhhhhhhhhhhhhttoo.
...hhhhhhhhhhhttt...
...hhththhhhttttto..
..ht..httttttto..o..
..t...to.tto.to.....
.........to.........
""",
    # seed drifter
    3: """
....W...W..W...W....
..W.cW.Ww.WW.cW..W..
.W.WwWWcWWWcWWwW..W.
..cWWWwWWWWWWwWWWc..
W.WWcWWWWWWWWWcWWW.W
.WWWWWWWWWWWWWWWWwW.
..wWWWWeeeeeeWWWWw..
.WWWWeehheehheeWWWW.
..cwWeehkhhhkheeWc..
...WwhhhkhhhkhhWw...
....whqhhhhhhhqtw...
.....ththkkhhtto....
......ttttttoo......
........otou........
....LL...ol...LL....
...LLMl..lm..LLMm...
....lmmLllmLLlmm....
......mmmllmmm......
.........lm.........
..........m.........
""",
    # mist hare
    4: """
.......cc...cWc.....
......cWWc..cWqB....
......cWqB..cWqB....
......cWqB.cWWqB....
.......WqBcWWqB.....
.......cWWWWWBB.....
......cWWWWWWWWc....
.....cWWWxkWWWxkc...
.....cWWWPkWWWPkW...
.....BWWWWWWWWWWWq..
......cWqWWWWWqWc...
....ccBcWWWWWWcB....
..ccWWcBBccccBB.....
.cWWWWWWcccWWc......
cWWcccWWWWWWWWc.....
BWc...cWWWcWWWB.....
.Bc..ccWWcBcWc......
..B.cWWcB..BcB......
.....BcB..B..B......
......B.............
""",
    # glow toad
    5: """
......a.............
.....aYa...PPP......
..a...a..PPxxxPP....
........PxxxPPPPP...
.......PPxYaxxPPPP..
......PPxxaaxxxxPPV.
......PxWWxxxxWWxPV.
......PxWkPxxxWkPPVV
......PxkkPPxxkkPPPV
..a..PPPPPPxPPPPPPPV
.aYa.PkPPPPPPPPPPkPV
..a.PPPkkkkkkkkkkPV.
P..PPYYYPPPPPPPPVV..
PPPPYYWWYaPPPPPPV...
PxPYYWWWWYaPPxxPPV..
.PPYYWWWWYaPPxPPPVV.
..VaYYWWYaaVVPPPPVV.
...VaaYYaaVVVVVPPV..
..PPxVVVVVVPPxxVVV..
""",
}

# A stump that others fear.
HOLLOW_KING = drawn(
    """
.t.....a..a..a.....o
.to..t.aY.aY.aO..t.o
..to.toYaaYaaOO.to.o
...tototttttttootoo.
....tththhhhhhtoou..
...hhththtthhtttoou.
...httthhhhhhttoooou
..Lhttttttttttoooouu
.LlMttkkktttkkkoooou
LllmtkRYkktkkYRkooou
.lmttkRRkktkkRRkoouu
..httkkkktttkkkooouu
.hhttttttkuttttooouu
.httkttkttttkttkoou.
.htukkkkkkkkkkkkouu.
.htuYaYOaYOaYOYkouu.
hhttkkOkkOkkOkkooouu
httttttttttttooooouu
tto.otttoottoo.oouuu
to..tto..oo.oou..ouu
o...to...o...ou...uu
"""
)

# Details, laid on the fine drawings: (x, y, letters).
DETAILS = {
    1: (
        (33, 15, "W"),
        (40, 19, "W  W"),
        (39, 21, "n"),
        (24, 22, "o o"),
        (18, 23, "o  o"),
        (27, 19, "o"),
        (30, 24, "h h"),
        (8, 11, "m  m"),
        (12, 7, "i"),
        (5, 12, "m"),
        (16, 14, "m"),
    ),
    2: ((15, 18, "W"), (27, 18, "W"), (14, 13, "e"), (27, 13, "t"), (31, 21, "o"), (12, 28, "t  t")),
    3: ((17, 14, "W"), (25, 14, "W"), (10, 5, "w"), (26, 4, "w"), (31, 9, "w"), (8, 12, "c")),
    4: ((19, 15, "W"), (29, 15, "W"), (12, 25, "c c"), (17, 27, "c"), (8, 26, "c"), (23, 21, "w")),
    5: ((22, 7, "x"), (27, 10, "V"), (30, 13, "V"), (31, 25, "x"), (18, 21, "V"), (12, 30, "W")),
}

# Tougher kin of others in colours of their own: (whose, the letters there, their own letters).
KIN = {
    7: (1, "iLMlmehto", "YaORvwgsn"),  # cinder rat
    8: (2, "xPVehto", "YORwgsn"),  # clinker ball
    9: (5, "xPV", "ORv"),  # magma toad
}


def standing(art, size):
    """On the ground in the middle of a square cell."""
    cell = Grid(size, size).stamp(art, (size - art.width) // 2, size - 1 - art.height)
    return cell.outlined()


def main():
    looks = {number: (number, {}) for number in MONSTERS}
    looks |= {number: (whose, str.maketrans(old, new)) for number, (whose, old, new) in KIN.items()}
    for number, (whose, tint) in looks.items():
        details = ((x, y, letters.translate(tint)) for x, y, letters in DETAILS[whose])
        art = fine(MONSTERS[whose].translate(tint)).touched(*details)
        save_picture("monsters", f"mob_{number}", standing(art, CELL), pivot=[0.5, 0])


if __name__ == "__main__":
    main()
