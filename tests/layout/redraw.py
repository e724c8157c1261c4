"""Draws the pictures again, in a folder of its own, and names the committed ones that differ.

Scripts that take half a minute together are only imported, like those of the sounds.
"""

import sys
from importlib import import_module
from pathlib import Path
from tempfile import TemporaryDirectory

from PIL import Image

ART = Path("art").resolve()
IMPORTED = {"adventure", "ember_isle", "maps", "record_all", "title", "world_map"}

sys.path.insert(0, str(ART / "source"))
stems = sorted(path.stem for path in (ART / "source").glob("*.py"))
scripts = {stem: import_module(stem) for stem in stems if stem != "draw_all"}


def same(path, other):
    if path.suffix == ".png":
        return Image.open(path) == Image.open(other)
    return path.read_text() == other.read_text()


with TemporaryDirectory() as folder:
    scripts["kit"].ART = Path(folder)
    for stem, script in scripts.items():
        if stem not in IMPORTED and hasattr(script, "main"):
            script.main()
    drawn = list(Path(folder).rglob("*.*"))
    changed = [path.name for path in drawn if not same(path, ART / path.relative_to(folder))]
if changed or not drawn:
    sys.exit(f"Draw these again: {' '.join(changed)}")
