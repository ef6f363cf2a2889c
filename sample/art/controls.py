"""What the client's own widgets ask for by name: digits, menu entries, arrows, a flip-book; and the joystick."""

import pathlib

import numpy as np

import widgets
from picture import INK, Picture, both, circle, grown, line, polygon, rim, star
from widgets import AMBER, AMBER_DARK, BRASS_DARK, BRASS_LIGHT, CREAM, NIGHT, NIGHT_DARK, SLATE, SLATE_DARK


def curve(x, y, wide, high, begin, end):
    """Points on an ellipse; degrees clockwise from the top."""
    return [(x + wide * np.sin(a), y - high * np.cos(a)) for a in np.radians(np.linspace(begin, end, 24))]


# The strokes of each character, in a cell of 26 by 36.
DIGITS = {
    "0": [curve(13, 18, 7, 12, 0, 360)],
    "1": [[(8.5, 10.5), (14.5, 6), (14.5, 30)]],
    "2": [curve(13, 12.5, 6.5, 6.5, -75, 130) + [(6.5, 30), (20, 30)]],
    "3": [curve(12.5, 11.6, 6.2, 5.6, -60, 180), curve(12.5, 23.6, 7, 6.4, 0, 245)],
    "4": [[(17, 30), (17, 6), (5.5, 23.5), (21, 23.5)]],
    "5": [[(19, 6), (8.5, 6)] + curve(12.5, 22.6, 7.2, 7.4, -45, 240)],
    "6": [curve(13, 23, 7, 7, 0, 360), curve(17, 22, 11, 16, -90, 0)],
    "7": [[(6, 6), (20, 6), (11, 30)]],
    "8": [curve(13, 11.4, 5.8, 5.4, 0, 360), curve(13, 23.4, 7, 6.6, 0, 360)],
    "9": [curve(13, 13, 7, 7, 0, 360), curve(9, 14, 11, 16, 90, 180)],
    "~": [[(18, 5), (8, 31)]],
}


def stroke(points, width):
    return both(*[line(*a, *b, width) for a, b in zip(points, points[1:])])


def digit(strokes):
    p, shape = Picture(26, 36), both(*[stroke(points, 2.5) for points in strokes])
    p.fill(grown(shape, 1.8), INK)
    p.fill(shape, "fff3c4", AMBER, between=(6, 30))
    return p, None


def arrow(*points):
    p = Picture(32, 32)
    p.thing(stroke(points, 2.6), BRASS_LIGHT, AMBER_DARK, 1.4)
    return p, None


def sparkle(frame, frames=8):
    p, size = Picture(64, 64), 0.55 - 0.45 * np.cos(2 * np.pi * (frame + 0.5) / frames)
    p.glow(circle(32, 32, 2), AMBER, 8 + 22 * size, 0.8)
    p.fill(star(32, 32, 6 + 22 * size, 2 + 4 * size, 4, 90 * frame / frames), "ffffff", CREAM)
    return p, None


def stick_ring():
    p, shape = Picture(200, 200), circle(100, 100, 94)
    p.fill(shape, NIGHT, NIGHT_DARK, alpha=0.45)
    p.fill(rim(grown(shape, 1.2), 5.4), INK, alpha=0.7)
    p.fill(rim(shape, 3), BRASS_LIGHT, BRASS_DARK, between=(8, 192))
    p.fill(rim(circle(100, 100, 58), 1.2), BRASS_LIGHT, alpha=0.3)
    for tip in compass(100, 84, 13, 11):
        p.thing(tip, BRASS_LIGHT, AMBER_DARK, 1.2)
    return p, None


def stick_knob():
    p, shape = Picture(96, 96), circle(48, 47, 41)
    p.glow(circle(48, 50, 40), "05070c", 6, 0.6)
    widgets.brass(p, shape, 3, (6, 88))
    p.fill(grown(shape, -4), SLATE, NIGHT_DARK, between=(8, 86))
    for tip in compass(48, 29, 11, 9, dy=-1):
        p.thing(tip, BRASS_LIGHT, AMBER_DARK, 1.2)
    p.thing(circle(48, 47, 7), CREAM, AMBER, 1.2)
    return p, None


def compass(middle, reach, length, half_width, dy=0):
    """Four triangles that point away from the middle."""
    for x, y in (0, 1), (1, 0), (0, -1), (-1, 0):
        corners = (reach, 0), (reach - length, half_width), (reach - length, -half_width)
        yield polygon(*[(middle + x * out - y * side, middle + dy + y * out + x * side) for out, side in corners], r=1)


PICTURES = {
    **{f"num_a_{name}": lambda strokes=strokes: digit(strokes) for name, strokes in DIGITS.items()},
    **{f"xulie_1_{frame}": lambda frame=frame: sparkle(frame) for frame in range(8)},
    "commonbtn_btn_noselect": lambda: widgets.button(SLATE, SLATE_DARK, "8fb0d6"),
    "commonbtn_btn_selectbtn": lambda: widgets.button("e09a3e", "a8541f", BRASS_LIGHT),
    "arrow_down": lambda: arrow((7, 12), (16, 21), (25, 12)),
    "arrow_right": lambda: arrow((12, 7), (21, 16), (12, 25)),
    "stick_ring": stick_ring,
    "stick_knob": stick_knob,
}


def make(out):
    out = pathlib.Path(out)
    widgets.sheet(out / "UI", "controls", PICTURES, 1024)
    widgets.sprite_list(out, "controls", PICTURES)
