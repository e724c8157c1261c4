"""Signs of jobs, skills and buffs."""

from interface import plate
from kit import INK, Grid, drawn, fine, framed, item_icon, save_picture

SNAIL = """
..........W..W
..BBBB....c..c
.BccccBb..Bc.c
BcBBBBcBb..ccc
BcBccBcBb.cWkc
BcBcBBcBb.cccc
BcBBBccBb.cccB
.BcccccBccccB.
..BBBBBcccccB.
cccccccccccB..
.BBBBBBBBBB...
"""

JOBS = {
    # sword guard
    1: (
        "b",
        "d",
        """
..........WWW
.........WWwg
........WWwg.
.......WWwg..
......WWwg...
.....WWwg....
.a..WWwg.....
.aaWWwg......
..aawg.......
..oaa........
.oo.aa.......
oo...........
o............
""",
    ),
    # ember mage
    2: (
        "R",
        "v",
        """
......Y......
.....YY......
.....YaY.....
..Y.YaaY.....
..YYYaaaY.Y..
..YaaOaaYYY..
.YaaOOOaaaY..
.YaOOOOOaaaY.
YaaOYYOOOaaY.
YaOYYWYYOOaY.
YaOYWWWYOOaY.
.aOYWWWYOaa..
..aOYWYOOa...
...aaaaaa....
""",
    ),
    # leaf archer
    3: (
        "l",
        "m",
        """
hhtt.......WWW
W..httt....WWw
.W....tto.ht.w
..W.....tht...
...W....htto..
...W...ht.to..
....W.ht...to.
....Wht....to.
....ht......to
.L.ht.W.....to
LLhtL..WW...to
LLtLL....WW.to
lL..l......WWt
.ll...........
""",
    ),
}

SKILLS = {
    # strike
    1: (
        "n",
        "k",
        """
..YYYYYYY.......
YYYWWWWWWYYY....
...aaYYWWWWWYY..
.......aYYWWWYY.
.........aYWWWY.
...W......aYWWYY
..WcW......aYWWY
...W.......aYWWY
...........aYWWY
......W....aYWWa
..........aYWYa.
.........aYWYa..
........aYYYa...
......aaYYa.....
......aaa.......
""",
    ),
    # ember bolt
    2: (
        "v",
        "k",
        """
.O.......YYYYa..
..OO...YYYWWYYa.
O...OOYYYWWWWYYa
.OOOOaYYWWWWWWYa
...OOaaYWWWWWWYa
OO.OOaaYYWWWWYYa
..OOOOaaYYYYYYa.
.OO..OOaaaaaaa..
O......OOOOOO...
""",
    ),
    # healing leaves
    3: (
        "l",
        "f",
        """
.......W.......
......WiW......
.......W.......
.LLL...i...LLL.
LiLLL.iii.LLLLm
LLiLLL.i.LLLLlm
LLLiLLLiLLLLlmm
.LLLiLLiLLLlmm.
..LLLiLiLLlmm..
...mLLiiLlmm...
.....mLimm.....
......Lm.......
.....lm........
""",
    ),
    # burning ground
    4: (
        "v",
        "u",
        """
.......a........
......aa........
..a...aYa....a..
..aa.aYYa...aa..
.aYa.aYWYa.aYa..
.aYYaYWWYaaYYa..
.aWWaaWWYaaWWa..
OOYaO.YYa.OaYOO.
O....OOOOO....OO
OO............OR
.OOOO......OOOR.
..RRROOOOOORRR..
.....RRRRRR.....
""",
    ),
    # battle cry
    5: (
        "R",
        "v",
        """
..Y....Y....Y..
...Y...Y...Y...
...............
..eeeeeeeeeee..
...hhhhhhhht...
....hhhhhtt....
....hhhhhtt....
....YaaaaaO....
....hhhttto....
...hhhttto.....
.YahhttttO.....
.aaOtttoo......
...oooo........
""",
    ),
    # heavy feet
    6: ("b", "d", SNAIL),
    # dart
    7: (
        "s",
        "n",
        """
......tttttt....
......thhtto....
cWWWW.thttto....
......thttto....
..cWW.thttto....
......thttttoo..
cWWWW.thttttttoo
......otttttttto
.cWWW.oooooooooo
......uuuuuuuuuu
""",
    ),
    # deep roots
    8: (
        "m",
        "f",
        """
....YYYYYYY....
..YYaaaaaaaaO..
.Yaa.......aaO.
.Ya..LL.LL..aO.
Ya..LiLlLiL..aO
Ya..lLLlLLl..aO
Ya....lll....aO
Ya.....l.....aO
Ya..tttttttt.aO
.Ya..t.tt.t.aO.
.Yaa.t..t..aaO.
..aaaaaaaaaOO..
....OOOOOOO....
""",
    ),
    # gathered light
    9: (
        "P",
        "V",
        """
..........YYYY..
.........YWWWYa.
........YWWWWWYa
........YWWWWWYa
........YWWWWWYa
....xxx..YWWWYa.
...xWWxP..YYaa..
...xWxxP........
...xxxxP........
.qx.PPP.........
qxPV............
xPPV............
.VV.............
""",
    ),
    # joined rings, open to all
    10: (
        "s",
        "n",
        """
...YYYYY........
..YaaaaaO.......
.YaO...YaO......
YaO..cccYaOc....
YaO.cBBBYaOBB...
YaO.cBb.YaOcBb..
.YaOcBbYaO.cBb..
..YaaaaaO..cBb..
...OcBbO...cBb..
.....cBb..cBb...
......cBBBBb....
.......bbbb.....
""",
    ),
    # spit
    12: (
        "P",
        "V",
        """
.L......LLLL....
...LL.LLiiiLLL..
L...LLLiWWiiLLm.
.LL.LLiiWiiLLLm.
...LLLLiiiLLLLmm
l..LLLLLLLLLLLmm
..l.mLLLLLLLLmm.
.l...mmLLLLmmm..
...l...mmmmm....
.l....l.........
""",
    ),
    # a ring's spark
    13: (
        "b",
        "d",
        """
......W......
......W......
...W.ccc.W...
....cWWWc....
.WWWcWWWcWWW.
....cWWWc....
...W.ccc.W...
...YYaWaYY...
..Ya..W..aO..
.Ya.......aO.
.Ya.......aO.
.YaO.....YaO.
..YaaaaaaaO..
...OOOOOOO...
""",
    ),
    # leaf shot
    14: (
        "m",
        "f",
        """
..........WWWW
.........WWWWw
..........WWWw
.........htWww
........ht.ww.
.......ht.....
......ht......
..LL.ht.......
.LiLht........
LiLhtLLL......
LLhtLiiL......
.ht.LLL.......
ht............
""",
    ),
}

# Good ones have a green rim, bad ones a red one.
GOOD = "i", "m"
BAD = "q", "v"
BUFFS = {
    # draught
    1: (
        GOOD,
        """
.....tt.....
....wttg....
.....wg.....
....WccB....
...Wc..cB...
..WcRRRRcB..
.WcqWRRRRcB.
.WcqRRRRRvB.
.WcRRRRRvvB.
..WcRRvvvB..
...BBBBBB...
""",
    ),
    # cairn: it grows stone by stone
    2: (
        GOOD,
        """
.....www......
....wWWwg.....
....ggsss.....
...wwwwwww....
..wWWWwwwgg...
..gggggssss...
.wwwwwwwwwww..
wWWWWwwwwwwgg.
wwwwwwwwwgggss
.ggggggssssss.
""",
    ),
    # heavy feet
    3: (BAD, SNAIL),
    # burning
    4: (
        BAD,
        """
.....O......
....OO..O...
.O..OaO.OO..
.OO.OaaOaO..
.OaOaaYaaO..
OaaaYYYYaaO.
OaYYWWYYaaO.
OaYWWWWYYaO.
.OaYWWWYaO..
..OaYYYaO...
.uooooooouu.
oottttttoouu
""",
    ),
    # a keener strike
    5: (
        GOOD,
        """
..YYYY........
YYWWWWYY...L..
..aYYWWWY.LiL.
....aYWWWLiiLL
.....aYWWY.iL.
.....aYWWY.iL.
.....aYWWa.iL.
....aYWYa..iL.
...aYYa....LL.
..aaa.........
""",
    ),
    # a broken blade
    6: (
        BAD,
        """
.........WWW
........WWwg
.......WWwg.
.....R.Wwg..
....R...g...
......R.....
..W..R......
a.Ww........
aaWwg.......
.aag........
.oaaa.......
oo..a.......
o...........
""",
    ),
    # sunrise, for everyone
    7: (
        GOOD,
        """
.......Y.......
..Y....Y....Y..
...Y.......a...
.....YYYYY.....
....YWWWWYa....
YY.YWWWWWWYa.aa
...YWWWWWYYa...
..LLLLLLLLLLL..
.LLMMMMMMMMMMm.
LMMMMMMMMMMMMmm
""",
    ),
}

POT_LID = """
.......oo.......
......ohho......
.......oo.......
....wwwwwwww....
..wwWWwwwwwwgg..
.wWWwwwwwwwwwgg.
.wWwwwggggwwwgg.
wWwwwgwwwwgwwwgs
wWwwgwWwwwwgwwgs
wwwwgwwwwwwgwwgs
wwwwgwwwwwggwggs
.wwwwgwwwggwwgs.
.gwwwwggggwwggs.
..gggwwwwwgggs..
....ssssssss....
"""


def badge(lit, dark, art):
    """Fills a cell: a fine drawing on a wall whose lower right lies in the shade."""
    size = 36
    result = Grid(size, size, lit)
    for x, y in result.places():
        depth = y + x / 2 - 32
        if depth > 1 or (depth > -1 and (x + y) % 2):
            result[x, y] = dark
    art = art.trimmed()
    layer = Grid(size, size).stamp(art, (size - art.width) // 2, (size - art.height) // 2)
    return result.overlay(layer)


def small_badge(rim, art):
    """A plate with a rim of its own, for the edge of the screen."""
    result = plate(24, 24, [(INK, INK), rim, ("n", "s")], "s")
    result.fill(3, 12, 18, 9, "n")
    layer = Grid(24, 24).stamp(art, (25 - art.width) // 2, (25 - art.height) // 2)
    return result.overlay(layer)


def great_strike():
    """The first skill's cut twice, the nearer one red hot."""
    cut = drawn(SKILLS[1][2]).cut(0, 0, 16, 13)
    hot = cut.swapped({"W": "Y", "Y": "O", "a": "R", "c": "Y"})
    return Grid(18, 17).stamp(cut, 2, 0).overlay(hot, -2, 4)


# What these hold looks the same in a bag.
EQUIPMENT = {1: JOBS[1], 2: JOBS[3], 3: SKILLS[9], 5: SKILLS[13]}


def main():
    for number, (_, _, text) in EQUIPMENT.items():
        save_picture("icons", f"icon_equipment_{number}", item_icon(drawn(text)))
    save_picture("icons", "icon_equipment_4", item_icon(drawn(POT_LID)))
    save_picture("icons", "icon_item_1", item_icon(drawn(BUFFS[1][1])))
    for number, (lit, dark, text) in JOBS.items():
        save_picture("icons", f"icon_job_{number}", badge(lit, dark, fine(text)))
    for number, (lit, dark, text) in SKILLS.items():
        save_picture("icons", f"icon_skill_{number}", badge(lit, dark, fine(text)))
    save_picture("icons", "icon_skill_11", badge("v", "u", great_strike().doubled()))
    # Beside the attributes that these jobs live on.
    for stem, job in (("hud_flame", 2), ("hud_bow", 3)):
        save_picture("hud", stem, framed(JOBS[job][2], 16, 16))
    for number, (rim, text) in BUFFS.items():
        save_picture("icons", f"icon_buff_{number}", small_badge(rim, drawn(text)))


if __name__ == "__main__":
    main()
