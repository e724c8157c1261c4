"""The burning isle: ash with sand paths and lava, and what stands on it."""

import village
from grassland import PATH, WATER
from ground import BENDS, EDGES, patches, tile
from kit import drawn, save_picture, save_sheet
from ruins import thing

ASH = {"M": "o", "L": "t", "l": "u", "i": "h"}
LAVA = {"W": "Y", "c": "a", "B": "O", "b": "R"}
CINDER = drawn("O.\n.R")
STONES = drawn(".gs\ngssn")
MARKS = [[(STONES, 12, 12)], [(STONES, 4, 5), (CINDER, 14, 13)], [(CINDER, 5, 4), (STONES, 11, 14)]]


def ground():
    sides = EDGES | BENDS
    lava = WATER[0].swapped(LAVA), "uuuv", "a"
    tiles = {f"ash_{number}": tile("M", marks) for number, marks in enumerate(MARKS)}
    tiles |= patches("path", sides, *PATH) | patches("lava", sides, *lava)
    save_sheet("ground_ash", {name: art.swapped(ASH) for name, art in tiles.items()})


THINGS = {
    "palm": (
        """
..........22222............
.....2222222222222222......
...2222222222222222222222..
..222222222222222222222222.
.2222...2222222222222..2222
222...22222222222222222..22
22...2222..22222222.2222.22
2...2222....1111.22...222.2
...222.....1111...22...22..
...22......1111....22...2..
...2.......1111.....2......
..........1111.............
..........1111.............
..........1111.............
..........1111.............
.........1111..............
.........1111..............
.........1111..............
.........1111..............
........1111...............
........1111...............
........11111..............
.......1111111.............
""",
        {"1": "ehttoou", "2": "iLMMllmf"},
        """







...........tt
............ooO
.............OOO
..............O
..........oo

..........oo

.........oo

.........oo

........oo
""",
    ),
    "cinder_rock": (
        """
......1111..........
....11111111........
...1111111111.......
..111111111111.222..
.111111111111222222.
1111111111111222222.
11111111111122222222
11111111111122222222
.111111111112222222.
...111111.1..22222..
""",
        {"1": "rtoouuk", "2": "ttoouuk"},
        """


......O
.....OY
.....O......
....O.......
....aO....R
.....O...RO
......O...R
""",
    ),
    "vent": (
        """
........111111........
......1111111111......
....11111111111111....
...1111111111111111...
..111111111111111111..
.11111111111111111111.
1111111111111111111111
1111111111111111111111
.11111111111111111111.
""",
        {"1": "httoouu"},
        """

........RROORR
.......ROaYYaOR
........ROOOOR
..........O
..........a
.........O
""",
    ),
}


def main():
    ground()
    for stem, drawing in THINGS.items():
        save_picture("ashland", stem, thing(*drawing), pivot=[0.5, 0])
    save_picture("ashland", "ash_house_1", village.house("wgsn"), pivot=[0.5, 0])
    save_picture("ashland", "ash_house_2", village.house("aOov"), pivot=[0.5, 0])


if __name__ == "__main__":
    main()
