#!/usr/bin/python3
"""Makes every picture again: art/source/draw_all.py (needs Pillow)."""

import importlib
from pathlib import Path

SOUND = {"music", "record_all", "sounds", "tones"}
LAST = {"maps", "places"}  # they look at what the others have drawn

scripts = Path(__file__).parent.glob("*.py")
for script in sorted(scripts, key=lambda script: (script.stem in LAST, script.stem)):
    if script.stem in SOUND | {"draw_all"}:
        continue
    family = importlib.import_module(script.stem)
    if hasattr(family, "main"):
        family.main()
