"""The cove: its lighthouse and its boats, and what the fishers leave on the beach."""

import village
from kit import Grid, drawn, save_picture
from ruins import thing

SAILS = """
...............o.............
...............oRRRR.........
...............oRRR..........
...............o.............
..............3o4............
.............33o44...........
............333o4444.........
...........3333o44444........
..........33333o4444444......
.........333333o44444444.....
........3333333o444444444....
.......33333333o4444444444...
......333333333o44444444444..
.....3333333333o44444444444..
....33333333333o444444444444.
...............o.............
1..............o............1
1111111111111111111111111111.
.111111111111111111111111111.
.2222222222222222222222222...
..22222222222222222222222....
...222222222222222222222.....
.c.cccW.cccccccc.cccWcc..cc..
"""
ROWBOAT = """
1....................1
111..33333333333..1111
.1111111111111111111..
.111111111111111111...
..2222222222222222....
...22222222222222.....
"""
NETS = """
1..................1
1111111111111111111.
1ooooooooooooooooo1.
1.s.s.s.s.s.s.s.s.1.
1..s.s.s.s.s.s.s..1.
1.s.s.s.s.s.s.s.s.1.
1..s.s.s.s.s.s.s..1.
1.s.s.s.s.s.s.s...1.
1..s.R.s.s.a.s....1.
1......s.s........1.
1.......B.........1.
11...............11.
"""
THINGS = {
    "sailing_boat": (SAILS, {"1": "ehttoo", "2": "cBBbbd", "3": "WWWwwg", "4": "WWwwwg"}, None),
    "rowing_boat": (ROWBOAT, {"1": "WWwwg", "2": "qRRRvv", "3": "toou"}, None),
    "nets": (NETS, {"1": "ehttoo"}, None),
}

DOOR = drawn(".oooo.\nottotto\nottotto\nottotto\nottoato\nottotto\nottotto\nottotto")
PANE = drawn("ooo\noYo\noao\nooo")


def barrel(inside):
    """Open, with something in it."""
    cell = Grid(20, 26)
    for x, y in cell.places():
        half = 8 + (0 < abs(y - 14) < 7) + (abs(y - 14) < 4)
        side = (x - 9.5 + half) / (2 * half)
        lid = ((x - 9.5) / 8.5) ** 2 + ((y - 4) / 3.5) ** 2
        foot = y < 21 or ((x - 9.5) / 8.5) ** 2 + ((y - 21) / 3.5) ** 2 <= 1
        if lid <= 1:
            cell[x, y] = "h" if lid > 0.6 else "u"
        elif 4 <= y and 0 <= side < 1 and foot:
            hoop = y % 9 == 1 + (abs(x - 9.5) < 6)
            cell[x, y] = "wwggss"[int(side * 6)] if hoop else "ehhttoo"[int(side * 7)]
            if x % 5 == 2 and not hoop:
                cell[x, y] = "o"
    return cell.stamp(drawn(inside), 4, 0)


def barrels():
    cell = Grid(44, 38)
    apples, fish = "..RR.RR\n.RqRRqRR.\nRRRRRRRRRR", "..cB...c\n.cBBbcBB\ncBkBBBBkBb\nBBbbBBbbb"
    for art, x, y in ((barrel(""), 11, 1), (barrel(fish), 1, 10), (barrel(apples), 22, 11)):
        cell.overlay(art, x, y)
    return cell.outlined()


def lighthouse():
    """A tower in red and white with a gallery round its lamp."""
    cell = Grid(46, 104)
    middle = 22
    for y in range(28, 100):
        half = 9 + (y - 28) / 12
        letters = "WWWwwg" if (y - 28) // 12 % 2 else "qRRRvv"
        for x in range(cell.width):
            side = (x - middle + half) / (2 * half)
            if 0 <= side < 1:
                cell[x, y] = letters[int(side * len(letters))]
    for y in range(96, 103):  # the rock that it stands on
        half = 17 + (y - 96) // 2
        for x in range(middle - half, middle + half):
            cell[x, y] = "wggsn"[min((x - middle + half) * 5 // (2 * half) + (y > 99), 4)]
    cell.fill(10, 25, 25, 3, "g")
    cell.fill(10, 27, 25, 1, "n")
    for x in range(10, 35, 4):
        cell.fill(x, 20, 1, 5, "s")
    cell.fill(10, 20, 25, 1, "s")
    for y in range(11, 25):
        for x in range(15, 30):
            cell[x, y] = "s" if x in (15, 22, 29) else "aYWWYYYa"[(x - 15) % 7]
    for y in range(3, 11):
        half = 3 + (y - 3) * 7 // 8
        for x in range(middle - half, middle + half + 1):
            cell[x, y] = "qRRvv"[(x - middle + half) * 5 // (2 * half + 1)]
    cell.fill(middle, 1, 1, 3, "g")
    cell.stamp(PANE, 21, 43).stamp(PANE, 21, 67).stamp(DOOR, 19, 88)
    return cell.outlined()


def main():
    foot = {"pivot": [0.5, 0]}
    for stem, drawing in THINGS.items():
        save_picture("cove", stem, thing(*drawing), **foot)
    save_picture("cove", "barrels", barrels(), **foot)
    save_picture("cove", "lighthouse", lighthouse(), **foot)
    save_picture("cove", "cove_house", village.house("WcBb"), **foot)


if __name__ == "__main__":
    main()
