"""Pets that run along with their hero."""

from kit import Grid, clip, drawn, save_sheet

CELL = 16

# acorn wren
WREN = drawn(
    """
.....t......
....otto....
..ootttoto..
.oototottoto
uuuuuuuuuuuu
.heeeeekeee.
.heeeeekeeaa
hhheeeeeqea.
hhhheeeeeee.
.thhheeeee..
..thhheet...
"""
)
WINGS = {
    "folded": drawn("thhh.\nttthh\n.ttt."),
    "up": drawn("t....\ntth..\n.tthh\n..tth"),
    "down": drawn(".thh\ntthh\ntth.\nt..."),
}
FEET = {"stand": "O..O", "hang": "O.O.", "none": "."}


def wren(lift=0, wing="folded", feet="stand", flat=0):
    """One frame. lift raises the bird off the ground, flat presses it down."""
    cell = Grid(CELL, CELL)
    cell.stamp(drawn(FEET[feet]), 6, 14 - lift)
    cell.stamp(WREN.cut(0, 0, 12, 11 - flat), 2, 3 + flat - lift)
    art = WINGS[wing]
    return cell.overlay(art, 1, 10 + flat - lift - (wing == "up") * 3, "o").outlined()


def main():
    idle = [wren(), wren(flat=1), wren(flat=1), wren()]
    move = [
        wren(flat=1, wing="up"),
        wren(lift=2, wing="down", feet="hang"),
        wren(lift=2, wing="up", feet="hang"),
        wren(lift=1, wing="down", feet="hang"),
    ]
    save_sheet("pet_1", clip("idle", idle) | clip("move", move), pivot=(0.5, 0))


if __name__ == "__main__":
    main()
