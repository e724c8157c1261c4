"""Under the old stump and in the rings where people fight: flagstones, sand, pits, and old stones."""

from ground import BENDS, EDGES, TILE, patches, tile
from grassland import PATH
from kit import CLEAR, INK, Grid, drawn, save_picture, save_sheet
from relief import lit

MOSS = drawn("L.L\nlMl\n.m.")
CRACK = drawn("n..\n.n.\n.nn\n..n")
SPECKS = drawn("s..s\n..g.")


def slabs(marks):
    """Two rows of slabs, each lit along its upper left edge."""
    result = Grid(TILE, TILE, "s")
    for x, y in result.places():
        across, down = (x + y // 10 * 10) % 20, y % 10
        if down == 9 or across == 19:
            result[x, y] = "n"
        elif down == 0 or across == 0:
            result[x, y] = "g"
    for mark, x, y in marks:
        result.stamp(mark, x, y)
    return result


def on_slabs(tiles):
    """Turf turns into slabs, which cast a shadow into what they surround."""
    floor = slabs([])
    for art in tiles.values():
        for place in art.places():
            if art[place] in "ML":
                art[place] = floor[place]
            elif art[place] == "l":
                art[place] = "n"
    return tiles


def ground():
    sand = PATH[0], "ot", "e"
    pit = tile(INK, [(drawn("n..n"), 5, 6), (drawn("n"), 14, 14)]), "ssnn", INK
    floor = {
        "floor_0": slabs([]),
        "floor_1": slabs([(CRACK, 4, 2), (SPECKS, 13, 14)]),
        "floor_2": slabs([(MOSS, 8, 7), (MOSS, 1, 16), (SPECKS, 12, 3)]),
    }
    floor |= on_slabs(patches("sand", EDGES | BENDS, *sand))
    floor |= on_slabs(patches("pit", EDGES | BENDS, *pit))
    save_sheet("ground_stone", floor)


THINGS = {
    "pillar": (
        """
..333333333333333..
.33333333333333333.
3333333333333333333
.33333333333333333.
...1111111111111...
...1111111111111...
...1111111111111...
...1111111111111...
...1111111111111...
...1111111111111...
...1111111111111...
...1111111111111...
...1111111111111...
...1111111111111...
...1111111111111...
...1111111111111...
...1111111111111...
...1111111111111...
...1111111111111...
...1111111111111...
...1111111111111...
...1111111111111...
...1111111111111...
...1111111111111...
...1111111111111...
..222222222222222..
.22222222222222222.
2222222222222222222
2222222222222222222
.22222222222222222.
""",
        {"1": "Wwwggssn", "2": "wgggssn", "3": "Wwwwggs"},
        """







......s....s
......s....s....n
......s....s
......s....s.L
......s....s.LL
......s....sLl.l
......s....s.ml
......s....s..m
......s....s
....kks....s
.....kk....s
......kk...s
......s.k..s
......s....s
......s....s
......s....s
......s....s
""",
    ),
    "broken_pillar": (
        """
......11.......1...
....11111...1111...
...1111111.11111...
...1111111111111...
...1111111111111...
...1111111111111...
...1111111111111...
...1111111111111...
...1111111111111...
..222222222222222..
.22222222222222222.
2222222222222222222
2222222222222222222
.22222222222222222.
""",
        {"1": "Wwwggssn", "2": "wgggssn"},
        """



......s....s
......s....s
....L.s....s
...LLLs....s
....lls....s
......s....s
""",
    ),
    "rubble": (
        """
........1111.........
......11111111.......
....1111111111.222...
...11111111111222222.
.333111111111122222222
33333311111112222222222
3333333331112222222222
.3333333333..22222222.
""",
        {"1": "Wwwggss", "2": "wwggssn", "3": "wwggssn"},
        None,
    ),
    "brazier": (
        """
.......4.......
......444......
....4.4444.....
....444444.4...
...444444444...
...444444444...
.1111111111111.
.1111111111111.
..11111111111..
...111111111...
.....11111.....
......111......
......111......
......111......
......111......
.....11111.....
...111111111...
""",
        {"1": "wggssnn", "4": "aYWYaO"},
        """



.......Y
......YWY
.....YWWY
""",
    ),
    "menhir": (
        """
.......11111.......
.....111111111.....
....11111111111....
...1111111111111...
...1111111111111...
..111111111111111..
..111111111111111..
..111111111111111..
..111111111111111..
.11111111111111111.
.11111111111111111.
.11111111111111111.
.11111111111111111.
.11111111111111111.
.11111111111111111.
1111111111111111111
1111111111111111111
1111111111111111111
1111111111111111111
1111111111111111111
1111111111111111111
1111111111111111111
1111111111111111111
.11111111111111111.
..22.222.2222.222..
""",
        {"1": "Wwwwggssn", "2": "LMllm"},
        """





.......sss
......s...s
......s.s.s
......s..ss
.......s
........sss

.......s.s
........s
.......s.s

...L
..LLL..........L
...lLl........LLL
....l..........l
""",
    ),
    "banner": (
        """
3..................
3333333333333333...
3.11111111111111...
3.11111111111111...
3.11111111111111...
3.11111111111111...
3.11111111111111...
3.11111111111111...
3.11111111111111...
3.11111111111111...
3.11111111111111...
3.11111111111111...
3.11111111111111...
3.11111....11111...
3.111........111...
3.1............1...
3..................
3..................
3..................
3..................
3..................
3..................
3..................
3..................
333................
""",
        {"1": "qRRRRvv", "3": "ehttoo"},
        """




......W......W
.......W....W
........W..W
.........WW
.........WW
......a.W..W.a
......aW....Wa
......a......a
""",
    ),
}


def twice(text):
    """Drawn small, shown twice as large; empty first rows keep their place."""
    rows = [row for row in text[1:].split("\n") for _ in range(2)]
    return ["".join(letter * 2 for letter in row) for row in rows]


def thing(text, ramps, over):
    art = lit(drawn("\n".join(twice(text))), ramps, bulge=7)
    for y, row in enumerate(twice(over or "")):
        for x, letter in enumerate(row):
            if letter != CLEAR:
                art[x, y] = letter
    return Grid(art.width + 2, art.height + 2).stamp(art, 1, 1).outlined()


def main():
    ground()
    for stem, drawing in THINGS.items():
        save_picture("ruins", stem, thing(*drawing), pivot=[0.5, 0])


if __name__ == "__main__":
    main()
