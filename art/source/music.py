"""The music: songs that loop without a gap, each a tune over one chord a bar.

A song goes three rounds: with its tune, with the tune an octave lower, and without it.
"""

import math

from tones import RATE, breath, glide

ROUNDS = 3
STEPS = {"C": -9, "D": -7, "E": -5, "F": -4, "G": -2, "A": 0, "B": 2}


def pitch(note):
    steps = STEPS[note[0]] + ("#" in note) + 12 * (int(note[-1]) - 4)
    return 440 * 2 ** (steps / 12)


def wave_table(*strengths):
    return [
        sum(
            size * math.sin(2 * math.pi * (part + 1) * place / 1024)
            for part, size in enumerate(strengths)
        )
        for place in range(1024)
    ]


FLUTE = wave_table(1, 0.22, 0.1, 0.03)
HARP = wave_table(1, 0.5, 0.25, 0.16, 0.08)
SOFT = wave_table(1, 0.12)
REED = wave_table(1, 0.1, 0.45, 0.06, 0.2, 0.03, 0.08)


class Song:
    """Places count in beats. What rings past the end comes in again at the beginning."""

    def __init__(self, speed, metre, chords):
        """speed: beats a minute; chords: the bass and three notes above it, one chord a bar."""
        words = chords.split()
        self.beat = 60 / speed
        self.round = len(words) // 4 * metre  # beats
        words *= ROUNDS
        self.bars = [(bar * metre, words[4 * bar : 4 * bar + 4]) for bar in range(len(words) // 4)]
        self.sound = [0.0] * int(ROUNDS * self.round * self.beat * RATE)

    def play(self, table, note, start, beats, strength, attack, fall):
        step = pitch(note) * 1024 / RATE
        rise = strength / (attack * RATE)
        keep = math.exp(-fall / RATE)
        release = 1 - 1 / (0.05 * RATE)
        first = int(start * self.beat * RATE)
        held = int(beats * self.beat * RATE)
        phase = volume = 0.0
        top = strength
        place = 0
        while place < held or volume > strength * 0.01:
            if place < held:
                top *= keep
                volume = min(volume + rise, top)
            else:
                volume *= release
            self.sound[(first + place) % len(self.sound)] += table[int(phase) & 1023] * volume
            phase += step
            place += 1

    def sing(self, table, tune, strength, attack=0.04, fall=0.9):
        """Tune: notes and their beats in turn, "-" for a rest."""
        words = tune.split()
        for lower in range(2):  # octaves
            start = lower * self.round
            for note, beats in zip(words[::2], map(float, words[1::2])):
                if note != "-":
                    note = f"{note[:-1]}{int(note[-1]) - lower}"
                    self.play(table, note, start, beats * 0.92, strength, attack, fall)
                start += beats

    def drum(self, sound, start, strength):
        first = int(start * self.beat * RATE)
        for place, value in enumerate(sound, first):
            self.sound[place % len(self.sound)] += value * strength


def grassland():
    song = Song(
        92,
        4,
        """
        G2 G3 B3 D4    E2 G3 B3 E4    C3 G3 C4 E4    D3 F#3 A3 D4
        G2 G3 B3 D4    E2 G3 B3 E4    A2 A3 C4 E4    D3 F#3 A3 D4
        C3 G3 C4 E4    D3 F#3 A3 D4   B2 F#3 B3 D4   E2 G3 B3 E4
        C3 G3 C4 E4    G2 G3 B3 D4    D3 F#3 A3 C4   G2 G3 B3 D4
        """,
    )
    song.sing(
        FLUTE,
        """
        D5 1.5 B4 .5 G4 1 A4 1   B4 2 G4 1 E4 1          C5 1.5 B4 .5 A4 1 G4 1   A4 3 - 1
        D5 1.5 E5 .5 D5 1 B4 1   G4 1 B4 1 E5 2          C5 1 E5 1 D5 1 C5 1      D5 3 - 1
        E5 1.5 D5 .5 C5 1 E5 1   D5 1.5 C5 .5 A4 1 F#4 1 B4 1 D5 1 F#5 1 D5 1     E5 3 B4 1
        C5 1 B4 1 A4 1 G4 1      B4 1.5 A4 .5 G4 1 D4 1  E4 1 A4 1 F#4 1 A4 1     G4 3 - 1
        """,
        0.5,
    )
    for start, (bass, low, middle, high) in song.bars:
        song.play(SOFT, bass, start, 1.9, 0.55, 0.02, 1.2)
        song.play(SOFT, bass, start + 2.5, 1.3, 0.4, 0.02, 1.5)
        for note in (low, middle, high):
            song.play(SOFT, note, start, 4, 0.09, 0.6, 0.1)
        for step, note in enumerate((low, middle, high, middle, low, high, middle, high)):
            strength = 0.17 if step % 4 else 0.22
            song.play(HARP, note, start + step / 2, 1, strength, 0.004, 4.5)
    return song.sound


def village():
    """A round dance in three."""
    song = Song(
        126,
        3,
        """
        F2 A3 C4 F4    A#2 A#3 D4 F4   F2 A3 C4 F4    C3 G3 C4 E4
        F2 A3 C4 F4    A#2 A#3 D4 F4   C3 G3 A#3 E4   F2 A3 C4 F4
        F2 A3 C4 F4    D3 A3 D4 F4     A#2 A#3 D4 F4  C3 G3 C4 E4
        A2 A3 C4 E4    D3 A3 D4 F4     C3 G3 A#3 E4   F2 A3 C4 F4
        A#2 A#3 D4 F4  A2 A3 C4 E4     G2 A#3 D4 G4   F2 A3 C4 F4
        A#2 A#3 D4 F4  A2 A3 C4 E4     G2 B3 D4 F4    C3 G3 A#3 E4
        """,
    )
    song.sing(
        FLUTE,
        """
        A4 1 C5 1 F5 1         D5 1.5 C5 .5 A#4 1   C5 2 A4 1         G4 2 - 1
        A4 1 C5 1 F5 1         G5 1.5 F5 .5 D5 1    E5 1 D5 1 C5 1    F5 2 - 1
        A5 1.5 G5 .5 F5 1      D5 1 E5 1 F5 1       D5 1.5 C5 .5 A#4 1  C5 2 G4 1
        A4 1 C5 1 E5 1         F5 1.5 E5 .5 D5 1    C5 1 A#4 1 G4 1   F4 2 - 1
        D5 1 F5 1 D5 1         C5 1 E5 1 C5 1       A#4 1 D5 1 G5 1   F5 1.5 E5 .5 C5 1
        D5 .5 E5 .5 F5 1 D5 1  C5 .5 D5 .5 E5 1 C5 1  B4 1 D5 1 F5 1  E5 1 D5 .5 C5 .5 A#4 1
        """,
        0.45,
    )
    for start, (bass, *chord) in song.bars:
        song.play(SOFT, bass, start, 1.6, 0.6, 0.015, 1.8)
        for beat in (1, 2):
            for note in chord:
                song.play(HARP, note, start + beat, 0.7, 0.12, 0.004, 6)
        song.play(HARP, chord[2], start + 2.5, 0.5, 0.1, 0.004, 6)
    return song.sound


def fight():
    """A quick march over a bass that never rests."""
    song = Song(
        144,
        4,
        """
        D2 D3 A3 F4     D2 D3 A3 F4     A#1 A#2 F3 D4   C2 C3 G3 E4
        D2 D3 A3 F4     F2 F3 C4 A4     G2 G3 D4 A#4    A1 A2 E3 C#4
        D2 D3 A3 F4     D2 D3 A3 F4     A#1 A#2 F3 D4   C2 C3 G3 E4
        G2 G3 D4 A#4    A#1 A#2 F3 D4   A1 A2 E3 C#4    A1 A2 E3 C#4
        """,
    )
    song.sing(
        REED,
        """
        D5 1 F5 .5 E5 .5 D5 1 A4 1   D5 .5 E5 .5 F5 .5 G5 .5 A5 2
        A#5 1 A5 .5 G5 .5 F5 1 D5 1  E5 1 G5 1 C5 2
        D5 1 F5 .5 E5 .5 D5 1 A4 1   C5 .5 F5 .5 A5 1 G5 1 F5 1
        G5 1.5 F5 .5 D5 1 A#4 1      C#5 1 E5 1 A4 2
        A5 1.5 G5 .5 F5 1 E5 1       F5 .5 E5 .5 D5 1 A4 2
        D5 .5 F5 .5 A#5 1 A5 1 F5 1  G5 .5 E5 .5 C5 1 E5 1 G5 1
        A#5 1 G5 1 D5 1 G5 1         F5 1 D5 1 A#4 1 D5 1
        E5 1 C#5 1 E5 1 G5 1         A5 1 G5 .5 E5 .5 C#5 1 - 1
        """,
        0.3,
        attack=0.015,
    )
    kick = glide(140, 45, 0.16)
    snare = breath(0.14, 0.35, 0.04)
    tick = breath(0.04, 0.05, 0.1)
    for start, (bass, low, middle, high) in song.bars:
        for step, note in enumerate((bass, bass, low, bass, bass, low, bass, low)):
            song.play(HARP, note, start + step / 2, 0.42, 0.34, 0.004, 4)
            song.drum(tick, start + step / 2, 0.12 if step % 2 else 0.07)
        for beat in (0, 1.5, 2.5):
            song.play(SOFT, middle, start + beat, 0.4, 0.16, 0.004, 5)
            song.play(SOFT, high, start + beat, 0.4, 0.16, 0.004, 5)
        for beat, sound, strength in ((0, kick, 0.8), (1, snare, 0.4), (2, kick, 0.8)):
            song.drum(sound, start + beat, strength)
        song.drum(kick, start + 2.5, 0.5)
        song.drum(snare, start + 3, 0.4)
    return song.sound


# With their peaks, at which all are equally loud.
SONGS = {"grassland": (grassland, 0.47), "village": (village, 0.41), "fight": (fight, 0.7)}
