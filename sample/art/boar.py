"""The mossback: an old boar that carries a piece of the forest on its back."""

import numpy as np

import people
from paint import mossy
from people import lock, smooth
from rig import Figure
from shape import ball, join, loft, ring, rock, tube, vec

HIDE, HIDE_DARK, SNOUT = "6b4a44", "46303a", "b98074"
STONE, MOSS, TUSK, HOOF = "7d7c88", "7f9a3c", "efe2c0", "2e2229"
GLOW, STEM, EYE = "6ff0d8", "e9dfc8", "ffb52e"


def figure():
    f = Figure()
    f.joint("Hips", None, (0, 0.74, -0.46), (0, 0.80, -0.10))
    f.joint("Spine", "Hips", (0, 0.80, -0.10), (0, 0.86, 0.26))
    f.joint("Chest", "Spine", (0, 0.86, 0.22), (0, 0.84, 0.48))
    f.joint("Neck", "Chest", (0, 0.84, 0.48), (0, 0.78, 0.70))
    f.joint("Head", "Neck", (0, 0.78, 0.68), (0, 0.56, 1.16))
    f.joint("Jaw", "Head", (0, 0.62, 0.78), (0, 0.48, 1.08))
    f.joint("Tail", "Hips", (0, 0.82, -0.80), (0, 0.60, -0.95))
    for side, sign in (("L", 1), ("R", -1)):
        f.joint(f"FrontLeg_{side}", "Chest", (sign * 0.20, 0.66, 0.34))
        f.joint(f"FrontShin_{side}", f"FrontLeg_{side}", (sign * 0.21, 0.36, 0.30))
        f.joint(f"FrontHoof_{side}", f"FrontShin_{side}", (sign * 0.21, 0.10, 0.33),
                (sign * 0.21, 0, 0.37))
        f.joint(f"HindLeg_{side}", "Hips", (sign * 0.17, 0.66, -0.52))
        f.joint(f"HindShin_{side}", f"HindLeg_{side}", (sign * 0.19, 0.38, -0.46))
        f.joint(f"HindHoof_{side}", f"HindShin_{side}", (sign * 0.19, 0.10, -0.60),
                (sign * 0.19, 0, -0.56))
    f.node("hitpos", "Chest", (0, 0.80, 0.30))
    f.node("flyObjPos", "Head", (0, 0.62, 1.25))
    f.node("headTitle", None, (0, 1.55, 0.1))
    return f


def body(f):
    return join([trunk(f), head(f), legs(f), forest(f), tail(f)])


def trunk(f):
    rows = [(-0.86, 0.06, 0.08, 0.74), (-0.80, 0.17, 0.19, 0.73), (-0.62, 0.245, 0.255, 0.71),
            (-0.35, 0.285, 0.290, 0.73), (-0.05, 0.335, 0.350, 0.78), (0.22, 0.375, 0.430, 0.84),
            (0.45, 0.330, 0.400, 0.84), (0.62, 0.250, 0.290, 0.80), (0.74, 0.185, 0.205, 0.77)]
    skin = tube([(0, y, z) for z, _, _, y in rows], [(w, h) for _, w, h, _ in rows], 12,
                front=(0, 1, 0), square=2.2, paint=HIDE, crease=32)
    skin.tinted(lambda p: 0.70 + 0.42 * smooth(0.45, 1.0, p[:, 1]))
    return skin.along(f, ["Hips", "Spine", "Chest", "Neck"], 4)


def head(f):
    rows = [(0.66, 0.150, 0.165, 0.780), (0.78, 0.160, 0.165, 0.745), (0.90, 0.128, 0.130, 0.685),
            (1.02, 0.092, 0.092, 0.620), (1.13, 0.078, 0.074, 0.570), (1.17, 0.084, 0.080, 0.556)]
    skull = tube([(0, y, z) for z, _, _, y in rows], [(w, h) for _, w, h, _ in rows], 10,
                 front=(0, 1, 0.4), square=2.4, paint=HIDE, crease=32)
    skull.painted(SNOUT, lambda p: p[2] > 1.14)
    parts = [skull]
    for sign in (1, -1):
        parts.append(ball((0.018, 0.024, 0.010), 3, 6, paint=HOOF).move(sign * 0.032, 0.552, 1.186))
        eye = ball(0.026, 4, 7, paint=EYE, crease=60).turn(90)
        eye.painted("2a1512", lambda p: p[2] > 0.016)
        parts.append(eye.turn(10, sign * 42).move(sign * 0.118, 0.768, 0.868).shaded(0))
        parts.append(lock([(sign * 0.050, 0.795, 0.905), (sign * 0.100, 0.808, 0.905),
                           (sign * 0.160, 0.830, 0.850)], 0.030, HIDE_DARK, 0.7, front=(0, 1, 0),
                          root=0.9))
        ear = lock([(sign * 0.10, 0.86, 0.74), (sign * 0.17, 0.93, 0.72),
                    (sign * 0.235, 0.90, 0.66)], 0.055, HIDE, 0.35, front=(0, 0.3, 1), root=0.7)
        parts.append(ear)
        parts.append(lock([(sign * 0.070, 0.545, 1.02), (sign * 0.135, 0.555, 1.10),
                           (sign * 0.160, 0.640, 1.15), (sign * 0.130, 0.750, 1.15)], 0.030, TUSK,
                          0.9, 6, front=(sign, 0, 0), root=0.95))
        parts.append(lock([(sign * 0.075, 0.570, 0.95), (sign * 0.120, 0.590, 0.99),
                           (sign * 0.125, 0.655, 1.01)], 0.018, TUSK, 0.9, 5, front=(sign, 0, 0),
                          root=0.95))
    jaw = tube([(0, 0.610, 0.76), (0, 0.540, 0.92), (0, 0.500, 1.07)],
               [(0.100, 0.060), (0.082, 0.045), (0.050, 0.028)], 8, front=(0, 1, 0.4),
               paint=HIDE_DARK, crease=35)
    large = [part.move(0, -0.78, -0.70).scale(1.3).move(0, 0.78, 0.66)
             for part in (join(parts), jaw)]
    return large[0].on("Head") + large[1].on("Jaw")


def legs(f):
    parts = []
    for name, sizes in (("Front", (0.170, 0.145, 0.100, 0.078, 0.070)),
                        ("Hind", (0.185, 0.165, 0.098, 0.072, 0.066))):
        a, b, c = (f.places[f"{name}{part}_L"] for part in ("Leg", "Shin", "Hoof"))
        path = [a + vec(-0.02, 0.06, 0), a + (b - a) * 0.45, b, b + (c - b) * 0.55, c]
        leg = tube(path, sizes, 8, front=(0, 0, 1), paint=HIDE, crease=35)
        leg.tinted(lambda p: 0.62 + 0.45 * smooth(0.1, 0.8, p[:, 1]))
        parts.append(leg.along(f, [f"{name}Leg_L", f"{name}Shin_L"], 5))
        hoof = loft([ring(0.078, 0.095, 7, 2.4) + vec(0, 0, 0.022),
                     ring(0.070, 0.085, 7, 2.4) + vec(0, 0.05, 0.016),
                     ring(0.060, 0.062, 7, 2.4) + vec(0, 0.12, 0)], HOOF, 30)
        parts.append(hoof.move(c[0], 0, c[2]).on(f"{name}Hoof_L"))
    fringe = people.tufts([vec(0.21, 0.24, 0.30) + vec(np.sin(a), 0, np.cos(a)) * 0.045
                           for a in np.arange(6) / 6 * 6.283],
                          [vec(np.sin(a), -2.2, np.cos(a)) for a in np.arange(6) / 6 * 6.283], 0.13,
                          0.035, HIDE_DARK)
    parts.append(fringe.on("FrontShin_L"))
    return join(parts).both()


def raised(p):
    """Onto the hump of the shoulders."""
    hump = 0.135 * np.exp(-((p[:, 2] - 0.30) / 0.36) ** 2)
    return p * (1.15, 1, 1) + hump[:, None] * (0, 1, 0)


def forest(f):
    stones = []
    for i, (x, y, z, size, tilt) in enumerate(((0.00, 1.10, 0.30, 0.20, 0),
                                               (0.13, 1.02, 0.12, 0.15, -25),
                                               (-0.14, 1.03, 0.14, 0.16, 25),
                                               (0.02, 1.05, -0.08, 0.18, 5),
                                               (0.13, 0.94, -0.26, 0.14, -25),
                                               (-0.12, 0.96, -0.24, 0.15, 22),
                                               (0.00, 0.97, -0.44, 0.15, 0),
                                               (0.19, 0.93, 0.36, 0.12, -40),
                                               (-0.20, 0.92, 0.36, 0.12, 40))):
        stone = rock((size, size * 0.62, size * 1.05), 11 + i, 0.35, 1, paint=STONE,
                     crease=20).turn(8, i * 40, tilt)
        stones.append(mossy(stone, MOSS, STONE).move(x, y, z))
    back = join(stones).bend(raised).along(f, ["Hips", "Spine", "Chest"], 6)
    caps = []
    for x, y, z, size, lean in ((0.05, 1.20, 0.22, 1.0, -12), (-0.05, 1.19, 0.30, 0.7, 16),
                                (0.00, 1.14, -0.13, 0.85, 10), (0.10, 1.03, -0.30, 0.6, -24),
                                (-0.17, 1.10, 0.10, 0.6, 28)):
        stem = tube([(0, -0.03, 0), (0, 0.05, 0), (0.004, 0.10, 0)], [0.018, 0.013, 0.012], 5,
                    paint=STEM)
        cap = loft([ring(0.062, sides=8) + vec(0, 0.085, 0),
                    ring(0.066, sides=8) + vec(0, 0.100, 0),
                    ring(0.044, sides=8) + vec(0, 0.135, 0),
                    ring(0.006, sides=8) + vec(0, 0.150, 0)], GLOW, 40)
        mushroom = (stem + cap).scale(size * 1.3).turn(0, 0, lean).shaded(0.2)
        caps.append(mushroom.move(raised(vec(x, y, z)[None])[0]))
    mane = []
    for z, y, wide in ((0.42, 1.19, 0.11), (0.54, 1.15, 0.11), (0.65, 1.07, 0.10),
                       (0.75, 0.99, 0.09)):
        x = np.linspace(-wide, wide, 4)
        mane.append(people.tufts(raised(np.stack([x, y - 2.2 * x ** 2, z + 0 * x], 1)),
                                 np.stack([x * 3, 1 + 0 * x, -0.35 + 0 * x], 1), 0.22, 0.050,
                                 "8f7440", 0.2))
    return back + join(caps).along(f, ["Hips", "Spine", "Chest"],
                                   6) + join(mane).along(f, ["Chest", "Neck"], 4)


def tail(f):
    rope = tube([(0, 0.82, -0.80), (0, 0.76, -0.92), (0, 0.64, -0.95)], [0.030, 0.020, 0.016], 5,
                front=(1, 0, 0), paint=HIDE_DARK)
    brush = people.tufts([vec(0, 0.66, -0.95)] * 4,
                         [vec(np.sin(a) * 0.5, -1, np.cos(a) * 0.5) for a in np.arange(4) * 1.57],
                         0.16, 0.03, "a08a4a")
    return (rope + brush).on("Tail")
