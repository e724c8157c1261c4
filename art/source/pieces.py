"""The pieces from which every screen is put together: buttons, tabs, cells, cards, marks."""

from kit import INK, Grid, drawn, save_picture

GROUP = "ui"

# Lit edge, face and shaded edge of each kind of button.
BUTTONS = {
    "main": ("Y", "a", "O"),
    "plain": ("B", "b", "d"),
    "quiet": ("g", "s", INK),
    "red": ("q", "R", "v"),
}
PRESSED = {"main": ("t", "O"), "plain": (INK, "d"), "quiet": (INK, "n"), "red": (INK, "v")}

# The frame of a cell for each rarity, in their order: lit edge, shaded edge, ground, and how large
# the ornaments in its corners are.
CELLS = [
    ("w", "g", "n", 0),
    ("B", "b", "d", 1),
    ("P", "V", "n", 1),
    ("x", "P", "V", 2),
    ("a", "O", "u", 2),
    ("q", "R", "v", 2),
    ("L", "l", "f", 2),
    ("W", "c", "d", 2),
]

BARS = {  # white numbers can be read on all but the amber one
    "amber": ("Y", "a", "O"),
    "bronze": ("a", "o", "u"),
    "red": ("q", "R", "v"),
    "blue": ("B", "b", "d"),
    "green": ("l", "m", "f"),
}


def rounded(width, height, face, outline=INK):
    """A face with an outline whose corners are cut by two steps."""
    result = Grid(width, height, outline)
    result.fill(1, 1, width - 2, height - 2, face)
    for right, low in ((0, 0), (1, 0), (0, 1), (1, 1)):
        x, y = (width - 1) * right, (height - 1) * low
        inward = (1 - 2 * right, 1 - 2 * low)
        result[x, y] = result[x + inward[0], y] = result[x, y + inward[1]] = "."
        result[x + inward[0], y + inward[1]] = outline
    return result


def raised(lit, face, shaded, foot, size=20):
    """Lit from the upper left, standing on a foot of some pixels."""
    result = rounded(size, size, face)
    result.fill(2, 1, size - 4, 1, lit)
    result.fill(1, 2, 1, size - 4 - foot, lit)
    result.fill(1, size - 1 - foot, size - 2, foot, shaded)
    result[1, size - 2] = result[size - 2, size - 2] = INK
    return result


def sunk(edge, face, size=20):
    result = rounded(size, size, face)
    result.fill(2, 1, size - 4, 1, edge)
    result.fill(1, 2, size - 2, 1, edge)
    return result


def hollow(line, face, size=20):
    result = rounded(size, size, line)
    result.fill(2, 2, size - 4, size - 4, face)
    return result


def buttons():
    border = [5, 8, 5, 5]
    for look, letters in BUTTONS.items():
        save_picture(GROUP, f"ui_button_{look}", raised(*letters, foot=4), border=border)
        save_picture(GROUP, f"ui_pressed_{look}", sunk(*PRESSED[look]), border=border)
    save_picture(GROUP, "ui_button_off", hollow("s", "n"), border=border)


def tabs():
    """The chosen one rises above the others and stands on no line."""
    low = Grid(20, 24).stamp(hollow("s", INK), 0, 4)
    low.fill(0, 19, 20, 1, INK)
    low.fill(0, 20, 20, 2, "e")
    low.fill(0, 22, 20, 1, INK)
    low.fill(0, 23, 20, 1, ".")
    high = rounded(20, 24, "e")
    high.fill(2, 1, 16, 1, "W")
    high.fill(1, 2, 1, 18, "W")
    high.fill(0, 19, 1, 3, INK)
    high.fill(1, 19, 18, 3, "e")
    high.fill(19, 19, 1, 3, INK)
    high.fill(0, 22, 20, 1, INK)
    high.fill(0, 23, 20, 1, ".")
    line = Grid(4, 8).stamp(low.cut(5, 19, 4, 5), 0, 3)
    save_picture(GROUP, "ui_tab", low, border=[5, 6, 5, 9])
    save_picture(GROUP, "ui_tab_on", high, border=[5, 6, 5, 5])
    save_picture(GROUP, "ui_tab_line", line, border=[1, 5, 1, 1])


def cell(lit, shaded, ground, ornament):
    size = 20
    result = Grid(size, size, INK)
    result.fill(1, 1, size - 2, size - 2, shaded)
    result.fill(1, 1, size - 3, 2, lit)
    result.fill(1, 1, 2, size - 3, lit)
    result.fill(3, 3, size - 6, size - 6, INK)
    result.fill(4, 4, size - 8, size - 8, ground)
    for x, y in ((0, 0), (size - 1, 0), (0, size - 1), (size - 1, size - 1)):
        result[x, y] = "."
        result[min(max(x, 1), size - 2), min(max(y, 1), size - 2)] = INK
    for right, low in ((0, 0), (1, 0), (0, 1), (1, 1)):
        x, y = 3 + (size - 7) * right, 3 + (size - 7) * low
        for step in range(ornament):
            result[x + step * (1 - 2 * right), y] = lit
            result[x, y + step * (1 - 2 * low)] = lit
    return result


def cells():
    border = [7, 7, 7, 7]
    for rarity, letters in enumerate(CELLS):
        save_picture(GROUP, f"ui_cell_{rarity}", cell(*letters), border=border)
    empty = Grid(12, 12, INK)
    empty.fill(11, 1, 1, 10, "s")
    empty.fill(1, 11, 10, 1, "s")
    empty[11, 0] = empty[0, 11] = empty[11, 11] = "."
    save_picture(GROUP, "ui_cell_empty", empty, border=[4, 4, 4, 4])
    chosen = Grid(14, 14, INK)
    chosen.fill(1, 1, 12, 12, "Y")
    chosen.fill(3, 3, 8, 8, INK)
    chosen.fill(4, 4, 6, 6, ".")
    for x, y in ((0, 0), (13, 0), (0, 13), (13, 13)):
        chosen[x, y] = "."
    chosen.fill(1, 1, 12, 1, "W")
    chosen.fill(1, 1, 1, 12, "W")
    save_picture(GROUP, "ui_chosen", chosen, border=[5, 5, 5, 5])


def card(lit, face, shaded):
    result = rounded(20, 20, face)
    result.fill(2, 1, 16, 1, lit)
    result.fill(1, 2, 1, 15, lit)
    result.fill(1, 17, 18, 1, shaded)
    result.fill(2, 18, 16, 1, shaded)
    return result


def tray():
    """Sunk into the panel: it only tells."""
    result = Grid(12, 12, INK)
    result.fill(10, 1, 1, 9, "s")
    result.fill(1, 10, 9, 1, "s")
    for x, y in ((0, 0), (11, 0), (0, 11), (11, 11), (10, 10)):
        result[x, y] = "."
    return result


def grounds():
    border = [5, 5, 5, 5]
    save_picture(GROUP, "ui_card", card("W", "e", "h"), border=border)
    save_picture(GROUP, "ui_card_pressed", card("t", "h", "t"), border=border)
    save_picture(GROUP, "ui_card_dim", card("w", "h", "t"), border=border)
    save_picture(GROUP, "ui_tray", tray(), border=[4, 4, 4, 4])
    save_picture(GROUP, "ui_bar_track", hollow("s", INK, 12), border=[4, 4, 4, 4])
    for colour, (lit, face, shaded) in BARS.items():
        fill = rounded(12, 12, face)
        fill.fill(2, 1, 8, 1, lit)
        fill.fill(1, 2, 10, 1, lit)
        fill.fill(1, 9, 10, 1, shaded)
        fill.fill(2, 10, 8, 1, shaded)
        save_picture(GROUP, f"ui_bar_{colour}", fill, border=[3, 4, 3, 4])
    badge = rounded(16, 17, "R")
    badge.fill(2, 1, 12, 1, "q")
    badge.fill(1, 2, 1, 10, "q")
    badge.fill(14, 3, 1, 12, "v")
    badge.fill(2, 15, 12, 1, "v")
    save_picture(GROUP, "ui_badge", badge, border=[5, 5, 5, 5])


TILES = {
    "oak": ("t", "o", "u"),
    "slate": ("g", "s", "n"),
    "green": ("l", "m", "f"),
    "violet": ("P", "V", "d"),
}


def tile(lit, face, shaded):
    """Flat, for the menu and the tabs under the thumb."""
    result = rounded(14, 14, face)
    result.fill(2, 1, 10, 1, lit)
    result.fill(1, 2, 1, 10, lit)
    result.fill(2, 12, 10, 1, shaded)
    result.fill(12, 2, 1, 10, shaded)
    return result


def tiles():
    border = [4, 4, 4, 4]
    for colour, letters in TILES.items():
        save_picture("hud", f"hud_tile_{colour}", tile(*letters), border=border)
    save_picture("hud", "hud_tab", tile("s", "n", INK), border=border)
    chosen = tile("g", "s", "s")
    chosen.fill(2, 11, 10, 2, "a")
    save_picture("hud", "hud_tab_on", chosen, border=border)


def disc(size, lit, face, shaded):
    result = Grid(size, size)
    middle = (size - 1) / 2
    for x, y in result.places():
        away = ((x - middle) ** 2 + (y - middle) ** 2) ** 0.5
        if away > size / 2 - 1.1:
            continue
        slope = (x + y) / (2 * middle)
        result[x, y] = lit if slope < 0.65 else shaded if slope > 1.35 else face
    return result.outlined()


CROSS = """
..ee........ee..
.eeee......eeee.
eeeeee....eeeeee
eeeeeee..eeeeeee
.eeeeeeeeeeeeee.
...eeeeeeeeee...
....eeeeeeee....
....eeeeeeee....
....eeeeeeee....
....eeeeeeee....
...eeeeeeeeee...
.eeeeeeeeeeeeee.
eeeeeee..eeeeeee
eeeeee....eeeeee
.eeee......eeee.
..ee........ee..
"""
PLUS = """
......LL......
.....LLLL.....
.....LLLL.....
.....LLLL.....
.....LLLL.....
.LLLLLLLLLLLL.
LLLLLLLLLLLLMM
MMMMLLLLLLMMMM
.MMMMLLLLMMMM.
.....LLLL.....
.....LLLL.....
.....LLLL.....
.....MMMM.....
......MM......
"""
MINUS = """
.WWeeeeeeeeee.
eeeeeeeeeeeehh
hhhhhhhhhhhhhh
.hhhhhhhhhhtt.
"""
LOCK = """
....WWWWWW....
...WWWWWWWW...
..WWWW..wwww..
..WWW....www..
..WWW....www..
..WWW....www..
.YYYYYYYaaaaa.
YYYYYYYYaaaaaa
YYYaaakkkaaaOO
YYaaaakkkkaaOO
YYaaaakkkkaaOO
YYaaaaakkaaaOO
YYaaaaaaaaaaOO
YaaaaaaaaaaOOO
aaaOOOOOOOOOOO
.aOOOOOOOOOOO.
"""
SHARE = """
............WW........
............WWWW......
............WWWWWW....
......wwWWWWWWWWWWW...
....wwWWWWWWWWWWWWWWW.
...wwWWWWWWWWWWWWWWWWW
..wwWWWWWWWWWWWWWWWWW.
.wwWWWWWWWWWWWWWWww...
.wwWWWW.....WWWWww....
wwWWWW......WWww......
wwWWW.......ww........
wwWWW.................
wwWWW.................
.wwWW.................
.wwwW.................
..www.................
"""
PENCIL = """
............qR..
...........qRRR.
..........wwRRRv
.........YawwRv.
........YYaawv..
.......YYaaaO...
......YYaaaO....
.....YYaaaO.....
....YYaaaO......
...YYaaaO.......
..eYaaaO........
..eeaaO.........
.kehhO..........
.kkht...........
kkk.............
"""
MORE = """
hhhhhhhhhhhhhhhhhhee
.hhhhhhhhhhhhhhhhee.
..thhhhhhhhhhhhhee..
...thhhhhhhhhhhee...
....thhhhhhhhhee....
.....thhhhhhhee.....
......thhhhhee......
.......thhhee.......
........thee........
.........te.........
"""
HOURGLASS = """
YYYYYYYYYYYYYYYYYYYYYYOO
YYYYYYYYYYYYYYYYYYYYYOOO
..aaaaaaaaaaaaaaaaaaOOO.
...aaaaaaaaaaaaaaaaaO...
....ccWWeeeeeeeeccBB....
....ccWWeeeeeeeeccBB....
....ccWWhhhhhhhhccBB....
.....ccWWhhhhhhccBB.....
......ccWWhhhhccBB......
.......ccWWhhccBB.......
.......ccWWWcccBB.......
........ccWWccBB........
........ccWWccBB........
.......ccWWWcccBB.......
.......cWWWhcccBB.......
......cWWWchhcccBB......
.....cWWWccchhcccBB.....
....ccWWcccchhhcccBB....
....ccWWhhhhhhhcccBB....
....ccWWhhhhhhhhccBB....
...YYYYYYYYYYYYYYYYYO...
..YYYYYYYYYYYYYYYYYYOOO.
aaaaaaaaaaaaaaaaaaaaOOOO
aaaaaaaaaaaaaaaaaaaaOOOO
"""
DIAMOND = """
..Y....
.YYa...
YYaaO..
YaaaOO.
.aaOO..
..aO...
"""
SMALL_LOCK = """
...WWWW...
..WW..ww..
..W....w..
..W....w..
.YYYYYYaa.
YYaaaaaaaO
Yaaakkaaao
Yaaakkaaao
YaaakkaaaO
YaaaaaaaaO
.OOOOOOOO.
"""
LINKS = """
.WWWW..cccc.
WWWWWWcccccc
WW..WWcc..cB
WW.wwwwww.cB
WW.wwwwww.cB
WW..WWcc..BB
WWWWWWccccBB
.WWWW..BBBB.
"""
PERSON = """
...YYYYY...
..YYaaaaO..
..YaaaaaO..
..YaaaaOO..
...aaOOO...
..YYaaaOO..
.YYaaaaaaO.
YYaaaaaaaaO
YaaaaaaaaOO
aaaaaaaaOOO
"""
GIFT = """
..WW...WW..
.W..W.W..w.
..WWWWWww..
RRRRWWwRRRR
RRRRWWwqRRR
.qqqWWwqqq.
.RRRWWwRRR.
.RRRWWwRRR.
.RRRWWwRRR.
.qqqWWwqqq.
"""
BOLT = """
.......WRR
.....WWRRR
....WWRR..
...WWRRR..
..WWRRR...
.WWRRRR...
.WWRRR....
WRRRRR....
RRRRRRRWWRR
RRRRRRRWWRR
.RRRRRRRRR
...RRRRRRR.
.....RRRR..
.....RRR...
...RRRR....
..RRRR.....
..RRR......
.RRRR......
.RRR.......
.RR........
"""
TICK = """
..............Li
.............LLi
............LLii
............LLLi
...........LLLL.
...........LLLL.
..........LLLL..
.........LLLLL..
Li......LLLLL...
LLii...LLLLL....
LLLii.LLLLL.....
.LLLLLLLLL......
..LLLLLLMM......
...LLLLMM.......
....MMMM........
.....MM.........
"""
ARROW = """
...........eh
.........eehh
.......eehhhh
.....eehhhhhh
...eehhhhhhtt
.eehhhhhhhhtt
eehhhhhhhhhtt
ttthhhhhhhhtt
..tthhhhhhhtt
....tthhhhhtt
......tthhhtt
........tthtt
..........ttt
...........tt
"""


def mark(stem, text):
    art = drawn(text)
    save_picture(GROUP, stem, Grid(art.width + 2, art.height + 2).stamp(art, 1, 1).outlined())


def marks():
    for stem, text in {
        "ui_close": CROSS,
        "ui_add": PLUS,
        "ui_less": MINUS,
        "ui_lock": LOCK,
        "ui_share": SHARE,
        "ui_edit": PENCIL,
        "ui_more": MORE,
        "ui_asking": HOURGLASS,
        "ui_locked": SMALL_LOCK,
        "ui_bound": LINKS,
        "ui_broken": BOLT,
        "ui_own": PERSON,
        "ui_gift": GIFT,
        "ui_tick": TICK,
    }.items():
        mark(stem, text)
    save_picture(GROUP, "ui_diamond", drawn(DIAMOND))
    new = disc(14, "q", "R", "v")
    new.fill(6, 3, 2, 5, "W")
    new.fill(6, 9, 2, 2, "W")
    save_picture(GROUP, "ui_new", new)
    arrow = drawn(ARROW)
    left = Grid(arrow.width + 2, arrow.height + 2).stamp(arrow, 1, 1).outlined()
    up = left.turned().turned().turned()
    save_picture(GROUP, "ui_arrow_left", left)
    save_picture(GROUP, "ui_arrow_right", left.mirrored())
    save_picture(GROUP, "ui_arrow_up", up)
    save_picture(GROUP, "ui_arrow_down", up.upended())


def main():
    buttons()
    tabs()
    cells()
    grounds()
    tiles()
    marks()


if __name__ == "__main__":
    main()
