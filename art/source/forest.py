"""What grows and lies about in the forests, by day and by night."""

import math

from grassland import foliage
from kit import Grid, drawn, framed, save_picture


def old_tree(leaves="lmmffn"):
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
        leaves,
    )
    cell = Grid(52, 58).stamp(trunk, 19, 44)
    cell.fill(23, 36, 6, 8, "u")
    return cell.overlay(crown, 0, 1, "k").outlined()


def owl_tree():
    """A trunk as wide as a hut, and somebody lives in it."""
    trunk = Grid(54, 62)
    for x, y in trunk.places():
        half = 17 + max(0, y - 44) ** 2 * 0.035 + 2 * math.sin(y / 5) + max(0, 14 - y) * 0.5
        side = (x - 27 + half) / (2 * half)
        if 0 <= side < 1 and (y < 56 or (x * 7 // 5 + y) % 7 > y - 57):
            grain = (x * 5 + round(3 * math.sin(y / 6))) % 9 == 0
            trunk[x, y] = "u" if grain else "httooouu"[int(side * 8)]
    for x, y in trunk.places():
        away = math.hypot((x - 26) / 10, (y - 31) / 11)
        if away <= 1:
            trunk[x, y] = "k" if away < 0.84 else "t" if x + y < 56 else "u"
    owl = drawn(OWL)
    trunk.stamp(owl, 26 - owl.width // 2, 26)
    crown = foliage(
        88,
        50,
        [
            (44, 24, 20), (16, 30, 14), (72, 30, 14), (30, 15, 14), (58, 15, 14), (44, 30, 15),
            (28, 33, 12), (61, 33, 12),
        ],
        "xPPVVn",
    )  # fmt: skip
    return Grid(90, 100).stamp(trunk, 18, 37).overlay(crown, 1, 1, "k").outlined()


def glow_caps():
    """Mushrooms that shine at night."""
    cell = Grid(34, 34)
    for x, y, half in ((9, 14, 7), (25, 18, 6), (17, 6, 9)):
        cap = Grid(34, 34)
        cap.fill(x - 1, y + 2, 3, 31 - y, "w")
        cap.fill(x + 1, y + 2, 1, 31 - y, "g")
        for column, row in cap.places():
            away = math.hypot((column - x) / half, (row - y - 1) / (half * 0.8))
            if away <= 1 and row <= y + 2:
                cap[column, row] = "WcccBBb"[int(away * 4 + (column > x) * 2)]
        for spot in (-half // 2, 1, half // 2 + 1):
            cap[x + spot, y - 1 - (spot == 1)] = "W"
        cell.overlay(cap, 0, 0, "d")
    return cell.outlined()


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


OWL = """
..o......o..
.otoooooooto
.tYYYooYYYto
.YYkYYYYkYYo
.YYkYaaYkYYo
.tYYYaaYYYto
.ottttttttoo
..otototoo..
..ottototoo.
...ototoo...
"""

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
    foot = {"pivot": [0.5, 0]}
    save_picture("forest", "old_tree", old_tree(), **foot)
    save_picture("forest", "violet_tree", old_tree("xPPVVn"), **foot)
    save_picture("forest", "owl_tree", owl_tree(), **foot)
    save_picture("forest", "glow_caps", glow_caps(), **foot)
    save_picture("forest", "fern", fern(), **foot)
    for stem, text in THINGS.items():
        art = drawn(text)
        save_picture("forest", stem, framed(text, art.width + 2, art.height + 2), **foot)


if __name__ == "__main__":
    main()
