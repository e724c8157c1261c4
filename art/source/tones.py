"""What sounds and music are made of: tones, noise, their mixture, and the writer."""

import math
import random
import wave
from array import array

RATE = 22050


def edges(place, count):
    """Lets a sound begin and end without a click."""
    return min(1, place / 50, (count - place) / 300)


def glide(start, end, seconds, fall=6.0, overtone=0.0):
    """A sine that slides from one pitch to another and dies away."""
    count = int(seconds * RATE)
    phase = 0.0
    sound = []
    for place in range(count):
        part = place / count
        phase += 2 * math.pi * start * (end / start) ** part / RATE
        value = math.sin(phase) + overtone * math.sin(2 * phase)
        sound.append(value * math.exp(-fall * part) * edges(place, count))
    return sound


def bell(pitch, seconds, partials, fall=5.0):
    """Partials: (times the pitch, strength); the high ones die first."""
    count = int(seconds * RATE)
    return [
        sum(
            strength
            * math.sin(2 * math.pi * pitch * times * place / RATE)
            * math.exp(-fall * (0.6 + 0.4 * times) * place / count)
            for times, strength in partials
        )
        * edges(place, count)
        for place in range(count)
    ]


def breath(seconds, dark, peak=0.3, bright=None):
    """Filtered noise that swells and fades; dark 0 to 1 is how much the filter holds back."""
    generator = random.Random(7)
    count = int(seconds * RATE)
    bright = dark if bright is None else bright
    level = under = 0.0
    sound = []
    for place in range(count):
        part = place / count
        hold = dark + (bright - dark) * part
        level = level * hold + generator.uniform(-1, 1) * (1 - hold)
        under = under * 0.995 + level * 0.005
        swell = part / peak if part < peak else (1 - part) / (1 - peak)
        sound.append((level - under) * swell * swell * 3)
    return sound


def mixed(*parts):
    """Parts: (sound, strength, start in seconds)."""
    length = max(int(start * RATE) + len(sound) for sound, _, start in parts)
    result = [0.0] * length
    for sound, strength, start in parts:
        first = int(start * RATE)
        for place, value in enumerate(sound):
            result[first + place] += value * strength
    return result


def write(path, sound, loudness):
    path.parent.mkdir(parents=True, exist_ok=True)
    scale = loudness * 32767 / max(map(abs, sound))
    with wave.open(str(path), "wb") as file:
        file.setnchannels(1)
        file.setsampwidth(2)
        file.setframerate(RATE)
        file.writeframes(array("h", [round(value * scale) for value in sound]).tobytes())


WOOD = ((1, 1.0), (2.7, 0.35), (5.1, 0.12))
STEEL = ((1, 0.7), (2.76, 0.6), (4.07, 0.4), (5.4, 0.35))
GLASS = ((1, 1.0), (2, 0.3), (3.01, 0.22))
