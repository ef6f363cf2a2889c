"""Painted words: the bitmap fonts of the notices, the digits that count up, and the maps' names."""

import json
import pathlib

import numpy as np
from PIL import Image, ImageDraw, ImageFilter, ImageFont

import logo
from picture import DENSITY, INK, Picture, both, box, circle, polygon, rgb, save
from widgets import BRASS, BRASS_DARK, BRASS_LIGHT, sheet, sprite_list

FONT = pathlib.Path(__file__).parent.parent / "InternalRes/Font.velt3d/Text.otf"
RIM = 2.2  # of the ink around letters

GOLD, GREEN, BLUE = ("fff3b8", "f0a030"), ("eaffc8", "6cc84a"), ("dcf4ff", "4aa8f0")
MAPS = {"mapname_lanternfall": "Lanternfall", "mapname_reeds": "The Long Reeds",
        "mapname_vault": "The Sunken Vault", "mapname_warden": "The Warden's Hall"}


def font_of(size, path=FONT):
    return ImageFont.truetype(str(path), round(size * DENSITY))


def write(picture, text, size, x, base, colors, font=None):
    """Letters with an inked rim and a shadow; x is their middle. Those of the usual font are made bold."""
    def mask(grow, blur=0):
        image = Image.new("L", picture.alpha.shape[::-1])
        ImageDraw.Draw(image).text((x * DENSITY, base * DENSITY), text, 255, font or font_of(size), "ms",
                                   stroke_width=round(grow * DENSITY), stroke_fill=255)
        return np.asarray(image.filter(ImageFilter.GaussianBlur(blur * DENSITY))) / 255

    weight = 0 if font else size / 36
    picture.put(rgb("05070c"), np.roll(mask(weight + RIM, 0.8), DENSITY, 0) * 0.6)
    picture.put(rgb(INK), mask(weight + RIM))
    part = np.clip((picture.y - base) / (0.75 * size) + 1, 0, 1)[..., None]
    picture.put(rgb(colors[0]) * (1 - part) + rgb(colors[1]) * part, mask(weight))


def word(text, size, colors):
    """The picture of a word, and how far the pen moves."""
    advance = font_of(size).getlength(text) / DENSITY + size / 12
    picture = Picture(round(advance + 2 * RIM + 3), round(size * 1.2))
    write(picture, text, size, picture.width / 2, size * 0.92, colors)
    return picture, advance


def bitmap_font(folder, name, words, colors, size=30):
    """Digits and signs as themselves, and the letters of `words` as whole words. The client asks
    for a font size of 20 and gets `size`."""
    glyphs = {letter: word(words.get(letter, letter), size, colors)
              for letter in [*"0123456789+()% ", *words]}
    high = glyphs["0"][0].alpha.shape[0]
    rgba, places, x, y = np.zeros((256, 512, 4), np.uint8), {}, 4, 4
    for letter, (picture, advance) in glyphs.items():
        wide = picture.alpha.shape[1]
        if x + wide + 4 > 512:
            x, y = 4, y + high + 4
        rgba[y:y + high, x:x + wide] = np.clip(np.dstack([picture.rgb, picture.alpha]) * 255 + 0.5, 0, 255)
        places[letter] = [x, y, wide, high, round(advance * DENSITY)]
        x += wide + 4
    folder.mkdir(exist_ok=True)
    save(folder / f"{name}.glyphs.png", rgba)
    lines = ",\n".join(f"        {json.dumps(letter)}: {place}" for letter, place in places.items())
    (folder / f"{name}.font.json").write_text(
        f'{{\n    "size": {20 * DENSITY},\n    "glyphs": {{\n{lines}\n    }}\n}}\n')


def map_name(text):
    """The name on a dark veil, over a brass rule."""
    p = Picture(500, 100)
    fade = np.clip(1 - np.hypot((p.x - 250) / 250, (p.y - 50) / 50), 0, 1)
    p.put(rgb("05070c"), np.clip(fade * 1.6, 0, 1) * 0.6)
    write(p, text, 39, 250, 55, GOLD, font_of(39, logo.FONT))
    for side in (-1, 1):
        p.thing(polygon((250 + side * 14, 74), (250 + side * 190, 76), (250 + side * 14, 78)),
                BRASS_LIGHT, BRASS, 0.8)
    p.thing(polygon((250, 68), (258, 76), (250, 84), (242, 76)), BRASS_LIGHT, BRASS_DARK, 1.2)
    return p, None


def rising():
    """The arrow beside a number that has grown."""
    p = Picture(40, 44)
    p.glow(circle(20, 22, 6), "6cc84a", 14, 0.6)
    p.thing(both(polygon((20, 5), (34, 22), (6, 22), r=1), box(20, 29, 13, 18, 2)), *GREEN)
    return p, None


def make(out):
    out = pathlib.Path(out)
    bitmap_font(out / "Font", "exp_01", {"!": "EXP"}, GOLD, 22)
    bitmap_font(out / "Font", "main_sp", {":": "SP"}, BLUE, 22)
    bitmap_font(out / "Font", "new_battlenum", {";": "Power"}, GOLD)
    pictures = {f"num_gain_{letter}": lambda letter=letter: (word(letter, 34, GREEN)[0], None)
                for letter in "0123456789+"}
    pictures |= {name: lambda text=text: map_name(text) for name, text in MAPS.items()}
    pictures |= {f"num_h_{digit}": lambda digit=digit: (word(digit, 120, GOLD)[0], None) for digit in "12345"}
    pictures["rising"] = rising
    sheet(out / "UI", "lettering", pictures, 1024)
    sprite_list(out, "lettering", pictures)
