"""The title scene, and the leaves that close over the screen when the map changes."""

import math
import random

import hero_guard
import hero_mage
from grassland import foliage
from kit import Grid, drawn, save_picture

WIDTH, HEIGHT = 360, 640
BAYER = (0, 8, 2, 10), (12, 4, 14, 6), (3, 11, 1, 9), (15, 7, 13, 5)


def blend(letters, place, x, y):
    """The letter at a place from 0 to 1 along the letters, dithered only near the changes."""
    place = min(max(place, 0), 0.9999) * (len(letters) - 1)
    step = int(place)
    past = (place - step - 0.5) * 2.2 + 0.5
    return letters[step + (past > (BAYER[y % 4][x % 4] + 0.5) / 16)]


def sky(scene):
    sun_x, sun_y = 236, 292
    for y in range(400):
        for x in range(WIDTH):
            glow = max(0, 1 - math.hypot(x - sun_x, (y - sun_y) * 1.3) / 190)
            scene.rows[y][x] = blend("dbBBceY", y / 420 + glow * 0.42, x, y)
    for y in range(sun_y - 24, sun_y + 24):
        for x in range(sun_x - 24, sun_x + 24):
            far = math.hypot(x + 0.5 - sun_x, y + 0.5 - sun_y)
            if far < 22:
                scene[x, y] = "W" if far < 19 else "Y"


def cloud(scene, x, y, size, letters):
    """A heap with a flat base."""
    clumps = [
        (size * 0.5, size * 0.62, size * 0.3),
        (size * 0.95, size * 0.45, size * 0.42),
        (size * 1.5, size * 0.55, size * 0.36),
        (size * 1.95, size * 0.68, size * 0.24),
    ]
    heap = foliage(int(size * 2.4), int(size * 0.82), clumps, letters)
    scene.stamp(heap, x, y)


def ridge(scene, height_at, letters, depth, rim=None):
    """Fills everything below a line; the letters go down from the rim."""
    for x in range(WIDTH):
        top = round(height_at(x))
        for y in range(max(top, 0), HEIGHT):
            scene.rows[y][x] = blend(letters, (y - top) / depth, x, y)
        if rim:
            scene[x, top] = rim


def waves(base, *parts):
    return lambda x: base + sum(
        size * math.sin(x / length + start) for size, length, start in parts
    )


def mountains(scene, peaks, base, lit, dark, snow):
    for peak_x, peak_y, slope in peaks:
        for y in range(peak_y, base):
            half = (y - peak_y) * slope
            for x in range(round(peak_x - half), round(peak_x + half) + 1):
                crest = peak_x + 3 * math.sin(y / 5) + (y - peak_y) * 0.15
                cap = y - peak_y < 14 + 5 * math.sin(x * 0.9)
                scene[x, y] = (snow if cap else lit) if x < crest else dark


MILL = drawn(
    """
......ooo......
.....ooRoo.....
....oqRRRvo....
...oqRRRRRvo...
...uWWeeeehu...
....WeeeehH....
....WekkehH....
....WekkehH....
...WWeeeehhH...
...WeeeeeehH...
...WeeeeeehH...
..WWeekkeehhH..
..WeeekkeeehH..
..WeeekkeeehH..
""".replace(
        "H", "t"
    )
)


def mill(scene, x, y):
    scene.stamp(MILL, x, y)
    for turn in (0.5, 2.07, 3.64, 5.21):
        for far in range(2, 15):
            across = round(x + 7 + far * math.cos(turn)), round(y + 4 - far * math.sin(turn))
            scene[across] = "u"
            if far > 4:
                side = turn + 0.22
                scene[
                    round(x + 7 + far * math.cos(side)), round(y + 4 - far * math.sin(side))
                ] = "W"


def river(scene, top, bottom, middle_at, width_at):
    for y in range(top, bottom):
        middle, half = middle_at(y), width_at(y) / 2
        for x in range(round(middle - half), round(middle + half) + 1):
            edge = abs(x - middle) > half - 1
            light = (x * 3 + y * 7) % 11 < 3 and y % 2
            scene[x, y] = "b" if edge else "W" if light else "c"


def crown(scene, x, y, width, height, number, generator):
    """Many small clumps; those nearer to the light are brighter and lie in front."""
    clumps = []
    for _ in range(number):
        angle, far = generator.uniform(0, 2 * math.pi), generator.random() ** 0.5
        right, down = far * math.cos(angle), far * math.sin(angle)
        clumps.append((0.35 * right + 0.75 * down + generator.uniform(-0.16, 0.16), right, down))
    for shade, right, down in sorted(clumps, reverse=True):
        letters = ("iLLMl", "LMMlm", "Mllmf", "lmmff", "mffff")[
            min(max(int(shade * 3 + 2.4), 0), 4)
        ]
        radius = generator.uniform(7, 11)
        scene.stamp(
            foliage(24, 24, [(12, 12, radius)], letters),
            round(x + right * width / 2) - 12,
            round(y + down * height / 2) - 12,
        )


def old_tree(scene):
    """Frames the left side: a bent trunk on its roots, and a crown that hangs over the hill."""
    for x in range(110):
        for y in range(446, 462):
            if math.hypot((x - 44) / 62, (y - 453) / 8) < 1 and scene[x, y] in "LMi":
                scene[x, y] = "l"
    for x in range(36, 118):
        middle = 284 - 34 * math.sin((x - 36) / 68)
        for y in range(round(middle - 6 + x / 28), round(middle + 5 - x / 40)):
            scene[x, y] = "t" if y < middle - 2 else "o" if y < middle + 1 else "u"
    for y in range(230, 462):
        down = (y - 230) / 232
        middle = 34 + 13 * math.sin(down * 2.6) - 8 * down
        half = 10 + 5 * (1 - down) ** 2 + 260 * max(0, down - 0.78) ** 2.2
        for x in range(round(middle - half), round(middle + half) + 1):
            side = (x - middle) / half
            groove = math.sin((x - middle) * 0.9 + math.sin(y / 17) * 2.5) > 0.55
            foot = 452 + 5 * math.cos(side * 2) + (x * 5 % 3)
            if y < foot:
                scene[x, y] = blend("httoouu", 0.45 + side * 0.42 + groove * 0.18, x, y // 3)
    generator = random.Random(11)
    for branch in ((96, 262, 130, 50, 40), (20, 240, 110, 70, 50), (64, 196, 190, 110, 190)):
        crown(scene, *branch, generator)


def lantern(scene, x, top, length):
    """Hangs from the crown on a string."""
    scene.fill(x, top, 1, length, "u")
    lamp = drawn(
        """
..uuu..
.ukkku.
uaYYYau
uYWWWYu
uYWWWYu
uaYYYau
.ukkku.
..uuu..
"""
    )
    y = top + length
    for row in range(-14, 22):
        for column in range(-16, 23):
            far = math.hypot(column - 3, row - 4)
            if far < 15 and (BAYER[(y + row) % 4][(x + column) % 4] + 1) / 18 > far / 13:
                scene[x + column - 3, y + row] = "Y" if far < 7 else "a"
    scene.stamp(lamp, x - 3, y)


def meadow(scene, height_at):
    """The near hill: bright at its crest, calm and dark where the buttons stand."""
    ridge(scene, height_at, "LMllmmmfff", 190)
    generator = random.Random(5)
    tuft = drawn("L...L\nl.L.l\n.lLl.")
    for _ in range(210):
        x = generator.randrange(WIDTH)
        below = generator.random() ** 1.7 * 170
        y = round(height_at(x) + 4 + below)
        dark = below > 45
        blade = tuft.swapped({"L": "l", "l": "m"}) if dark else tuft
        scene.stamp(blade.swapped({"l": "m", "m": "f"}) if below > 95 else blade, x, y)
    for _ in range(34):
        x = generator.randrange(WIDTH)
        y = round(height_at(x) + 6 + generator.random() * 70)
        petal = generator.choice("WYqx")
        scene.stamp(drawn(f".{petal}.\n{petal}a{petal}\n.{petal}."), x, y)


def standing(scene, figure, x, ground):
    scene.stamp(figure, x - 32, ground - 63)


def title():
    scene = Grid(WIDTH, HEIGHT)
    sky(scene)
    cloud(scene, 196, 96, 62, "WWWwcc")
    cloud(scene, 268, 186, 34, "WWWecc")
    cloud(scene, 138, 232, 26, "WWeecc")
    cloud(scene, 318, 44, 40, "WWwwcB")
    mountains(
        scene,
        [(150, 278, 1.3), (318, 262, 1.2), (82, 290, 1.4), (262, 300, 1.5)],
        350,
        "B",
        "b",
        "W",
    )
    ridge(scene, waves(331, (5, 31, 0.4), (3, 13, 2)), "BmmM", 60, "c")
    ridge(scene, waves(345, (7, 47, 2.2), (2, 17, 0)), "Mlmm", 50, "L")
    for x, size in ((150, 0), (163, 1), (176, 0), (332, 1), (345, 0), (205, 0)):
        scene.stamp(drawn("..m..\n.lm..\n.lmf.\nllmmf\n.lmf.\nllmmf\n..u.."), x, 336 + size * 3)
    river(
        scene,
        348,
        452,
        lambda y: 236 + 34 * math.sin((y - 348) / 21) * ((y - 340) / 80),
        lambda y: 3 + (y - 348) * 0.22,
    )
    ridge(
        scene,
        lambda x: 392 - 30 * math.exp(-(((x - 330) / 52) ** 2)) + max(0, 300 - x) * 0.55,
        "LMllmm",
        70,
        "i",
    )
    mill(scene, 318, 350)
    crest = waves(438, (9, 62, 3.2), (3, 23, 1))
    meadow(scene, crest)
    old_tree(scene)
    lantern(scene, 128, 272, 30)
    lantern(scene, 78, 276, 46)
    standing(scene, hero_guard.guard(scarf=3), 182, round(crest(182)) + 9)
    standing(scene, hero_mage.mage(), 238, round(crest(238)) + 11)
    return scene


def leaves(left):
    """One half of the curtain, ragged where it meets the other."""
    width, height, ragged = 200, 800, 20
    generator = random.Random(3)
    wall = Grid(width, height)
    wall.fill(0 if left else ragged, 0, width - ragged, height, "f")
    for row in range(-8, height, 11):
        for column in range(0, width - 12, 15):
            x = column + generator.randrange(-4, 5) + (row // 11 % 2) * 7
            x = x if left else width - x
            letters = generator.choice(("Mllmmf", "lmmmff", "lmmfff", "mmffff"))
            clump = foliage(26, 26, [(13, 13, generator.uniform(9, 12))], letters)
            wall.stamp(clump, x - 13, row + generator.randrange(-3, 4) - 4)
    return wall.outlined()


def main():
    scene = title()
    save_picture("ui", "ui_title", scene)
    # The hills behind the hero in the bag.
    save_picture("ui", "ui_hills", scene.cut(199, 262, 126, 136))
    save_picture("ui", "curtain_left", leaves(left=True))
    save_picture("ui", "curtain_right", leaves(left=False))


if __name__ == "__main__":
    main()
