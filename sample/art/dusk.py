#!/usr/bin/python3 -B
"""Paints the picture behind the start: lanterns over a river at dusk. It needs nothing but Python."""

import math
import pathlib
import random

import png

WIDTH, HEIGHT = 960, 540
WATER = 0.70  # where the far bank ends, from the top
OUT = pathlib.Path(__file__).parent.parent / "InternalRes/InternalLogin.velt3d/dusk.png"

SKY = [(0.0, (13, 17, 38)), (0.45, (45, 41, 77)), (0.62, (120, 72, 92)), (0.72, (214, 129, 90))]
GLOW = (255, 186, 96)


def mixed(a, b, part):
    return tuple(x + (y - x) * part for x, y in zip(a, b))


def sky(height):
    for (low, first), (high, second) in zip(SKY, SKY[1:]):
        if height < high:
            return mixed(first, second, max(0, (height - low) / (high - low)))
    return SKY[-1][1]


def ridge(x, seed, rough):
    return sum(math.sin(x * 3.1 * k + seed * k * k) / k for k in range(1, 7)) * rough


def lanterns():
    """Places, sizes and how far off: many small ones, few large ones."""
    dice = random.Random(7)
    made = []
    for _ in range(26):
        near = dice.random() ** 2.2
        x = dice.uniform(0.02, 0.98)
        # The middle stays free for what is written there.
        y = dice.uniform(0.08, 0.6) if abs(x - 0.5) > 0.24 else dice.uniform(0.04, 0.14)
        made.append((x * WIDTH, y * HEIGHT, 2.2 + 9 * near, 0.35 + 0.65 * near))
    return made


def light(lights, x, y):
    """The warm light at a point, and whether it lies within a lantern."""
    total = 0
    for lx, ly, size, power in lights:
        dx, dy = abs(x - lx), y - ly
        if dx < size * (0.82 + 0.12 * dy / size) and abs(dy) < size * 1.25:
            return 1.25 * power + 0.25 * (dy / size), True
        far = (dx * dx + dy * dy) / (size * size * 16)
        if far < 9:
            total += 0.55 * power * math.exp(-far * 1.6)
    return total, False


def picture():
    lights = lanterns()
    mirror = 2 * WATER * HEIGHT
    dice = random.Random(3)
    stars = {(dice.randrange(WIDTH), dice.randrange(int(HEIGHT * 0.45))): dice.random()
             for _ in range(260)}
    rows = []
    for y in range(HEIGHT):
        row = bytearray()
        depth = y / HEIGHT - WATER
        for x in range(WIDTH):
            across, up = x / WIDTH, y / HEIGHT
            if depth < 0:
                color = mixed(sky(up), (255, 255, 255), stars.get((x, y), 0) * 0.7)
                if up > WATER - 0.10 + ridge(across, 1.3, 0.028):
                    color = (44, 37, 62)
                if up > WATER - 0.035 + ridge(across * 2.2, 4.1, 0.012):
                    color = (23, 22, 41)
                warm, _ = light(lights, x, y)
            else:  # the water shows it all upside down, broken by waves
                wave = math.sin(y * 0.9 + math.sin(x * 0.021) * 3) * (1 + 26 * depth)
                color = mixed(sky(WATER - depth * 1.6), (10, 14, 32), 0.55 + depth)
                warm, _ = light(lights, x + wave, mirror - y)
                warm *= 0.55 - depth
            row += bytes(min(255, int(a + (b - a) * min(warm, 1) + 60 * max(0, warm - 1)))
                         for a, b in zip(color, GLOW))
        rows.append(row)
    return rows


if __name__ == "__main__":
    png.save(OUT, WIDTH, picture())
