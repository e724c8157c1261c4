"""The ground of a map: one picture, painted from its plan and from what stands on it.

A plan (plans/*.txt) has one letter for each point of the map with whole coordinates, row by row
from (-14, 22) on; "." is the map's own ground, the others are what lies in it. What stands on the
map, and so casts a shadow, is read from its view.
"""

import json
import random
from math import cos, hypot, pi, sin

from PIL import Image

from kit import ART, CLEAR, PALETTE, Grid, drawn

UNIT = 20
WIDTH, HEIGHT = 28 * UNIT, 44 * UNIT
DITHER = [[0, 8, 2, 10], [12, 4, 14, 6], [3, 11, 1, 9], [15, 7, 13, 5]]
# How far blades of grass reach over an edge, column by column.
TIPS = (0, 1, 3, 1, 0, 0, 2, 0, 1, 0, 3, 2, 0, 1, 0, 0, 1, 2, 0, 0, 1, 0, 2)
# What lies in the shade.
SHADE = dict(zip("LMlmfiehtouWwgsncBbdaYO", "MlmfnLhtouuwgsnnBbddOaR"))

# The pictures of things that have a view of their own.
LAMPS = {"Lantern": "lantern", "Brazier": "brazier", "GlowCaps": "glow_caps"}


def several(*texts):
    return [drawn(text) for text in texts]


BLADES = several("L\nL", ".L\nL.\nL.", "L.\n.L", "L")
TUFTS = several("L...L\nlL.Ll\n.lLl.", "L.L\nlLl", "L..\nlL.\n.lL", "..L.\nL.L.\nlLlL")
DARKER = {"L": "M", "l": "m"}
FLOWERS = several(".W.\nWaW\n.W.", "xP\nPl", ".Y.\nYOY\n.Y.", "W\nl")
RUTS = several("eee", "ee", "eeee\n.ee")
PEBBLES = several("ee\n.tt", "e\nt", ".wg\nwggs\n.tt.", "t.\n.t")
LILIES = several(".LL.\nLLMLl\n.lll.", ".LLq.\nLLMLl\n.lll.", ".L.\nLMl")
GLINTS = several("cccc", "cc", ".WW\nccc")

SHELLS = several(".S.\nSqS\nrSr", "W.W\n.W.\nW.W", ".q.\nqRq\nq.q")
CRACKS = several("n..\n.n.\n.nn\n..n", "nn..\n..nn", ".n\nn.\nn.\n.n")
MOSS = several("lL.\nmll\n.m.", "lL\nml", "l")
CLINKERS = several(".gs\ngssn", "ts\nsn", "th\n.u", "u")
EMBERS = several("O.\n.R", "O", "aO\nR.")


class Landscape:
    def __init__(self, name, seed):
        self.name = name
        self.chance = random.Random(seed)
        self.plan = (ART / "source" / "plans" / f"{name}.txt").read_text().split()
        view = json.loads((ART.parent / "views" / "maps" / f"map_{name}.json").read_text())
        self.things = [
            (LAMPS.get(thing["view"]) or thing["with"]["picture"], thing["at"])
            for thing in view["children"]
            if thing.get("view") in ("Thing", *LAMPS)
        ]
        self.art = Grid(WIDTH, HEIGHT)
        self.edge = self.noise(26, 11, 5)

    def where(self, picture):
        return [place for thing, place in self.things if thing == picture]

    def noise(self, *sizes):
        """One value a pixel, about -1 to 1; each size is that of its hills in pixels."""
        total = [0.0] * (WIDTH * HEIGHT)
        for level, size in enumerate(sizes):
            columns, rows = WIDTH // size + 4, HEIGHT // size + 4
            coarse = [self.chance.uniform(-1, 1) for _ in range(columns * rows)]
            fine = _stretched(coarse, columns, rows, size, size)
            total = [old + value / 2**level for old, value in zip(total, fine)]
        return total

    def patch(self, letter, wander=0.12, least=0.46):
        """How far each pixel lies inside the patches of a letter, in pixels; outside it is 0.

        A lower least makes them wider, with the same bends. Without wander they have edges that
        somebody built.
        """
        wide = [3 * row[0] + row + 3 * row[-1] for row in self.plan]
        rows = [[float(found == letter) for found in row] for row in wide]
        rows = [rows[0]] * 3 + rows + [rows[-1]] * 3
        # A letter's point is the middle of its square.
        margin = 3 * UNIT + UNIT // 2
        if wander:
            rows = _softened(rows)
            margin -= UNIT
        fine = _stretched(sum(rows, []), len(rows[0]), len(rows), UNIT, margin)
        return _depths([value + wander * bend > least for value, bend in zip(fine, self.edge)])

    def places(self, depths):
        """Of a patch: x, y, the depth there, and a grain from 0 to 1 for soft passages."""
        for y in range(HEIGHT):
            row, dots = y * WIDTH, DITHER[y % 4]
            for x in range(WIDTH):
                if depths[row + x]:
                    yield x, y, depths[row + x], dots[x % 4] / 16

    def sow(self, number, things, on, where=None, least=0.0):
        """Lays small things about, where the ground has one of these letters."""
        for _ in range(number):
            x, y = self.chance.randrange(WIDTH), self.chance.randrange(HEIGHT)
            if where and where[y * WIDTH + x] < least + 0.6 * self.chance.random():
                continue
            thing = self.chance.choice(things)
            left, top = x - thing.width // 2, y - thing.height // 2
            corners = [(left, top), (left + thing.width - 1, top + thing.height - 1)]
            if all(self.art[place] in on and self.art[place] != CLEAR for place in corners):
                self.art.stamp(thing, left, top)

    def drifts(self, number, things, on, reach=16):
        """The same things gathered in places, each of one kind."""
        for _ in range(number):
            x, y = self.chance.randrange(WIDTH), self.chance.randrange(HEIGHT)
            thing = self.chance.choice(things)
            for _ in range(self.chance.randint(3, 12)):
                px = round(self.chance.gauss(x, reach))
                py = round(self.chance.gauss(y, 0.6 * reach))
                corners = [(px + dx, py + dy) for dx in (-1, 3) for dy in (-1, 3)]
                if all(self.art[place] in on and self.art[place] != CLEAR for place in corners):
                    self.art.stamp(thing, px, py)

    def toned(self, tones, paint, *arguments):
        """Lets one of the painters below work in other colours."""
        below, self.art = self.art, Grid(WIDTH, HEIGHT)
        paint(*arguments)
        self.art = below.stamp(self.art.swapped(tones))

    def turf(self, high=-0.7):
        """Grass with higher, darker stands whose blades reach over their upper edge."""
        hills = self.noise(90, 40, 18, 8)
        for y, row in enumerate(self.art.rows):
            for x in range(WIDTH):
                place = min(y + TIPS[x % len(TIPS)], HEIGHT - 1) * WIDTH + x
                row[x] = "l" if hills[place] < high else "M"
        light = self.noise(70, 30)
        self.sow(9000, BLADES, "M", light, 0.1)
        self.sow(900, TUFTS, "M")
        self.sow(4000, [blade.swapped(DARKER) for blade in BLADES], "l", light, -0.6)
        self.sow(1200, [tuft.swapped(DARKER) for tuft in TUFTS], "l")

    def path(self, depths, turf="Ml"):
        """Trodden earth under the edge of the turf, paler where most people walk."""
        worn = self.noise(34, 15, 7)
        for x, y, depth, dots in self.places(depths):
            place = y * WIDTH + x
            above = [depths[max(place - up * WIDTH, 0)] for up in (1, 2)]
            if depths[min(y + TIPS[x % len(TIPS)], HEIGHT - 1) * WIDTH + x] == 0:
                letter = turf[depth > 1]
            elif 0 in above:
                letter = "ot"[above[0] > 0]
            elif depth + 2.5 * worn[place] < 1 + 4 * dots:
                letter = "t"
            elif depth > 4 and worn[place] > 0.6 + 0.9 * dots:
                letter = "e"
            else:
                letter = "h"
            self.art.rows[y][x] = letter
        self.sow(9000, RUTS, "h", worn, -0.1)
        self.sow(2600, PEBBLES, "he")

    def water(self, depths, deep=24, bank="otou"):
        """Under a bank to the north, light where it is shallow."""
        swell = self.noise(60, 26, 11)
        for x, y, depth, dots in self.places(depths):
            place = y * WIDTH + x
            north = 0
            while north < 7 and y > north and depths[place - (north + 1) * WIDTH]:
                north += 1
            if north < len(bank):
                letter = bank[north]
            elif north < len(bank) + 2 < 7:
                letter = "db"[north - len(bank)]
            elif depth < 1.6:
                letter = "W" if swell[place] > 0.3 else "c"
            elif depth < 4 + 2 * swell[place] and dots > 0.6:
                letter = "c"
            else:
                letter = "b" if depth + 9 * swell[place] + 8 * dots > deep else "B"
            self.art.rows[y][x] = letter
        self.sow(2500, GLINTS, "Bb", swell, 0.1)

    def lilies(self, number):
        self.drifts(number, LILIES, "B", 9)

    def cobbles(self, depths):
        """Round stones in sand, some of them gone."""
        worn = self.noise(50, 20, 8)
        size = 7
        middles = {}
        for x, y, depth, dots in self.places(depths):
            place = y * WIDTH + x
            if depths[max(place - WIDTH, 0)] == 0:
                self.art.rows[y][x] = "o"
                continue
            if depth < 2 or depth < 5 and worn[place] < -0.3 or worn[place] < -1.05:
                self.art.rows[y][x] = "t" if depth < 2 and dots > 0.5 else "h"
                continue
            near = []
            for row in range(y // size - 1, y // size + 2):
                for column in range(x // size - 1, x // size + 2):
                    if (column, row) not in middles:
                        middles[column, row] = (
                            (column + self.chance.uniform(0.1, 0.9)) * size,
                            (row + self.chance.uniform(0.1, 0.9)) * size,
                            "e" if self.chance.random() < 0.9 else "h",
                        )
                    right, down, letter = middles[column, row]
                    near.append((hypot(x - right, (y - down) * 1.15), letter, x - right, y - down))
            near.sort()
            if near[1][0] - near[0][0] < 1.1:
                letter = "t" if near[0][2] + near[0][3] > 2.5 and dots > 0.4 else "h"
            else:
                letter = near[0][1]
            self.art.rows[y][x] = letter

    def sand(self, depths):
        """A beach with the ripples that the wind leaves."""
        wind = self.noise(60, 24, 9)
        for x, y, depth, dots in self.places(depths):
            place = y * WIDTH + x
            ripple = wind[place] * 6 + y / 4
            tip = min(y + TIPS[x % len(TIPS)], HEIGHT - 1) * WIDTH + x
            if depths[tip] == 0:
                letter = "l" if depth > 1 else "M"
            elif depth < 3 and dots > 0.4 or ripple % 5 < 0.4 and 0 < wind[place] < 0.5 + dots:
                letter = "h"
            else:
                letter = "e"
            self.art.rows[y][x] = letter
        self.sow(1500, PEBBLES[1:], "e")
        self.drifts(40, SHELLS, "e", 22)

    def wet(self, depths):
        """Sand as far as the last wave came."""
        for x, y, depth, dots in self.places(depths):
            if self.art[x, y] in "eh" and depth > 2 * dots:
                self.art.rows[y][x] = "h" if depth < 4 or dots > 0.3 else "t"

    def slabs(self):
        """Flagstones, no two alike, each lit along its upper left edge."""
        worn = self.noise(70, 30, 12)
        top = 0
        while top < HEIGHT:
            height = self.chance.choice((9, 10, 11, 13))
            left = -self.chance.randrange(12)
            while left < WIDTH:
                width = self.chance.choice((11, 14, 17, 20, 24))
                tone = self.chance.random()
                for y in range(top, min(top + height, HEIGHT)):
                    for x in range(max(left, 0), min(left + width, WIDTH)):
                        dots = DITHER[y % 4][x % 4] / 16
                        if y == top + height - 1 or x == left + width - 1:
                            letter = "n"
                        elif (y == top or x == left) and tone > 0.15:
                            letter = "g"
                        elif tone < 0.15 and dots > 0.4:
                            letter = "n"
                        else:
                            letter = "g" if tone > 0.8 and dots > 0.7 else "s"
                        self.art.rows[y][x] = letter
                left += width
            top += height
        self.sow(420, CRACKS, "s")
        self.sow(2400, MOSS, "sng", worn, 0.35)

    def kerb(self, depths):
        """Pale stones round what is laid on it afterwards."""
        for x, y, depth, dots in self.places(depths):
            joint = (x // 2 + y) % 12 == 0
            letter = "n" if depth < 1.5 or joint else "W" if depth < 2.5 else "w"
            self.art.rows[y][x] = "g" if letter == "w" and dots > 0.7 else letter

    def chalk(self, half_width, half_height):
        """A worn line on the ground, round the middle of the map."""
        for step in range(1500):
            way = 2 * pi * step / 1500
            x = WIDTH / 2 + half_width * UNIT * cos(way)
            y = HEIGHT / 2 + half_height * UNIT * sin(way)
            if self.edge[int(y) * WIDTH + int(x)] < 0.45:
                self.art.fill(round(x), round(y), 2, 2, "W")

    def pit(self, depths):
        """Bottomless; its northern wall can be seen."""
        for x, y, depth, dots in self.places(depths):
            north = 0
            while north < 26 and y > north and depths[(y - north - 1) * WIDTH + x]:
                north += 1
            brick = "n" if north % 6 == 5 or (x + north // 6 * 7) % 14 == 0 else "s"
            if north < 2:
                letter = "g" if north == 0 else "n"
            elif north < 12 + 14 * dots:
                letter = brick if north < 8 + 8 * dots else "n"
            else:
                letter = "k"
            self.art.rows[y][x] = letter

    def ash(self):
        """Old lava with cracks in it."""
        hills = self.noise(80, 36, 16, 7)
        cracks = self.noise(44, 20)
        for y, row in enumerate(self.art.rows):
            for x in range(WIDTH):
                dots = DITHER[y % 4][x % 4] / 16
                place = y * WIDTH + x
                if abs(cracks[place]) < 0.02 + 0.03 * hills[place]:
                    letter = "u"
                elif hills[place] > 0.75 + 0.5 * dots:
                    letter = "t"
                else:
                    letter = "u" if hills[place] < -0.8 - 0.5 * dots else "o"
                row[x] = letter
        self.sow(1400, CLINKERS, "o")
        self.drifts(60, EMBERS, "ou", 12)

    def lava(self, depths):
        """It glows between plates of cold crust."""
        crust = self.noise(24, 10)
        for x, y, depth, dots in self.places(depths):
            place = y * WIDTH + x
            seam = abs(crust[place])
            if depths[max(place - 2 * WIDTH, 0)] == 0:
                letter = "k"
            elif depth < 3:
                letter = "R" if depth < 1.5 else "O"
            elif seam < 0.1:
                letter = "Y"
            elif seam < 0.2:
                letter = "a"
            elif seam < 0.42 + 0.2 * dots:
                letter = "O"
            else:
                letter = "R" if seam < 0.8 + 0.3 * dots else "v"
            self.art.rows[y][x] = letter

    def root(self, x, y, way, length, thick):
        """Out of the ground from a point in units, in a direction in radians, ever thinner."""
        place_x, place_y = (x + 14) * UNIT, (22 - y) * UNIT
        line = []
        for step in range(length):
            way += self.chance.uniform(-0.13, 0.13)
            place_x, place_y = place_x + cos(way), place_y + 0.7 * sin(way)
            line.append((round(place_x), round(place_y), thick * (1 - step / length) ** 0.7))
        for letter, right, down, more in (
            ("n", 1, 2, 0.4), ("u", 0, 0, 0.5), ("o", 0, 0, -0.3), ("t", -0.35, -0.4, -1.2)
        ):  # fmt: skip
            for px, py, half in line:
                reach = half + more
                px, py = px + right * half, py + down * (half if letter == "t" else 1)
                for row in range(round(py - reach), round(py + reach) + 1):
                    for column in range(round(px - reach), round(px + reach) + 1):
                        if reach > 0 and hypot(column - px, row - py) <= reach:
                            self.art[column, row] = letter

    def deck(self, x, y, width, height):
        """Planks from side to side on two rows of posts, from the lower left corner in units."""
        left, top = round((x + 14) * UNIT), round((22 - y - height) * UNIT)
        across, down = round(width * UNIT), round(height * UNIT)
        for row in range(down + 6):
            for column in range(-1, across + 4):
                place = left + column, top + row
                plank, at = divmod(row, 5)
                if row >= down or column >= across:  # what lies in its shadow
                    letter = SHADE.get(self.art[place], "d") if row > 3 else self.art[place]
                elif at == 4 or column in (-1, across - 1) or row == down - 1:
                    letter = "o"
                elif column in (3, across - 5) and at == 1:
                    letter = "u"
                else:
                    tone = (plank * 7) % 5
                    letter = "t" if tone == 0 or (column + plank * 13) % 31 < 3 else "h"
                    if at == 0 and tone > 1:
                        letter = "e"
                self.art[place] = letter
        for row in range(0, down + 1, 24):
            for column in (-3, across - 1):
                post = drawn("ehto\nehto\nhtto\nhtto\nhtto\nhtto\nuuuu")
                self.art.overlay(post, left + column, top + row - 3, "u")

    def shadows(self, bright=0.9):
        """Of all that stands on the map: the light comes from the upper left."""
        dark = [False] * (WIDTH * HEIGHT)
        for picture, (x, y) in self.things:
            shape = Image.open(next(ART.glob(f"pictures/*/{picture}.png"))).getchannel("A")
            _cast(dark, shape, round((x + 14) * UNIT), round((22 - y) * UNIT) - 2)
        leaves = self.noise(7, 3)
        for place, is_dark in enumerate(dark):
            if is_dark and leaves[place] < bright:
                row, x = self.art.rows[place // WIDTH], place % WIDTH
                row[x] = SHADE.get(row[x], row[x])

    def save(self):
        """With numbered colours, which takes a third of the room."""
        letters = [letter for letter in PALETTE if letter != CLEAR]
        image = Image.new("P", (WIDTH, HEIGHT))
        image.putpalette([part for letter in letters for part in PALETTE[letter][:3]])
        image.putdata([letters.index(letter) for row in self.art.rows for letter in row])
        folder = ART / "pictures" / "ground"
        folder.mkdir(parents=True, exist_ok=True)
        image.save(folder / f"ground_{self.name}.png", optimize=True)


def _cast(dark, shape, foot_x, foot_y):
    """Every row of the thing is taken for a disc that hangs over the ground."""
    for up in range(0, shape.height, 2):
        row = shape.crop((0, shape.height - 1 - up, shape.width, shape.height - up)).getbbox()
        if not row:
            continue
        reach = (row[2] - row[0]) / 2
        middle = foot_x + (row[0] + row[2] - shape.width) / 2 + 0.3 * up
        deep = 0.38 * reach
        for y in range(round(-deep), round(deep) + 1):
            wide = reach * (1 - (y / (deep + 0.5)) ** 2) ** 0.5
            line = foot_y + y + round(0.08 * up)
            if 0 <= line < HEIGHT:
                left, right = max(round(middle - wide), 0), min(round(middle + wide), WIDTH)
                dark[line * WIDTH + left : line * WIDTH + right] = [True] * (right - left)


def _stretched(values, columns, rows, size, margin):
    """One value a pixel, with soft passages between those given for squares of a size."""
    coarse = Image.new("F", (columns, rows))
    coarse.putdata(values)
    fine = coarse.resize((columns * size, rows * size), Image.BICUBIC)
    return fine.crop((margin, margin, margin + WIDTH, margin + HEIGHT)).getdata()


def _softened(rows):
    """Each value with its neighbours', and without the outermost ones."""
    columns = range(1, len(rows[0]) - 1)
    across = [[(row[x - 1] + 2 * row[x] + row[x + 1]) / 4 for x in columns] for row in rows]
    return [
        [(a + 2 * b + c) / 4 for a, b, c in zip(*across[y - 1 : y + 2])]
        for y in range(1, len(rows) - 1)
    ]


def _depths(inside):
    """The way to the nearest place outside, in pixels."""
    depths = [99.0 if found else 0.0 for found in inside]
    last = len(depths)
    for way in (1, -1):
        for place in range(last)[::way]:
            depth = depths[place]
            if depth == 0:
                continue
            for step, cost in ((-1, 1), (-WIDTH, 1), (-WIDTH - 1, 1.4), (-WIDTH + 1, 1.4)):
                near = place + way * step
                if 0 <= near < last and depths[near] + cost < depth:
                    depth = depths[near] + cost
            depths[place] = depth
    return depths
