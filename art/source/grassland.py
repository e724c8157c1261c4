"""What grows and lies about in the grassland."""

import math

from kit import Grid, drawn, framed, save_picture


def foliage(width, height, clumps, letters="iLMlmf"):
    """Clumps of leaves, each lit from the top left: (x, y, radius), the front ones last."""
    grain = (0, 8, 2, 10), (12, 4, 14, 6), (3, 11, 1, 9), (15, 7, 13, 5)
    result = Grid(width, height)
    for centre_x, centre_y, radius in clumps:
        for x, y in result.places():
            right, down = (x - centre_x) / radius, (y - centre_y) / radius
            ragged = (grain[y // 2 % 4][x // 2 % 4] / 15 - 0.5) * 0.22
            if math.hypot(right, down) + ragged < 1:
                shade = 0.42 + 0.34 * right + 0.5 * down + ragged * 1.3
                result[x, y] = letters[min(max(int(shade * len(letters)), 0), len(letters) - 1)]
    return result


def tree():
    """A broad leafy tree, two cells wide."""
    trunk = drawn(
        """
...httou...
...httou...
...httou...
...hhtou...
...httou...
...httou...
..hhttoou..
.hhttttoou.
hht.hto.oou
"""
    )
    crown = foliage(
        44,
        44,
        [(22, 24, 15), (11, 25, 9.5), (33, 26, 9.5), (16, 14, 10.5), (29, 15, 10.5), (22, 22, 10)],
    )
    cell = Grid(44, 52).stamp(trunk, 17, 42)
    cell.fill(19, 36, 7, 8, "u")
    return cell.overlay(crown, 0, 1, "f").outlined()


def fir():
    cell = Grid(32, 54)
    cell.stamp(drawn("httou\nhttou\nhttou\nhttou\nhttou\nhttou"), 14, 47)
    for top, half, height in ((27, 13, 20), (16, 11, 18), (5, 8, 16)):
        layer = Grid(32, 54)
        for y in range(height):
            wide = round(half * (y + 2) / (height + 1))
            for x in range(16 - wide, 17 + wide):
                fringe = (x + y // 3) % 3
                if y < height - 3 + fringe:
                    side = (x - 16) / (wide + 1)
                    shade = 1.6 + side * 1.7 + (y / height) * 1.5 + (fringe == 0) * 0.6
                    layer[x, top + y] = "LMlmff"[min(max(int(shade), 0), 5)]
        cell.overlay(layer, 0, 0, "f")
    return cell.outlined()


THINGS = {
    "rock_1": """
.......wwwww........
.....wwWWwwwwgg.....
...wwWWWwwwwggggs...
..wWWWwwwwwgggggss..
.wWWwwwwwggggggssss.
.wWwwwwwggwwggggssss
wwwwwwwggwwwwggsssss
wwwwggggwwwwgggsssnn
gwgggggwwwgggggssnnn
gggLgggggggggssssnnn
.gLLlssLggggssLnnnn.
.lLllLLllsssLLlLnnn.
..lmllllmllllmlllm..
""",
    "rock_2": """
...wwwg....
.wwWWwggg..
.wWWwwgggs.
wwwwwgggsss
gwwgggsssnn
ggLgLssLsnn
.lLllLlllm.
""",
    "stump": """
...eehhhhhh...
.eehhtthhhhht.
ehhtthhtthhhht
ehthheehhthhht
ehthhhhhhthhht
.hhtthhtthhhto
.hthhtthhhhtto
.htthhhhhtttoo
.hththtttottoo
.hththtotottou
hhtthttototoou
htttohttoooouu
.oo..oo..ou.u.
""",
}


def main():
    foot = {"pivot": [0.5, 0]}
    save_picture("grassland", "tree_1", tree(), **foot)
    save_picture("grassland", "tree_2", fir(), **foot)
    bush = foliage(26, 18, [(8, 11, 7), (18, 11, 7), (13, 8, 7)]).stamp(
        drawn("q....q.......q\nR....R.......R\n..............\n.........q....\n.........R...."),
        6,
        6,
    )
    save_picture("grassland", "bush", Grid(28, 20).stamp(bush, 1, 1).outlined(), **foot)
    for stem, text in THINGS.items():
        art = drawn(text)
        save_picture("grassland", stem, framed(text, art.width + 2, art.height + 2), **foot)


if __name__ == "__main__":
    main()
