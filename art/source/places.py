"""A look into each place of the journey, for its card on the world map."""

from math import hypot

from PIL import Image, ImageDraw

from kit import ART, PALETTE, Grid, save_picture
from title import blend, waves
from world_map import BOAT, LIGHTHOUSE, STONE, sprite

WIDTH, HEIGHT, HORIZON = 108, 72, 31


def summits(*peaks):
    """The line of many peaks: (x, y, how steep)."""
    return lambda x: min(y + abs(x - px) * steep for px, y, steep in peaks) + x * 7 % 5 / 4


def wood(tree):
    return [(tree, x, 36 + x % 3) for x in range(-20, 90, 27)]


HILLS = (waves(24, (2.5, 14, 1), (1.2, 5, 0)), "bbBB"), (waves(28, (1.8, 19, 4)), "mlMM")
SEA = (lambda x: 24, "bbB")
PEAKS = summits((10, 19, 0.7), (38, 23, 0.6), (66, 16, 0.8), (97, 20, 0.6))
CRATER = summits((54, 4, 0.62), (12, 22, 0.5), (100, 20, 0.6))

# What is seen from afar.
SMALL = {
    "boat": sprite(BOAT),
    "lighthouse_afar": sprite(LIGHTHOUSE),
    "stone": sprite(STONE, {"1": "Wwwgs"}),
}

# Of each map: where on its ground one stands, the sky from above, what lies behind with its
# colours, and what stands there, from the rear, by its left side and its foot. The middle is for
# who lives there.
LANDS = {
    "grassland": (
        (270, 440), "BBcce", HILLS,
        [("tree_2", 80, 42), ("tree_1", -9, 52), ("bush", 84, 54), ("rock_1", 3, 68)],
    ),
    "village": (
        (280, 690), "BBcce", HILLS,
        [("tree_2", 62, 38), ("house_2", 76, 46), ("house_1", -6, 54), ("well", 70, 62)],
    ),
    "forest": (
        (300, 380), "ff", [],
        [*wood("old_tree"), ("old_tree", -22, 52), ("old_tree", 78, 52), ("lantern", 70, 56),
         ("mushrooms", 6, 66)],
    ),
    "ring": (
        (280, 520), "BBcce", HILLS,
        [("stone", 22, 38), ("stone", 36, 35), ("stone", 52, 34), ("stone", 68, 35),
         ("stone", 80, 38), ("menhir", -8, 62), ("menhir", 78, 64)],
    ),
    "deep": (
        (300, 380), "ndV", [],
        [*wood("violet_tree"), ("owl_tree", -24, 60), ("glow_caps", 74, 66)],
    ),
    "cove": (
        (280, 350), "BBcce", [SEA],
        [("lighthouse_afar", 90, 30), ("boat", 62, 31), ("boat", 77, 29), ("cove_house", -8, 56),
         ("rowing_boat", 62, 62)],
    ),
    "island": (
        (280, 480), "VPrOa", [(CRATER, "VVnn")],
        [("ash_house_2", -8, 54), ("palm", 62, 52), ("cinder_rock", 72, 66)],
    ),
    "slope": (
        (290, 430), "VPrOa", [(PEAKS, "VVnn")],
        [("palm", -10, 54), ("palm", 72, 46), ("cinder_rock", 72, 60)],
    ),
    "vale": (
        (300, 430), "ssggw", [(PEAKS, "ssnn")],
        [("broken_pillar", 0, 46), ("pillar", 76, 54), ("rubble", -12, 62)],
    ),
    "charred": (
        (290, 430), "kkuvRO", [(PEAKS, "uukk")],
        [("bare_tree", 26, 38), ("bare_tree", 62, 37), ("bare_tree", 0, 48), ("bare_tree", 82, 50),
         ("bare_tree", 12, 62)],
    ),
    "crater": (
        (290, 430), "vvROa", [(CRATER, "vuuk")],
        [("vent", -8, 56), ("menhir", 76, 58)],
    ),
}  # fmt: skip


def floor(land, x, y):
    """The ground of the map as one sees it who stands there: four times as wide at the horizon."""
    ground = Image.open(ART / "pictures" / "ground" / f"ground_{land}.png").convert("RGBA")
    image = Image.new("RGBA", (WIDTH, HEIGHT))
    for row in range(HORIZON, HEIGHT):
        away = 4 / (1 + 3 * (row + 1 - HORIZON) / (HEIGHT - HORIZON))
        for column in range(WIDTH):
            place = int(x + (column - WIDTH / 2) * away), int(y - (away - 1) * 40)
            image.putpixel((column, row), ground.getpixel(place))
    return image


def peopled(image, things):
    """With pictures that stand on it, each by its left side and its foot."""
    for name, x, y in things:
        if name in SMALL:
            picture = SMALL[name].image()
        else:
            picture = Image.open(next(ART.glob(f"pictures/*/{name}.png"))).convert("RGBA")
        room = Image.new("RGBA", image.size)
        room.paste(picture, (x, y - picture.height))
        image.alpha_composite(room)
    return image


def card(land):
    stand, sky, behind, things = LANDS[land]
    art = Grid(WIDTH, HEIGHT)
    for x, y in art.places():
        art[x, y] = blend(sky, y / HORIZON, x, y)
        for line, letters in behind:
            if y >= round(line(x)):
                art[x, y] = blend(letters, (y - line(x)) / 12, x, y)
    image = art.image()
    image.alpha_composite(floor(land, *stand))
    peopled(image, things)
    frame = ImageDraw.Draw(image)
    frame.rectangle((0, 0, WIDTH - 1, HEIGHT - 1), outline=PALETTE["o"])
    frame.rectangle((1, 1, WIDTH - 2, HEIGHT - 2), outline=PALETTE["k"])
    return image


def before_the_gate():
    """A clearing at night, as wide as a page; the gate comes into its middle."""
    art = Grid(328, 200)
    for x, y in art.places():
        rim = 118 + (x * 7 // 5 % 11 > 5) + (x // 17 % 2)
        star = y < 60 and (x * x * 3 + y * 97) % 431 == 0
        art[x, y] = "W" if star else "d" if y < 84 else "f" if y < rim else "m"
        if hypot(x - 258, y - 26) < 11:  # the moon
            art[x, y] = "e" if hypot(x - 253, y - 23) < 11 else "h"
        if y >= rim and (x * 5 + y * 3) % 23 == 0:
            art[x, y] = "l"
        half = 30 + (y - 166) * 1.2 + (y * 7 // 3) % 3
        if y > 166 and abs(x - 164) < half:
            edge = abs(x - 164) > half - 2
            art[x, y] = "u" if edge else "t" if (x * 7 + y * 11) % 19 == 0 else "o"
    rear = [("old_tree", x, 120 + x // 9 % 3 * 3) for x in range(-20, 320, 31)]
    front = [
        ("old_tree", -14, 158), ("owl_tree", 20, 164), ("old_tree", 262, 152),
        ("old_tree", 292, 166), ("glow_caps", 8, 184), ("brazier", 92, 178), ("brazier", 204, 178),
        ("mushrooms", 246, 172), ("fallen_trunk", 258, 190), ("rubble", 60, 192),
    ]  # fmt: skip
    return peopled(art.image(), rear + front)


def main():
    for land in LANDS:
        save_picture("worldmap", f"cover_{land}", card(land))
    save_picture("worldmap", "cover_gate", before_the_gate())


if __name__ == "__main__":
    main()
