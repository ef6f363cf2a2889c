"""The textures of water: waves that tile, the colours by the angle of view, and a ripple."""

import numpy as np

from picture import rgb, save


def waves(size=128):
    """Slopes in red and green. Whole numbers of waves in both directions make it seamless."""
    dice = np.random.default_rng(5)
    y, x = np.mgrid[0:size, 0:size] * (2 * np.pi / size)
    slope = np.zeros((size, size, 2))
    for _ in range(48):
        way = dice.integers(-7, 8, 2)
        if way.any():
            phase = way[0] * x + way[1] * y + dice.uniform(0, 2 * np.pi)
            slope += np.cos(phase)[..., None] * way / np.hypot(*way) ** 1.4
    slope *= 0.42 / abs(slope).max()
    return np.dstack([slope + 0.5, np.ones((size, size, 2))])


def colors(steep, shallow, width=64):
    """From straight down to flat; alpha is how much of the horizon is mirrored."""
    flat = np.linspace(0, 1, width)[:, None]
    body = rgb(steep) * (1 - flat) + rgb(shallow) * flat
    return np.hstack([body, flat ** 3.5])[None].repeat(2, 0)


def ripple(size=128):
    y, x = (np.mgrid[0:size, 0:size] + 0.5) / size * 2 - 1
    radius = np.hypot(x, y)
    rings = sum(strength * np.exp(-((radius - at) / 0.022) ** 2)
                for at, strength in ((0.56, 0.8), (0.44, 0.4), (0.33, 0.18)))
    return np.dstack([np.ones((size, size, 3)), rings])


def make(out):
    for path, pixels in (("Water/waves", waves()), ("Water/colors", colors("0d6a80", "2597b8")),
                         ("Water/dusk", colors("173a66", "2f5c96")), ("Water/marsh", colors("12323e", "1f5060")),
                         ("Shader/ripple", ripple())):
        file = out / "Textures" / (path + ".png")
        file.parent.mkdir(parents=True, exist_ok=True)
        save(file, (np.clip(pixels, 0, 1) * 255).round().astype(np.uint8))
