"""The icons of what monsters drop and quests give."""

import pathlib

import numpy as np

from picture import Picture, arc, both, box, circle, common, grown, line, polygon, rim, save, star, without
from widgets import (AMBER, AMBER_DARK, BRASS, BRASS_DARK, BRASS_LIGHT, CREAM, icon, sheet,
                     sprite_list)


def outfit(p):
    coat = polygon((22, 11), (32, 17), (42, 11), (57, 21), (52, 33), (45, 30), (48, 55), (16, 55),
                   (19, 30), (12, 33), (7, 21), r=1)
    p.thing(coat, "5c8fc4", "2d4f86")
    p.fill(common(coat, line(32, 17, 32, 56, 1.6)), BRASS_LIGHT)
    p.thing(common(coat, box(32, 40, 30, 5)), BRASS_LIGHT, BRASS_DARK, 0.8)
    for x in (18, 46):
        p.thing(circle(x, 17, 6), BRASS_LIGHT, BRASS_DARK, 1.2)


def wings(p):
    for side in (-1, 1):
        upper = line(32 + side * 3, 31, 32 + side * 17, 21, 2, 11)
        lower = line(32 + side * 3, 35, 32 + side * 13, 46, 2, 8)
        p.glow(upper, AMBER, 6, 0.4)
        p.thing(lower, "e8c9a0", "a87850")
        p.thing(upper, CREAM, "d9a566")
        p.thing(circle(32 + side * 18, 21, 4), "7fd6ff", "3d6fc0", 1)
    p.thing(line(32, 25, 32, 42, 3, 2), "8a6040", "4a3020", 1.2)


def tusk(p):
    p.thing(arc(20, 16, 30, 17, 82, 178), CREAM, "c9b089")
    p.thing(line(21, 39, 21, 53, 2.6), "a9713f", "6d4226", 1.2)


def pelt(p):
    legs = [line(32, y, 32 + side * 17, y + out, 8, 3.5) for side in (-1, 1) for y, out in ((23, -5), (38, 8))]
    p.thing(line(32, 44, 38, 58, 3, 4), "8d95a3", "555c6a")
    p.thing(both(box(32, 30, 25, 34, 11), circle(32, 12, 6.5), *legs), "b9bfc9", "6c7482")
    p.fill(line(32, 14, 32, 44, 3, 5), "454b59", alpha=0.7)


def pearl(p):
    p.thing(common(circle(32, 34, 24), box(32, 50, 52, 22)), "7f8f6a", "3f4f3a")
    p.glow(circle(32, 32, 12), "8cf0c0", 10, 0.6)
    p.thing(circle(32, 32, 13), "e2ffee", "4fb590", between=(20, 46))
    p.fill(circle(27.5, 27, 3.2), "ffffff", alpha=0.9)


def lantern(p):
    glass = polygon((21, 22), (43, 22), (46, 48), (18, 48))
    p.glow(glass, AMBER, 13, 0.75)
    p.thing(without(circle(32, 11, 6), circle(32, 11, 3.4)), BRASS_LIGHT, BRASS, 1.2)
    p.thing(glass, "fff3b8", AMBER_DARK)
    p.fill(star(32, 36, 9, 3, 4), "ffffff")
    p.fill(rim(grown(glass, 0.5), 2), BRASS_DARK)
    p.thing(polygon((32, 13), (47, 23), (17, 23)), BRASS_LIGHT, BRASS_DARK, 1.4)
    p.thing(box(32, 51, 32, 6, 2), BRASS_LIGHT, BRASS_DARK, 1.4)


def make_icon(path):
    """What the desktop shows for the game."""
    p = Picture(64, 64)
    p.fill(box(32, 32, 62, 62, 14), "3a5a86", "141c34")
    lantern(p)
    save(path, (np.dstack([p.rgb, p.alpha]).clip(0, 1) * 255 + 0.5).astype(np.uint8))


ITEMS = {f"item_{draw.__name__}": draw for draw in (outfit, wings, tusk, pelt, pearl, lantern)}


def make(out):
    pictures = {name: lambda draw=draw: icon(draw) for name, draw in ITEMS.items()}
    sheet(pathlib.Path(out) / "UI", "items", pictures, 512)
    sprite_list(pathlib.Path(out), "items", ITEMS)
