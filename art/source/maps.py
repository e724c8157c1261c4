#!/usr/bin/python3
"""What lies on the ground of each map.

art/source/maps.py village cove    paints only these
"""

import sys

from landscape import FLOWERS, Landscape, several

LEAVES = several("ta\n.t", "O\nt", "a", "t.\n.o")
VIOLET_LEAVES = several("Px\n.V", "P\nV", "x", "V.\n.V")
SPORES = several(".c.\ncWc\n.c.", "c", "x")

# The meadow's colours in other places.
NIGHT = {"i": "M", "L": "l", "M": "m", "l": "f", "m": "f"}
MIDNIGHT = {"L": "m", "M": "f", "l": "n", "m": "n"}
EARTH = {"h": "t", "e": "h", "t": "o", "o": "u", "w": "g", "g": "s"}
MUD = {"h": "o", "e": "t", "t": "u", "o": "k", "w": "s", "g": "n"}
POND = {"W": "c", "c": "B", "B": "b", "b": "d"}
CLINKER = {"h": "w", "t": "g", "o": "s", "u": "n"}
SOOT = {"h": "t", "t": "o", "o": "u", "u": "k"}


def grassland(land):
    land.turf()
    land.path(land.patch("p"))
    land.water(land.patch("w"))
    land.lilies(40)
    land.drifts(70, FLOWERS, "ML")


def village(land):
    land.turf()
    land.water(land.patch("w"), 17)
    land.lilies(30)
    land.cobbles(land.patch("s"))
    land.deck(-1.1, 9.5, 2.3, 2.4)
    land.drifts(60, FLOWERS, "ML")


def ring(land):
    land.turf()
    land.path(land.patch("p"))
    land.drifts(60, FLOWERS, "ML")


def forest(land):
    land.toned(NIGHT, land.turf, -1)
    land.toned(EARTH, land.path, land.patch("p"), "fm")
    land.toned(POND, land.water, land.patch("w"))
    land.drifts(260, LEAVES, "mf", 18)


def deep(land):
    land.toned(MIDNIGHT, land.turf, -0.9)
    land.toned(MUD, land.path, land.patch("p"), "nf")
    land.toned(POND, land.water, land.patch("w"))
    for x, y in land.where("owl_tree"):
        for way in (0.2, 0.9, 1.6, 2.3, 3):
            land.root(x, y, way, 70, 4)
    land.drifts(260, VIOLET_LEAVES, "fmn", 18)
    land.drifts(60, SPORES, "fmn", 18)


def cove(land):
    land.turf()
    land.sand(land.patch("s", least=0.3))
    land.wet(land.patch("w", least=0.34))
    land.water(land.patch("w"), 52, "")
    land.deck(-3.2, 7.6, 1.7, 4.8)


def dungeon(land):
    land.slabs()
    land.pit(land.patch("x", 0))


def arena(land):
    land.slabs()
    land.kerb(land.patch("p", 0.03, 0.3))
    land.path(land.patch("p", 0.03), "hh")
    land.chalk(2.4, 1.5)
    land.chalk(6, 3.7)


def island(land):
    land.ash()
    land.path(land.patch("p"), "tt")
    land.lava(land.patch("v"))


def vale(land, tones=CLINKER):
    land.toned(tones, land.ash)
    land.path(land.patch("p"), "tt")
    land.lava(land.patch("v"))


def charred(land):
    vale(land, SOOT)


MAPS = {
    "grassland": grassland,
    "village": village,
    "ring": ring,
    "boss": ring,
    "forest": forest,
    "deep": deep,
    "cove": cove,
    "dungeon": dungeon,
    "arena": arena,
    "island": island,
    "slope": island,
    "vale": vale,
    "charred": charred,
    "crater": island,
}


def main():
    wanted = sys.argv[1:] if sys.argv[0] == __file__ else []
    for seed, (name, paint) in enumerate(MAPS.items(), 1):
        if wanted and name not in wanted:
            continue
        land = Landscape(name, seed)
        paint(land)
        land.shadows()
        land.save()


if __name__ == "__main__":
    main()
