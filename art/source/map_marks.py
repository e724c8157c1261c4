"""What stands on the maps of the worlds: places in their rims, gates, the chosen one's ring."""

from math import atan2, hypot

from kit import CLEAR, Grid, drawn, save_picture
from relief import lit

# Of a rim: its dark side, itself, its light, and the ground of the picture inside.
RIMS = {
    "monsters": "oaYB",
    "village": "ghWB",
    "battle": "vRqr",
    "adventure": "VPxV",
    "locked": "nsgn",
}

BADGES = {
    "battle": """
W.......W
WW.....WW
.WW...WW.
..WW.WW..
...WWW...
..WW.WW..
aWW...WWa
.aa...aa.
oa.....ao
""",
    "adventure": """
..xxxxx..
.xVVVVVx.
.xVPPPVx.
.xVPWPVx.
.xVPPPVx.
.xVPPPVx.
.xVPPPVx.
""",
    "locked": """
..gggg..
.g....g.
.g....g.
aaaaaaaa
aYYYYYYa
aaakkaaa
aaakkaaa
aaaaaaaa
""",
}

HOUSE = """
...........kkkkkkkk...........
..........kqRRRRRRRk..........
.........kqRRRRRRRRRk.........
........kqRRRRRRRRRRRk........
.......kqRRRRRRRRRRRRRk.......
......kqRRRRRRRRRRRRRRRk......
.....kvvvvvvvvvvvvvvvvvvk.....
......kWeeeeeeeeeeeeeehk......
......kWebbeeeoooeebbehk......
......kWebBeeotttoebBehk......
......kWebbeeotttoebbehk......
......kWeeeeeottaoeeeehk......
......kWeeeeeotttoeeeehk......
......khhhhhhotttohhhhhk......
......kkkkkkkkkkkkkkkkkk......
"""

GATE = """
...........kkkkkkkkkk...........
........kkkwwwwwwwwwgkkk........
......kkwwwgggwwwgggwwggkk......
.....kwwwgkkkkkkkkkkkkgwwgk.....
....kwwgkkVVVVVVVVVVVVkkgwgk....
.kk.kwgkkVVnnnnnnnnnnVVkkggk.kk.
kYak.wwgkVnnnkkkkkkknnnVkggs.kYak
kaOkkwgkVnnkkkkkkkkkkknnVkgsskaOk
.kk.kwwkVnkkkkkkkkkkkkknVkgsk.kk.
.ko.kggkVnkkkkkkkkkkkkknVkssk.ok.
.ko.kwgkVnkkkkkkkkkkkkknVkgsk.ok.
.ko.kwwkVnkkkkkkkkkkkkknVkgsk.ok.
.ko.kggkVnkkkkkkkkkkkkknVkssk.ok.
....kwwkVnkkkkkkkkkkkkknVkgsk....
....kwgkVnkkkkkkkkkkkkknVkgsk....
....kkkkkkkkkkkkkkkkkkkkkkkkk....
"""


def disc(size, ring, inside, dark, face, light):
    """A round picture ground in a rim, lit from the top left."""
    art = Grid(size, size)
    middle = (size - 1) / 2
    for x, y in art.places():
        dx, dy = x - middle, y - middle
        away = (dx * dx + dy * dy) ** 0.5
        if away > size / 2:
            continue
        if away > size / 2 - 1:
            art[x, y] = "k"
        elif away > size / 2 - 1 - ring:
            slope = dx + dy
            art[x, y] = light if slope < -size * 0.35 else dark if slope > size * 0.35 else face
        elif away > size / 2 - 2 - ring:
            art[x, y] = "k"
        else:
            art[x, y] = inside
    return art


def rim(kind):
    dark, face, light, inside = RIMS[kind]
    art = disc(44, 3, inside, dark, face, light)
    if kind in ("monsters", "village"):  # a meadow under the sky
        for x, y in art.places():
            if y > 26 and art[x, y] == inside:
                art[x, y] = "L" if y < 28 else "M"
    return art


def badge(kind):
    art = disc(20, 1, "v" if kind == "battle" else "n", "k", "W", "W")
    picture = drawn(BADGES[kind])
    return art.stamp(picture, (20 - picture.width) // 2, (20 - picture.height) // 2)


def choice():
    """Two thin rings with four pointers."""
    size = 60
    art = Grid(size, size)
    middle = (size - 1) / 2
    for x, y in art.places():
        away = ((x - middle) ** 2 + (y - middle) ** 2) ** 0.5
        if 24 <= away <= 29:
            art[x, y] = "W" if away < 26 or away > 27.5 else "a"
    for step in range(5):
        for side in range(-step, step + 1):
            for place in ((step, 30 + side), (59 - step, 30 + side)):
                art[place] = "Y"
    return art.outlined()


def bead(letters):
    art = drawn(f".{letters[1]}{letters[1]}.\n{letters[2]}{letters[1]}{letters[1]}{letters[0]}\n"
                f"{letters[1]}{letters[1]}{letters[1]}{letters[0]}\n.{letters[0]}{letters[0]}.")
    return Grid(6, 6).stamp(art, 1, 1).outlined()


def plate():
    """Cream behind a name; its borders keep their size."""
    art = Grid(10, 10, "k")
    art.fill(1, 1, 8, 8, "e")
    art.fill(1, 7, 8, 2, "a")
    art.fill(1, 1, 8, 1, "W")
    return art


def large_gate():
    """The same gate from close by: an arch of blocks, steps, and a glow from below."""
    width, height, middle = 80, 53, 39.5
    stones, gate = Grid(width, height), Grid(width, height)

    def away(x, y, half):  # from the middle of a round arch, 1 at its rim
        return hypot(x - middle, min(0, y - 39)) / half

    for x, y in gate.places():
        if away(x, y, 38) <= 1 and away(x, y, 23) > 1:
            ring = away(x, y, 30.5) > 1
            along = atan2(min(0, y - 39), x - middle) * (9 if ring else 7) if y < 39 else y / 7
            joint = abs(along - round(along)) < (0.07 if y < 39 else 0.08)
            stones[x, y] = CLEAR if joint or abs(away(x, y, 30.5) - 1) < 0.02 else "w"
    gate.stamp(lit(stones, {"w": "Wwwggss"}, 2))
    for x, y in gate.places():
        if away(x, y, 23) <= 1:
            depth = away(x, y, 23) + max(0, 30 - y) / 60
            gate[x, y] = "k" if depth > 0.93 else "nVVPP"[min(4, int((1 - depth) * 6))]
            if y > 38:  # steps, which lead down
                gate[x, y] = "gsnn"[(y - 39) % 4] if abs(x - middle) < 22 - (52 - y) // 4 * 2 else "k"
        elif away(x, y, 38) <= 1 and gate[x, y] == CLEAR:
            gate[x, y] = "s"
    for x, y, half in ((12, 22, 4), (70, 30, 3), (30, 4, 4), (58, 9, 3), (6, 49, 5), (74, 50, 5)):
        for column, row in gate.places():  # moss
            if gate[column, row] in "Wwgs" and hypot(column - x, 2 * (row - y)) < half:
                gate[column, row] = "l" if row < y else "m"
    return gate.outlined()


def main():
    for kind in RIMS:
        save_picture("worldmap", f"place_{kind}", rim(kind))
    for kind in BADGES:
        save_picture("worldmap", f"badge_{kind}", badge(kind))
    save_picture("worldmap", "place_house", drawn(HOUSE), pivot=[0.5, 0])
    save_picture("worldmap", "map_gate", drawn(GATE), pivot=[0.5, 0.2])
    save_picture("worldmap", "map_gate_large", large_gate())
    save_picture("worldmap", "map_choice", choice())
    save_picture("worldmap", "map_bead", bead("oaY"))
    save_picture("worldmap", "name_plate", plate(), border=[2, 3, 2, 2])


if __name__ == "__main__":
    main()
