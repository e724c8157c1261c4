"""Pets that run along with their hero."""

from kit import Grid, clip, fine, save_sheet

CELL = 32

# acorn wren
WREN = fine(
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
).touched((16, 12, "W"), (10, 9, "t"), (5, 9, "k k k k k k k"), (8, 14, "h h"), (12, 18, "h h"))
WINGS = {
    "folded": fine("thhh.\nttthh\n.ttt."),
    "up": fine("t....\ntth..\n.tthh\n..tth"),
    "down": fine(".thh\ntthh\ntth.\nt..."),
}
FEET = {"stand": "O..O", "hang": "O.O.", "none": "."}


def wren(lift=0, wing="folded", feet="stand", flat=0):
    """One frame. lift raises the bird off the ground, flat presses it down."""
    cell = Grid(CELL, CELL)
    cell.stamp(fine(FEET[feet]), 12, 28 - 2 * lift)
    cell.stamp(WREN.cut(0, 0, 24, 22 - 2 * flat), 4, 6 + 2 * (flat - lift))
    down = 20 + 2 * (flat - lift) - (wing == "up") * 6
    return cell.overlay(WINGS[wing], 2, down, "o").outlined()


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
