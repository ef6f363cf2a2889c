"""What windows are made of, in night blue lacquer, brass and lantern red; and the icons."""

import json
import pathlib

import numpy as np

from picture import (DENSITY, INK, Picture, arc, both, box, circle, common, grown, line, polygon,
                     rim, save, star, without)

BRASS, BRASS_DARK, BRASS_LIGHT = "d9a658", "8a5c2b", "ffe3a0"
NIGHT, NIGHT_DARK = "2a3f58", "141d2d"
RED, RED_DARK = "c0453a", "7c2530"
AMBER, AMBER_DARK = "ffc45e", "d27a2c"
SLATE, SLATE_DARK = "58769a", "33486a"
CREAM, WOOD, WOOD_DARK = "f7ead0", "a9713f", "6d4226"
STEEL, STEEL_DARK = "e6edf2", "8fa2b3"
LEAF, LEAF_DARK = "9ccf62", "4f8a44"


# ---- frames; each with what keeps its size when it is stretched ----

def brass(picture, shape, width, between=None):
    picture.fill(grown(shape, 1.2), INK)
    picture.fill(shape, BRASS_LIGHT, BRASS_DARK, between=between)
    picture.fill(rim(shape, 0.9), BRASS_LIGHT, BRASS, alpha=0.8, between=between)
    picture.fill(grown(shape, -width), INK)


def window():
    p, frame = Picture(120, 120), box(60, 60, 96, 96, 16)
    p.glow(box(60, 64, 94, 94, 18), "05070c", 14, 0.65)
    brass(p, frame, 3.2, (12, 108))
    p.fill(grown(frame, -4.2), NIGHT, NIGHT_DARK, between=(14, 100))
    corners = [(26, 26), (94, 26), (26, 94), (94, 94)]
    inner = without(rim(box(60, 60, 78, 78, 4), 1.1), *[circle(x, y, 9) for x, y in corners])
    p.fill(inner, BRASS, BRASS_DARK, alpha=0.55)
    for x, y in corners:
        p.thing(polygon((x, y - 5), (x + 5, y), (x, y + 5), (x - 5, y)), BRASS_LIGHT, BRASS_DARK, 1)
    return p, (44, 44, 44, 44)


def title():
    """A ribbon with a small lantern light at each end."""
    p = Picture(160, 60)
    shape = polygon((20, 8), (140, 8), (152, 30), (140, 52), (20, 52), (8, 30), r=1)
    p.glow(polygon((20, 12), (140, 12), (150, 32), (140, 54), (20, 54), (10, 32)), "05070c", 6, 0.6)
    brass(p, shape, 2.6, (8, 52))
    p.fill(grown(shape, -3.4), RED, RED_DARK, between=(10, 50))
    p.fill(common(grown(shape, -4), box(80, 16, 160, 10)), "ffffff", alpha=0.09)
    for x in (20, 140):
        p.glow(circle(x, 30, 2), AMBER, 9, 0.8)
        p.thing(circle(x, 30, 3.2), BRASS_LIGHT, AMBER_DARK, 1)
    return p, (40, 20, 40, 20)


def card():
    """Small windows and tips."""
    p, frame = Picture(72, 72), box(36, 36, 60, 60, 10)
    p.glow(box(36, 38, 58, 58, 10), "05070c", 7, 0.6)
    p.fill(grown(frame, 0.4), INK)
    p.fill(frame, BRASS, BRASS_DARK, between=(6, 66))
    p.fill(grown(frame, -1.6), NIGHT, NIGHT_DARK, between=(8, 64))
    return p, (20, 20, 20, 20)


def inset():
    p, shape = Picture(40, 40), box(20, 20, 38, 38, 7)
    p.fill(shape, "3b5573", alpha=0.75)
    p.fill(grown(shape, -1.1), "0b111c", "131d2c")
    p.fill(common(grown(shape, -1.1), box(20, 5, 40, 8)), "000000", alpha=0.35)
    return p, (12, 12, 12, 12)


def slot():
    p, shape = Picture(72, 72), box(36, 36, 68, 68, 9)
    p.fill(shape, BRASS_DARK, "4e3a2a")
    p.fill(grown(shape, -1.6), INK)
    p.fill(grown(shape, -2.8), "1b2839", "2a3b51")
    p.glow(circle(36, 40, 6), "48698c", 30, 0.45)
    return p, (14, 14, 14, 14)


def quality():
    """White, for any colour."""
    p, shape = Picture(72, 72), box(36, 36, 64, 64, 8)
    p.put(np.ones(3), p.cover(shape) * np.clip(1 + shape(p.x, p.y) / 16, 0, 1) ** 2 * 0.6)
    p.fill(rim(shape, 2), "ffffff")
    return p, (14, 14, 14, 14)


def chosen():
    p, shape = Picture(80, 80), box(40, 40, 68, 68, 11)
    p.put(np.array([1, 0.78, 0.36]), np.clip(1 - abs(shape(p.x, p.y)) / 7, 0, 1) ** 2 * 0.8)
    p.fill(rim(grown(shape, 0.8), 2.6), BRASS_LIGHT, AMBER)
    return p, (20, 20, 20, 20)


def button(light, dark, edge):
    p, shape = Picture(64, 56), box(32, 27, 58, 46, 11)
    p.fill(box(32, 30, 60, 48, 12), "05070c", alpha=0.45)
    p.fill(grown(shape, 1), INK)
    p.fill(shape, edge, dark, between=(4, 50))
    p.fill(grown(shape, -1.6), light, dark, between=(8, 52))
    p.fill(common(grown(shape, -2.4), box(32, 10, 64, 16)), "ffffff", alpha=0.16)
    return p, (18, 18, 18, 18)


def row(code, alpha):
    p, shape = Picture(48, 48), box(24, 24, 46, 46, 9)
    p.fill(shape, code, alpha=alpha)
    p.fill(rim(shape, 1), "ffffff", alpha=alpha * 0.22)
    return p, (14, 14, 14, 14)


def bar_back():
    p, shape = Picture(40, 20), box(20, 10, 38, 18, 9)
    p.fill(shape, BRASS, BRASS_DARK)
    p.fill(grown(shape, -1.3), INK)
    p.fill(grown(shape, -2.3), "0c1320", "1d2a3c")
    return p, (10, 9, 10, 9)


def bar():
    """White, for any colour."""
    p, shape = Picture(28, 14), box(14, 7, 27, 13, 6.5)
    p.fill(shape, "ffffff", "a8a8b4")
    p.fill(box(14, 4, 18, 2.6, 1.3), "ffffff", alpha=0.85)
    return p, (7, 6, 7, 6)


def rule():
    p = Picture(160, 6)
    part = np.clip(1 - abs(p.x - 80) / 78, 0, 1)
    p.put(np.array([0.85, 0.65, 0.35]), p.cover(box(80, 3, 160, 1.4)) * part)
    p.thing(polygon((80, 0.6), (82.4, 3), (80, 5.4), (77.6, 3)), BRASS_LIGHT, BRASS, 0)
    return p, None


def veil():
    """Behind texts that lie on the world: dark on the left, nothing on the right."""
    p = Picture(64, 24)
    soft = np.clip(np.minimum(p.y, 24 - p.y) / 6, 0, 1)
    p.put(np.array([0.04, 0.06, 0.1]), np.clip(1 - p.x / 64, 0, 1) ** 0.8 * soft * 0.75)
    return p, (4, 8, 56, 8)


def shade():
    """Behind texts at the lower edge of the screen; white, for any colour."""
    p = Picture(16, 64)
    p.put(np.ones(3), np.clip(p.y / 48, 0, 1) ** 1.4)
    return p, (0, 0, 0, 4)


# ---- round things ----

def ring():
    p, shape = Picture(104, 104), circle(52, 52, 46)
    p.glow(without(circle(52, 55, 44), circle(52, 52, 42)), "05070c", 8, 0.6)
    p.fill(without(grown(shape, 1.2), circle(52, 52, 38.4)), INK)
    p.fill(without(shape, circle(52, 52, 39.6)), BRASS_LIGHT, BRASS_DARK, between=(8, 96))
    p.fill(without(grown(shape, -1), circle(52, 52, 43.6)), "ffffff", alpha=0.3)
    for turn in range(8):
        angle = np.pi * turn / 4
        p.fill(circle(52 + 42.8 * np.sin(angle), 52 + 42.8 * np.cos(angle), 1.5), BRASS_DARK)
    return p, None


def disc():
    p = Picture(80, 80)
    p.fill(circle(40, 40, 39), "4f7699", "1d2c42")
    p.glow(circle(40, 26, 2), "ffd98c", 36, 0.35)
    return p, None


def skill():
    p, shape = Picture(96, 96), circle(48, 47, 42)
    p.glow(circle(48, 50, 41), "05070c", 6, 0.6)
    brass(p, shape, 3, (5, 89))
    p.fill(grown(shape, -4), SLATE_DARK, NIGHT_DARK, between=(8, 86))
    p.glow(circle(48, 40, 2), "7fb0d8", 36, 0.35)
    return p, None


def close():
    p, shape = Picture(48, 48), circle(24, 24, 19)
    p.glow(circle(24, 26, 19), "05070c", 4, 0.6)
    brass(p, shape, 2.4, (5, 43))
    p.fill(grown(shape, -3.2), RED, RED_DARK, between=(8, 40))
    cross = both(line(18, 18, 30, 30, 2.1), line(30, 18, 18, 30, 2.1))
    p.fill(grown(cross, 0.8), RED_DARK)
    p.fill(cross, CREAM)
    return p, None


def badge():
    p = Picture(40, 40)
    shape = polygon(*[(20 + 16 * np.sin(a), 20 - 16 * np.cos(a)) for a in np.arange(6) * np.pi / 3])
    brass(p, shape, 2.2, (4, 36))
    p.fill(grown(shape, -3), RED, RED_DARK, between=(6, 34))
    return p, None


def waiting():
    """Lantern lights in a ring, the last one brightest."""
    p = Picture(120, 120)
    for light in range(10):
        angle, part = 2 * np.pi * light / 10, (light + 1) / 10
        at = circle(60 + 42 * np.sin(angle), 60 - 42 * np.cos(angle), 2.5 + 4.5 * part)
        p.glow(at, AMBER_DARK, 13, 0.7 * part ** 2)
        p.put(np.array([1, 0.72 + 0.22 * part, 0.36 + 0.4 * part]), p.cover(at) * (0.25 + 0.75 * part))
    return p, None


def light():
    p = Picture(96, 96)
    p.put(np.ones(3), np.clip(1 - np.hypot(p.x - 48, p.y - 48) / 48, 0, 1) ** 2)
    return p, None


FRAMES = {
    "window": window, "title": title, "card": card, "inset": inset, "slot": slot,
    "quality": quality, "chosen": chosen,
    "button": lambda: button(AMBER, AMBER_DARK, BRASS_LIGHT),
    "button_calm": lambda: button("4b678b", "2b3e5e", "8fadcc"),
    "row": lambda: row("6f93b8", 0.16), "row_bright": lambda: row("ffc45e", 0.26),
    "bar_back": bar_back, "bar": bar, "rule": rule, "veil": veil, "shade": shade, "ring": ring, "disc": disc,
    "skill": skill, "close": close, "badge": badge, "waiting": waiting, "light": light,
}

EARLY = ("window", "title", "button", "button_calm", "inset", "row", "rule", "bar", "bar_back")


# ---- icons, 64 by 64 ----

def oil(p):
    flask = both(circle(32, 39, 17), box(32, 20, 11, 14, 2))
    p.thing(flask, "d5ecf2", "7fa6b8")
    p.fill(common(grown(flask, -2.6), box(32, 47, 40, 22)), AMBER, AMBER_DARK, between=(34, 56))
    p.fill(common(grown(flask, -2.6), box(32, 36.5, 40, 1.6)), CREAM)
    p.thing(box(32, 12, 14, 6, 2), WOOD, WOOD_DARK)
    p.fill(line(22, 34, 23, 44, 1.6), "ffffff", alpha=0.8)


def tea(p):
    for x, bend in ((25, 2), (33, -2), (41, 2)):
        p.fill(both(line(x, 23, x + bend, 17, 1.3), line(x + bend, 17, x, 10, 1.3, 0.4)), CREAM,
               alpha=0.75)
    p.thing(without(circle(49, 39, 8.5), circle(49, 39, 4.8)), CREAM, "c9a77f")
    p.thing(polygon((13, 28), (49, 28), (44, 50), (36, 55), (26, 55), (18, 50), r=1), CREAM, "cfae86")
    p.fill(box(31, 30.5, 32, 4, 2), LEAF_DARK)
    p.fill(polygon((24, 45), (31, 37), (39, 40), (33, 48)), LEAF, LEAF_DARK, between=(37, 48))


def axe(p):
    p.thing(line(16, 54, 44, 14, 2.8), WOOD, WOOD_DARK)
    def at(along, out):  # of the shaft
        return 36 + 0.57 * along + 0.82 * out, 25.5 - 0.82 * along + 0.57 * out
    p.thing(polygon(at(5, -7), at(7, 2), at(11, 9), at(19, 14), at(11, 20), at(0, 22), at(-11, 20),
                    at(-19, 14), at(-11, 9), at(-7, 2), at(-5, -7)), STEEL, STEEL_DARK)
    p.fill(polygon(at(19, 14), at(11, 20), at(0, 22), at(-11, 20), at(-19, 14), at(0, 17)), "ffffff",
           alpha=0.55)
    p.thing(line(*at(0, -4), *at(0, 4), 3.4), BRASS, BRASS_DARK, 1)
    p.thing(line(16, 54, 19, 50, 3.4), RED, RED_DARK, 1)


def staff(p):
    p.thing(line(14, 56, 40, 22, 2.6), WOOD, WOOD_DARK)
    p.thing(arc(43, 18, 12, 7, 60, 350), WOOD, WOOD_DARK)
    p.glow(circle(43, 18, 5), "7fe0ff", 14, 0.8)
    p.thing(circle(43, 18, 6), "e2fbff", "3f9fd0")
    p.thing(polygon((26, 38), (20, 28), (32, 32)), LEAF, LEAF_DARK, 1.2)


def dagger(p):
    p.thing(polygon((54, 8), (48, 26), (29, 43), (21, 35), (38, 16)), STEEL, STEEL_DARK)
    p.fill(line(25, 39, 51, 12, 0.8), "6f8496")
    p.thing(line(17, 31, 33, 47, 2.8), BRASS_LIGHT, BRASS_DARK)
    p.thing(line(22, 42, 14, 50, 3.4), RED, RED_DARK)
    p.thing(circle(12, 52, 3.6), BRASS_LIGHT, BRASS_DARK)


def bag(p):
    p.thing(without(circle(32, 18, 10), circle(32, 18, 6)), WOOD, WOOD_DARK)
    p.thing(box(32, 38, 42, 34, 11), "c98a4e", "8a5230")
    p.thing(polygon((12, 24), (52, 24), (50, 36), (32, 43), (14, 36), r=1.5), "dca15f", "a76a3c")
    p.thing(circle(32, 40, 4.4), BRASS_LIGHT, BRASS_DARK)


def ranks(p):
    p.thing(without(both(circle(18, 22, 9), circle(46, 22, 9)), circle(18, 22, 5), circle(46, 22, 5)),
            BRASS, BRASS_DARK)
    p.thing(common(both(box(32, 18, 28, 20, 2), circle(32, 26, 14)), box(32, 26, 40, 30)),
            "ffe08a", "d58f2e")
    p.thing(polygon((29, 38), (35, 38), (37, 47), (27, 47)), BRASS, BRASS_DARK)
    p.thing(box(32, 51, 26, 7, 2), RED, RED_DARK)
    p.fill(star(32, 23, 7.5, 3.4, 5), CREAM)


def settings(p):
    teeth = [line(32 + 12 * np.sin(a), 32 + 12 * np.cos(a), 32 + 21 * np.sin(a), 32 + 21 * np.cos(a),
                  5, 3.4) for a in np.arange(8) * np.pi / 4]
    p.thing(without(both(circle(32, 32, 17), *teeth), circle(32, 32, 7)), STEEL, STEEL_DARK)


def landscape(p):
    p.thing(box(32, 32, 48, 40, 5), BRASS_LIGHT, BRASS_DARK)
    view = box(32, 32, 40, 32, 2)
    p.fill(view, "58b7e8", "dff6ff", between=(16, 48))
    p.fill(circle(43, 24, 4.5), AMBER)
    p.fill(common(view, polygon((8, 50), (24, 26), (35, 41), (42, 34), (56, 50))), LEAF, LEAF_DARK, between=(26, 48))


def notes(p):
    p.thing(both(circle(20, 47, 7.5), circle(44, 42, 7.5), line(25, 46, 25, 17, 2.4), line(49, 41, 49, 12, 2.4),
                 line(26, 18, 48, 13, 3.8)), CREAM, AMBER)


def check(p):
    p.thing(both(line(17, 33, 28, 44, 4.6), line(28, 44, 49, 18, 4.6)), BRASS_LIGHT, AMBER)


def coin(p):
    p.thing(circle(32, 32, 22), "ffe08a", "d58f2e")
    p.fill(rim(circle(32, 32, 18), 1.6), AMBER_DARK)
    p.thing(box(32, 33, 11, 14, 4), CREAM, AMBER, 1)
    p.fill(box(32, 23.5, 6, 3, 1), AMBER_DARK)


def gem(p):
    p.thing(polygon((20, 16), (44, 16), (54, 28), (32, 54), (10, 28)), "a9f0ff", "2f8fd6")
    p.fill(polygon((20, 16), (26, 28), (10, 28)), "ffffff", alpha=0.35)
    p.fill(polygon((26, 28), (38, 28), (32, 54)), "ffffff", alpha=0.25)


def strike(p):
    p.glow(arc(26, 36, 22, 12, 0, 150), AMBER, 8, 0.5)
    p.thing(arc(26, 36, 22, 13, -10, 150), CREAM, AMBER)
    p.thing(polygon((52, 6), (42, 26), (26, 42), (21, 37), (37, 20)), STEEL, STEEL_DARK)
    p.thing(both(line(18, 34, 30, 46, 2.4), line(22, 42, 13, 51, 2.8)), BRASS, BRASS_DARK)


def whirl(p):
    for turn, color in ((0, ("dff6ff", "58b7e8")), (120, ("b5e6ff", "3d93d0")), (240, ("dff6ff", "58b7e8"))):
        p.thing(arc(32, 32, 19, 11, turn, turn + 108), *color)
    p.thing(circle(32, 32, 6), CREAM, AMBER)


def shield(p):
    shape = polygon((12, 14), (32, 8), (52, 14), (50, 36), (32, 57), (14, 36), r=1)
    p.thing(shape, BRASS_LIGHT, BRASS_DARK)
    p.fill(grown(shape, -4), "5c8fc4", "2d4f86", between=(12, 52))
    p.fill(common(grown(shape, -4), box(42, 32, 20, 60)), "ffffff", alpha=0.12)
    p.thing(star(32, 29, 10, 4.2, 4), CREAM, AMBER, 1.2)


def flame(p):
    outer = both(circle(32, 41, 15), polygon((18, 37), (24, 22), (29, 27), (34, 6), (46, 34), (45, 44)))
    p.glow(outer, "ff7a2c", 9, 0.6)
    p.thing(outer, "ffb04a", "d8402c")
    p.fill(both(circle(32, 45, 8.5), polygon((24, 42), (32, 24), (40, 43))), "fff3b8", AMBER,
           between=(26, 54))


def bust(skin, hair, cloth, hat):
    def draw(p):
        p.thing(common(both(circle(32, 66, 25), box(32, 62, 44, 18, 8)), circle(32, 32, 31.5)), *cloth)
        p.thing(box(32, 42, 11, 12, 4), skin[1], skin[1], 0)
        p.thing(circle(32, 23, 15.5), *hair)
        p.thing(both(circle(32, 27, 12), box(32, 32, 17, 14, 7)), *skin, outline=1)
        for x in (27, 37):
            p.fill(box(x, 29, 2.6, 4.4, 1.3), INK)
        p.fill(line(29.5, 36, 34.5, 36, 0.7), "9a4a3c")
        hat(p)
    return draw


def helmet(p):
    p.thing(common(circle(32, 24, 16.5), box(32, 14, 40, 20)), STEEL, STEEL_DARK)
    p.thing(box(32, 24, 35, 5, 2.2), BRASS_LIGHT, BRASS_DARK, 1)
    p.thing(polygon((30, 10), (32, 3), (40, 4), (36, 12)), RED, RED_DARK, 1.2)


def pointed(p):
    p.thing(polygon((20, 19), (30, 4), (40, 4), (37, 9), (44, 19), r=1), "5f7fd0", "35478c")
    p.thing(box(32, 20, 44, 5.4, 2.7), "7595e4", "3d53a0", 1)
    p.fill(star(33, 13, 4, 1.8, 5), AMBER)


def hood(p):
    p.thing(without(circle(32, 25, 19), both(circle(32, 28, 11.5), box(32, 40, 22, 20, 6))),
            "557a5a", "2c4638")


FACE = ("ffd9b0", "e0a274")
# The signs of the callings.
BUSTS = {
    "zs": bust(FACE, ("a8552f", "6b3020"), ("c0453a", "6d2230"), helmet),
    "fs": bust(FACE, ("e9d9b0", "a98f5c"), ("5f7fd0", "2f4080"), pointed),
    "ck": bust(FACE, ("4a3a36", "2a2022"), ("557a5a", "263c32"), hood),
}
ICONS = {
    "item_oil": oil, "item_tea": tea, "item_axe": axe, "item_staff": staff, "item_dagger": dagger,
    "icon_bag": bag, "icon_ranks": ranks, "icon_settings": settings, "icon_coin": coin,
    "icon_gem": gem, "skill_strike": strike, "skill_whirl": whirl, "skill_shield": shield,
    "skill_flame": flame, "icon_picture": landscape, "icon_sound": notes, "icon_check": check,
}


def icon(draw):
    picture = Picture(64, 64)
    draw(picture)
    return picture, None


# ---- sheets ----

def sheet(folder, name, pictures, width, resource="ResFile/UI"):
    """One texture, the tallest first, and the list of what is where in it."""
    made = {each: draw() for each, draw in pictures.items()}
    gap, x, y, tall, places = 4, 4, 4, 0, {}
    for each in sorted(made, key=lambda key: (-made[key][0].height, key)):
        high, wide = made[each][0].alpha.shape
        if x + wide + gap > width:
            x, y, tall = gap, y + tall + gap, 0
        places[each] = (x, y)
        x, tall = x + wide + gap, max(tall, high)
    height = 1 << int(np.ceil(np.log2(y + tall + gap)))
    rgba = np.zeros((height, width, 4), np.uint8)
    sprites = {}
    for each, (picture, border) in made.items():
        left, top = places[each]
        high, wide = picture.alpha.shape
        colors = np.dstack([picture.rgb, picture.alpha])
        rgba[top:top + high, left:left + wide] = np.clip(colors * 255 + 0.5, 0, 255)
        sprites[each] = {"at": [left, top, wide, high], "density": DENSITY}
        if border:
            sprites[each]["border"] = [side * DENSITY for side in border]
    folder = folder / f"{name}.velt3d"  # one bundle
    folder.mkdir(parents=True, exist_ok=True)
    save(folder / "sheet.png", rgba)
    lines = ",\n".join(f"        {json.dumps(each)}: {json.dumps(sprites[each])}" for each in sorted(sprites))
    (folder / "all.sprites.json").write_text(
        f'{{\n    "texture": "{resource}/{name}/sheet",\n    "sprites": {{\n{lines}\n    }}\n}}\n')


def sprite_list(out, name, sprites):
    """Lets the client find the sprites of a sheet by their plain names."""
    lines = ",\n".join(f'            {{"$asset": "ResFile/UI/{name}/{each}"}}' for each in sorted(sprites))
    (out / f"Images/{name}.json").write_text(
        '{\n    "components": [\n        {"class": "SpriteManager_Node", "SpriteList": [\n'
        f"{lines}\n        ]}}\n    ]\n}}\n")


def make(out):
    folder = pathlib.Path(out) / "UI"
    sheet(folder, "common", FRAMES, 1024)
    sheet(folder, "icons", {name: lambda draw=draw: icon(draw) for name, draw in ICONS.items()}, 1024)
    sprite_list(pathlib.Path(out), "icons", ICONS)
    # Windows of the start and the login are there before all that can be updated.
    sheet(pathlib.Path(out).parent.parent / "InternalRes", "InternalLogin",
          {name: FRAMES[name] for name in EARLY}, 512, "InternalRes")
