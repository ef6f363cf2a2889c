#!/usr/bin/python3 -B
"""Paints the textures of the effects. It needs nothing but Python.

A painter gets x and y from -1 to 1, y upwards, and returns an alpha; or red, green, blue and alpha.
Most textures are white, and take their colour from the particles."""

import math
import pathlib
import random

import png

OUT = pathlib.Path(__file__).parent.parent / "hot_fix_file/ResFile/Effect/Common.velt3d"
PERIOD = 8  # of the noise
LATTICE = [[dice.random() for _ in range(PERIOD)] for dice in map(random.Random, range(PERIOD))]


def clamp(value):
    return max(0.0, min(value, 1.0))


def smooth(begin, end, value):
    t = clamp((value - begin) / (end - begin))
    return t * t * (3 - 2 * t)


def bell(distance, width):
    return math.exp(-(distance / width) ** 2)


def noise(x, y):
    """Smooth, from 0 to 1."""
    i, j = math.floor(x), math.floor(y)
    u, v = smooth(0, 1, x - i), smooth(0, 1, y - j)
    low, high = (LATTICE[k % PERIOD][i % PERIOD] * (1 - u) + LATTICE[k % PERIOD][(i + 1) % PERIOD] * u
                 for k in (j, j + 1))
    return low * (1 - v) + high * v


def clouds(x, y):
    return (4 * noise(x, y) + 2 * noise(2 * x + 3, 2 * y + 5) + noise(4 * x + 1, 4 * y + 2)) / 7


def to_segment(x, y, a, b):
    dx, dy = b[0] - a[0], b[1] - a[1]
    t = clamp(((x - a[0]) * dx + (y - a[1]) * dy) / (dx * dx + dy * dy))
    return math.hypot(x - a[0] - t * dx, y - a[1] - t * dy)


def polar(radius, turns):
    return radius * math.sin(turns * math.tau), radius * math.cos(turns * math.tau)


def glow(x, y):
    r = math.hypot(x, y)
    return (0.55 * bell(r, 0.2) + 0.55 * bell(r, 0.52)) * smooth(1, 0.7, r)


def star(x, y):
    def rays(a, b, length):
        return sum(bell(across, 0.025 + 0.09 * bell(along, 0.25)) * clamp(1 - abs(along) / length) ** 1.5
                   for along, across in ((a, b), (b, a)))
    diagonal = rays((x + y) * 0.707, (x - y) * 0.707, 0.5)
    return rays(x, y, 1) + 0.4 * diagonal + 0.5 * glow(x * 1.3, y * 1.3)


def ring(x, y):
    """A shock wave: sharp outside, streaked inside."""
    r, turn = math.hypot(x, y), math.atan2(x, y) / math.tau
    streaks = 0.45 + 0.8 * clouds(turn * PERIOD * 4, r)
    return (0.8 * bell(r - 0.9, 0.03) + 0.6 * smooth(0.45, 0.92, r) ** 2 * streaks) * smooth(0.97, 0.9, r)


def rune_strokes():
    dice = random.Random(4)
    strokes = [(polar(0.66, i / 8), polar(0.66, (i + 3) / 8)) for i in range(8)]
    for i in range(20):  # letters between the two outer circles
        def at(across, up):
            return polar(0.80 + up * 0.06, (i + across * 0.22) / 20)
        strokes.append((at(0, -1), at(0, 1)))
        for _ in range(2):
            up = dice.choice((-1, 0, 1))
            strokes.append((at(0, up), at(dice.choice((-1, 1)), dice.choice([u for u in (-1, 0, 1) if u != up]))))
    return strokes


STROKES = rune_strokes()


def rune(x, y):
    r = math.hypot(x, y)
    near = min(min(abs(r - circle) for circle in (0.93, 0.905, 0.69, 0.66, 0.2)),
               min(to_segment(x, y, a, b) for a, b in (STROKES[:8] if r < 0.68 else STROKES[8:])))
    return (bell(near, 0.008) + 0.28 * bell(near, 0.04) + 0.1 * r) * smooth(1, 0.94, r)


def flame(x, y, time):
    """One tongue, with its colours; it flickers in a loop."""
    up = (y + 0.9) / 1.8
    rising = up * 2.2 - time * PERIOD / 2
    x += (noise(1.5, rising * 2) - 0.5) * 0.55 * up
    width = 0.62 * math.sqrt(clamp(up * 4)) * clamp(1.05 - up) ** 0.8 + 1e-3
    heat = (1 - (x / width) ** 2) * (1.05 - 0.55 * up) - clouds(x * 3 + 4, rising * 2) * (0.2 + 0.75 * up)
    return (1, 0.3 + 0.6 * smooth(0.1, 0.7, heat), 0.05 + 0.5 * smooth(0.5, 0.9, heat),
            smooth(-0.05, 0.3, heat) * smooth(0, 0.15, up) * smooth(1, 0.9, up))


def smoke(x, y, time):
    lumps = clouds(x * 1.8 + time * 7, y * 1.8 + time * 13)
    shade = 0.7 + 0.3 * lumps + 0.12 * y
    return shade, shade, shade, smooth(0.95, 0.15, math.hypot(x, y) + (0.5 - lumps) * 0.7) * smooth(1, 0.8, math.hypot(x, y))


def slash(x, y):
    """The blade is at the left, its tip at the top."""
    along, out = (x + 1) / 2, (y + 1) / 2
    streaks = 0.35 + 1.1 * clouds(along * 0.8, out * 11)
    body = smooth(along * 0.75, 1, out) * streaks * 0.8
    return (body + bell(out - 0.9, 0.045)) * smooth(0.99, 0.93, out) * smooth(1, 0.35, along) * smooth(0, 0.03, along)


def bolt(seed, corners, reach):
    dice = random.Random(seed)
    heights = [0] + [dice.uniform(-reach, reach) for _ in range(corners - 1)] + [0]
    points = [(-4 + 8 * i / corners, height) for i, height in enumerate(heights)]
    return list(zip(points, points[1:]))


BOLTS = (bolt(1, 15, 0.42), 1), (bolt(5, 22, 0.6), 0.45)


def sky_lantern(x, y):
    """Of paper, with its flame at the lower end, and the light around it."""
    up = (y + 0.42) / 0.84
    wide = 0.24 + 0.1 * up - 0.06 * smooth(0.85, 1, up)
    body = smooth(0.02, -0.02, abs(x) - wide) * smooth(-0.02, 0.02, up) * smooth(1.02, 0.98, up)
    flame = bell(math.hypot(x, up - 0.15), 0.42)
    r = math.hypot(x, y + 0.1)
    light = 0.34 * bell(r, 0.5) * smooth(1, 0.7, r)
    return 1, 0.6 + 0.32 * flame * body, 0.24 + 0.5 * flame * body, max(body * (0.72 + 0.4 * flame), light)


def lightning(x, y):
    """Repeats from left to right."""
    light = 0
    for strokes, strength in BOLTS:
        near = min(to_segment(x * 4, y, a, b) for a, b in strokes)
        light += strength * (bell(near, 0.05 * strength + 0.015) + 0.4 * bell(near, 0.28))
    white = smooth(0.5, 1.1, light)
    return 0.3 + 0.7 * white, 0.55 + 0.45 * white, 1, light * smooth(1, 0.7, abs(y))


def streak(x, y):
    """The tail of a projectile, whose head is at the left."""
    return bell(y, 0.45) * smooth(1, 0.8, abs(y)) * smooth(1, -0.6, x)


def five_points(x, y):
    turn = abs(math.atan2(x, y) / math.tau * 5 % 1 - 0.5) * math.tau / 5
    r = math.hypot(x, y)
    edge = r * (0.81 * math.cos(turn) - 0.59 * math.sin(turn))
    shade = 0.45 + 0.55 * smooth(0.3, 0.22, edge)
    return shade, shade, shade, smooth(0.33, 0.29, edge)


def laurel(x, y):
    """Two branches, open above and below: what stands between them stays in sight."""
    x, alpha, shade = abs(x), 0, 1
    for i in range(8):
        turn = math.tau * (0.08 + i * 0.04)  # from below
        for lean in (0.6, -0.6) if i < 7 else (0,):
            u, v = math.cos(turn + lean), math.sin(turn + lean)
            dx, dy = x - 0.76 * math.sin(turn) - 0.12 * u, y + 0.76 * math.cos(turn) - 0.12 * v
            inside = 0.052 * (1 - ((dx * u + dy * v) / 0.14) ** 2) - abs(dy * u - dx * v)
            if inside > 0:
                alpha, shade = smooth(0, 0.012, inside), 0.5 + 0.5 * smooth(0.008, 0.024, inside)
    return shade, shade, shade, alpha


def marker(x, y):
    """A ring with four arrows that point inwards."""
    along, across = max(abs(x), abs(y)), min(abs(x), abs(y))
    r = math.hypot(x, y)
    circle = smooth(0.04, 0.025, abs(r - 0.8)) * smooth(0.15, 0.18, across)
    arrow = smooth(0, 0.02, (along - 0.68) * 0.5 - across) * smooth(0.95, 0.93, along)
    return max(circle, arrow) + 0.3 * smooth(0.45, 0.8, r) ** 2 * smooth(0.82, 0.78, r)


def warning(depth):
    """A dangerous area with a sharp rim; `depth` gives the distance of a point inside it from the rim."""
    def painter(x, y):
        inside = depth(x, y) - 0.01
        return smooth(0, 0.012, inside) * (0.25 + 0.35 * smooth(0.3, 0, inside) + smooth(0.045, 0.03, inside))
    return painter


def sheet(painter, cells):
    """Frames in rows from the upper left; the painter also gets the time, from 0 to 1."""
    def frames(x, y):
        (column, u), (row, v) = divmod((x + 1) / 2 * cells, 1), divmod((1 - y) / 2 * cells, 1)
        return painter(u * 2 - 1, 1 - v * 2, (row * cells + column) / cells ** 2)
    return frames


def paint(name, width, height, painter):
    def pixel(column, row):
        value = painter((2 * column + 1) / width - 1, 1 - (2 * row + 1) / height)
        return [round(255 * clamp(part)) for part in (value if isinstance(value, tuple) else (1, 1, 1, value))]
    rows = [[part for column in range(width) for part in pixel(column, row)] for row in range(height)]
    png.save(OUT / f"{name}.png", width, rows)


if __name__ == "__main__":
    paint("glow", 64, 64, glow)
    paint("sky_lantern", 64, 64, sky_lantern)
    paint("star", 128, 128, star)
    paint("ring", 256, 256, ring)
    paint("rune", 512, 512, rune)
    paint("flame", 512, 512, sheet(flame, 4))
    paint("smoke", 128, 128, sheet(smoke, 2))
    paint("slash", 256, 128, slash)
    paint("lightning", 256, 64, lightning)
    paint("streak", 64, 32, streak)
    paint("five_points", 64, 64, five_points)
    paint("laurel", 256, 256, laurel)
    paint("marker", 256, 256, marker)
    paint("warning_disc", 256, 256, warning(lambda x, y: 1 - math.hypot(x, y)))
    paint("warning_box", 128, 128, warning(lambda x, y: 1 - max(abs(x), abs(y))))
    paint("warning_sector", 256, 256, warning(lambda x, y: min(1 - math.hypot(x, y), (y - abs(x)) * 0.707)))
