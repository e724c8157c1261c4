#!/usr/bin/python3
"""Makes every sound and the music again: art/source/record_all.py (needs oggenc)."""

import subprocess
from pathlib import Path

from music import SONGS
from sounds import effects
from tones import write

ART = Path(__file__).resolve().parent.parent
ROOM = 0.75  # for the blows of a team, which fall together


def main():
    for stem, (sound, loudness) in effects().items():
        write(ART / "sounds" / f"{stem}.wav", sound, ROOM * loudness)
    for stem, (song, loudness) in SONGS.items():
        plain = ART / "music" / f"{stem}.wav"
        write(plain, song(), loudness)
        subprocess.run(
            ["oggenc", "--quiet", "--serial", "1", "--quality", "4", str(plain)], check=True
        )
        plain.unlink()


if __name__ == "__main__":
    main()
