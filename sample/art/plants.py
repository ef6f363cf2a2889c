"""What grows on the maps. Hundreds of them are in view, so each has few triangles."""

import numpy as np

from paint import mossy
from people import smooth
from scenery import STONE
from shape import Shape, ball, join, loft, ring, rock, tube, unit, vec

BARK = "76553f"
OPEN = {"ends": (False, False)}


def pine():
    dice = np.random.default_rng(1)
    parts = [tube([(0, -0.5, 0), (0, 0.3, 0), (0, 1.5, 0)], [0.32, 0.19, 0.14], 5, paint=BARK,
                  crease=70, **OPEN)]
    for t in np.linspace(0, 1, 4):
        low, wide = 1.0 + t * 2.9, 1.25 * (1 - t) ** 0.9 + 0.6
        inward = np.arange(12) % 2
        skirt = ring(wide, sides=12, phase=dice.random()) * np.where(inward, 0.74, 1.06)[:, None]
        skirt *= dice.uniform(0.92, 1.08, (12, 1))
        skirt[:, 1] = low + np.where(inward, 0.22, -0.1) + dice.uniform(-0.06, 0.06, 12)
        tier = Shape([*skirt, (0.05 * t, low + 1.9 - 0.3 * t, 0), (0, low + 0.4, 0)],
                     [(i, (i + 1) % 12, 12) for i in range(12)] +
                     [((i + 1) % 12, i, 13) for i in range(12) if t == 0], "4b8c62", 28)
        tier.tint[:12] = np.where(inward[:, None], vec(0.78, 0.84, 0.9), vec(1.22, 1.14, 0.98))
        tier.tint[12:] = vec(0.5, 0.58, 0.72) if t < 1 else 1.1
        parts.append(tier.tinted(lambda p, t=t: np.full(len(p), 0.86 + 0.2 * t)).shaded(0))
    return join(parts)


def crown(lumps, paints, seed):
    leaves = join(rock((size, size * 0.8, size), seed + i, 0.24, 1, paint=paints[i % len(paints)],
                       crease=24).move(x, y, z) for i, (x, y, z, size) in enumerate(lumps))
    low, high = leaves.points[:, 1].min(), leaves.points[:, 1].max()
    under = vec(0.66, 0.72, 0.84)
    return leaves.tinted(lambda p: under +
                         (1.14 - under) * smooth(low, high, p[:, 1])[:, None]).shaded(0.6)


def trunk(high, thick):
    stem = tube([(0, -0.4, 0), (0.03, 0.35, 0), (-0.06, high * 0.6, 0.05), (0.1, high, 0)],
                np.array([1.8, 1, 0.8, 0.55]) * thick, 6, paint=BARK, crease=60, **OPEN)
    return stem + tube([(0, high * 0.5, 0), (0.9, high * 0.95, 0.2)], [thick * 0.55, thick * 0.3], 4,
                       paint=BARK, crease=90, **OPEN)


def oak():
    return trunk(2.8, 0.27) + crown([(0, 3.7, 0, 1.45), (1.15, 2.9, 0.4, 1.1), (-1.05, 2.95, 0.5, 1.1),
                                     (0, 2.9, -1.1, 1.1)], ["86ad4c", "76a04a", "7ea648"], 30)


def maple():
    return trunk(2.4, 0.19) + crown([(0, 3.3, 0, 1.15), (0.9, 2.55, 0.3, 0.9), (-0.7, 2.6, -0.4, 0.95)],
                                    ["f0a040", "e07c38", "e88e3a"], 60)


def willow():
    dice = np.random.default_rng(4)
    parts = [trunk(3.0, 0.3), crown([(0, 3.5, 0, 1.6), (1.0, 3.0, 0.6, 1.1)], ["7ca866", "6f9c64"], 70)]
    for i in range(20):
        far, low = dice.uniform(1.5, 2.0), dice.uniform(0.7, 1.7)
        strand = Shape([(-0.3, 3.7, far * 0.6), (0.3, 3.7, far * 0.6), (-0.27, 2.9, far),
                        (0.27, 2.9, far),
                        (0, low, far * 1.05)], [(0, 2, 3, 1), (2, 4, 3), (3, 4, 2)],
                       ("86b06a", "719e66")[i % 2], 70)
        strand.tint[4] = 0.72
        parts.append(strand.shaded(0).turn(y=i * 18 + dice.uniform(-6, 6)))
    return join(parts)


def dead_tree():
    limbs = [([(0, -0.6, 0), (0.1, 0.5, 0), (-0.15, 1.8, 0.1), (0.2, 3.0, 0), (0, 4.2, 0.2)],
              [0.45, 0.24, 0.18, 0.11, 0.02]),
             ([(-0.1, 1.6, 0.1), (-0.9, 2.3, 0.2), (-1.1, 3.3, 0)], [0.13, 0.08, 0.015]),
             ([(0.1, 2.3, 0), (0.9, 2.7, -0.4), (1.5, 3.5, -0.3)], [0.11, 0.07, 0.015]),
             ([(0, 1.1, 0), (0.4, 1.6, 0.8), (0.3, 2.3, 1.1)], [0.1, 0.06, 0.015])]
    wood = join(tube(path, sizes, 5, paint="807468", crease=60, **OPEN) for path, sizes in limbs)
    return wood.tinted(lambda p: 0.7 + 0.4 * smooth(0, 3, p[:, 1]))


def bush():
    lumps = [rock((size, size * 0.8, size), 80 + i, 0.2, 0, paint=paint, crease=30).move(x, size * 0.45,
                                                                                         z)
             for i, (x, z, size, paint) in enumerate(((0, 0, 0.8, "66994e"), (0.7, 0.2, 0.58, "78a850"),
                                                      (-0.5, 0.45, 0.52, "5c9050")))]
    return join(lumps).tinted(lambda p: 0.7 + 0.45 * smooth(0, 0.9, p[:, 1])).shaded(0.4)


def crag():
    parts = [rock((2.2, 2.3, 1.8), 90, 0.45, 1, paint=STONE, crease=15).move(0, 0.6, 0),
             rock((1.4, 1.3, 1.3), 91, 0.4, 0, paint=STONE, crease=15).move(1.5, 0.1, 0.7)]
    return mossy(join(parts), "7c9a58", "8f8c94")


def stump():
    wood = tube([(0, -0.2, 0), (0, 0.12, 0), (0, 0.5, 0)], [0.6, 0.38, 0.33], 7, paint=BARK, crease=40)
    return wood.painted("d2ac74", lambda p: p[1] > 0.49)


def blade(at, high, wide, paint, dice, lean=0.3, tip=1.3):
    """One triangle, seen from both sides."""
    side = unit(vec(dice.normal(), 0, dice.normal())) * wide
    end = at + vec(dice.normal(0, lean) * high, high, dice.normal(0, lean) * high)
    leaf = Shape([at - side, at + side, end], [(0, 1, 2), (0, 2, 1)], paint, 80)
    leaf.tint = np.array([[0.88] * 3, [0.88] * 3, [tip] * 3])
    return leaf


def spots(dice, count, radius):
    """Places spread evenly over a disc."""
    return [vec(np.sin(i * 2.4), 0,
                np.cos(i * 2.4)) * radius * np.sqrt((i + dice.random()) / count) - vec(0, 0.03, 0)
            for i in range(count)]


def star(at, radius, paint, points=5):
    """A flat blossom that looks up."""
    return Shape(ring(radius, sides=points) + at, [range(points)], paint, 80)


def grass():
    dice = np.random.default_rng(2)
    return join(blade(at + dice.normal(0, 0.06, 3) * (1, 0, 1), dice.uniform(0.22, 0.42), 0.04,
                      ("7cab52", "8cb656")[i % 2], dice) for at in spots(dice, 6, 1.05)
                for i in range(5))


def flowers():
    dice = np.random.default_rng(3)
    parts = []
    for i, at in enumerate(spots(dice, 11, 0.85)):
        stem = blade(at, dice.uniform(0.25, 0.42), 0.035, "7cab52", dice, 0.15)
        parts += [stem, star(stem.points[2], 0.075, ("fff8ec", "ffd25c", "fff8ec", "e8a0f0")[i % 4])]
    return join(parts)


def fern():
    dice = np.random.default_rng(5)
    parts = []
    for at, size in ((vec(0.35, 0, 0.1), 1.0), (vec(-0.55, 0, -0.3), 0.7)):
        for i in range(7):
            frond = Shape([(0, 0, 0), (-0.11, 0.34, 0.33), (0, 0.3, 0.8), (0.11, 0.34, 0.33)],
                          [(0, 1, 3), (1, 2, 3)], ("6ca85a", "5c9a58")[i % 2], 80)
            frond.tint = np.array([0.6, 1, 1.3, 1])[:, None] * np.ones(3)
            parts.append(frond.scale(size * dice.uniform(0.8, 1.1)).turn(y=i * 51 + dice.uniform(-12, 12)).move(at))
    return join(parts)


def reeds():
    dice = np.random.default_rng(6)
    parts = []
    for i, at in enumerate(spots(dice, 22, 0.8)):
        leaf = blade(at, dice.uniform(0.9, 1.6), 0.05, ("7ea25c", "9aae62", "6a9460")[i % 3], dice,
                     0.12)
        leaf.tint[:2] = 0.6
        parts.append(leaf)
        if i % 6 == 0:
            tip = leaf.points[2]
            parts.append(tube([at + (tip - at) * 0.8, at + (tip - at) * 0.98], [0.045, 0.04], 3,
                              paint="8a5a3a", crease=130, **OPEN))
    return join(parts)


def wheat():
    dice = np.random.default_rng(7)
    parts = []
    for i, at in enumerate(spots(dice, 22, 0.85)):
        stalk = blade(at, dice.uniform(0.7, 0.95), 0.07, ("e8be5c", "f2cf70")[i % 2], dice, 0.09, 1.15)
        stalk.tint[:2] = 0.62
        tip = stalk.points[2]
        side = unit(stalk.points[1] - stalk.points[0]) * 0.045
        ear = Shape([tip - vec(0, 0.2, 0), tip + side, tip - side + vec(0, 0.08, 0)],
                    [(0, 1, 2), (0, 2, 1)], "ffe08a", 80)
        parts += [stalk, ear]
    return join(parts)


def pumpkins():
    dice = np.random.default_rng(8)
    parts = [star(at + vec(0, dice.uniform(0.1, 0.2), 0), 0.19, ("5c9450", "6fa452")[i % 2])
             for i, at in enumerate(spots(dice, 8, 0.7))]
    for x, z, size in ((0.2, 0.1, 0.29), (-0.45, -0.3, 0.2)):
        fruit = ball((size, size * 0.75, size), 4, 7, paint="f58a2c", crease=40).move(x, size * 0.65, z)
        parts += [fruit.tinted(lambda p: 0.6 + 0.5 * smooth(0, 0.35, p[:, 1])),
                  tube([(x, size * 1.3, z), (x + 0.03, size * 1.4 + 0.08, z)], [0.035, 0.025], 3,
                       paint="5c7a3c", **OPEN)]
    return join(parts)


def lilies():
    dice = np.random.default_rng(9)
    pads = [star(at + vec(0, 0.04 + i * 0.002, 0), dice.uniform(0.17, 0.32),
                 ("5fa066", "78b068")[i % 2], 7)
            for i, at in enumerate(spots(dice, 6, 1.1))]
    bloom = loft([ring(0.03, sides=5), ring(0.13, sides=5) + vec(0, 0.12, 0)], "ffd0e4", 30)
    return join(pads + [bloom.move(pads[2].points.mean(0))])


def toadstools():
    parts = []
    for x, z, size in ((0, 0, 1), (0.3, 0.12, 0.65), (-0.14, 0.28, 0.5)):
        stem = tube([(0, -0.05, 0), (0, 0.24, 0)], [0.05, 0.04], 4, paint="efe4cc", crease=100, **OPEN)
        cap = loft([ring(r, sides=6) + vec(0, y, 0) for r,
                    y in ((0.19, 0.22), (0.13, 0.32), (0.01, 0.36))], "e0503c", 60, (False, False))
        parts.append((stem + cap).scale(size).move(x, 0, z))
    return join(parts)
