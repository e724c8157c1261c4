"""Icons of the books that teach skills: one on the second level of each, one on all of them."""

from goods import BARK, BOOK, GREEN, NIGHT, PAPER, PURPLE, RED, laid, thing
from kit import item_icon, save_picture

# By skill: its two books (none where another picture stands for one), the cover, what is on it.
BOOKS = {
    # strike
    1: (
        (27, 34),
        "cBBbbdd",
        """


...YYYY
.....YWWYY
.......YWWY
..W......WWY
.WcW.....WWY
..W.....YWWY
.......YWWY
......YWYY
.....YY
""",
    ),
    # ember bolt
    2: (
        (28, 35),
        NIGHT,
        """



..O...YYYa
...O.YWWWYa
.O..OYWWWWYa
..OOOYWWWWYa
.O..OaYWWYYa
...OO.aYYYa
..O....aaa
""",
    ),
    # healing leaves
    3: (
        (None, 37),
        "WWeehht",
        """


.......LLLL
.....LLLiLl
....LLiiLLl
...LLiiLLll
...LiiLLLl
..LLiLLLll
..LiLLlll
..LLlll
.mm
""",
    ),
    # burning ground
    4: (
        (3, 38),
        "ShOOoou",
        """


.......Y
.......YY
......YaY..Y
...Y..YaaYYY
...YYYaaaYaY
...YaYaWaaaY
...YaaWWWaaY
....aaWWWaa
.....aaWaa
......aaa
""",
    ),
    # battle cry
    5: (
        (2, 39),
        RED,
        """


.........Y
..........Y.Y
......aaa..Y
....aaaaa.
...YaaaaaYYYY
...YaaaaaYY
....aaaaa.YY
......aaa..Y
..........Y.Y
.........Y
""",
    ),
    # snail gust
    6: (
        (30, 4),
        "LMmmffn",
        """


.....cccc..c.c
....cBBBBc.c.c
...cBccccBccc
...cBcBBcBcWc
...cBcBccBccc
...cBBcccccc
....cccccccc
...BBBBBBBB
""",
    ),
    # dash
    7: (
        (31, 40),
        "wggssnn",
        """


......ttttt
......thhho
.WWWW.thhho
......thhho
..WWW.thhho
......thhhhoo
.WWWW.thhhhhho
......oooooooo
""",
    ),
    # deep roots
    8: (
        (32, 41),
        BARK,
        """


.....LLLL
....LiiLLl
...LLiLLLll
...LLLLLlll
....lLettl
......et
.....eett
....e.et.t
...e..e..t.t
..e..e...t..t
""",
    ),
    # gathered light
    9: (
        (33, 42),
        PURPLE,
        """


.......Y
...Y...Y...Y
....Y.YYY.Y
.....YWWWY
..YYYWWWWWYYY
.....YWWWY
....Y.YYY.Y
...Y...Y...Y
.......Y
""",
    ),
    # leaf shot
    14: (
        (29, 36),
        GREEN,
        """


.........WWWW
..........WWW
.........eeWW
........ee..W
.......ee
...mm.ee
..mLmee
..mmeemm
...eemLm
..ee..mm
""",
    ),
}

# What the whole book has round its cover.
BINDING = """
.YYa.......aaaO
.Ya..........aO
.a............O





.a............O
.aa..........OO
.aaa........OOO
"""


def main():
    for (notes, whole), cover, sign in BOOKS.values():
        drawing = BOOK, {"1": cover, "2": cover[4:], "3": PAPER}
        if notes:
            save_picture("icons", f"icon_item_{notes}", item_icon(thing(*drawing, sign)))
        save_picture("icons", f"icon_item_{whole}", item_icon(laid(thing(*drawing, BINDING), sign)))


if __name__ == "__main__":
    main()
