"""What every drawing script shares: the palette, grids of palette letters, and the writers.

A picture is drawn as a Grid: one palette letter a pixel, "." for a clear one. Colours come in
only when it is saved, so recolours and outlines are changes of letters.
"""

import json
from pathlib import Path

from PIL import Image

ART = Path(__file__).resolve().parent.parent
CLEAR = "."
INK = "k"


def _read_palette():
    colours = json.loads((ART / "palette.json").read_text())["colours"]
    return {
        letter: tuple(int(code[i : i + 2], 16) for i in (1, 3, 5)) + (255,)
        for letter, code in colours.items()
    } | {CLEAR: (0, 0, 0, 0)}


PALETTE = _read_palette()


class Grid:
    def __init__(self, width, height, fill=CLEAR):
        self.width = width
        self.height = height
        self.rows = [[fill] * width for _ in range(height)]

    def __getitem__(self, place):
        x, y = place
        inside = 0 <= x < self.width and 0 <= y < self.height
        return self.rows[y][x] if inside else CLEAR

    def __setitem__(self, place, letter):
        x, y = place
        if 0 <= x < self.width and 0 <= y < self.height:
            self.rows[y][x] = letter

    def places(self):
        return ((x, y) for y in range(self.height) for x in range(self.width))

    def fill(self, x, y, width, height, letter):
        for row in range(y, y + height):
            for column in range(x, x + width):
                self[column, row] = letter

    def stamp(self, other, x=0, y=0):
        """Lays another grid on this one; its clear pixels let this one show."""
        for column, row in other.places():
            if other[column, row] != CLEAR:
                self[x + column, y + row] = other[column, row]
        return self

    def overlay(self, other, x=0, y=0, line=INK):
        """Like stamp, with a line round the other where it covers this one."""
        for column, row in Grid(other.width + 2, other.height + 2).stamp(other, 1, 1).edge():
            place = (x + column - 1, y + row - 1)
            if self[place] != CLEAR:
                self[place] = line
        return self.stamp(other, x, y)

    def swapped(self, letters):
        return self._made(self.width, self.height, lambda x, y: letters.get(self[x, y], self[x, y]))

    def mirrored(self):
        return self._made(self.width, self.height, lambda x, y: self[self.width - 1 - x, y])

    def upended(self):
        return self._made(self.width, self.height, lambda x, y: self[x, self.height - 1 - y])

    def turned(self):
        """A quarter turn to the left: what faced right now faces up."""
        return self._made(self.height, self.width, lambda x, y: self[self.width - 1 - y, x])

    def trimmed(self):
        """Without the clear rows and columns around the shape."""
        columns = [x for x, y in self.places() if self[x, y] != CLEAR]
        rows = [y for x, y in self.places() if self[x, y] != CLEAR]
        x, y = min(columns), min(rows)
        return self.cut(x, y, max(columns) + 1 - x, max(rows) + 1 - y)

    def doubled(self):
        """Twice as large, with slopes cut smooth."""
        result = Grid(2 * self.width, 2 * self.height)
        for x, y in self.places():
            up, down = self[x, y - 1], self[x, y + 1]
            left, right = self[x - 1, y], self[x + 1, y]
            corners = [self[x, y]] * 4
            if up != down and left != right:
                pairs = ((left, up), (up, right), (left, down), (down, right))
                corners = [a if a == b else self[x, y] for a, b in pairs]
            for place, letter in enumerate(corners):
                result[2 * x + place % 2, 2 * y + place // 2] = letter
        return result

    def touched(self, *runs):
        """With details laid on: (x, y, letters to the right of there), a space skips a pixel."""
        for x, y, letters in runs:
            for column, letter in enumerate(letters):
                if letter != " ":
                    self[x + column, y] = letter
        return self

    def copy(self):
        return self.moved(0, 0)

    def moved(self, x, y):
        return Grid(self.width, self.height).stamp(self, x, y)

    def cut(self, x, y, width, height):
        return self._made(width, height, lambda column, row: self[x + column, y + row])

    def edge(self):
        """The clear pixels right beside the shape."""
        return [
            (x, y)
            for x, y in self.places()
            if self[x, y] == CLEAR
            and any(
                pixel != CLEAR
                for pixel in (self[x - 1, y], self[x + 1, y], self[x, y - 1], self[x, y + 1])
            )
        ]

    def outlined(self, letter=INK):
        result = self.copy()
        for place in self.edge():
            result[place] = letter
        return result

    def image(self):
        image = Image.new("RGBA", (self.width, self.height))
        image.putdata([PALETTE[letter] for row in self.rows for letter in row])
        return image

    @staticmethod
    def _made(width, height, letter_at):
        result = Grid(width, height)
        for x, y in result.places():
            result.rows[y][x] = letter_at(x, y)
        return result


def drawn(text):
    """A grid from rows of palette letters; short rows are clear to the right."""
    rows = text.strip("\n").split("\n")
    result = Grid(max(map(len, rows)), len(rows))
    for y, row in enumerate(rows):
        for x, letter in enumerate(row):
            result[x, y] = letter if letter != " " else CLEAR
    return result


def fine(text):
    """A drawing whose letters stand for two pixels each way; details are laid on afterwards."""
    return drawn(text).doubled()


def framed(text, width, height, x=None, y=None):
    """The drawing, outlined, in a cell of the given size; in the middle unless placed."""
    art = drawn(text)
    x = (width - art.width) // 2 if x is None else x
    y = (height - art.height) // 2 if y is None else y
    return Grid(width, height).stamp(art, x, y).outlined()


def icon(art):
    cell = Grid(24, 24).stamp(art, (24 - art.width) // 2, (24 - art.height) // 2)
    return cell.outlined()


def item_icon(art):
    """What lies in a bag, as large as a cell shows it."""
    large = art.trimmed().doubled()
    place = ((36 - large.width) // 2, (36 - large.height) // 2)
    return Grid(36, 36).stamp(large, *place).outlined()


def _image(art):
    return art.image() if isinstance(art, Grid) else art


def save_picture(group, stem, art, **side):
    """Side file: border = [left, bottom, right, top] that keep their size, pivot = [x, y]."""
    folder = ART / "pictures" / group
    folder.mkdir(parents=True, exist_ok=True)
    _image(art).save(folder / f"{stem}.png")
    if side:
        _write_json(folder / f"{stem}.json", side)


def save_sheet(stem, frames, columns=8, pivot=(0.5, 0.5)):
    """Frames: name -> grid or image, all of one size; they fill the sheet row by row."""
    images = [_image(art) for art in frames.values()]
    width, height = images[0].size
    columns = min(columns, len(images))
    lines = -(-len(images) // columns)
    sheet = Image.new("RGBA", (columns * width, lines * height))
    for place, image in enumerate(images):
        if image.size != (width, height):
            raise ValueError(f"{stem}: {list(frames)[place]} has another size")
        sheet.paste(image, (place % columns * width, place // columns * height))
    folder = ART / "sheets"
    folder.mkdir(parents=True, exist_ok=True)
    sheet.save(folder / f"{stem}.png")
    _write_json(
        folder / f"{stem}.json",
        {"cell": [width, height], "pivot": list(pivot), "sprites": list(frames)},
    )


def clip(name, frames):
    """Names the frames of one clip: name_0, name_1, ..."""
    return {f"{name}_{number}": frame for number, frame in enumerate(frames)}


def _write_json(path, content):
    path.write_text(json.dumps(content) + "\n")
