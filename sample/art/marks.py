"""Small pictures that the client asks for by name: emoticons, the parts of a voice message, the
frames of items, name plates, quest marks, and the signs of the callings."""

import pathlib

from picture import (INK, Picture, both, box, circle, common, grown, line, polygon, rim, star,
                     without)
from widgets import (AMBER_DARK, BUSTS, CREAM, LEAF, LEAF_DARK, NIGHT_DARK, RED,
                     STEEL, STEEL_DARK, icon, sheet, sprite_list)

PAPER = "fbf3de"
QUALITIES = {"white": "d8d4c8", "blue": "5fb7e8", "purple": "b07be8", "orange": "f0a040",
             "red": "e8554e", "pink": "f08cb4"}


# ---- emoticons ----

def bow(x, y, r, up=False):
    """The lower or upper part of a ring."""
    return common(rim(circle(x, y, r), 1.9), box(x, y + (-r if up else r), 3 * r, 1.5 * r))


EYES = both(line(11.5, 12, 11.5, 14, 1.6), line(20.5, 12, 20.5, 14, 1.6))
GRIN = common(circle(16, 18, 7.5), box(16, 24, 20, 12))


def face(*features, colors=("ffe27a", "f0a030"), extra=None):
    def draw():
        p = Picture(32, 32)
        p.thing(circle(16, 16, 13.6), *colors, outline=1.4)
        p.fill(both(*features), INK)
        if extra:
            p.fill(*extra)
        return p, None
    return draw


def thing(shape, light, dark, size=32):
    def draw():
        p = Picture(size, size)
        p.thing(shape, light, dark, outline=1.5)
        return p, None
    return draw


EMOTICONS = {
    "smile": face(EYES, bow(16, 16, 8)),
    "laugh": face(bow(11, 14.5, 3.6, True), bow(21, 14.5, 3.6, True), GRIN,
                  extra=(common(grown(GRIN, -1.2), circle(16, 27, 5)), "e8554e")),
    "wink": face(line(11.5, 12, 11.5, 14, 1.6), line(18.5, 13.4, 23.5, 13, 1), bow(16, 16, 8)),
    "wow": face(EYES, circle(16, 22, 3.4)),
    "sad": face(EYES, bow(16, 27, 7, True), extra=(line(22.5, 17, 22.5, 21, 0.6, 2), "5fb7e8")),
    "angry": face(EYES, line(8.5, 9, 14, 11.5, 1), line(23.5, 9, 18, 11.5, 1),
                  bow(16, 27, 6.5, True), colors=("ff9a6a", "d8453a")),
    "heart": thing(both(circle(10.6, 12, 7), circle(21.4, 12, 7),
                        polygon((5.4, 16.4), (26.6, 16.4), (16, 28))), "ff7a6e", RED),
    "star": thing(star(16, 17, 14.5, 6.8, 5), "fff0a0", AMBER_DARK),
}


# ---- the others ----

def voice_bubble():
    p, shape = Picture(48, 36), box(24, 18, 44, 32, 10)
    p.fill(grown(shape, 1), INK)
    p.fill(shape, LEAF, LEAF_DARK)
    return p, (14, 14, 14, 14)


def voice_icon():
    p = Picture(24, 24)
    waves = common(both(circle(5, 12, 2.4), rim(circle(5, 12, 9), 2.2), rim(circle(5, 12, 15), 2.2)),
                   polygon((0, 12), (24, -8), (24, 32)))
    p.fill(grown(waves, 1), INK)
    p.fill(waves, CREAM)
    return p, None


def microphone():
    p = Picture(64, 64)
    cradle = common(rim(box(32, 22, 36, 50, 18), 4), box(32, 43, 64, 32))
    p.thing(both(cradle, line(32, 46, 32, 56, 2), line(22, 57, 42, 57, 2.2)), STEEL, STEEL_DARK)
    p.thing(box(32, 22, 19, 33, 9.5), CREAM, AMBER_DARK)
    return p, None


def item_frame(code):
    p, shape = Picture(72, 72), box(36, 36, 68, 68, 10)
    p.fill(shape, NIGHT_DARK, code, alpha=0.55)
    p.fill(rim(shape, 2.6), code)
    return p, (16, 16, 16, 16)


def plate_back():
    """Behind a health bar, or the name of a drop."""
    p = Picture(14, 10)
    p.fill(box(7, 5, 13.6, 9.6, 4), INK, alpha=0.85)
    return p, (5, 4.5, 5, 4.5)


def plate_fill():
    """White, to be tinted."""
    p = Picture(68, 6)
    p.fill(box(34, 3, 68, 6, 2.4), "ffffff", "b4b4b4")
    return p, None


def speech_bubble():
    p, shape = Picture(36, 36), box(18, 18, 33, 33, 12)
    p.fill(grown(shape, 1.2), INK)
    p.fill(shape, PAPER)
    return p, (15, 15, 15, 15)


def speech_tail():
    """Its upper edge covers the bubble's outline."""
    p, shape = Picture(20, 12), polygon((1.5, -1), (18.5, -1), (10, 10))
    p.fill(common(grown(shape, 1.2), box(10, 8.5, 20, 13)), INK)
    p.fill(shape, PAPER)
    return p, None


CALL = both(line(24, 9, 24, 27, 5, 3), circle(24, 39, 4.2))
QUESTION = both(without(rim(circle(24, 16, 12), 6), box(14, 26, 20, 20)), line(24, 25, 24, 29, 3),
                circle(24, 40, 4))
QUEST_MARKS = {"none": thing(both(box(24, 21, 38, 26, 11), polygon((14, 30), (26, 30), (12, 42))),
                             CREAM, STEEL_DARK, 48),
               "get": thing(CALL, "fff0a0", AMBER_DARK, 48),
               "cantget": thing(CALL, STEEL, STEEL_DARK, 48),
               "submit": thing(QUESTION, "fff0a0", AMBER_DARK, 48)}


def make(out):
    pictures = {f"emoticon_{name}": draw for name, draw in EMOTICONS.items()}
    pictures |= {"chattitle_bg_unread": voice_bubble, "chattitle_icon_unread": voice_icon}
    pictures |= {f"itemcolor_icon_{name}": lambda code=code: item_frame(code)
                 for name, code in QUALITIES.items()}
    pictures |= {f"maininterface_icon_npc{name}": draw for name, draw in QUEST_MARKS.items()}
    for calling, bust in BUSTS.items():
        for prefix in ("chaptericon_icon_loginselect", "createrole_icon"):
            pictures[f"{prefix}_{calling}"] = lambda bust=bust: icon(bust)
    pictures["microphone"] = microphone
    pictures |= {"plate_back": plate_back, "plate_fill": plate_fill, "speech_bubble": speech_bubble,
                 "speech_tail": speech_tail}
    sheet(pathlib.Path(out) / "UI", "marks", pictures, 1024)
    sprite_list(pathlib.Path(out), "marks", pictures)
