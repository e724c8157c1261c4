"""The forest: darker turf with the same patches, old trees, and what grows and lies under them."""

import math

from grassland import BLADES, PATH, TUFT, WATER, foliage
from ground import BENDS, EDGES, patches, tile
from kit import Grid, drawn, framed, save_picture, save_sheet

# The meadow's greens under the trees, and the trodden earth of a path nobody sweeps.
SHADE = {"M": "m", "L": "l", "l": "f"}
EARTH = {"h": "t", "e": "h", "t": "o", "o": "u"}
POND = {"W": "c", "c": "B", "B": "b", "b": "d"}

LEAF = drawn("ta\n.t")
CLOVER = drawn("L.L\n.M.\nL.L")
FLOOR = [
    [(BLADES, 12, 12)],
    [(TUFT, 3, 4), (LEAF, 13, 7), (BLADES, 9, 15), (LEAF, 4, 13)],
    [(CLOVER, 4, 4), (BLADES, 14, 5), (CLOVER, 11, 12)],
]


def ground():
    sides = EDGES | BENDS
    face, bank, shore = PATH
    earth = face.swapped(EARTH), "uo", "h"
    pond = WATER[0].swapped(POND), "uudd", "B"
    tiles = {f"grass_{number}": tile("M", marks) for number, marks in enumerate(FLOOR)}
    tiles |= patches("path", sides, *earth) | patches("water", sides, *pond)
    save_sheet("ground_forest", {name: art.swapped(SHADE) for name, art in tiles.items()})


def old_tree():
    """A broad dark crown on a crooked trunk with a hollow."""
    trunk = drawn(
        """
....ttoouu...
....ttoouu...
....htoouu...
...htookuu...
...htokkkuu..
...htokkkuu..
...htookouu..
...httoooou..
...htttooou..
..hhttoooouu.
.hhttooooouuu
htttoottouuouu
tto.otto.uu.uu
"""
    )
    crown = foliage(
        52,
        42,
        [(26, 22, 16), (11, 26, 10), (41, 26, 10), (18, 13, 11), (34, 14, 11), (26, 23, 11)],
        "lmmffn",
    )
    cell = Grid(52, 58).stamp(trunk, 19, 44)
    cell.fill(23, 36, 6, 8, "u")
    return cell.overlay(crown, 0, 1, "k").outlined()


def fern():
    """Fronds that arch out of one root, toothed along both sides."""
    cell = Grid(30, 19)
    for reach, rise in ((-5, 15), (6, 14), (-13, 9), (13, 9), (-9, 14), (10, 13), (1, 12)):
        frond = Grid(30, 19)
        steps = 2 * max(abs(reach), rise)
        for step in range(steps + 1):
            along = step / steps
            x = round(15 + reach * along)
            y = round(17 - rise * math.sin(along * 2.3))
            teeth = round((0.4 + 2.2 * (1 - along)) * (step % 4 > 1) * (along > 0.2))
            for side in range(-teeth, teeth + 1):
                across = (x, y + side) if abs(reach) > 7 else (x + side, y + abs(side) // 2)
                frond[across] = "L" if side < 0 else "l" if side == 0 else "m"
        cell.overlay(frond, 0, 0, "f")
    return cell.outlined()


THINGS = {
    # a dead tree; moss hangs from its boughs
    "bare_tree": """
.....t...............o..
.....to.....t........o..
..t...to....to......oo..
..to..to....to..t...o...
...to.tto...to..to.oo...
....tottto..tto..too....
.....tttoo...tto.tou....
.L....httoo..htoooul....
.lL....httoohtoouu.ml...
.ml.....httohtoou..mm...
..m......hhtttouu...m...
..f......lhtttouu.......
.........mlhttou.....o..
.........mmhttou....oo..
..........fhttou...oou..
...........httou..oou...
...........httouooouL...
...........httoouuu.l...
...........httoouu..m...
...........httou....f...
...........hktou........
...........hkkou........
...........httou........
..........lhttou........
..........LlttouL.......
.........hlmttoulL......
........hhtttooumuu.....
.......hhttoottoou.uu...
......htt.oott.oouu.u...
""",
    "mushrooms": """
.....xPPPP......
...xPPYYPPPV....
..xPYPPPPPYPV...
..PPPPPYPPPPV...
.xPPYPPPPPPPVV..
.VVVVVVVVVVVVV..
.....eehht..PPP.
.....eehht.xPYPV
.xPP.eehht.PPPPV
xPYPVeehht.VVVVV
PPPPVeehht..eht.
.eh..eehht..eht.
.eh.LeehhtL.ehtL
LehLlLehhtlLlhtl
lLlmlmlLllmlmlml
""",
    "fallen_trunk": """
...........L.L..........................
..........LlLlL.............t...........
.eeeh....LlLlllLL..........tto..........
eehhhhttLllmlmlllLttthhttttttoohhhttttt.
ehtthhhthmmhmtmmmtttttttttttthhttttttttt
ehthhtheththtthttttthhtttttttttttttootto
hhthhthehttttttttthtttttttttttoottttttoo
hhthhthetttttooottttttttoooottttttttoooo
hhtthhthttttttttttooottttttttttttoooooou
.hhhhttoooottttttttttttttoooooooooouuuu.
..ttttoooooooLoooooooooLooooouuLuuuuuu..
...L..LoouuLlLluuuuuuuLlLuuuuLlLluL.....
..lLlLlL...lmlm......lmlml..lmlml.lL....
""",
}


def main():
    ground()
    foot = {"pivot": [0.5, 0]}
    save_picture("forest", "old_tree", old_tree(), **foot)
    save_picture("forest", "fern", fern(), **foot)
    for stem, text in THINGS.items():
        art = drawn(text)
        save_picture("forest", stem, framed(text, art.width + 2, art.height + 2), **foot)


if __name__ == "__main__":
    main()
