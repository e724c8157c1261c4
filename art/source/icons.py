"""Icons: menu, chat, the small pictures that stand in texts, and those of the HUD."""

from kit import CLEAR, INK, framed, save_picture

MENU = {
    "language": """
.....BBBBB.....
...BBccLLBBb...
..BBccLLLLBbb..
.BBcLLLLLMBBbb.
.BcLLLLLMBBBbb.
BBLLLMLMBBBBbbd
BBLLMMBBBLLBbbd
BBBLMBBBLLLLbbd
BBBBBBBBLLLMMbd
BBBBBBBBBLLMMbd
.BBBLBBBBLMMbd.
.bBLLMBBBLMbbd.
..bBMMBBBMbbd..
...bbbBBbbdd...
.....ddddd.....
""",
    "notice": """
......YY......
.....YaaO.....
....YYaaaO....
...YYaaaaaO...
...YWaaaaaO...
..YYWaaaaaaO..
..YWaaaaaaaO..
..YWaaaaaaaO..
..YWaaaaaaaO..
.YYWaaaaaaaaO.
.YYaaaaaaaaaO.
YYaaaaaaaaaaaO
OOOOOOOOOOOOOO
.....uoou.....
......uu......
""",
    "community": """
.BBBBBBBBB.....
BBBBBBBBBBb....
BBcBBcBBcBb....
BBBBBBBBBBb....
BBBBBWWWWWWWWW.
bBBBWWWWWWWWWWw
.bbbWWPWWPWWPWw
..BbWWWWWWWWWWw
..b.WWWWWWWWWWw
....wWWWWWWWWww
.....wwwwwWWWw.
..........WWw..
...........Ww..
............w..
""",
    "leave": """
ooooooooo......
otttttttoo.....
otkkkkktto.....
otkkkkktto.L...
otkkkkktto.LL..
otkkkkLLLLLLLL.
otkkkkLLLLLLLLM
otkkkkMMMMMMMM.
otkkkkktto.MM..
otkkkkktto.M...
otkkkkktto.....
otkkkkktto.....
oooooooooo.....
""",
}

CHAT = {
    "world": """
....BBBb....
..BBBLLLbb..
.BBBLLLLLbb.
.BLLBLLMBbb.
BLLLLBMMBbbd
BLLLMBBBBBbd
BBLMMBBLLBbd
BBBMBBLLLMbd
.bBMBBBLMMd.
.bbBBBBMMbd.
..bbbbbMdd..
....dddd....
""",
    "team": """
...YYY......
..YYaaa.....
..Yaaaa.LLL.
..aaaaOLLMMM
...aaO.LMMMM
.YYYYYYMMMMm
YaaaaaaaMMm.
YaaaaaaaLLLL
YaaaaaaaOMMMm
YaaaaaaaOMMMm
YaaaaaaaOMMMm
OOOOOOOOOmmmm
""",
    "private": """
.WWWWWWWWWW.
WWWWWWWWWWWw
WWWWWWWWWWWw
WWPPWPPWPPWw
WWPPWPPWPPWw
WWWWWWWWWWWw
WWWWWWWWWWWw
.wwWWWwwwww.
...WWw......
...Ww.......
...w........
""",
}

TEXT = {
    # soul stone
    "text_20": """
.....cc.....
....cWcB....
...cWWcBb...
...cWccBb...
..cWccBBbb..
..ccccBBbb..
.cWccBBBbbd.
.ccccBBBbbd.
.BcccBBbbbd.
..BBcBbbdd..
...BBbbdd...
....bddd....
""",
    # gem
    "text_23": """
..xxxxxxxx..
.xWWxxxPPPP.
xWWxxxxPPPPV
xxxxxxxxPPPV
PPPPPPPPVVVV
.PxxxPPPVVV.
..PxxPPPVV..
...PxPPVV...
....PPVV....
.....PV.....
""",
    # cost item: a ring of copper
    "text_51": """
...SSSSSS...
.SSWSrrrrro.
.SWSrrrrrro.
SWSrrkkrrrro
SSrrkkkkrrro
Srrkkkkkkrro
Srrkkkkkkrro
Srrrkkkkrroo
Srrrrkkrrooo
.rrrrrrrooo.
.orrrrroooo.
...oooooo...
""",
    # soul experience
    "text_54": """
.....i......
.....Li.....
....iLL.....
...iLLLL....
..iLLiiLM...
..LLiWWiLM..
.LLiWWWWiLM.
.LLiWWWWiLM.
.LMLiWWiLMm.
..MLLiiLMm..
...MMLMMm...
.....mm.....
""",
}

HUD = {
    # life
    "heart": """
..qqq...RRR..
.qWqRR.RRRRR.
qWqRRRRRRRRRv
qqRRRRRRRRRRv
qRRRRRRRRRRRv
.RRRRRRRRRRv.
..RRRRRRRRv..
...RRRRRRv...
....RRRRv....
.....RRv.....
......v......
""",
    # mana
    "drop": """
....c.....
....cB....
...ccBB...
...cBBB...
..cWBBBb..
..cWBBBb..
.cWBBBBbb.
.cWBBBBBb.
.cBBBBBbb.
.BBBBBBbd.
..bBBBbd..
...bbdd...
""",
    # strength
    "sword": """
.........WWW
........WWwg
.......WWwg.
......WWwg..
.....WWwg...
.a..WWwg....
.aaWWwg.....
..aawg......
..oaaa......
.oo..a......
oo..........
""",
    # protection
    "shield": """
wwwwwwwwwwg
wBBBBcBBBBg
wBBBccBBBbg
wBBccccBbbg
wBccccccbbg
wBBccccBbbg
.wBBccBbbg.
.wBBBcbbbg.
..wBBbbbg..
...wwbgg...
.....g.....
""",
    # critical hits
    "star": """
......Y......
.....YYY.....
.....YYa.....
YYYYYYYYYYYYa
.YYYYWYYYYaa.
..YYYYYYYaa..
...YYYYYaa...
..YYYYaYYYa..
..YYYa.aYYa..
.YYa.....aYa.
.a.........a.
""",
    # leads the team
    "leader": """
oYYYYYYaa..
oYYYYYYYaaa
oYYRRYYYaa.
oYRRRRYaa..
oYYRRYYYaa.
oYYYYYYYaaa
oaaaaaaaa..
o..........
o..........
oo.........
""",
    # is there; white, to be tinted
    "lamp": """
.WWWW.
WWWWWw
WWWWWw
WWWWww
WWWwww
.wwww.
""",
}


def main():
    for stem, text in MENU.items():
        save_picture("menu", f"menu_{stem}", framed(text, 24, 24))
    for stem, text in CHAT.items():
        save_picture("menu", f"chat_{stem}", framed(text, 16, 16))
    for stem, text in TEXT.items():
        save_picture("text", stem, framed(text, 16, 16))
    for stem, text in HUD.items():
        save_picture("hud", f"hud_{stem}", framed(text, 16, 16))
    # Under the flag, which is only a shadow where somebody doesn't lead.
    flag = framed(HUD["leader"], 16, 16)
    line = {letter: "g" if letter == INK else CLEAR for row in flag.rows for letter in row}
    save_picture("hud", "hud_leader_place", flag.swapped(line))


if __name__ == "__main__":
    main()
