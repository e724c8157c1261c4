"""What people have built in the village."""

from kit import Grid, drawn, save_picture

# Light, plain and dark shingles, and the line under each row of them.
ROOFS = {"house_1": "rRRv", "house_2": "Bbbd", "house_3": "ehht"}

DOOR = drawn(
    """
.oooooooo.
ottottotto
ottottotto
ottottotto
ottottotto
ottottoato
ottottotto
ottottotto
ottottotto
ottottotto
ottottotto
ottottotto
ottottotto
"""
)
WINDOW = drawn(
    """
oooooooooo
oBcBoBBcBo
oBBcoBBBBo
ocBBocBBBo
oooooooooo
oBBBoBBBBo
oBbboBbbbo
oooooooooo
"""
)
FLOWERS = drawn("R.a.q.R.a.\nlMlMlMlMlM\ntttttttttt")


def roof(width, height, slope, letters):
    """Rows of shingles, the upper ones shorter, each lit from the left."""
    light, plain, dark, line = letters
    result = Grid(width, height)
    for x, y in result.places():
        inset = round((height - 1 - y) * slope)
        if not inset <= x < width - inset:
            continue
        row, depth = divmod(y, 5)
        if depth == 4 or (x + row * 4) % 8 == 0:
            result[x, y] = line
        elif x < width * 0.42 - y * 0.3 + (row % 2) * 3:
            result[x, y] = light if depth < 3 else plain
        else:
            result[x, y] = plain if depth < 3 and x < width * 0.8 else dark
    result.fill(round(height * slope), 0, width - 2 * round(height * slope), 1, light)
    return result


def wall(width, height):
    """Plaster between beams, in the shade of the eaves."""
    result = Grid(width, height, "e")
    result.fill(0, 0, width, 3, "t")
    result.fill(0, 3, width, 1, "h")
    result.fill(width - 6, 4, 4, height, "h")
    for x in (0, width // 3 - 2, width - width // 3 - 1, width - 3):
        result.fill(x, 0, 2, height, "o")
        result.fill(x + 2, 0, 1, height, "t")
    result.fill(0, height - 4, width, 1, "s")
    for x in range(width):
        for y in range(height - 3, height):
            result[x, y] = "g" if (x + y * 3) % 7 else "s"
    return result


def house(letters):
    cell = Grid(68, 66)
    cell.fill(48, 3, 8, 16, "g")
    cell.fill(54, 3, 2, 16, "s")
    cell.fill(47, 2, 10, 2, "s")
    cell.stamp(wall(56, 26), 6, 39)
    cell.stamp(DOOR, 29, 49)
    for x in (12, 47):
        cell.stamp(WINDOW, x, 46)
        cell.stamp(FLOWERS, x, 52)
    cell.overlay(roof(64, 33, 0.3, letters), 2, 8)
    return cell.outlined()


def stall():
    """A table of goods under a striped awning."""
    cell = Grid(50, 44)
    for x in (4, 43):
        cell.fill(x, 12, 2, 31, "o")
        cell.fill(x + 2, 12, 1, 31, "u")
    cell.fill(3, 28, 44, 3, "h")
    cell.fill(3, 31, 44, 10, "t")
    for x in range(3, 47, 6):
        cell.fill(x, 31, 1, 10, "o")
    goods = drawn(
        """
..R...RR.....aa....b.....L.LL..
.RRR.RRRR...aaaa..bBb...LLLLLL.
.RRRRRRRR..aaOaaa.bBb..lLlLLlLl
tttttttttt.tttttt.bbb.ttttttttt
"""
    )
    cell.stamp(goods, 9, 24)
    awning = Grid(48, 15)
    for x, y in awning.places():
        inset = (11 - y) // 3 if y < 11 else 0
        stripe = (x - 24) // 6 % 2
        if inset <= x < 48 - inset and (y < 12 or (x % 6 not in (0, 5) or y < 13)):
            awning[x, y] = ("WR" if y < 8 else "wv")[stripe]
    cell.overlay(awning, 1, 1)
    return cell.outlined()


def wheel():
    result = Grid(15, 15)
    for x, y in result.places():
        away = (x - 7) ** 2 + (y - 7) ** 2
        if 30 <= away <= 52 or away <= 4:
            result[x, y] = "t" if x + y < 14 else "o"
        elif away < 30 and (x == 7 or y == 7 or x == y or x + y == 14):
            result[x, y] = "o"
    return result


def cart():
    """A covered wagon that waits for travellers."""
    cell = Grid(56, 42)
    cover = Grid(40, 21)
    for x, y in cover.places():
        if ((x - 19.5) / 20) ** 2 + ((y - 20) / 20) ** 2 <= 1:
            shade = x / 40 + y / 50
            cover[x, y] = "W" if shade < 0.45 else "w" if shade < 0.95 else "g"
            if x % 10 == 9:
                cover[x, y] = "g"
    cell.stamp(cover, 4, 2)
    cell.fill(2, 23, 44, 9, "t")
    cell.fill(2, 23, 44, 2, "h")
    for y in (27, 31):
        cell.fill(2, y, 44, 1, "o")
    cell.fill(46, 29, 9, 2, "o")
    for x in (5, 29):
        cell.overlay(wheel(), x, 26)
    return cell.outlined()


def well():
    cell = Grid(32, 40)
    cell.fill(5, 10, 2, 18, "o")
    cell.fill(25, 10, 2, 18, "o")
    cell.fill(7, 15, 18, 2, "t")
    cell.fill(15, 17, 1, 6, "e")
    for x, y in Grid(28, 15).places():
        rim = ((x - 13.5) / 14) ** 2 + ((y - 4) / 4.5) ** 2
        foot = ((x - 13.5) / 14) ** 2 + ((y - 10) / 4.5) ** 2
        if rim <= 0.55:
            cell[x + 2, y + 23] = "b" if y > 3 else "n"
        elif rim <= 1 or foot <= 1 or 4 <= y <= 10:
            seam = y % 4 == 3 or (x + (y // 4) * 3) % 7 == 0
            cell[x + 2, y + 23] = "s" if seam else "w" if x < 11 else "g"
    cell.overlay(roof(30, 12, 0.45, "rRRv"), 1, 1)
    return cell.outlined()


LANTERN = """
....oooooo..
...oo....o..
...o....ggg.
...o....YYY.
...o...gYWYg
...o...gYYYg
...o....aYa.
...o....ggg.
...o........
..oo........
...o........
...o........
...o........
...oo.......
...o........
...o........
...o........
...o........
..too.......
.ttoou......
"""


def lantern():
    text = drawn(LANTERN)
    return Grid(text.width + 2, text.height + 2).stamp(text, 1, 1).outlined()


def fence():
    """Two units of it; the next one's first post stands on this one's last."""
    cell = Grid(46, 17)
    for y in (5, 10):
        cell.fill(2, y, 42, 1, "h")
        cell.fill(2, y + 1, 42, 1, "t")
    post = drawn(".ht.\nhtto" + "\nhtto" * 12 + "\nhtoo")
    for x in (1, 21, 41):
        cell.overlay(post, x, 1, "o")
    return cell.outlined()


def main():
    foot = {"pivot": [0.5, 0]}
    for stem, letters in ROOFS.items():
        save_picture("village", stem, house(letters), **foot)
    for stem, draw in {
        "stall": stall,
        "cart": cart,
        "well": well,
        "lantern": lantern,
        "fence": fence,
    }.items():
        save_picture("village", stem, draw(), **foot)


if __name__ == "__main__":
    main()
