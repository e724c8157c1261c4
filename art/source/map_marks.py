"""What stands on the maps of the worlds: places in their rims, gates, the chosen one's ring."""

from PIL import Image

from kit import ART, Grid, drawn, save_picture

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


def scene(things):
    """A look into a place: sky, meadow and a path, and pictures that stand on them."""
    art = Grid(108, 72, "B")
    for x, y in art.places():
        far = 30 + (x * 7 // 5 % 11 > 5) + (x // 17 % 2)
        if y > far:
            art[x, y] = "l" if y == far + 1 else "M" if (x * 5 + y * 3) % 23 else "L"
        if 50 < y < 64:
            art[x, y] = "t" if y in (51, 63) else "r" if (x * 7 + y * 11) % 19 == 0 else "h"
    image = art.image()
    for stem, x, y in things:
        picture = Image.open(ART / "pictures" / f"{stem}.png").convert("RGBA")
        image.alpha_composite(picture, (x, y - picture.height))
    return image


def main():
    for kind in RIMS:
        save_picture("worldmap", f"place_{kind}", rim(kind))
    for kind in BADGES:
        save_picture("worldmap", f"badge_{kind}", badge(kind))
    save_picture("worldmap", "place_house", drawn(HOUSE), pivot=[0.5, 0])
    save_picture("worldmap", "map_gate", drawn(GATE), pivot=[0.5, 0.2])
    meadow = [("grassland/tree_1", -6, 46), ("grassland/bush", 30, 44), ("grassland/tree_2", 78, 48)]
    save_picture("worldmap", "cover_meadow", scene([*meadow, ("grassland/rock_1", 8, 70)]))
    village = [("grassland/tree_2", 84, 46), ("village/house_1", 4, 52), ("village/well", 66, 52)]
    save_picture("worldmap", "cover_village", scene(village))
    save_picture("worldmap", "map_choice", choice())
    save_picture("worldmap", "map_bead", bead("oaY"))
    save_picture("worldmap", "name_plate", plate(), border=[2, 3, 2, 2])


if __name__ == "__main__":
    main()
