"""The ground's layers: textures that repeat without a seam. North is up while they are painted."""

import numpy as np
from PIL import Image, ImageDraw

from people import smooth
from shape import color

SIZE = 512
Y, X = np.mgrid[0:SIZE, 0:SIZE] / SIZE


def noise(seed, waves):
    """About so many bumps along a side, with a deviation of 1."""
    white = np.random.default_rng(seed).normal(size=(SIZE, SIZE))
    frequency = np.hypot(*np.meshgrid(*[np.fft.fftfreq(SIZE, 1 / SIZE)] * 2))
    field = np.fft.ifft2(np.fft.fft2(white) * np.exp(-(frequency / waves - 1) ** 2 * 3)).real
    return (field - field.mean()) / field.std()


def mix(a, b, part):
    a, b = (color(c) if isinstance(c, str) else c for c in (a, b))
    return a + (b - a) * np.clip(part, 0, 1)[..., None]


def strewn(base, seed, count, draw):
    """Calls `draw(pen, x, y, dice)` for so many places; what leaves at one edge comes in opposite."""
    layer = Image.new("RGBA", (SIZE * 4, SIZE * 4))
    pen, dice = ImageDraw.Draw(layer), np.random.default_rng(seed)
    for x, y in sorted(dice.uniform(SIZE, SIZE * 3, (count, 2)), key=lambda at: at[1]):
        draw(pen, x, y, dice)
    small = np.asarray(layer.resize((SIZE * 2, SIZE * 2), Image.BOX)) / 255
    for part in (small[y:y + SIZE, x:x + SIZE] for y in (0, SIZE) for x in (0, SIZE)):
        base = base + (part[..., :3] - base) * part[..., 3:]
    return base


def ink(paint, alpha, gain=1.0):
    return (*(np.clip(color(paint) * gain, 0, 1) * 255).astype(int), int(alpha * 255))


def tufts(paints, high, alpha):
    def draw(pen, x, y, dice):
        paint = ink(dice.choice(paints), alpha, dice.uniform(0.94, 1.06))
        for lean in np.linspace(-0.5, 0.5, dice.integers(2, 5)) + dice.normal(0, 0.15):
            foot, tip = x + lean * 12, high * dice.uniform(0.6, 1.2)
            pen.polygon([(foot - 3.5, y), (foot + 3.5, y), (foot + lean * tip, y - tip)], paint)
    return draw


def pebbles(paints, large):
    def draw(pen, x, y, dice):
        w = large * dice.uniform(0.35, 1) ** 2 + 2
        h, paint = w * dice.uniform(0.6, 0.9), dice.choice(paints)
        pen.ellipse((x - w, y - h + 3, x + w + 1, y + h + 3), ink("40302c", 0.35))
        pen.ellipse((x - w, y - h, x + w, y + h), ink(paint, 0.9))
        pen.ellipse((x - w * 0.7, y - h * 0.9, x + w * 0.5, y + h * 0.2), ink(paint, 0.9, 1.1))
    return draw


def leaves(paints):
    def draw(pen, x, y, dice):
        angle = dice.uniform(0, np.pi)
        a, b = np.array([np.cos(angle), np.sin(angle)]) * dice.uniform(7, 13)
        pen.polygon([(x - a, y - b), (x - b / 2, y + a / 2), (x + a, y + b), (x + b / 2, y - a / 2)],
                    ink(dice.choice(paints), 0.7))
    return draw


def cells(seed, count, jitter, wobble):
    """Stones in staggered rows: each pixel's stone, and how deep inside it the pixel lies."""
    dice = np.random.default_rng(seed)
    row, column = np.mgrid[0:count, 0:count]
    middles = np.stack([column + row % 2 / 2, row], -1) + dice.uniform(-jitter, jitter,
                                                                       (count, count, 2))
    x, y = X + noise(seed, 14) * wobble, Y + noise(seed + 1, 14) * wobble
    far = np.stack([np.hypot((x - a + 0.5) % 1 - 0.5, (y - b + 0.5) % 1 - 0.5)
                    for a, b in middles.reshape(-1, 2) / count])
    # The soft minimum of the distances to all its edges rounds a stone's corners.
    edges = np.exp(-(far - far.min(0)) * count * 11).sum(0) - 1
    return far.argmin(0), -np.log(edges + 1e-9) / 11


def paved(stone, inside, paints, joint, seed, gap, bevel):
    dice = np.random.default_rng(seed)
    own = np.array([color(dice.choice(paints)) * dice.uniform(0.93, 1.06)
                    for _ in range(stone.max() + 1)])
    rise = smooth(gap * 0.5, bevel, inside)
    slope = np.roll(rise, 1, 0) - np.roll(rise, -1,
                                          0) + (np.roll(rise, -1, 1) - np.roll(rise, 1, 1)) * 0.6
    light = 0.88 + 0.12 * rise + np.clip(slope * 0.45, -0.13, 0.13)
    light += noise(seed, 22) * 0.018 + noise(seed + 1, 80) * 0.012
    return mix(joint, own[stone] * light[..., None], smooth(gap * 0.4, gap, inside))


def grass():
    base = mix("6a9452", "80a458", 0.5 + 0.22 * noise(1, 5) + 0.15 * noise(2, 16))
    base = strewn(base, 3, 900, tufts(["5a8846", "608f48"], 30, 0.6))
    return strewn(base, 4, 1000, tufts(["90b262", "84a85c", "9cb868"], 26, 0.6))


def moss():
    base = mix("53794a", "668a4c", 0.5 + 0.3 * noise(5, 6) + 0.15 * noise(6, 24))
    base = mix(base, "6b6444", smooth(0.7, 1.8, noise(7, 5) + 0.4 * noise(8, 26)) * 0.7)
    base = strewn(base, 9, 500, tufts(["476c44", "729650"], 20, 0.6))
    return strewn(base, 10, 200, leaves(["8d8448", "9c7a42", "7d9650", "5a5a3c"]))


def sedge():
    base = mix("66784c", "84905a", 0.5 + 0.28 * noise(32, 6) + 0.16 * noise(33, 22))
    base = strewn(base, 34, 700, tufts(["52684a", "5c6c48"], 44, 0.65))
    return strewn(base, 35, 650, tufts(["9ca468", "8a9c64", "b0a870"], 40, 0.6))


def mud():
    base = mix("5e5a46", "74694c", 0.5 + 0.3 * noise(36, 6) + 0.18 * noise(37, 28))
    base = mix(base, "56686c", smooth(1.0, 1.25, noise(38, 7) + 0.25 * noise(39, 24)) * 0.8)
    return strewn(base, 40, 200, tufts(["66784c", "7c8450"], 26, 0.7))


def dirt():
    base = mix("b39468", "c4a878", 0.5 + 0.25 * noise(11, 5) + 0.16 * noise(12, 20) +
               0.12 * noise(13, 90))
    base = mix(base, "9c7f5c", smooth(0.9, 1.3, noise(14, 9) + 0.3 * noise(15, 40)) * 0.35)
    return strewn(base, 16, 170, pebbles(["b8aa94", "a39684", "cdb890"], 11))


def soil():
    furrows = np.sin((Y + noise(17, 7) * 0.003) * 2 * np.pi * 7)
    base = mix("6a5040", "8c6c4c", 0.5 + 0.36 * furrows + 0.14 * noise(18, 50) + 0.1 * noise(19, 8))
    return strewn(base, 20, 220, pebbles(["8a6e52", "7a5e48"], 8))


def cobble():
    return paved(*cells(21, 8, 0.27, 0.0015), ["b0a89e", "a59e9a", "b9ae9c", "9d9898"],
                 mix("776c60", "6a7a52", smooth(0.3, 1.2, noise(22, 4))), 23, 0.075, 0.3)


def rock():
    return paved(*cells(24, 6, 0.45, 0.004), ["84828a", "7a7a84", "8c8888"],
                 mix("5c5c66", "53704a", smooth(-0.5, 0.6, noise(25, 4))), 26, 0.05, 0.35)


def slabs():
    """Large rectangles in courses, worn at the edges."""
    rows = 6
    row = (Y * rows).astype(int)
    across = np.array([5, 4, 6, 4, 5, 6])[row]
    along = (X + np.array([0, 0.1, 0.37, 0.2, 0.07, 0.3])[row]) % 1 * across
    edges = np.stack([0.5 - abs(Y * rows % 1 - 0.5), (0.5 - abs(along % 1 - 0.5)) * rows / across])
    inside = -np.log(np.exp(-edges * 30).sum(0)) / 30 + noise(27, 24) * 0.005
    base = paved(row * 6 + along.astype(int), inside, ["99a0a4", "8d969e", "a2a49f", "89949a"],
                 mix("4e5860", "4c6a52", smooth(-0.2, 0.9, noise(28, 4))), 29, 0.026, 0.09)
    cracks = smooth(0.03, 0, cells(30, 4, 0.5, 0.005)[1]) * smooth(0.5, 1, noise(31, 4))
    return mix(base, "565e68", cracks * 0.6)


def bumps(image):
    """The normal map of a texture whose joints are dark: red leans to the right, green upwards."""
    rise = image.mean(-1) + 0
    for _ in range(2):  # without the grain
        rise = sum(np.roll(rise, (y, x), (0, 1)) for y in (-1, 0, 1) for x in (-1, 0, 1)) / 9
    lean = np.stack([np.roll(rise, 1, 1) - np.roll(rise, -1, 1),
                     np.roll(rise, -1, 0) - np.roll(rise, 1, 0), np.full(rise.shape, 0.12)], -1)
    return lean / np.linalg.norm(lean, axis=-1, keepdims=True) * 0.5 + 0.5


def make(out):
    folder = out / "Textures/Ground"
    folder.mkdir(parents=True, exist_ok=True)


    def save(image, name):
        pixels = (np.clip(image, 0, 1) * 255).round().astype(np.uint8)
        # On a tile the image's top lies to the south.
        Image.fromarray(pixels[::-1]).save(folder / f"{name}.jpg", quality=88)

    for layer in (grass, moss, sedge, mud, dirt, soil, cobble, rock, slabs):
        image = layer()
        save(image, layer.__name__)
        if layer in (moss, cobble, slabs):  # the vault's, whose ground glistens
            save(bumps(image), layer.__name__ + "_n")
