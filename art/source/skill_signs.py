"""Small signs of the pages for skills, attributes and friends."""

from kit import Grid, framed, save_picture

KIND_ACTIVE = """
......WWWW
.....WWWW.
....WWWW..
...WWWW...
..WWWWWWW.
....WWWW..
...WWWW...
...WWW....
..WWW.....
..WW......
.WW.......
"""

KIND_CHARGE = """
.....W.....
....WWW....
...WWWWW...
..WWW.WWW..
.WWW...WWW.
.....W.....
....WWW....
...WWWWW...
..WWW.WWW..
.WWW...WWW.
"""

OFF = """
....RRRRRR....
..RRRRRRRRRR..
.RRRqqqqqqRRR.
.RRqqqqqqRRRR.
RRqqqqqqRRRqRR
RRqqqqqRRRqqRR
RRqqqqRRRqqqRR
RRqqqRRRqqqqRR
RRqqRRRqqqqqRR
RRqRRRqqqqqqRR
.RRRRqqqqqqRR.
.RRRqqqqqqRRR.
..RRRRRRRRRR..
....RRRRRR....
"""

HELP = """
...eeeeee...
..eeWWWWee..
.eeWhhhhWee.
.eWh....eWe.
.hh.....eWe.
.......eWWh.
......eWWh..
.....eWWh...
.....eWh....
.....hhh....
............
.....eee....
.....eWe....
.....hhh....
"""


def levels(face, light, cross=False):
    """Four places in a row, of which a slider shows some."""
    art = Grid(44, 12)
    for place in range(4):
        x = place * 11
        art.fill(x, 0, 11, 12, "k")
        art.fill(x + 1, 1, 9, 10, face)
        art.fill(x + 1, 1, 9, 1, light)
        for step in range(5) if cross else ():
            art[x + 3 + step, 4 + step] = light
            art[x + 7 - step, 4 + step] = light
    return art


def tag():
    art = Grid(10, 10, "k")
    art.fill(1, 1, 8, 8, "W")
    return art


LAMP = """
..wWWw..
.WWWWWw.
WWWWWWWw
WWWWWWww
WWWWWWww
wWWWWwww
.wwwwww.
..wwww..
"""


def main():
    save_picture("ui", "kind_active", framed(KIND_ACTIVE, 18, 18))
    save_picture("ui", "kind_charge", framed(KIND_CHARGE, 18, 18))
    save_picture("ui", "skill_off", framed(OFF, 20, 20))
    save_picture("ui", "ui_lamp", framed(LAMP, 14, 14))
    save_picture("ui", "ui_help", framed(HELP, 24, 24))
    save_picture("ui", "levels_learned", levels("a", "Y"))
    save_picture("ui", "levels_locked", levels("s", "g", cross=True))
    save_picture("ui", "levels_none", levels("n", "k"))
    save_picture("ui", "ui_tag", tag(), border=[2, 2, 2, 2])


if __name__ == "__main__":
    main()
