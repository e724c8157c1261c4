"""Bosses: as large as a house, from small drawings that are enlarged and then given their grain.

Lists show the small drawing, `boss_1`, or only its face, `boss_1_face`; the map and the boss's own
page show the large one, `boss_1_large`.
"""

import random

from badges import badge
from kit import CLEAR, Grid, drawn, save_picture
from monsters import HOLLOW_KING, standing

CELL = 182, 144

# an old turtle with a garden on its back
GARDENBACK = drawn(
    """
........LLL..................
.......LLiLL...R.............
.......LLLLl..RYR...q........
........lol....R...qYq.......
...R.....o....mL....q........
..RYRLLLLoLLLLLmLLLLm........
...LLiLLLLLLLLiLLLLLLm.......
..LLLLLMLLLLMLLLLMLLLlm......
.MLLMMMMMLLMMMMLLMMMMllm.....
.MMhhhhtMMMMhhhhtMMhhtlm.....
.mhheehhtoohheehhtohhhtmLLL..
.ohhehhhtohhhehhhtohhhtMLLLL.
.ohhhhhttohhhhhhttohhtoLLLLLL
.utthhttoutthhhttouttooLmmmLL
.uuotttuuuuotttuuuuoouLLWkLLL
..eeuuuueeeeuuuueeeeulLLLLLLM
..theeeehhheeeehhhheelLqLLLkM
...llLLLttttttttttLLLlmLkkkMm
..lLLLLMm.......lLLLLMmLMMMm.
..lLLLMmm.......lLLLMmm......
..LWLWLWm.......LWLWLWm......
"""
)

# the left half of a moth whose body is a bell
BELL_MOTH = drawn(
    """
.....aaa....
.......oo...
.xxxx....o..
xPPPPxx...ow
xPVVPPPx..ww
xPVYVPPPxwwW
xPVVVPPPPkkw
xPPVPPPPPkkw
.xPPPPPPPwww
.VPPPPPPVaaY
..VPPPPVaaYY
..VVPPVVaYYa
...VVVVaaYaa
..xPPPVaaYaa
.xPaPPVaaYaa
.xPPPVaaaYaa
..VPPVaaYaaa
..VVVOOOOOOO
...V......tt
..........tt
"""
)

FROST = {"o": "b", "t": "B", "h": "c", "u": "d", "L": "W", "l": "w", "m": "g", "R": "c", "Y": "W"}
FROST |= {"a": "w", "O": "g"}
NIGHT = {"L": "P", "l": "V", "i": "x", "M": "V", "m": "n", "h": "s", "e": "g", "t": "n", "o": "k"}
NIGHT |= {"u": "k", "R": "a", "q": "Y"}
DARK = {"h": "t", "t": "o", "o": "u", "u": "n", "R": "x", "Y": "W", "a": "w", "O": "g", "L": "l", "l": "m"}

DARKER = {"h": "t", "t": "o", "o": "u", "e": "h", "L": "M", "M": "l", "l": "m", "i": "L"}
DARKER |= {"P": "V", "V": "n", "x": "P", "a": "O", "w": "g", "Y": "a"}
LIGHTER = {"t": "h", "o": "t", "M": "L", "L": "i", "P": "x", "a": "Y", "w": "W"}


def enlarged(art, times):
    """Any number of times as large, with smooth edges."""
    fine = art.doubled().doubled().doubled()
    result = Grid(round(art.width * times), round(art.height * times))
    for x, y in result.places():
        result[x, y] = fine[int((x + 0.5) * 8 / times), int((y + 0.5) * 8 / times)]
    return result


def grained(art, width, height, seed):
    """With small strokes of the next darker and lighter tone, where the surface is even."""
    chance = random.Random(seed)
    result = art.copy()
    for _ in range(art.width * art.height // 22):
        x, y = chance.randrange(art.width), chance.randrange(art.height)
        letter = art[x, y]
        tone = (LIGHTER if chance.random() < 0.25 else DARKER).get(letter)
        reach = [(x + i, y + j) for i in range(width) for j in range(chance.randint(1, height))]
        around = [(x + i, y + j) for i in (-2, width + 1) for j in (-2, height + 1)]
        if tone and all(art[place] == letter for place in reach + around):
            for place in reach:
                result[place] = tone
    return result


def boss(art):
    """On the ground in the middle of its cell."""
    left = (CELL[0] - art.width) // 2
    return Grid(*CELL).stamp(art, left, CELL[1] - 1 - art.height).outlined()


def mirrored_whole(half):
    """A half and its mirror image, with one column in common."""
    whole = Grid(2 * half.width - 1, half.height)
    return whole.stamp(half.mirrored(), half.width - 1, 0).stamp(half)


def main():
    moth = mirrored_whole(BELL_MOTH)
    # The last numbers are where the face begins in the small drawing.
    for number, (art, times, grain, letters, face) in enumerate(
        (
            (GARDENBACK, 6, (2, 1), {}, (23, 18)),
            (HOLLOW_KING, 6, (1, 5), {}, (12, 20)),
            (HOLLOW_KING, 6, (1, 5), FROST, (12, 20)),
            (GARDENBACK, 6, (2, 1), NIGHT, (23, 18)),
            (moth, 6.4, (1, 1), {}, (12, 18)),
            (HOLLOW_KING, 6, (1, 5), DARK, (12, 20)),
        ),
        1,
    ):
        large = boss(grained(enlarged(art, times), *grain, number)).swapped(letters)
        save_picture("monsters", f"boss_{number}_large", large, pivot=[0.5, 0])
        small = standing(art.doubled().swapped(letters), 60)
        save_picture("monsters", f"boss_{number}", small, pivot=[0.5, 0])
        save_picture("monsters", f"boss_{number}_face", badge("s", "n", small.cut(*face, 36, 36)))


if __name__ == "__main__":
    main()
