"""Frames, buttons and controls of the interface. Those that stretch carry their borders."""

from kit import INK, Grid, drawn, framed, save_picture, save_sheet

GROUP = "ui"


def plate(width, height, rim, face):
    """Rings of letters from the outside in, then the face; the outermost corners are cut off.

    Each ring is (lit, shaded): its upper and left sides, its lower and right sides.
    """
    result = Grid(width, height)
    for ring, (lit, shaded) in enumerate(rim):
        result.fill(ring, ring, width - 2 * ring, height - 2 * ring, shaded)
        result.fill(ring, ring, width - 2 * ring - 1, 1, lit)
        result.fill(ring, ring, 1, height - 2 * ring - 1, lit)
    inner = len(rim)
    result.fill(inner, inner, width - 2 * inner, height - 2 * inner, face)
    for x, y in ((0, 0), (width - 1, 0), (0, height - 1), (width - 1, height - 1)):
        result[x, y] = "."
    return result


def panel():
    """A dark board in an oak frame with brass corners."""
    result = plate(24, 24, [("k", "k"), ("t", "o"), ("o", "u"), ("k", "k")], "n")
    corner = drawn(
        """
.kkkkk
kYYaao
kYaaok
kaaok.
kaok..
kok...
"""
    )
    result.stamp(corner)
    result.stamp(corner.mirrored().swapped({"Y": "a"}), 18, 0)
    result.stamp(corner.upended().swapped({"Y": "a"}), 0, 18)
    result.stamp(corner.mirrored().upended().swapped({"Y": "a", "a": "t"}), 18, 18)
    return result


def band(lit, face):
    """Behind a title, on a golden line."""
    result = Grid(4, 8, face)
    result.fill(0, 0, 4, 1, lit)
    result.fill(0, 6, 4, 1, "a")
    result.fill(0, 7, 4, 1, "O")
    return result


def stretching():
    save_picture(GROUP, "ui_panel", panel(), border=[7, 7, 7, 7])
    save_picture(GROUP, "ui_band", band("b", "d"), border=[1, 2, 1, 1])
    save_picture(GROUP, "ui_band_red", band("R", "v"), border=[1, 2, 1, 1])
    save_picture(
        GROUP, "ui_input", plate(12, 12, [("s", "s"), (INK, "n")], INK), border=[4, 4, 4, 4]
    )
    border = [4, 4, 4, 4]
    for stem, rim in (("hud_row", ("s", "s")), ("hud_row_own", ("a", "O"))):
        # They touch one another, and nothing shows through their corners.
        row = Grid(12, 12, INK).stamp(plate(12, 12, [(INK, INK), rim], "n"))
        save_picture("hud", stem, row, border=border)


CONTROLS = {
    "ui_slider_knob": (
        14,
        16,
        """
.eeeeeeee.
ehhhhhhhht
ehhhhhhhht
ehhthththt
ehhthththt
ehhthththt
ehhthththt
ehhthththt
ehhthththt
ehhhhhhhht
ehhhhhhhht
tttttttttt
.oooooooo.
""",
    ),
    "ui_toggle_off": (
        18,
        18,
        """
.ssssssssssss.
skkkkkkkkkkkks
skkkkkkkkkkkks
skkkkkkkkkkkks
skkkkkkkkkkkks
skkkkkkkkkkkks
skkkkkkkkkkkks
skkkkkkkkkkkks
skkkkkkkkkkkks
skkkkkkkkkkkks
skkkkkkkkkkkks
sknnnnnnnnnnks
snnnnnnnnnnnns
.ssssssssssss.
""",
    ),
    "ui_toggle_on": (
        18,
        18,
        """
.ssssssssssLi.
skkkkkkkkkLLis
skkkkkkkkkLLks
skkkkkkkkLLMks
skkkkkkkkLMkks
skLikkkkLLMkks
skLLikkkLMkkks
skMLLikLLMkkks
skkMLLiLMkkkks
skkkMLLLMkkkks
skkkkMLMkkkkks
sknnnnMnnnnnks
snnnnnnnnnnnns
.ssssssssssss.
""",
    ),
}


def controls():
    for stem, (width, height, text) in CONTROLS.items():
        save_picture(GROUP, stem, framed(text, width, height))
    save_picture(GROUP, "ui_pedestal", pedestal())


SOUND = """
......WW......
.....WWw...B..
....WWWw....B.
ggkWWWWw.B..B.
ggkWWWWw..B..B
ggkWWWww..B..B
ggkWWWww..B..B
sskWWwww.B..B.
....wwwg....B.
.....wwg...B..
......gg......
"""
MUSIC = """
....YYYYYYYYY
....YYaaaaaaa
....YaaaaaaaO
....Ya.....aO
....aO.....aO
....aO.....aO
....aO.....aO
.YYaaO..YYaaO
YaaaaO.YaaaaO
YaaaOO.YaaaOO
.aOOO...aOOO.
"""
CROSS = drawn(
    """
qR.....Rv
RRR...RRv
.RRR.RRR.
..RRRRR..
...RRR...
..RRRRR..
.RRR.RRR.
RRR...RRv
vv.....vv
"""
)


def loudness():
    """Beside the sliders; what is off is grey and crossed out."""
    grey = {letter: "g" for letter in "WwYaO"} | {"g": "s", "B": "."}
    for stem, text in (("sound", SOUND), ("music", MUSIC)):
        art = drawn(text)
        place = ((18 - art.width) // 2, (18 - art.height) // 2)
        save_picture(GROUP, f"ui_{stem}_on", Grid(18, 18).stamp(art, *place).outlined())
        silent = Grid(18, 18).stamp(art.swapped(grey), *place).outlined()
        save_picture(GROUP, f"ui_{stem}_off", silent.overlay(CROSS, 8, 8))


def pedestal():
    """A round piece of meadow, on which a hero stands to be looked at."""
    result = Grid(42, 17)
    for y in range(1, 12):
        half = round(20 * (1 - ((y - 6) / 5.5) ** 2) ** 0.5)
        for x in range(21 - half, 21 + half):
            for depth, letter in enumerate("oou"):
                result[x, y + 2 + depth] = letter
        for x in range(21 - half, 21 + half):
            rim = x < 21 - half + 2 or y == 1
            result[x, y] = "L" if rim else "M"
            result[x, y + 1] = "l"
    for x, y in ((9, 6), (15, 9), (24, 4), (27, 9), (33, 6)):
        result[x, y] = result[x + 2, y] = "l"
        result[x + 1, y - 1] = "L"
    return result.outlined()


LANGUAGES = {
    "cn": """
.#...........
..#.########.
......#....#.
#.....#....#.
.#.....#..#..
.......#..#..
..#.....##...
..#.....##...
.#.....#..#..
.#....#....#.
#...##......#
""",
    "cn_f": """
.#....#..#...
..#.#########
......#..#...
#....######..
.#...#.##.#..
.....######..
..#....##....
..#..######..
.#.....##....
.#.#########.
#.....#..#...
#...##....##.
""",
    "en": """
#####.##..##
##....###.##
##....######
####..##.###
##....##..##
##....##..##
#####.##..##
""",
    "jp": """
....#......
.#########.
....#......
....#.##...
...######..
..##.#..##.
.#.#.#...##
#..##....##
#..##....##
.##.#...##.
......###..
""",
    "kr": """
...#.....#..
.######..#..
.........#..
..####...##.
.#....#..#..
..####...#..
.........#..
..#.........
..#.........
..########..
""",
    "ru": """
#####.##..##
##.##.##..##
##.##.##..##
#####..#####
##........##
##.......##.
##....####..
""",
    "es": """
#####..####
##....##...
##....##...
####...###.
##.......##
##.......##
#####.####.
""",
    "it": """
####.######
.##....##..
.##....##..
.##....##..
.##....##..
.##....##..
####...##..
""",
}


def languages():
    """Small cards with letters."""
    for stem, text in LANGUAGES.items():
        card = plate(24, 20, [(INK, INK), ("W", "h")], "e")
        letters = drawn(text).swapped({"#": "u"})
        card.stamp(letters, (24 - letters.width + 1) // 2, (20 - letters.height) // 2)
        save_picture("languages", f"lang_{stem}", card)


DIGITS = """
.WWW. ..WW. .WWW. WWWW. WW.WW WWWWW .WWW. WWWWW .WWW. .WWW.
WW.WW .WWW. WW.WW ...WW WW.WW WW... WW... ...WW WW.WW WW.WW
WW.WW ..WW. ...WW ...WW WW.WW WWWW. WWWW. ...WW WW.WW WW.WW
WW.WW ..WW. ..WW. .WWW. WWWWW ...WW WW.WW ..WW. .WWW. .WWWW
ww.ww ..ww. .ww.. ...ww ...ww ...ww ww.ww ..ww. ww.ww ...ww
ww.ww ..ww. ww... ...ww ...ww ww.ww ww.ww .ww.. ww.ww ...ww
.www. .wwww wwwww wwww. ...ww .www. .www. .ww.. .www. .www.
"""
MISS = """
WW...WW WW .WWWW .WWWW
WWW.WWW .. WW... WW...
WWWWWWW WW WW... WW...
WW.W.WW WW .WWW. .WWW.
ww...ww ww ...ww ...ww
ww...ww ww ...ww ...ww
ww...ww ww wwww. wwww.
"""


def digits():
    """White, to be tinted; all in the middle of their cells, whatever their width."""
    row = drawn(DIGITS)
    frames = {}
    for digit in range(10):
        glyph = row.cut(6 * digit, 0, 5, 7)
        frames[str(digit)] = Grid(25, 9).stamp(glyph, 10, 1).outlined()
    frames["miss"] = framed(MISS, 25, 9)
    save_sheet("digits", frames, columns=11)


def main():
    stretching()
    controls()
    loudness()
    languages()
    digits()


if __name__ == "__main__":
    main()
