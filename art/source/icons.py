"""Icons: menu, chat, jobs and skills, and the small pictures that stand in texts."""

from interface import plate
from kit import INK, Grid, drawn, framed, save_picture

MENU = {
    "role": """
......tooo.....
....tooooooo...
...toouuuuoou..
...touSSSSuou..
...ouSSSSSSou..
...ouSkSSkSuu..
....rSkSSkSu...
....rSSSSSSu...
.....rSSSSr....
...RRRRRRRRR...
..qRRRRRRRRRv..
.BbbBBBBBBbbbd.
.BbbbBBBBbbbbd.
BbbbbbBBbbbbbbd
BbdbbbbbbbbbdbdD
""".replace("D", ""),
    "skill": """
.......YY.......
.......YY.......
......YWWY......
......YWWY......
.....YWWWWa.....
YYYYYYWWWWaaaaaa
.YWWWWWWWWWWWaO.
..YYWWWWWWWWaO..
....YWWWWWYa....
....YWWWWWWa....
...YWWWYYWWYa...
...YWYYaaYYYa...
..YYaaO..OaaaO..
..aaO......Oaa..
..O..........O..
""",
    "bag": """
.....tttto.....
....to...oo....
....to...oo....
..hhhhhhhhhtt..
.hhtttttttttto.
.httttttttttoo.
.ttttttttttttoo
htteeeeeeeettoo
httoooaaoooottu
htttttYattttoou
httttttttttttou
htttttttttttoou
.ttttttttttoou.
..ooooooooouu..
""",
    "map": """
eee....eee.....
eeeeeeeeeeeeee.
eLLeeeehhheeeeh
eLLLeeeehhhLLeh
eeLLeReReehLLLh
eeeeeeReeehhLLh
eebeeReReehheeh
ebbbeeeeeehheeh
eebbbeeOeehheeh
eeebbeOeeehLLeh
eeeeeOeeehhLLLh
eOOeOeeeehheLLh
eeeOeeeehhheeeh
.hhhhhhhhhhhhhh
.....hhh....hhh
""",
    "artifact": """
.....YYYYY.....
...YYaaaaaYO...
..Ya.......aO..
.YYYYYYYYYYaaO.
.YaaaaaaaaaaaO.
..aO.xPPPP.aO..
...axWPPPPVO...
...axxPPPVVO...
....xPPPVV.....
.....aPPO......
......aO.......
.....YaaO......
.....YaaO......
...YYYaaaaO....
..YaaaaaaaaO...
..OOOOOOOOOO...
""",
    "exchange": """
.......LL......
.......LLL.....
.LLLLLLLLLL....
.LLLLLLLLLLL...
.LMMMMMMMMM....
.......MMM.....
.......MM......
......aa.......
.....Yaa.......
....YaaaaaaaaO.
...YaaaaaaaaaO.
....aaaOOOOOOO.
.....aaO.......
......OO.......
""",
    "mail": """
WWWWWWWWWWWWWWWW
WeeeeeeeeeeeeeeW
WWeeeeeeeeeeeeWh
WeWeeeeeeeeeeWeh
WeeWeeeeeeeeWeeh
WeeeWeeeeeeWeeeh
WeeeehRRRRheeeeh
WeeehRqRRRRheeeh
WeeheRRRRRveheeh
WeheeeRRRveeeheh
WheeeeevveeeeehH
hhhhhhhhhhhhhhhh
""".replace("H", "h"),
    "gem": """
....xxxxxxxx...
...xWWxxxxPPV..
..xWWxWxxPxPPV.
.xWWxxxWxPPPPVV
xxxxxxxxxPPPPPVV
.PxxxxxxxPPPVVV
..PPxxxxPPPVVV.
...PPxxxPPVVV..
....PPxxPVVV...
.....PPxPVV....
......PPVV.....
.......VV......
""",
    "settings": """
......www......
.....gwwwg.....
.ww..wwwwg..gg.
wwwwwwwwwwwwggg
wwwwWwwwwwggggg
.wwWwwsssggggg.
.wwwwskkksgggg.
wwwwskkkkksgggg
wwwwskkkkksgggs
gwwwskkkkksggss
.gwwwskkksgggs.
.wwwwwsssggggs.
gwwwwwggggggggs
ggggggggggggsss
.gs..ggggg..ss.
.....ggggs.....
......sss......
""",
    "craft": """
..gwww.........
.gwWWWwwwwwwgg.
gwwwwwwwwwwwwgs
gwwwwwwwwwggggs
.gggssoossssss.
..ss..tos......
......to.......
......to.......
......to.......
.wwwwwwwwwwwww.
wWwwwwwwwwwggss
.gggwwwwwggss..
....gwwggs.....
....gwwggs.....
..wwwwwggggss..
..gggggsssssss.
""",
    "shop": """
.RRWWRRWWRRWWR.
.RRWWRRWWRRWWR.
qRRWWRRWWRRWWRv
qRRWWRRWWRRWWRv
RRRWWRRWWRRWWRv
.vv.gg.vv.gg.v.
.httttttttttto.
.htkkkkkttttto.
.htkccBkteeeto.
.htkcBBkteeeto.
.htkBBBkteeeto.
.htkkkkkteeYto.
.httttttteeeto.
.hoooooooeeeoo.
""",
    "relation": """
..qqq.....qqq..
.qWqRRR.qqRRRR.
qWqRRRRRRRRRRRv
qqRRRRRRRRRRRRv
qRRRRRRRRRRRRRv
qRRRRRRRRRRRRRv
.RRRRRRRRRRRRv.
..RRRRRRRRRRv..
...RRRRRRRRv...
....RRRRRRv....
.....RRRRv.....
......RRv......
.......v.......
""",
    "duel": """
WW...........gw
WWw.........gww
.wWw.......gww.
..wWw.....gww..
...wWw...gww...
....wWw.gww....
.....wWgww.....
......ggw......
.....gwwWw.....
.a..gww.wWw..a.
.aagww...wWgaa.
..aaa.....aaa..
..oaaa...aaao..
.oo..a...a..oo.
oo...........oo
""",
    "damage": """
...........LLL.
...........LMM.
...........LMm.
......YYY..LMm.
......Yaa..LMm.
......YaO..LMm.
.qqq..YaO..LMm.
.qRR..YaO..LMm.
.qRv..YaO..LMm.
.qRv..YaO..LMm.
.qRv..YaO..LMm.
wwwwwwwwwwwwwww
ggggggggggggggs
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
    # cost item
    "text_51": """
...YYYYYY...
.YYaaaaaaaO.
.YaaYYYYaaO.
YaaYaaaaOaaO
YaYaaLLaaOaO
YaYaLLLMaOaO
YaYaLLMMaOaO
YaYaaMMaaOaO
YaaYaaaaOaaO
.aaaOOOOaaO.
.aaaaaaaaOO.
...OOOOOO...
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

JOBS = {
    # sword guard
    1: ("b", "d", """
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
"""),
    # ember mage
    2: ("R", "v", """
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
"""),
}

SKILLS = {
    # strike
    1: ("n", "k", """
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
"""),
    # ember bolt
    2: ("v", "k", """
.O.......YYYYa..
..OO...YYYWWYYa.
O...OOYYYWWWWYYa
.OOOOaYYWWWWWWYa
...OOaaYWWWWWWYa
OO.OOaaYYWWWWYYa
..OOOOaaYYYYYYa.
.OO..OOaaaaaaa..
O......OOOOOO...
"""),
}


def badge(lit, dark, text):
    """A picture on a coloured plate."""
    result = plate(24, 24, [(INK, INK), ("e", "t"), (dark, lit)], lit)
    result.fill(3, 12, 18, 9, dark)
    art = drawn(text)
    layer = Grid(24, 24).stamp(art, (25 - art.width) // 2, (25 - art.height) // 2)
    return result.overlay(layer)


def main():
    for stem, text in MENU.items():
        save_picture("menu", f"menu_{stem}", framed(text, 24, 24))
    for stem, text in CHAT.items():
        save_picture("menu", f"chat_{stem}", framed(text, 16, 16))
    for stem, text in TEXT.items():
        save_picture("text", stem, framed(text, 16, 16))
    for number, art in JOBS.items():
        save_picture("icons", f"icon_job_{number}", badge(*art))
    for number, art in SKILLS.items():
        save_picture("icons", f"icon_skill_{number}", badge(*art))


if __name__ == "__main__":
    main()
