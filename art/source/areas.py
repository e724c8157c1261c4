"""Skills that hold a round piece of ground: the warning before, the fire on it."""

import math

from kit import Grid, drawn, save_sheet

SIZE = 64
MIDDLE = SIZE / 2 - 0.5
REACH = 31  # the outermost pixel that the skill hits

FLAMES = [
    drawn("...a..\n..aa..\n..aYa.\n.aYYa.\nOaYWYO\nOaWWYO\n.OaYO."),
    drawn("..a...\n..aa..\n.aYa..\n.aYYaa\nOaYYYO\nOYWWaO\n.OYaO."),
    drawn("......\n.a..a.\n.aa.a.\n.aYaY.\nOaYYYa\nOaWWYO\n.OaYO."),
    drawn("....a.\n...a..\n.a.Ya.\n.aaYa.\naYYYYO\nOaWWYO\n.OYaO."),
]
GRAIN = (0, 8, 2, 10), (12, 4, 14, 6), (3, 11, 1, 9), (15, 7, 13, 5)
# Where the flames stand: rings of them, (number, distance).
HEARTHS = ((1, 0), (6, 11), (10, 20), (15, 27))


def far(x, y):
    return math.hypot(x - MIDDLE, y - MIDDLE)


def warning():
    """The rim stands from the start, the inside fills up; when it is full the skill lands."""
    frames = []
    for frame in range(8):
        filled = REACH * (frame + 1) / 8
        result = Grid(SIZE, SIZE)
        for x, y in result.places():
            away = far(x, y)
            if REACH - 2 < away <= REACH:
                result[x, y] = "O" if away > REACH - 1 else "R"
            elif filled - 1.5 < away <= filled:
                result[x, y] = "a"
            elif away <= filled and (x + y) % 4 == 0:
                result[x, y] = "O"
        frames.append(result)
    return frames


def scorched():
    """Charred ground that frays towards the rim and lets the turf show."""
    result = Grid(SIZE, SIZE)
    for x, y in result.places():
        away = far(x, y) / REACH
        grain = GRAIN[y % 4][x % 4] / 16
        if away < 1 and grain >= away**5:
            result[x, y] = "o" if grain > 0.9 else "u"
    return result


def fire():
    """A loop: every flame runs through the same four shapes, each from another one on."""
    hearths = sorted(
        (
            round(MIDDLE + distance * math.cos(2 * math.pi * (place + distance / 9) / number)),
            round(MIDDLE + distance * math.sin(2 * math.pi * (place + distance / 9) / number)),
            place + distance,
        )
        for number, distance in HEARTHS
        for place in range(number)
    )
    frames = []
    for frame in range(4):
        result = scorched()
        for y, x, first in hearths:
            result.overlay(FLAMES[(first + frame) % 4], x - 3, y - 5, "R")
        frames.append(result)
    return frames


def main():
    for stem, frames in {"effect_warning": warning(), "effect_area": fire()}.items():
        save_sheet(stem, {str(number): frame for number, frame in enumerate(frames)}, columns=4)


if __name__ == "__main__":
    main()
