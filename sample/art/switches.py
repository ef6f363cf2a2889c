"""The HUD's switches for the auto battle and the mount, and the ring that shows one is on."""

import pathlib

from picture import both, box, circle, line, polygon, rim, without
from widgets import AMBER, BRASS_DARK, BRASS_LIGHT, CREAM, icon, sheet, sprite_list


def auto(p):
    for side in (-1, 1):
        def at(x, y, side=side):
            return 32 + side * x, y
        p.thing(polygon(at(23, 8), at(21, 18), at(-9, 46), at(-14, 41), at(13, 10)), "f2f6ff", "8d9ab5", 1.4)
        p.thing(line(*at(-13, 45), *at(-21, 54), 2.6), "a9713f", "6d4226", 1.2)
        p.thing(line(*at(-18, 37), *at(-5, 50), 2.6), BRASS_LIGHT, BRASS_DARK, 1.2)


def mount(p):
    shoe = without(both(circle(32, 29, 23), box(32, 48, 38, 18, 4)), circle(32, 29, 12), box(32, 50, 15, 30))
    p.thing(shoe, BRASS_LIGHT, BRASS_DARK)
    for x, y in ((32, 11), (20, 16), (44, 16), (14, 29), (50, 29), (19, 43), (45, 43)):
        p.fill(circle(x, y, 1.7), "4a3020")


def on(p):
    ring = without(circle(32, 32, 26), circle(32, 32, 23.5))
    p.glow(ring, AMBER, 6, 0.9)
    p.fill(rim(circle(32, 32, 25.5), 1.6), CREAM)


def make(out):
    pictures = {f"switch_{draw.__name__}": lambda draw=draw: icon(draw) for draw in (auto, mount, on)}
    sheet(pathlib.Path(out) / "UI", "switches", pictures, 512)
    sprite_list(pathlib.Path(out), "switches", pictures)
