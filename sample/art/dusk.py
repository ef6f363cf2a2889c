"""Paints the picture behind the start: lanterns rise over the town and its river."""

import pathlib

import numpy as np
from PIL import Image, ImageDraw, ImageFilter

import effects
from picture import ramp, rgb, save

OUT = pathlib.Path(__file__).parent.parent / "InternalRes/InternalLogin.velt3d/dusk.png"
# A screen shows the middle of the picture: 74 % of its width, and 59 to 74 % of its height.
WIDTH, HEIGHT = 1152, 648
FINE = 2  # samples per pixel and side
BANK = 0.655  # where the river begins, from the top

SKY = [(0.0, "080d26"), (0.22, "131a45"), (0.42, "31316e"), (0.54, "6d4a83"), (0.61, "b8697c"), (0.66, "f0a070")]


class Scene:
    def __init__(self):
        self.size = WIDTH * FINE, HEIGHT * FINE
        y, x = np.mgrid[0:self.size[1], 0:self.size[0]]
        self.x, self.y = (x + 0.5) / self.size[0], (y + 0.5) / self.size[1]
        self.colors = ramp(self.y, SKY)

    def put(self, color, alpha):
        self.colors += (color - self.colors) * alpha[..., None]

    def shape(self, draw, color):
        """Draws with places from 0 to 1."""
        mask = Image.new("L", self.size)
        pen = ImageDraw.Draw(mask)
        draw(lambda *points: pen.polygon([(x * self.size[0], y * self.size[1]) for x, y in points], 255))
        self.put(color, np.asarray(mask) / 255)

    def ridge(self, height, rough, seed, top, bottom):
        """Hills that fade into the haze at their feet."""
        line = height - rough * sum(np.sin(self.x[0] * k * 5.3 + seed * k * k) / k for k in range(1, 8))
        part = np.clip((self.y - line) / (BANK - height + 1e-3), 0, 1)
        self.put(rgb(top) * (1 - part[..., None]) + rgb(bottom) * part[..., None], (self.y > line) * 1.0)

    def lantern(self, x, y, size):
        """By its middle; as large as a part of the picture's height."""
        pixels = round(size * self.size[1])
        v, u = np.mgrid[0:pixels, 0:pixels] * 2 / pixels - 1
        painted = np.array([effects.sky_lantern(a, -b) for a, b in zip(u.ravel(), v.ravel())]).reshape(pixels, pixels, 4)
        left, top = round(x * self.size[0]) - pixels // 2, round(y * self.size[1]) - pixels // 2
        place = self.colors[max(top, 0):top + pixels, max(left, 0):left + pixels]
        painted = painted[max(-top, 0):, max(-left, 0):][:place.shape[0], :place.shape[1]]
        alpha = np.clip(painted[..., 3:], 0, 1)
        place += (painted[..., :3] - place * np.maximum(alpha, 0.3)) * alpha


def town(scene):
    dice = np.random.default_rng(4)
    windows = []

    def house(add, x, wide, high, roof):
        ground = BANK + 0.004
        add((x - wide, ground), (x - wide, BANK - high), (x + wide, BANK - high), (x + wide, ground))
        add((x - wide * 1.3, BANK - high + 0.002), (x, BANK - high - roof), (x + wide * 1.3, BANK - high + 0.002))
        for row in np.arange(0.012, high - 0.008, 0.018):
            for side in (-0.45, 0.45):
                if dice.random() < 0.5:
                    windows.append((x + side * wide, BANK - row))

    def draw(add):
        add((0.345, BANK + 0.004), (0.35, BANK - 0.026), (0.655, BANK - 0.026), (0.66, BANK + 0.004))
        for x in np.arange(0.352, 0.652, 0.009):
            add((x, BANK - 0.02), (x, BANK - 0.033), (x + 0.005, BANK - 0.033), (x + 0.005, BANK - 0.02))
        for x, wide, high, roof in ((0.352, 0.008, 0.048, 0.03), (0.41, 0.007, 0.06, 0.045), (0.437, 0.016, 0.04, 0.022),
                                    (0.468, 0.009, 0.085, 0.06), (0.5, 0.013, 0.105, 0.085), (0.53, 0.008, 0.075, 0.055),
                                    (0.566, 0.017, 0.042, 0.024), (0.594, 0.007, 0.062, 0.045), (0.648, 0.008, 0.048, 0.03)):
            house(add, x, wide, high, roof)

    scene.shape(draw, rgb("1d1738"))
    for x, y in windows:
        scene.shape(lambda add: add((x - 0.0011, y), (x - 0.0011, y - 0.006), (x + 0.0011, y - 0.006), (x + 0.0011, y)),
                    rgb("ffc866"))
        scene.put(rgb("ff9d4a"), 0.3 * np.exp(-((scene.x - x) * 170) ** 2 - ((scene.y - y + 0.003) * 95) ** 2))


def river(scene):
    """Mirrors what stands above it, broken by waves."""
    high, wide = scene.colors.shape[:2]
    bank = round(BANK * high)
    rows = np.arange(high - bank)
    depth = rows / (high - bank)
    mirrored = np.clip(bank - 1 - (rows * 1.15).astype(int), 0, bank - 1)
    wave = (np.sin(38 * np.log(0.06 + depth)) * (1 + 13 * depth)).astype(int)
    columns = np.clip(np.arange(wide)[None] + wave[:, None], 0, wide - 1)
    image = scene.colors[mirrored[:, None], columns]
    blurred = Image.fromarray((np.clip(image, 0, 1) * 255).astype(np.uint8)).filter(ImageFilter.BoxBlur(4))
    dark = np.minimum(0.36 + 1.1 * depth, 0.8)[:, None, None]
    scene.colors[bank:] = np.asarray(blurred) / 255 * (1 - dark) + rgb("0a1130") * dark
    scene.put(rgb("ffc79a"), 0.35 * np.exp(-(abs(scene.y - BANK) * high / 2.4) ** 2))


def make():
    scene = Scene()
    dice = np.random.default_rng(3)
    scene.put(rgb("ffb37a"), 0.55 * np.exp(-((scene.x - 0.5) * 2.6) ** 2 - ((scene.y - BANK) * 9) ** 2))
    for _ in range(420):
        x, y = dice.integers(2, scene.size[0] - 2), dice.integers(2, int(scene.size[1] * 0.45))
        scene.colors[y:y + 2, x:x + 2] += dice.random() ** 2 * 0.75
    scene.ridge(0.565, 0.016, 1.3, "5a4479", "a0658a")
    scene.ridge(0.605, 0.012, 4.1, "3b2f5f", "6d4a7c")
    town(scene)
    for _ in range(34):
        near = dice.random() ** 2.6
        x, y = dice.uniform(0.06, 0.94), dice.uniform(0.1, 0.55)
        if abs(x - 0.5) < 0.24 and y < 0.42:
            y = 0.42 + y * 0.2  # the title stands there
            near *= 0.25
        scene.lantern(x, y, 0.03 + 0.13 * near)
    river(scene)
    small = scene.colors.reshape(HEIGHT, FINE, WIDTH, FINE, 3).mean((1, 3))
    pixels = np.clip(small * 255 + 0.5, 0, 255).astype(np.uint8)
    save(OUT, np.dstack([pixels, np.full(pixels.shape[:2], 255, np.uint8)]))
