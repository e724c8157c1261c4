"""Effects, health bars, marks and lights that lie over the map."""

import math

from PIL import Image

import figures
from kit import CLEAR, INK, PALETTE, Grid, drawn, save_picture, save_sheet

CELL = 32
MIDDLE = CELL / 2 - 0.5


def sparkles(places, letters="WY"):
    return figures.sparkles(places, letters, fine=1)


def trail(*curve):
    return figures.trail(*curve, fine=1)


def burst(rays, length, start, letters, turn=0.0):
    """Pointed rays round the middle, long and short in turn, free of it up to start.

    The letters colour them from the root to the tip.
    """
    result = Grid(CELL, CELL)
    for x, y in result.places():
        right, up = x - MIDDLE, MIDDLE - y
        far = math.hypot(right, up)
        place = math.atan2(up, right) / (2 * math.pi) * rays + turn
        ray = round(place)
        reach = length if ray % 2 else length * 0.72
        aside = far * abs(math.sin((place - ray) / rays * 2 * math.pi))
        if start <= far < reach and aside < (reach - far) * 0.32 + 0.35:
            result[x, y] = letters[int((far - start) / (reach - start) * len(letters))]
    return result


def disc(radius, letters, flat=1.0, place=(MIDDLE, MIDDLE)):
    """The letters colour it from the rim to the middle; flat below 1 lays it on the ground."""
    result = Grid(CELL, CELL)
    for x, y in result.places():
        depth = 1 - math.hypot(x - place[0], (y - place[1]) / flat) / radius
        if depth > 0:
            result[x, y] = letters[min(int(depth * len(letters)), len(letters) - 1)]
    return result


def ring(radius, thickness, letters, flat=1.0):
    """As thick above and below as at its sides, also when it lies on the ground."""
    result = Grid(CELL, CELL)
    for line, letter in enumerate(letters):
        inset = thickness * line / len(letters)
        height = radius * flat - inset
        result.stamp(disc(radius - inset, letter, height / (radius - inset)))
    height = radius * flat - thickness
    hole = disc(radius - thickness, "k", height / (radius - thickness))
    for place in hole.places():
        if hole[place] != CLEAR:
            result[place] = CLEAR
    return result


def puffs(places, letters="sg"):
    """Small clouds of smoke or dust: (x, y, radius)."""
    result = Grid(CELL, CELL)
    for x, y, radius in places:
        result.stamp(disc(radius, letters, place=(x, y)))
    return result


def chips(number, distance, letter, turn=0.0, size=2):
    """Small squares that fly apart."""
    result = Grid(CELL, CELL)
    for chip in range(number):
        angle = 2 * math.pi * (chip + turn) / number
        x = round(MIDDLE + distance * math.cos(angle))
        y = round(MIDDLE - distance * math.sin(angle))
        result.fill(x, y, size, size, letter)
    return result


def hit():
    return [
        burst(8, 7, 0, "WWY"),
        burst(8, 13, 0, "WWWYYa").outlined("O"),
        burst(8, 15, 4, "WYYaO"),
        burst(8, 15.5, 9, "YaO").stamp(chips(4, 10, "a", 0.5)),
        chips(4, 13, "a", 0.5, 1).stamp(chips(4, 14, "O", 0, 1)),
    ]


def blocked():
    shield = drawn(
        """
WWWWWWWW
WccccccB
WcccccBB
WccWWcBB
WccWWcBB
.ccccBB.
.ccccBB.
..ccBB..
...BB...
"""
    )
    guard = Grid(CELL, CELL).stamp(shield, 12, 11).outlined("d")
    return [
        guard.copy(),
        ring(11, 2.5, "Wc").stamp(guard),
        ring(14, 2, "cB").stamp(guard).stamp(chips(6, 11, "W", 0.5)),
        ring(15.5, 1, "B")
        .stamp(guard.swapped({"W": "c", "c": "B", "B": "b"}))
        .stamp(chips(6, 13, "c", 0.5, 1)),
        chips(6, 14, "B", 0.5, 1),
    ]


def tap():
    """A ring on the ground that draws together where the player pointed."""
    spot = disc(3, "WY", 0.5)
    return [
        ring(15.5, 2, "YW", 0.5),
        ring(12, 2, "YW", 0.5).stamp(disc(2, "Y", 0.5)),
        ring(9, 2, "YW", 0.5).stamp(spot),
        ring(6, 1.6, "aY", 0.5).stamp(spot),
        disc(2, "aY", 0.5),
    ]


def strike():
    """A heavy cut across the one who is struck."""
    centre = (4, 26)

    def cut(start, end, letters):
        return trail(centre, 25, start, end, letters)

    return [
        cut(100, 60, "YWW"),
        cut(100, 20, "YWWWWYa").outlined("O"),
        cut(95, -5, "YYWWWYaO").stamp(burst(6, 11, 0, "WWYa", 0.5)),
        cut(60, -5, "aYYaO").stamp(burst(6, 14, 5, "WYaO", 0.5)),
        cut(30, -5, "aO").stamp(chips(6, 12, "a", 0.5, 1)),
        chips(6, 14, "O", 0.5, 1),
    ]


def ember():
    """The bolt bursts: a ball of fire that tears into smoke."""
    return [
        disc(4, "aYWW"),
        disc(9, "OaYWWWW").outlined("R"),
        burst(10, 15, 0, "WWWYYaO").stamp(disc(9, "aYYWWW")),
        burst(10, 15.5, 7, "YaaOR").stamp(chips(5, 11, "O", 0.25)),
        puffs([(9, 12, 4), (21, 10, 3.5), (23, 20, 4), (12, 22, 4.5)]).stamp(
            chips(5, 13, "O", 0.25, 1)
        ),
        puffs([(8, 8, 2.5), (22, 6, 2), (25, 16, 2.5), (11, 18, 2.5)]),
    ]


def flying_ember():
    """The bolt on its way to the right; a loop."""
    core = drawn(
        """
..aaaa.
.aYYYYa
aYWWWWY
aYWWWWY
aYWWWWY
.aYYYYa
..aaaa.
"""
    )
    tails = [
        "....O..OO\n..O..OOOa\nO..OOOaaa\n.OOOaaaaY\nO...OOaaa\n..O.OOOOa\n.....O.OO",
        "...O..OOO\nO...OOOOa\n..OOOaaaa\nO.OOOaaaY\n..OO.OaaO\n.O..OOOOa\n...O...OO",
        "..O...OOO\n....OOOOa\n.O.OOOaaa\nOOOOaaaaY\n.O..OOaaa\n...O.OOOa\n..O...OOO",
    ]
    return [
        Grid(CELL, CELL).stamp(drawn(tail), 7, 12).stamp(core, 15, 12).outlined("R")
        for tail in tails
    ]


def move():
    """A dart to the right: dust at the heels, wind above it."""

    def streaks(*lines):
        result = Grid(CELL, CELL)
        for x, y, length in lines:
            result.fill(x, y, length, 1, "c")
            result.fill(x + length // 3, y, length - length // 3, 1, "W")
        return result

    return [
        puffs([(14, 27, 3)], "heW").stamp(streaks((8, 14, 9), (6, 20, 12))),
        puffs([(11, 25, 4), (18, 27, 3)], "heW").stamp(
            streaks((7, 10, 15), (5, 15, 22), (9, 20, 20))
        ),
        puffs([(8, 24, 4), (16, 26, 4), (22, 28, 2)], "heW").stamp(
            streaks((16, 10, 13), (13, 15, 18), (20, 20, 11))
        ),
        puffs([(6, 22, 3), (14, 24, 3), (21, 27, 2)], "heW").stamp(
            streaks((25, 10, 6), (23, 15, 8))
        ),
        puffs([(4, 20, 2), (12, 22, 2)], "heW"),
    ]


SPROUT = drawn("...ii\n..iLL\n.iLLl\n.LLl.\nl....")


def heal():
    """A ring of light on the ground from which leaves rise."""
    floor = [ring(radius, 2, "iL", 0.4).moved(0, 10) for radius in (6, 10, 13, 15)]
    lights = [(6, 24, 1), (25, 22, 1), (16, 27, 1), (10, 19, 0), (21, 17, 0)]
    leaves = [(4, 20), (20, 23), (13, 17)]

    def rising(height, size):
        result = sparkles([(x, y - height, min(part, size)) for x, y, part in lights], "Wi")
        for x, y in leaves:
            result.stamp(SPROUT.outlined("m"), x, y - height)
        return result

    return [
        floor[0].stamp(sparkles(lights, "Wi")),
        floor[1].stamp(rising(0, 1)),
        floor[2].stamp(rising(4, 1)),
        floor[3].stamp(rising(8, 1)),
        rising(12, 1),
        sparkles([(x, y - 15, 0) for x, y, _ in lights], "WL"),
    ]


def buff():
    """Light that climbs round a figure and leaves its middle free; a loop."""
    frames = []
    for frame in range(6):
        result = ring(14, 2, "Ya", 0.36).moved(0, 11)
        for mote in range(18):
            angle = 2 * math.pi * mote / 18
            climb = (mote * 5 + frame * 2) % 12
            x = round(MIDDLE + 13.5 * math.cos(angle))
            if abs(x - MIDDLE) > 7:
                y = round(23.5 - 5 * math.sin(angle) - climb * 1.6)
                result.fill(x, y, 1, 5 - climb // 3, "WYYa"[climb // 3])
        frames.append(result)
    return frames


BARS = {
    "hero": ("i", "L", "l"),
    "mob": ("q", "R", "v"),
    "rival": ("x", "P", "V"),
    "pet": ("c", "B", "b"),
}
MARKS = {
    1: ("a", "O", "..W..\n.WW..\n..W..\n..W..\n.WWW."),
    2: ("B", "b", ".WW..\n...W.\n..W..\n.W...\n.WWW."),
    3: ("L", "l", ".WW..\n...W.\n..W..\n...W.\n.WW.."),
    4: ("x", "P", ".W.W.\n.W.W.\n.WWW.\n...W.\n...W."),
}


def bars():
    frame = Grid(24, 5, INK)
    frame.fill(1, 1, 22, 3, "n")
    save_picture("map", "health_frame", frame)
    for stem, letters in BARS.items():
        bar = Grid(22, 3)
        for row, letter in enumerate(letters):
            bar.fill(0, row, 22, 1, letter)
        save_picture("map", f"health_{stem}", bar)


def marks():
    """Pennants with the number of the team place."""
    for number, (light, dark, digit) in MARKS.items():
        flag = Grid(9, 10)
        flag.fill(0, 0, 9, 7, dark)
        flag.fill(0, 0, 9, 1, light)
        flag.fill(0, 0, 1, 7, light)
        flag.fill(1, 7, 7, 1, dark)
        flag.fill(3, 8, 3, 1, dark)
        flag.fill(4, 9, 1, 1, dark)
        flag.stamp(drawn(digit), 2, 2)
        save_picture("map", f"mark_{number}", Grid(11, 12).stamp(flag, 1, 1).outlined())


def ground_marks():
    target = ring(11, 2, "YW", 0.5)
    for x, y in target.places():
        if abs(x - MIDDLE) < 3:
            target[x, y] = CLEAR
    save_picture("map", "move_target", target.cut(4, 9, 24, 14).outlined("o"))


def soft(width, height, colour, strength):
    """A disc that fades to its rim, the only kind of picture with half-clear pixels."""
    image = Image.new("RGBA", (width, height))
    for y in range(height):
        for x in range(width):
            far = math.hypot((x + 0.5) / width * 2 - 1, (y + 0.5) / height * 2 - 1)
            fade = max(0.0, 1 - far)
            image.putpixel((x, y), colour[:3] + (round(255 * strength(fade)),))
    return image


def lights():
    for stem, width, height in (("shadow", 40, 14), ("shadow_large", 136, 40)):
        shade = soft(width, height, PALETTE[INK], lambda fade: 0.4 if fade > 0 else 0)
        save_picture("map", stem, shade)


def main():
    around_figures = {"effect_heal": heal(), "effect_buff": buff()}
    for stem, frames in around_figures.items():
        save_sheet(stem, {str(number): frame.doubled() for number, frame in enumerate(frames)})
    for stem, frames in {
        "effect_hit": hit(),
        "effect_blocked": blocked(),
        "effect_tap": tap(),
        "effect_move": move(),
        "effect_strike": strike(),
        "effect_ember": ember(),
        "effect_ember_fly": flying_ember(),
    }.items():
        save_sheet(stem, {str(number): frame for number, frame in enumerate(frames)})
    bars()
    marks()
    ground_marks()
    lights()


if __name__ == "__main__":
    main()
