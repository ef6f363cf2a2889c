"""The name of the game, carved from lantern gold. Its last letter is a lamp post. The letters are those
of Berenika Bold, © 2011 wmk69, under the SIL Open Font License 1.1 (Debian's fonts-klaudia-berenika)."""

import pathlib

import numpy as np
from PIL import Image, ImageDraw, ImageFilter, ImageFont

from picture import DENSITY, Picture, ramp, rgb, save

OUT = pathlib.Path(__file__).parent.parent / "InternalRes/InternalLogin.velt3d/logo.png"
FONT = "/usr/share/fonts/truetype/klaudia-berenika/Berenika-Bold.ttf"
WIDTH, HEIGHT = 720, 150  # in units of the widgets
FINE = 3  # samples per pixel and side
UNIT = DENSITY * FINE
BASE = 102

INK, DEEP = "170d22", "3a1430"
FACE = ((0, "fff6cf"), (0.42, "ffd978"), (0.72, "f6a63e"), (1, "c9602a"))


class Sheet:
    """Shapes in black and white, drawn in units."""

    def __init__(self):
        self.image = Image.new("L", (WIDTH * UNIT, HEIGHT * UNIT))
        self.draw = ImageDraw.Draw(self.image)

    def mask(self):
        return np.asarray(self.image) > 127

    def letter(self, text, size, x, base):
        font = ImageFont.truetype(FONT, round(size * UNIT))
        self.draw.text((x * UNIT, base * UNIT), text, 255, font, "ls")
        return x + font.getlength(text) / UNIT

    def area(self, *points):
        self.draw.polygon([(x * UNIT, y * UNIT) for x, y in points], 255)

    def stroke(self, points, widths):
        """A band along a curve, as wide as told at its beginning, middle and end."""
        points = np.array(points, float)
        t = np.linspace(0, 1, 90)[:, None]
        a, b, c, d = points
        curve = a * (1 - t) ** 3 + 3 * b * t * (1 - t) ** 2 + 3 * c * t * t * (1 - t) + d * t ** 3
        way = np.gradient(curve, axis=0)
        side = np.stack([-way[:, 1], way[:, 0]], 1) / np.hypot(*way.T)[:, None]
        half = np.interp(t[:, 0], (0, 0.5, 1), widths)[:, None] / 2
        self.area(*map(tuple, curve + side * half), *map(tuple, (curve - side * half)[::-1]))


def depth(mask, limit):
    """How far each inner point is from the rim, up to a limit, in units."""
    reach = round(limit * UNIT)
    far = np.where(mask, np.float32(1e6), np.float32(0))
    for axis in (0, 1):
        best = far.copy()
        for step in range(1, reach + 1):
            for way in (step, -step):
                np.minimum(best, np.roll(far, way, axis) + np.float32(step * step), out=best)
        far = best
    return np.minimum(np.sqrt(far) / UNIT, limit)


def blurred(mask, units):
    image = Image.fromarray((np.clip(mask, 0, 1) * 255).astype(np.uint8))
    return np.asarray(image.filter(ImageFilter.GaussianBlur(units * UNIT)), np.float32) / 255


def grown(mask, units):
    """The mask with a rim of so many units."""
    return depth(~mask, units) < units - 0.5 / UNIT


class Layers(Picture):
    """Several samples for each pixel, which are averaged at the end."""

    def __init__(self):
        shape = (HEIGHT * UNIT, WIDTH * UNIT)
        self.y, self.x = np.mgrid[0:shape[0], 0:shape[1]].astype(np.float32) / UNIT
        self.rgb, self.alpha = np.zeros(shape + (3,), np.float32), np.zeros(shape, np.float32)

    def bytes(self):
        def small(values):
            high, wide = HEIGHT * DENSITY, WIDTH * DENSITY
            return values.reshape(high, FINE, wide, FINE, -1).mean((1, 3))
        alpha = small(self.alpha)
        colors = small(self.rgb * self.alpha[..., None]) / np.maximum(alpha, 1e-4)
        colors = np.where(alpha > 1e-3, colors, rgb(INK))
        return np.clip(np.concatenate([colors, alpha], -1) * 255 + 0.5, 0, 255).astype(np.uint8)


def words():
    """The name, and where its last letter ends."""
    sheet = Sheet()
    x = sheet.letter("L", 132, 22, BASE + 12) - 5
    for letter in "anternfal":
        x = sheet.letter(letter, 90, x, BASE) + (-1.5 if letter in "rf" else 0.8)
    end = sheet.letter("l", 112, x, BASE)
    sheet.stroke([(24, BASE + 9), (150, BASE + 34), (380, BASE + 26), (end + 6, BASE + 12)], (6, 6, 0.8))
    return sheet.mask(), end


def lantern(layers, x, y, wall):
    """Hangs at (x, y) from an arm of iron on the wall, which is some way to the left."""
    def part(*points):
        sheet = Sheet()
        sheet.area(*[(x + across, y + down) for across, down in points])
        return sheet.mask()

    arm = Sheet()
    arm.stroke([(x - wall, y - 11), (x - wall / 2, y - 16), (x + 2, y - 17), (x, y - 2)], (4.4, 3.4, 2.6))
    arm.stroke([(x - wall, y + 14), (x - wall + 3, y), (x - wall + 14, y - 4), (x - 7, y - 13)], (3, 2.6, 2.2))
    lid = part((-3, -4), (3, -4), (5, 1), (14, 9), (-14, 9), (-5, 1))
    glass = part((-11.5, 10), (11.5, 10), (8, 36), (-8, 36))
    foot = part((-9.5, 35), (9.5, 35), (7, 40), (-7, 40))
    bars = part((-4.4, 10), (-3, 10), (-2.2, 36), (-3.4, 36)) | part((4.4, 10), (3, 10), (2.2, 36), (3.4, 36))
    iron = arm.mask() | lid | foot
    far = np.hypot(layers.x - x, layers.y - y - 22)
    layers.put(rgb("ffb04a"), np.clip(1 - far / 52, 0, 1) ** 2.2 * 0.85)
    layers.put(rgb(INK), grown(iron | glass, 2.2).astype(np.float32))
    layers.put(ramp(np.clip((layers.y - y + 18) / 60, 0, 1), ((0, "8b7fa6"), (1, "3a3152"))), iron.astype(np.float32))
    layers.put(ramp(np.clip(np.hypot(layers.x - x, (layers.y - y - 25) * 0.7) / 13, 0, 1),
                    ((0, "ffffff"), (0.45, "fff0ae"), (1, "ffb13e"))), glass.astype(np.float32))
    layers.put(rgb("a85a22"), bars * np.float32(0.55))


def make():
    mask, end = words()
    layers = Layers()

    rim, rim2 = grown(mask, 2.8), grown(mask, 4.6)
    layers.put(rgb(INK), np.roll(blurred(rim2, 5), 4 * UNIT, 0) * 0.75)
    layers.put(rgb(DEEP), rim2.astype(np.float32))
    layers.put(rgb(INK), rim.astype(np.float32))

    # Carved: the strokes rise to a ridge, and light falls on them from the upper left.
    high = blurred(depth(mask, 7) / 7, 0.35) * 7
    down, right = np.gradient(high * UNIT)
    light = np.clip(right * 0.5 + down * 0.85, -1, 1)
    face = ramp(np.clip((layers.y - (BASE - 80)) / 96, 0, 1), FACE)
    face = np.where(light[..., None] < 0, face * (1 + light[..., None] * 0.42),
                    face + (1 - face) * light[..., None] * 0.5)
    layers.put(face, mask.astype(np.float32))
    lantern(layers, end + 27, BASE - 62, 38)
    save(OUT, layers.bytes())
