"""The map of a world, drawn from where the data puts its places, roads and dungeons.

40 pixels are one unit of the map, and its middle is the origin.
"""

import json
import random
from math import hypot

from PIL import Image

from kit import ART, CLEAR, Grid, drawn, save_picture
from relief import lit

WIDTH, HEIGHT, UNIT = 640, 1120, 40
DITHER = [[0, 8, 2, 10], [12, 4, 14, 6], [3, 11, 1, 9], [15, 7, 13, 5]]

HOUSE = """
......11111....
....11111111...
...1111111111..
..111111111111.
.11111111111111
.11111111111111
..eeeeeeeeeeeh.
..eeeeeeeeeeeh.
..eBeeuueeBeeh.
..eBeeuueeBeeh.
..eeeeuueeeeeh.
..hhhhuuhhhhht.
"""

WINDMILL = """
WW...........WW
WeW.........WeW
.WeW..RRR..WeW.
..WeWRRRRRWeW..
...WeWRRRWeW...
....WeWRWeW....
.....WkkWe.....
....WeWkWeW....
...WeWehhWeW...
..WeWheehtWeW..
.WeWeeehhttWeW.
WeW.eeehhtt.WeW
WW..eeehhtt..WW
...eeeuuhttt...
...eeeuuhttt...
...eeeuuhttt...
"""

LIGHTHOUSE = """
...RR...
..RRRv..
..YYYa..
..kkkk..
..WWWw..
..RRRv..
..WWWw..
.WWWWww.
.RRRRvv.
.WWWWww.
.WWWWww.
"""

BOAT = """
....k....
...kWk...
..kWWwk..
.kWWWwwk.
....o....
oohhhhhoo
.ottttoo.
..ooooo..
"""

LAMP = """
.ssss..
s...YY.
s..YWWY
s..YWYa
s...aa.
s......
s......
s......
s......
ss.....
"""

STONE = """
..111..
.11111.
.11111.
1111111
1111111
1111111
1111111
1111111
1111111
"""

ROUND_TREE = """
...11111...
..1111111..
.111111111.
11111111111
11111111111
11111111111
.111111111.
.111111111.
..1111111..
....1.1....
.....o.....
"""

FIR = """
....1....
....1....
...111...
...111...
..11111..
..11111..
.1111111.
..11111..
.1111111.
111111111
.1111111.
111111111
....o....
....o....
"""


def sprite(text, ramps=None, line="k"):
    art = lit(drawn(text), ramps or {})
    return Grid(art.width + 2, art.height + 2).stamp(art, 1, 1).outlined(line)


class WorldMap:
    def __init__(self, seed, world):
        self.chance = random.Random(seed)
        self.art = Grid(WIDTH, HEIGHT)
        data = ART.parent / "data"
        nodes = json.loads((data / "map_nodes.json").read_text())
        dungeons = json.loads((data / "dungeons.json").read_text())
        self.places = {
            node["index"]: self.at(*node["mapNodePosition"])
            for node in nodes
            if node["mapType"] == world
        }
        self.roads = [
            (self.places[node["rodeNode"]["parent"]], self.places[node["index"]])
            for node in nodes
            if node["mapType"] == world and "parent" in node["rodeNode"]
        ]
        marks = [self.at(*d["mapNodePosition"]) for d in dungeons if d["mapType"] == world]
        self.free = [(*place, 31) for place in self.places.values()]
        self.free += [(*mark, 26) for mark in marks]
        self.things = []

    @staticmethod
    def at(x, y):
        return round(WIDTH / 2 + UNIT * x), round(HEIGHT / 2 - UNIT * y)

    def noise(self, *sizes):
        """One value a pixel, about -1 to 1; each size is that of its hills in pixels."""
        total = [0.0] * (WIDTH * HEIGHT)
        for level, size in enumerate(sizes):
            columns, rows = WIDTH // size + 3, HEIGHT // size + 3
            coarse = Image.new("F", (columns, rows))
            coarse.putdata([self.chance.uniform(-1, 1) for _ in range(columns * rows)])
            fine = coarse.resize((columns * size, rows * size), Image.BICUBIC)
            values = fine.crop((size, size, size + WIDTH, size + HEIGHT)).getdata()
            total = [old + value / 2**level for old, value in zip(total, values)]
        return total

    def ground(
        self,
        isles,
        land,
        sea="Bb",
        shore="eht",
        hills=(110, 50, 24),
        shallows=(120, 60, 28),
        shelf=24,
    ):
        """Isles: (x, y, half width, half height). Land: letters from high to low ground.

        Hills and shallows by their sizes in pixels. The sea gets deeper up to the shelf's end.
        """
        coast = self.noise(90, 40, 18, 8)
        hills = self.noise(*hills)
        depth = self.noise(*shallows)
        self.grain = self.noise(34, 15, 7)
        centres = [(*self.at(x, y), w * UNIT, h * UNIT) for x, y, w, h in isles]
        self.rise = []
        for y in range(HEIGHT):
            for x in range(WIDTH):
                best = float(-shelf)
                for cx, cy, w, h in centres:
                    out = (abs((x - cx) / w) ** 2.6 + abs((y - cy) / h) ** 2.6) ** (1 / 2.6)
                    best = max(best, (1 - out) * min(w, h))
                self.rise.append(best + 13 * coast[y * WIDTH + x])
        for y in range(HEIGHT):
            for x in range(WIDTH):
                place = y * WIDTH + x
                rise = self.rise[place]
                dots = DITHER[y % 4][x % 4] / 16
                if rise > 0:
                    step = (0.5 - 0.55 * hills[place]) * len(land) + 0.28 * dots - 0.14
                    letter = land[min(max(int(step), 0), len(land) - 1)]
                    if rise < 2.4:
                        letter = shore[0]
                    if y + 2 < HEIGHT and self.rise[place + 2 * WIDTH] <= 0 < rise:
                        letter = shore[1 if self.rise[place + WIDTH] > 0 else 2]
                elif rise > -2.2:
                    letter = "c"
                else:
                    # Beyond the picture lies the plain deep sea.
                    edge = min(x, y, WIDTH - 1 - x, HEIGHT - 1 - y)
                    edge *= 1 - 0.45 * coast[place]
                    deep = -rise / 34 + 0.8 * depth[place] + 0.3 * dots
                    deep += 2.5 * max(0, 1 - edge / 80)
                    letter = sea[1] if deep > 0.95 else sea[0]
                self.art[x, y] = letter
        for _ in range(260):
            x, y = self.chance.randrange(WIDTH), self.chance.randrange(HEIGHT)
            inside = 8 < x < WIDTH - 12 and 8 < y < HEIGHT - 8
            if self.rise[y * WIDTH + x] < -12 and inside:
                self.art.fill(
                    x, y, self.chance.randint(2, 5), 1, "c" if self.art[x, y] == "B" else "B"
                )

    def is_land(self, x, y, margin=4):
        inside = 0 <= x < WIDTH and 0 <= y < HEIGHT
        return inside and self.rise[y * WIDTH + x] > margin

    def patch(self, x, y, width, height, letters, rough=6):
        """An uneven round patch of ground; letters: inside and rim."""
        for row in range(max(y - 2 * height, 0), min(y + 2 * height, HEIGHT)):
            for column in range(max(x - 2 * width, 0), min(x + 2 * width, WIDTH)):
                away = hypot((column - x) / width, (row - y) / height)
                edge = 1 + self.grain[row * WIDTH + column] * rough / 30
                if away < edge and self.is_land(column, row, 3):
                    self.art[column, row] = letters[1] if away > edge - 2.5 / width else letters[0]

    def line(self, points, half, core, rim, specks="", wander=0.0):
        """A road or river: core inside, rim on both sides."""
        cells = {}
        for (ax, ay), (bx, by) in zip(points, points[1:]):
            length = max(hypot(bx - ax, by - ay), 1)
            for step in range(int(length * 1.5) + 1):
                part = step / (length * 1.5)
                x, y = ax + (bx - ax) * part, ay + (by - ay) * part
                reach = half + self.chance.uniform(-wander, wander)
                for row in range(int(y - half - 2), int(y + half + 3)):
                    for column in range(int(x - half - 2), int(x + half + 3)):
                        away = hypot(column - x, row - y) - reach
                        if away < 1:
                            old = cells.get((column, row), 9)
                            cells[column, row] = min(old, away)
        for (x, y), away in cells.items():
            if self.is_land(x, y, -3):
                self.art[x, y] = core if away < 0 else rim
                if away < -1 and specks and self.chance.random() < 0.05:
                    self.art[x, y] = self.chance.choice(specks)
        return cells

    def keep_clear(self, start, end):
        """No tree on the road."""
        for step in range(31):
            x, y = (a + (b - a) * step / 30 for a, b in zip(start, end))
            self.free.append((x, y, 6))

    def curve(self, points):
        """Rounds the corners of a line of map points."""
        line = [self.at(*point) for point in points]
        for _ in range(3):
            softer = [line[0]]
            for (ax, ay), (bx, by) in zip(line, line[1:]):
                softer.append((ax * 0.75 + bx * 0.25, ay * 0.75 + by * 0.25))
                softer.append((ax * 0.25 + bx * 0.75, ay * 0.25 + by * 0.75))
            line = softer + [line[-1]]
        return line

    def put(self, art, x, y):
        """Stands on (x, y) when everything is drawn, front ones last."""
        self.things.append((y, x, art))

    def is_free(self, x, y, width=6):
        return self.is_land(x, y, 7) and all(
            hypot(x - fx, (y - fy) * 1.1) > reach + width for fx, fy, reach in self.free
        )

    def grove(self, x, y, width, height, trees, spacing=9):
        """Trees over an oval; places, roads and dungeons stay clear."""
        x, y = self.at(x, y)
        width, height = round(width * UNIT), round(height * UNIT)
        for row in range(y - height, y + height + 1, spacing - 2):
            for column in range(x - width, x + width + 1, spacing):
                px = column + self.chance.randint(-3, 3) + (row // (spacing - 2)) % 2 * spacing // 2
                py = row + self.chance.randint(-2, 2)
                inside = hypot((px - x) / width, (py - y) / height) < 1
                if inside and self.is_free(px, py) and self.chance.random() < 0.93:
                    self.put(self.chance.choice(trees), px, py)

    def scatter(self, number, things, margin=8):
        for _ in range(number):
            x, y = self.chance.randrange(WIDTH), self.chance.randrange(HEIGHT)
            if self.is_land(x, y, margin) and self.is_free(x, y, 4):
                self.put(self.chance.choice(things), x, y)

    def flowers(self, x, y, reach, letters, number):
        x, y = self.at(x, y)
        for _ in range(number):
            px = round(x + self.chance.gauss(0, reach * UNIT / 2))
            py = round(y + self.chance.gauss(0, reach * UNIT / 2))
            if self.is_land(px, py) and self.art[px, py] in "LMl":
                letter = self.chance.choice(letters)
                for place in (px - 1, py), (px + 1, py), (px, py - 1), (px, py + 1):
                    self.art[place] = letter
                self.art[px, py] = "Y"

    def field(self, x, y, letters):
        """A ploughed field, seen at a slant."""
        x, y = self.at(x, y)
        for row in range(16):
            for column in range(28):
                rim = row in (0, 15) or column in (0, 27)
                self.art[x + column + row // 3, y + row] = "o" if rim else letters[row // 2 % 2]

    def mountain(self, x, y, size, stone="wgsn", cap="W", fire=False):
        """Its foot is `size` wide; the sun lights the left side."""
        height = round(size * 0.85)
        art = Grid(size + 2, height + 2)
        middle = size / 2
        ridge = middle
        for row in range(height):
            half = (row + 1) / height * middle
            half += self.chance.uniform(-0.6, 0.6) if 2 < row < height - 1 else 0
            ridge += self.chance.uniform(-0.9, 1.1)
            ridge = min(max(ridge, middle - half * 0.25), middle + half * 0.45)
            for column in range(size):
                if abs(column - middle + 0.5) > half:
                    continue
                bright = column < ridge
                deep = abs(column - ridge) > half * 0.62
                letter = stone[(1 if deep else 0) if bright else (3 if deep else 2)]
                jag = height * 0.34 + ((column * 7) % 5) * height / 26
                if cap and row < jag:
                    letter = cap if bright else ("w" if not fire else "R")
                art[column + 1, row + 1] = letter
        self.put(art.outlined(), *self.at(x, y))

    def finish(self):
        for foot, middle, art in sorted(self.things, key=lambda thing: thing[:2]):
            left, top = middle - art.width // 2, foot - art.height + 1
            for column in range(-art.width // 2 + 2, art.width // 2):  # its shadow
                for row in (0, 1):
                    place = middle + column + 2, foot + row
                    ground = self.art[place]
                    self.art[place] = {"L": "M", "M": "l", "l": "m", "h": "t", "e": "h"}.get(
                        ground, ground
                    )
            self.art.stamp(art, left, top)
        return self.art


def origin_land():
    world = WorldMap(5, "OriginLand")
    world.ground(
        [
            (0, 4.6, 4.6, 6.6),
            (-2.5, -3.75, 1.35, 1.2),
            (2.7, -3.9, 1.5, 1.25),
            (-6.4, 8.6, 1, 1.2),
            (6.5, 1, 0.9, 1.4),
            (5.6, -9, 1.5, 1.1),
            (-4.6, -9.5, 1.1, 1.4),
            (-7, -1.5, 0.7, 0.6),
            (1, -11.5, 0.9, 0.6),
        ],
        "LLMMMl",
    )
    trees = [sprite(ROUND_TREE, {"1": ramp}, "f") for ramp in ("iLMllm", "LMllmm", "LMlmmf")]
    firs = [sprite(FIR, {"1": ramp}, "f") for ramp in ("LMllmf", "Mlmmff")]
    dark = [sprite(FIR, {"1": ramp}, "k") for ramp in ("Mlmmff", "lmmfff")]
    dark.append(sprite(ROUND_TREE, {"1": "lmmfff"}, "k"))
    owlroots = [*dark, sprite(ROUND_TREE, {"1": "xPPVVn"}, "k")]
    houses = {
        letter: sprite(HOUSE, {"1": ramp})
        for letter, ramp in {"R": "qRRvv", "b": "Bbbdd", "h": "ehhtt"}.items()
    }
    stone = sprite(STONE, {"1": "Wwwggs"})

    # the isle in the south-east burns
    x, y = world.at(2.7, -3.9)
    for row in range(y - 55, y + 81):
        for column in range(x - 80, x + 81):
            ash = {"L": "t", "M": "t", "l": "o"}.get(world.art[column, row])
            if ash:
                world.art[column, row] = ash
    world.mountain(2.7, -4.1, 62, "toou", "O", fire=True)
    world.mountain(2.05, -4.3, 26, "toou", "")
    world.mountain(3.5, -4.3, 30, "toou", "")

    world.free.append((*world.at(2.7, -3.9), 70))
    river = world.curve(
        [
            (-0.9, 10.2),
            (-1.2, 8.4),
            (-1.0, 7.2),
            (-1.35, 6.3),
            (-0.85, 5.2),
            (-0.5, 4.2),
            (-0.7, 2.9),
            (-1.1, 1.7),
            (-2.1, 0.95),
            (-3.2, 1.2),
            (-5.2, 1),
        ]
    )
    water = world.line(river, 3.4, "B", "b", "cW", 0.3)
    world.patch(*world.at(2.3, 7.6), 80, 82, "mf", 9)
    world.patch(*world.at(2.5, 4), 66, 46, "mf", 9)
    world.patch(*world.at(-3.1, 7.3), 50, 46, "lm", 9)
    for place in 57, 61:
        world.patch(*world.places[place], 36, 27, "eh")
    world.patch(*world.places[59], 40, 29, "ht")
    for start, end in world.roads:
        road = world.line([start, end], 4.6, "h", "o", "te", 0.5)
        crossing = [place for place in road if place in water and road[place] < 0]
        for x, y in crossing:
            world.art[x, y] = "o" if x % 4 == 0 else "h"
        world.keep_clear(start, end)
    world.free += [(x, y, 4) for x, y in river[::3]]
    world.free.append((*world.at(0.3, 2), 24))

    world.field(-3.8, 4.2, "aL")
    world.field(-0.1, 4.2, "iM")
    world.free += [(*world.at(-3.4, 4), 20), (*world.at(0.3, 4), 20)]
    for number, (dx, dy) in enumerate([(-54, -22), (-58, 12), (-34, -44), (52, 20), (-50, 40)]):
        x, y = world.places[57]
        world.put(list(houses.values())[number % 3], x + dx, y + dy)
        world.free.append((x + dx, y + dy - 5, 11))
    for dx, dy in (-42, -14), (-27, -31), (0, -38), (27, -31), (42, -14), (-42, 14), (42, 14):
        x, y = world.places[59]
        world.put(stone, x + dx, y + dy)
        world.free.append((x + dx, y + dy, 8))
    for dx in -36, 36:
        x, y = world.places[58]
        world.put(sprite(LAMP) if dx > 0 else sprite(LAMP).mirrored(), x + dx, y + 4)
        world.free.append((x + dx, y, 8))
    x, y = world.places[61]
    world.put(houses["b"], x + 38, y - 12)
    world.put(sprite(LIGHTHOUSE), x - 42, y - 12)
    world.free += [(x + 38, y - 16, 12), (x - 42, y - 16, 9)]
    world.put(sprite(WINDMILL), *world.at(1.6, -0.3))
    world.put(houses["h"], *world.at(2.15, -0.35))
    world.free += [(*world.at(1.8, -0.2), 26)]

    for x, y, size in [
        (-1.75, 7.7, 34),
        (-1.35, 8.3, 46),
        (-0.45, 6.3, 42),
        (-0.85, 5.95, 26),
        (0.05, 6, 24),
        (2.6, 2.05, 30),
        (3.25, 2.2, 40),
        (3.85, 1.85, 28),
        (-3.1, 9.3, 40),
        (-2.5, 9, 28),
    ]:
        world.mountain(x, y, size)
        px, py = world.at(x, y)
        world.free.append((px, py - size // 3, size // 2))
    world.grove(2.3, 7.6, 2.1, 2.2, owlroots, 8)
    world.grove(2.6, 4, 1.7, 1.1, [*dark, *trees], 9)
    world.grove(-3.1, 7.3, 1.2, 1.1, trees, 9)
    world.grove(-3.1, -0.1, 0.7, 0.8, [*trees, *firs], 9)
    world.grove(2.2, -1.1, 0.6, 0.4, [*trees, *firs], 9)
    world.grove(3.7, 0.1, 0.4, 0.6, trees, 9)
    world.flowers(0.2, 0.4, 3, "Wexq", 220)
    world.flowers(-2.6, 3, 2, "We", 60)
    world.scatter(420, [*trees, *firs])
    for x, y in (
        (-4.3, -1.2),
        (-0.3, -3.1),
        (0.2, -4.9),
        (-6, 4),
        (5.6, 4.5),
        (-1.5, -7.5),
        (5.2, -6),
    ):
        world.put(sprite(BOAT), *world.at(x, y))
    return world.finish()


def main():
    save_picture("worldmap", "world_1", origin_land())


if __name__ == "__main__":
    main()
