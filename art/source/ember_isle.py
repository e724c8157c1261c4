"""The map of the burning isle: its crater, and what the fire has left around it."""

from math import atan2, hypot, pi, sin

from kit import Grid, save_picture
from relief import lit
from title import blend
from world_map import BOAT, HOUSE, LIGHTHOUSE, ROUND_TREE, WorldMap, sprite

DEAD_TREE = """
.o...o..
..o.oo.o
..ooo.o.
o..ooo..
.ooo....
...oo...
...oo...
...oo...
"""

PALM = """
...222.222...
.22222222222.
2222.222.2222
22...212...22
2....11.....2
.....11......
....11.......
....11.......
....11.......
...1111......
"""

ROCK = """
....11......
...1111.....
..11111.11..
.1111111111.
111111111111
111111111111
"""

BOULDER = """
....1111....
..11111111..
.1111111111.
111111111111
111111111111
.1111111111.
"""

JETTY = """
hhhhhhhhhhhhhhhhhhhhhhhhhhhhhh
ettettettettettettettettettett
tootootootootootootootootootoo
.u..u..u..u..u..u..u..u..u..u.
.u..u..u..u..u..u..u..u..u..u.
"""


def volcano(chance, foot, mouth, height, ramp="httoouu", streams=()):
    """A ribbed cone; its foot and its mouth are given by half their widths.

    Streams of fire: where they leave the mouth, -1 to 1, and how far down they reach, 0 to 1.
    """
    top, bulge = round(mouth * 0.42), foot * 0.16  # both are round, seen from above
    art = Grid(2 * foot + 3, top + height + round(bulge) + 4)
    middle = foot + 1
    ribs = [chance.uniform(-0.12, 0.12) for _ in range(16)]
    for x, y in art.places():
        down = y - top - 1
        part = min(max(down / height, 0), 1)
        half = mouth + (foot - mouth) * part**1.6
        across = (x - middle) / half
        if abs(across) > 1 or down < 0:
            continue
        if down > height + bulge * (1 - across * across) ** 0.5 + sin(x * 0.8) + sin(x * 0.31):
            continue
        rib = (across + 1) * 7 + 0.3 * sin(down * 0.11 + 2 * across)
        dark = 0.48 + 0.4 * across + (rib % 1 - 0.5) * (0.12 + 0.3 * part) + ribs[int(rib)]
        art[x, y] = blend(ramp, dark, x, y)
        for place, reach in streams:
            away = abs(across - place - 0.04 * sin(down * 0.21 + 9 * place)) * half
            inside = 4.8 * (1 - part / reach) + 0.6 - away
            if part < reach and inside > 0:
                art[x, y] = "RROaYY"[int(inside)]
    for x, y in art.places():
        away = hypot((x - middle) / mouth, (y - top - 1) / max(top, 1))
        fire = hypot((x - middle) / mouth, (y - top - 3) / max(top, 1)) / 0.8
        if away <= 1:
            art[x, y] = "h" if away > 0.88 else "v" if streams else "u"
            if streams and fire < 1:
                art[x, y] = "YYaO"[int(fire * 4)]
    return art.outlined()


def smoke(*puffs):
    """Puffs: (x, y, half their width), far ones first."""
    art = Grid(120, 120)
    for x, y, half in puffs:
        puff = Grid(2 * half + 1, 2 * half + 1)
        for place in puff.places():
            if hypot(place[0] - half, place[1] - half) <= half:
                puff[place] = "1"
        art.stamp(lit(puff, {"1": "Wwwggs"}, max(3, half // 2)), x - half, y - half)
    return art.trimmed()


def pool(chance, width, height, letters):
    """What stands in a hollow. Letters: from its rim to its middle."""
    art = Grid(2 * width + 7, 2 * height + 7)
    turns = [chance.uniform(0, 2 * pi) for _ in range(2)]
    for x, y in art.places():
        dx, dy = (x - width - 3) / width, (y - height - 3) / height
        angle = atan2(dy, dx)
        uneven = 1 + 0.13 * sin(2 * angle + turns[0]) + 0.09 * sin(5 * angle + turns[1])
        inside = 1 - hypot(dx, dy) * uneven
        if inside > 0:
            art[x, y] = letters[min(int(inside * len(letters) * 1.4), len(letters) - 1)]
    return art


class EmberIsle(WorldMap):
    def __init__(self):
        super().__init__(11, "DragonIsland")
        dead = sprite(DEAD_TREE)
        coal = sprite(DEAD_TREE.replace("o", "k"), line="o")
        palms = [sprite(PALM, {"1": "ehto", "2": ramp}) for ramp in ("iLMllm", "LMllmm")]
        rocks = [sprite(ROCK, {"1": ramp}) for ramp in ("httoouu", "ttoouu", "wggssnn")]
        self.burnt = [dead, dead.mirrored()]
        self.coal = [*self.burnt, coal, coal.mirrored()]
        self.palms = [*palms, *(palm.mirrored() for palm in palms)]
        self.trees = [sprite(ROUND_TREE, {"1": ramp}, "f") for ramp in ("iLMllm", "LMllmm")]
        self.rocks = [*rocks, *(rock.mirrored() for rock in rocks)]

    def specks(self, x, y, reach, letters, number):
        """Marks of one to three pixels on the ground."""
        x, y = self.at(x, y)
        for _ in range(number):
            px = round(x + self.chance.gauss(0, reach))
            py = round(y + self.chance.gauss(0, reach * 0.7))
            if self.is_land(px, py):
                self.art.fill(px, py, self.chance.randint(1, 3), 1, self.chance.choice(letters))

    def pools(self, letters, *pools):
        """Pools: (x, y, half width, half height)."""
        for x, y, width, height in pools:
            px, py = self.at(x, y)
            art = pool(self.chance, width, height, letters)
            self.art.stamp(art, px - art.width // 2, py - art.height // 2)
            self.free.append((px, py, width + 2))

    def peaks(self, *peaks):
        """Peaks: (x, y, width)."""
        for x, y, width in peaks:
            px, py = self.at(x, y)
            height = round(width * self.chance.uniform(0.7, 0.9))
            ramp = self.chance.choice(("httoouu", "wggssnn", "rtoouuk"))
            self.put(volcano(self.chance, width // 2, 2, height, ramp), px, py)
            self.free.append((px, py - height // 3, width // 2))

    def around(self, place, things, *places):
        """Things in turn, so many pixels from a place of the journey."""
        x, y = self.places[place]
        for number, (dx, dy) in enumerate(places):
            self.put(things[number % len(things)], x + dx, y + dy)
            self.free.append((x + dx, y + dy - 5, 11))

    def crater(self):
        """In the north, with its fire on the way to the sea."""
        lava = self.curve(
            [(-1.9, 2.3), (-2.2, 1.9), (-1.9, 1.2), (-2.6, 0.7), (-3.2, 0.8), (-5, 0.3)]
        )
        self.line(lava, 4.6, "R", "v", "", 0.5)
        self.line(lava, 2.6, "O", "R", "YaY", 0.5)
        self.line(lava, 0.8, "Y", "a", "", 0.3)
        self.free += [(x, y, 7) for x, y in lava[::3]]
        x, y = self.at(-0.9, 2.1)
        streams = (-0.5, 1.2), (-0.12, 0.35), (0.25, 0.6), (0.6, 0.4)
        cone = volcano(self.chance, 92, 25, 118, streams=streams)
        self.art.stamp(cone, x - cone.width // 2, y - cone.height)
        self.free += [(x, y - 122, 34), (x, y - 90, 40), (x, y - 55, 60)]
        self.free += [(x - 60, y - 25, 32), (x + 60, y - 25, 32)]
        plume = smoke(
            (92, 20, 9), (78, 26, 12), (60, 36, 14), (46, 52, 13), (36, 66, 10), (30, 78, 7)
        )  # fmt: skip
        self.put(plume, x + 34, y - 131)

    def isle(self):
        for x, y, width, height, letters in [
            (2.2, 3.6, 66, 58, "uo"),
            (1.7, -2.5, 76, 52, "sg"),
            (1.6, 1.0, 54, 36, "rt"),
            (-1.3, -1.6, 58, 34, "eh"),
            (-1.5, -2.9, 66, 20, "lM"),
        ]:
            self.patch(*self.at(x, y), width, height, letters, 9)
        self.specks(2.2, 3.6, 26, "kkkoR", 260)
        self.specks(1.7, -2.5, 30, "nngnkO", 260)
        self.specks(1.6, 1.0, 22, "ttSSo", 150)
        self.specks(-1.3, -1.6, 24, "hhW", 90)
        self.crater()
        for start, end in self.roads:
            self.line([start, end], 4.6, "e", "o", "ht", 0.5)
            self.keep_clear(start, end)
        self.pools("eBBcc", (0.25, 1.5, 9, 5), (2.75, 0.35, 13, 7), (2.9, 1.5, 8, 4))
        self.pools("kRROaY", (3.2, -1.6, 11, 6), (3, -2.9, 9, 5), (0, -2.3, 8, 4), (3, 2.3, 8, 4))

        houses = [sprite(HOUSE, {"1": ramp}) for ramp in ("gssnnk", "aOOoo")]
        self.around(62, houses, (-50, -14), (50, -12), (-34, -36), (30, -34), (-58, 16))
        self.art.stamp(sprite(JETTY, line="u"), *self.at(-4.3, -2.0))
        self.put(sprite(LIGHTHOUSE), *self.at(-3.55, -2.6))
        warm = [sprite(BOULDER, {"1": ramp}) for ramp in ("eSSrroo", "SSrrtoo")]
        self.around(63, warm, (-36, -18), (-44, 6), (40, -22), (36, 12), (-20, -36), (60, -4))
        slag = [volcano(self.chance, x, 3, x * 4 // 3, "wggssnn") for x in (13, 10, 17, 12)]
        self.around(64, slag, (-46, -14), (-30, -34), (40, -26), (64, -10))
        self.peaks((-3.3, 3.7, 30), (-2.75, 4.1, 44), (-3.1, 4.5, 26), (3.5, -0.6, 32))
        self.peaks((1.1, 5.2, 38), (0.55, 5.5, 26), (1.75, 5.45, 28))
        self.peaks((-0.2, 0.2, 34), (-0.75, 0, 24))
        self.grove(2.2, 3.6, 1.7, 1.5, self.coal, 10)
        self.grove(-1.5, -2.9, 1.6, 0.5, self.palms, 11)
        self.grove(1, -3.9, 1.2, 0.3, self.palms, 11)
        self.grove(-3.2, -1.4, 0.5, 0.8, self.palms, 11)

    def isles_around(self):
        x, y = self.at(5.1, 7.25)
        streams = (-0.4, 0.7), (0.3, 0.4)
        self.put(volcano(self.chance, 36, 9, 38, streams=streams), x, y)
        self.free.append((x, y - 12, 24))
        self.peaks((4.25, 7.0, 24), (-6.4, 5.3, 40), (-5.95, 4.9, 30), (-6.55, 4.6, 22))
        self.peaks((-3.9, -6.3, 34), (-3.5, -6.6, 22), (4.7, -6.7, 44), (5.2, -7.1, 28))
        self.peaks((-4.9, 10.3, 30), (-4.4, 10.5, 42), (-4.1, 10.1, 24), (6.6, 0.7, 30))
        self.peaks((1.6, -10.4, 36), (2.0, -10.7, 22))
        self.grove(5.1, 6.75, 1.1, 0.4, self.trees, 12)
        self.grove(-6.1, 4.2, 0.7, 0.5, self.burnt, 12)
        self.grove(-4.9, -6.5, 0.9, 0.6, self.palms, 11)
        self.grove(4.8, -7.6, 0.8, 0.4, self.palms, 11)
        self.grove(-4.7, 9.7, 1.0, 0.4, self.trees, 11)
        self.grove(0.6, -10.5, 0.7, 0.6, self.burnt, 12)

    def draw(self):
        self.ground(
            [
                (-0.2, 2.3, 4.0, 4.0),
                (0.9, -1.6, 3.3, 2.7),
                (-1.4, -1.6, 2.5, 1.9),
                (5.0, 7.4, 1.35, 1.15),
                (-6.2, 4.9, 1.0, 1.35),
                (-4.6, -6.6, 1.5, 1.1),
                (4.9, -7.0, 1.1, 1.3),
                (-4.6, 10.2, 1.3, 1.0),
                (1.0, -10.6, 1.4, 0.9),
                (6.6, 0.6, 0.7, 1.0),
            ],
            "htttoo",
            "bd",
            "eto",
            hills=(62, 28, 13),
            shallows=(66, 33, 15),
            shelf=80,
        )
        self.isle()
        self.isles_around()
        self.scatter(160, [*self.burnt, *self.rocks, *self.rocks])
        for x, y in (-4.5, -2.6), (3.6, -4.9), (0.4, -6), (-6, 1), (-2.2, 7.9), (2.6, 9.4):
            self.put(sprite(BOAT), *self.at(x, y))
        return self.finish()


def main():
    save_picture("worldmap", "world_2", EmberIsle().draw())


if __name__ == "__main__":
    main()
