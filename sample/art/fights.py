"""The icons of skills, and the font of the damage numbers."""

import json
import pathlib

import numpy as np

from lettering import word
from picture import (DENSITY, Picture, arc, both, box, circle, common, grown, line, polygon, rim,
                     save, star, without)
from widgets import (AMBER, BRASS, BRASS_DARK, BRASS_LIGHT, CREAM, LEAF, LEAF_DARK, RED, RED_DARK,
                     STEEL, STEEL_DARK, WOOD, WOOD_DARK, axe, dagger, icon, sheet, sprite_list)

ICE, ICE_DARK = "e2fbff", "3f9fd0"
VIOLET, VIOLET_DARK = "e6d0ff", "8a5cd0"
EMBER, EMBER_DARK = "ffb04a", "d8402c"


def swing(p, light, dark):
    p.glow(arc(28, 36, 22, 12, 0, 150), dark, 8, 0.5)
    p.thing(arc(28, 36, 23, 12, -40, 150), light, dark, 1.2)


def chop(p):
    swing(p, CREAM, AMBER)
    axe(p)


def splitter(p):
    for side in (-1, 1):
        half = polygon((32 + side * 3, 58), (32 + side * 9, 30), (32 + side * 24, 34), (32 + side * 18, 60), r=1)
        p.thing(half, WOOD, WOOD_DARK)
        p.fill(line(32 + side * 10, 32, 32 + side * 22, 35, 2), "f0cf94")
    p.glow(circle(32, 34, 3), AMBER, 16, 0.9)
    p.thing(polygon((18, 6), (46, 6), (42, 20), (32, 42), (22, 20), r=1), STEEL, STEEL_DARK)
    p.fill(polygon((32, 40), (24, 20), (32, 26), (40, 20)), "ffffff", alpha=0.6)


def whirlwind(p):
    p.glow(circle(32, 32, 14), EMBER, 16, 0.5)
    for turn in (0, 120, 240):
        p.thing(arc(32, 32, 20, 12, turn, turn + 108), CREAM, EMBER_DARK)
    p.thing(star(32, 32, 10, 5, 3), STEEL, STEEL_DARK)


def oakskin(p):
    shape = polygon((12, 14), (32, 8), (52, 14), (50, 36), (32, 57), (14, 36), r=1)
    p.thing(shape, BRASS_LIGHT, BRASS_DARK)
    p.fill(grown(shape, -4), WOOD, WOOD_DARK, between=(12, 52))
    p.thing(common(circle(23, 30, 17), circle(41, 30, 17)), LEAF, LEAF_DARK, 1.2)
    p.fill(line(32, 21, 32, 47, 0.9), WOOD_DARK)


def spark(p):
    p.glow(circle(40, 24, 8), "7fe0ff", 18, 0.9)
    p.thing(line(10, 54, 38, 26, 0.5, 10), ICE, ICE_DARK, 1.2)
    p.thing(star(40, 24, 18, 6, 4, 15), "ffffff", ICE, 1.2)


def lightning(p):
    bolt = polygon((38, 4), (16, 34), (29, 35), (22, 60), (49, 25), (35, 24), (46, 4))
    p.glow(bolt, "b58cff", 10, 0.8)
    p.thing(bolt, "ffffff", VIOLET_DARK)


def rain(p):
    for x, y in ((20, 46), (33, 53), (46, 45)):
        p.thing(line(x + 3, y - 11, x, y, 0.4, 3.6), ICE, ICE_DARK, 1.2)
    p.thing(both(circle(19, 24, 9), circle(32, 18, 12), circle(45, 24, 9), box(32, 28, 28, 10)),
            "dfe8f5", "6f86ad", between=(6, 34))


def ward(p):
    p.glow(circle(32, 32, 20), "7fe0ff", 10, 0.6)
    p.thing(rim(circle(32, 32, 25), 4), ICE, ICE_DARK, 1.2)
    p.glow(circle(32, 34, 6), AMBER, 14, 0.9)
    p.thing(box(32, 34, 17, 21, 6), "fff3b8", AMBER)
    p.thing(both(box(32, 22, 13, 4, 1), box(32, 46, 13, 4, 1), rim(circle(32, 17, 4.5), 2)),
            BRASS, BRASS_DARK, 1)


def nick(p):
    swing(p, "eaffc8", LEAF_DARK)
    dagger(p)


def cold_fish(p):
    fish = both(common(circle(28, 14, 29), circle(28, 50, 29)), polygon((44, 32), (59, 20), (55, 32), (59, 44)))
    p.glow(fish, "7fe0ff", 8, 0.7)
    p.thing(fish, ICE, ICE_DARK, between=(20, 44))
    for x in (26, 33, 40):
        p.fill(both(line(x, 26, x + 3, 32, 0.8), line(x + 3, 32, x, 38, 0.8)), "2d6f9e")
    p.fill(circle(16, 30, 2), "14161f")


def knives(p):
    for degrees in (-56, 56, -28, 28, 0):
        dx, dy = np.sin(np.radians(degrees)), -np.cos(np.radians(degrees))
        def at(along, out=0):
            return 32 + dx * along - dy * out, 54 + dy * along + dx * out
        length = 48 - abs(degrees) / 5
        p.thing(polygon(at(16, -2), at(length - 14, -4.5), at(length), at(length - 14, 4.5), at(16, 2)),
                STEEL, STEEL_DARK, 1.3)
        p.thing(line(*at(3), *at(15), 2), RED, RED_DARK, 1)


def veil(p):
    p.glow(circle(32, 30, 14), "9ff0d0", 16, 0.6)
    p.thing(both(circle(32, 27, 15), polygon((18, 24), (32, 5), (46, 24), (50, 48), (14, 48))), "6fae90", "2c5a4a")
    p.fill(circle(32, 29, 9), "14161f")
    p.fill(both(line(26, 28, 29, 29, 1.2), line(35, 29, 38, 28, 1.2)), "d8fff0")
    for y, begin, end in ((44, 6, 38), (51, 22, 58), (57, 12, 40)):
        p.thing(line(begin, y, end, y, 2.8), "f0fff8", "9fd0c0", 1)


def spirit(p):
    body = both(circle(32, 41, 17), polygon((15, 38), (15, 16), (24, 24), (32, 4), (40, 24), (49, 16), (49, 38)))
    p.glow(body, "ff7a2c", 9, 0.7)
    p.thing(body, "fff3b8", EMBER_DARK)
    for side in (-1, 1):
        p.fill(polygon((32 + side * 3, 42), (32 + side * 12, 35), (32 + side * 10, 44), r=0.5), "5a1410")


def claw(p):
    p.glow(circle(32, 32, 14), "ff7a2c", 16, 0.6)
    for shift in (-13, 0, 13):
        p.thing(without(circle(18 + shift, 20 + shift / 3, 30), circle(10 + shift, 14 + shift / 3, 34),
                        box(-14 + shift, 32, 48, 128), box(32, -26, 128, 64)), "fff3b8", EMBER_DARK, 1.3)


ICONS = {f"skill_{draw.__name__}": draw for draw in (
    chop, splitter, whirlwind, oakskin, spark, lightning, rain, ward, nick, cold_fish, knives, veil,
    spirit, claw)}

# ---- damage numbers ----

# A row of glyphs for each look: size, colours, and what stands for ";" and for "-". Data/Numbers.lua
# finds a glyph by its row and its place in WRITTEN.
WRITTEN, FIRST_GLYPH = ";-0123456789", 0xE000
LOOKS = (
    (30, ("ffffff", "ffe2a0"), "", ""),      # a blow
    (42, ("fff3b8", "ff7a1c"), "*", ""),     # a critical one
    (22, ("dcf4ff", "4aa8f0"), "", ""),      # over time
    (27, ("ffb0a0", "e02a20"), "", "-"),     # on the player
    (24, ("ffffff", "a8b8d0"), "Miss", ""),  # without digits
    (27, ("eaffc8", "4fc040"), "+", ""),     # a heal
    (21, ("ffe8c8", "d8a060"), "", ""),      # by the pet
    (34, ("ffe060", "f03818"), "", ""),      # by the transformed player
)


def burst():
    p = Picture(34, 50)
    p.thing(star(18, 24, 15, 7, 7, 10), "fff3b8", "ff7a1c", 2.2, between=(10, 38))
    return p, 30


def damage_font(folder):
    rgba, places, x, y, tall = np.zeros((512, 1024, 4), np.uint8), {}, 4, 4, 0
    for row, (size, colors, mark, minus) in enumerate(LOOKS):
        texts = [mark, minus] + ([] if mark == "Miss" else list(WRITTEN[2:]))
        for place, text in enumerate(texts):
            if not text:
                continue
            picture, advance = burst() if text == "*" else word(text, size, colors)
            high, wide = picture.alpha.shape
            if x + wide + 4 > rgba.shape[1]:
                x, y, tall = 4, y + tall + 4, 0
            rgba[y:y + high, x:x + wide] = np.clip(np.dstack([picture.rgb, picture.alpha]) * 255 + 0.5, 0, 255)
            places[chr(FIRST_GLYPH + 16 * row + place)] = [x, y, wide, high, round(advance * DENSITY)]
            x, tall = x + wide + 4, max(tall, high)
    save(folder / "damage.glyphs.png", rgba)
    lines = ",\n".join(f"        {json.dumps(letter)}: {place}" for letter, place in places.items())
    (folder / "damage.font.json").write_text(
        f'{{\n    "size": {20 * DENSITY},\n    "glyphs": {{\n{lines}\n    }}\n}}\n')


def make(out):
    out = pathlib.Path(out)
    sheet(out / "UI", "skills", {name: lambda draw=draw: icon(draw) for name, draw in ICONS.items()}, 1024)
    sprite_list(out, "skills", ICONS)
    damage_font(out / "Font")
