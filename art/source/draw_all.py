#!/usr/bin/python3
"""Makes every picture again: python3 art/source/draw_all.py (needs Pillow)."""

import adventure
import areas
import ashland
import badges
import effects
import forest
import goods
import grassland
import hero_archer
import hero_guard
import hero_mage
import icons
import interface
import map_marks
import monsters
import pets
import pieces
import ruins
import title
import village
import villagers
import world_map

FAMILIES = [interface, pieces, icons, badges, goods, title]
FAMILIES += [hero_guard, hero_mage, hero_archer, villagers, monsters, pets]
FAMILIES += [grassland, village, forest, ruins, ashland, effects, areas]
FAMILIES += [world_map, map_marks, adventure]

for family in FAMILIES:
    family.main()
