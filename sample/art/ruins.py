"""The old stones: the portals' arches, and what stands in the vault."""

import numpy as np

from buildings import pane, round_thing, varied
from paint import mossy
from people import smooth
from scenery import GOLD, IRON, arch
from shape import ball, blade, box, join, rock, tube, vec

OLD, PALE, DARK, MOSS, GLEAM = "949ca4", "b4b8b4", "6c7482", "6f9660", "6ff2ee"


def damp(shape, dry=1.6):
    """Dark and green towards the ground."""
    low = vec(0.62, 0.76, 0.72)
    return shape.tinted(lambda p: low + (1 - low) * smooth(-0.3, dry, p[:, 1])[:, None])


def rune(size):
    return blade([(0, -size), (size * 0.55, 0), (0, size), (-size * 0.55, 0)], size * 0.5, paint=GLEAM,
                 crease=20).glowing()


def pointed(wide, spring, rise, steps=5):
    """The outline of a pointed opening, from the right foot to the left one."""
    angle = np.linspace(0, 1.15, steps)
    x = wide * (np.cos(angle) - np.cos(1.15)) / (1 - np.cos(1.15))
    right = [(wide, -0.4), (wide, spring / 2), *zip(x, spring + rise * np.sin(angle) / np.sin(1.15))]
    return np.array(right + [(-a, b) for a, b in right[-2::-1]])


def portal():
    parts = [arch(pointed(1.35, 1.9, 1.4), pointed(1.85, 1.9, 1.95), 0.32,
                  [PALE, OLD, PALE, DARK]).shaded(0.4),
             rune(0.3).move(0, 3.55, 0.36)]
    for side in (-1, 1):
        parts += [box(0.85, 0.8, 0.95, 0.08, paint=OLD).move(side * 1.62, 0.1, 0),
                  box(0.72, 0.2, 0.82, 0.04, paint=PALE).move(side * 1.6, 1.9, 0)]
        parts += [rune(0.13).move(side * 1.6, y, 0.33) for y in (0.85, 1.35)]
    return damp(join(parts))


def menhir():
    stone = rock((0.62, 1.7, 0.45), 11, 0.35, 1, paint=OLD, crease=18).move(0, 0.8, 0)
    return damp(mossy(stone, MOSS, OLD)) + rune(0.17).move(0, 1.3, 0.38)


def column(high):
    return [box(1.2, 2.4, 1.2, 0.06, paint=DARK).move(0, -0.9, 0).shaded(0.3),
            round_thing([(0.56, 0.3), (0.54, 0.48), (0.42, 0.58), (0.4, high / 2), (0.37, high)], 8,
                        PALE, 20).shaded(0.5)]


def pillar():
    return damp(join(column(3.2) + [round_thing([(0.37, 3.15), (0.58, 3.45)], 8, OLD, 20),
                                    box(1.15, 0.26, 1.15, 0.05, paint=PALE).move(0, 3.58, 0)]))


def stub():
    base, shaft = column(1.25)
    shaft.points[-8:, 1] += np.array([0.3, 0.1, -0.15, -0.25, -0.1, 0.15, 0.2, 0.38])
    return damp(join([base, mossy(shaft, MOSS, PALE),
                      rock((0.3, 0.2, 0.25), 12, 0.3, 0, paint=PALE).move(0.75, 0.1, 0.4)]))


def quay():
    """The kerb of a floor, and the wall below it down into the water."""
    dice = np.random.default_rng(13)
    parts = [box(2.3, 3, 1.1,
                 paint=DARK).move(0, -1.5, 0).tinted(lambda p: 0.35 + 0.65 * smooth(-3, 0, p[:, 1]))]
    parts += [varied(box(0.98, 0.36, 1.2, 0.06, paint=paint), dice,
                     0.06).move(x, 0.1 + dice.uniform(0, 0.05), 0)
              for x, paint in ((-0.5, OLD), (0.5, "848e98"))]
    return join(parts).shaded(0.2)


def arcade():
    """A length of wall with a niche."""
    dice = np.random.default_rng(14)
    body = box(4.1, 7.4, 0.8,
               paint=OLD).move(0, 0.7, -0.1).shaded(0).tinted(lambda p: 0.95 - 0.3 * smooth(0, 4.4, p[:, 1]))
    niche = blade(pointed(0.95, 1.9, 1.1), 0.02, paint="2c3850").move(0, 0, 0.32).shaded(0)
    parts = [body, niche,
             arch(pointed(0.95, 1.9, 1.1), pointed(1.25, 1.9, 1.45), 0.45, [PALE, OLD]).shaded(0.3),
             rune(0.34).move(0, 1.8, 0.4), box(4.1, 0.3, 1.2, paint=PALE).move(0, 4.3, 0).shaded(0.2)]
    parts += [box(0.62, 7.6, 1.3, 0.08, paint=DARK).move(x, 0.9, 0).shaded(0.2) for x in (-2, 2)]
    parts += [pane(0.5, 0.26, dice.choice([PALE, DARK])).move(x, y, 0.31)
              for x, y in ((-1.3, 3.3), (1.2, 3.7), (-0.7, 3.8), (1.4, 2.9))]
    return damp(join(parts))


def flames(size):
    """What is left of a fire at the lowest quality, which shows no particles."""
    tongues = [round_thing([(0.1, 0), (0.17, 0.22 * high), (0.005, high)], 5, "ffd860").turn(tilt, turn,
                                                                                             0)
               for high, tilt, turn in ((0.8, 3, 0), (0.55, 22, 40), (0.5, 24, 170), (0.6, 20, 280))]
    return join(tongues).tinted(lambda p: 1 - smooth(0, 0.6, p[:, 1])[:, None] * vec(0, 0.5, 0.7)).scale(size).glowing()


def brazier():
    bowl = round_thing([(0.42, -0.1), (0.38, 0.14), (0.16, 0.28), (0.14, 0.62), (0.44, 0.88),
                        (0.52, 1.05), (0.42, 1.05), (0.3, 0.9)], 8, IRON, 25)
    bowl.painted(GOLD, lambda p: p[1] > 0.95)
    return bowl.shaded(0.4) + rock((0.38, 0.12, 0.38), 3, 0.3, 0, paint="ff7a24").move(0, 0.98,
                                                                                       0).glowing() + flames(0.8).move(0, 1, 0)


def crystals():
    parts = [rock((0.7, 0.3, 0.6), 15, 0.3, 0, paint=DARK)]
    for high, tilt, turn in ((1.5, 6, 0), (1.0, 30, 70), (0.8, 36, 190), (1.1, 24, 290),
                             (0.5, 52, 130)):
        gem = round_thing([(0.12, 0), (0.19, 0.72), (0.005, 1)], 5, "5ce0f0",
                          10).scale(0.6 + high * 0.4, high, 0.6 + high * 0.4)
        gem.colors *= np.resize([1, 0.72, 0.88, 0.6, 0.8], len(gem.faces))[:, None]
        gem.tinted(lambda p, high=high: vec(0.4, 0.5, 0.8) +
                   smooth(0, high, p[:, 1])[:, None] * vec(1.5, 0.65, 0.3))
        parts.append(gem.glowing().move(0, 0, 0.14).turn(tilt, turn, 0))
    return join(parts)


def statue():
    """A hooded watcher who leans on a sword."""
    robe = tube([(0, 0.6, 0), (0, 1.6, 0), (0, 2.4, 0), (0, 2.85, 0), (0, 3.05, 0)],
                [(0.72, 0.58), (0.55, 0.44), (0.56, 0.42), (0.66, 0.38), (0.25, 0.22)], 8, paint=PALE,
                crease=20)
    hood = tube([(0, 2.9, 0.05), (0, 3.25, 0.08), (0, 3.55, 0), (0, 3.8, -0.16)],
                [0.33, 0.36, 0.27, 0.02], 6, paint=PALE, crease=20)
    arm = tube([(0.6, 2.8, 0), (0.66, 2.2, 0.3), (0.1, 2.15, 0.68)], [0.22, 0.22, 0.13], 5, paint=OLD,
               crease=20)
    sword = blade([(0, 0.6), (0.15, 0.9), (0.13, 1.9), (-0.13, 1.9), (-0.15, 0.9)], 0.1,
                  paint=OLD).move(0, 0, 0.7)
    parts = [box(1.9, 1.2, 1.9, 0.1, paint=DARK), robe, hood, arm.both(), sword,
             box(0.7, 0.11, 0.14, paint=GOLD).move(0, 1.93, 0.7),
             ball((0.2, 0.24, 0.1), 3, 6, paint="1c2434").move(0, 3.22, 0.34),
             rune(0.05).move(0.08, 3.26, 0.45).both()]
    return damp(join(parts).shaded(0.6), 2)


def rubble():
    return join(rock((size, size * 0.55, size * 0.8), 16 + i, 0.4, 0, paint=(OLD, PALE)[i % 2],
                     crease=15).move(x, 0.03, z)
                for i, (x, z, size) in enumerate(((0, 0, 0.24), (0.4, 0.25, 0.13), (-0.5, 0.4, 0.15),
                                                  (0.2, -0.6, 0.1))))
