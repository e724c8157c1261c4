"""Skins: a hero in other colours, and their icons."""

from badges import badge
from kit import save_picture, save_sheet


def save_skins(hero, frames, head, skins):
    """`skins`: by number, the number of its icon and the letters that it changes."""
    for number, (icon, letters) in skins.items():
        skin = {name: frame.swapped(letters) for name, frame in frames.items()}
        save_sheet(f"{hero}_skin_{number}", skin, pivot=(0.5, 0))
        save_picture("icons", f"icon_skin_{icon}", badge("b", "d", head.swapped(letters)))
