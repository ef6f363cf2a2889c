"""What the players hold. The grip is at the origin, y leads to the point, edges look along z."""

import numpy as np

from people import band, polished
from shape import ball, blade, box, color, join, loft, ring, tube, vec

STEEL, BRASS, WOOD, LEATHER = "8d9cb8", "cf9440", "6d4128", "8a3a2c"
EDGE = "dde6f0"
GOLD, CRYSTAL, SILVER, JADE = "dba14a", "6ff2ee", "b7c2d4", "35c79a"


def axe():
    """Long-shafted, with one broad blade and a beak behind."""
    shaft = tube([(0, -0.52, 0), (0, -0.1, 0.004), (0, 0.45, 0), (0, 0.86, 0)],
                 [(0.017, 0.021), (0.018, 0.022), (0.018, 0.022), (0.020, 0.024)], 6, paint=WOOD,
                 crease=50)
    wraps = [band([(y - 0.012, 0.022, 0.026, 0), (y + 0.012, 0.022, 0.026, 0)], 0.004, LEATHER, 6)
             for y in (-0.34, -0.29, -0.24, 0.04, 0.09, 0.14)]
    knob = ball((0.034, 0.040, 0.034), 4, 6, paint=BRASS, crease=25).move(0, -0.545, 0)
    # In y and z: the blade curves forward, its horns reach far up and down.
    outline = [(0.02, 0.700), (0.10, 0.665), (0.175, 0.560), (0.262, 0.440), (0.322, 0.560),
               (0.345, 0.720), (0.325, 0.880), (0.268, 1.010), (0.175, 0.880), (0.10, 0.800),
               (0.02, 0.780)]
    head = blade(outline, 0.050, 0.0, paint=STEEL, crease=20)
    head.painted(EDGE, lambda p: p[0] > 0.285)
    head.turn(0, -90, 0)
    beak = blade([(-0.02, 0.690), (-0.02, 0.790), (-0.09, 0.785), (-0.215, 0.700),
                  (-0.10, 0.720)][::-1], 0.040, 0.0, paint=STEEL, crease=20).turn(0, -90, 0)
    socket = box(0.062, 0.150, 0.070, 0.014, paint=BRASS, crease=20).move(0, 0.740, 0)
    cap = ball((0.024, 0.050, 0.026), 4, 6, paint=BRASS, crease=25).move(0, 0.860, 0)
    rune = blade([(0, -0.045), (0.026, 0), (0, 0.045), (-0.026, 0)], 0.066, 0.012, paint="e0452f",
                 crease=20)
    rune.turn(0, -90, 0).move(0, 0.735, 0.165)
    # Turned out of the plane of the swing, or it would be a line from the front and from behind.
    return polished(join([shaft, knob, head, beak, socket, cap, rune] + wraps).turn(y=48), STEEL, BRASS)


def staff():
    """A grown staff whose crook holds a crystal between a moon's horns."""
    path = [(0, -0.95, 0), (0.008, -0.60, 0.004), (-0.006, -0.25, -0.004), (0, 0.10, 0),
            (0.008, 0.42, 0.004), (0, 0.66, 0)]
    shaft = tube(path, [0.014, 0.018, 0.020, 0.021, 0.022, 0.026], 6, paint=WOOD, crease=50)
    angle = np.radians(np.linspace(-152, 152, 13))
    moon = []
    for a in angle:
        fat = 0.030 * np.cos(a * 0.57) + 0.003
        moon.append([(np.sin(a) * (0.135 - s * fat), -np.cos(a) * (0.135 - s * fat), t * fat * 0.6)
                     for s, t in ((-1, 0), (0, 1), (1, 0), (0, -1))])
    crook = loft(moon, GOLD, 25).move(0, 0.815, 0)
    crystal = loft([ring(0.004, sides=6) + vec(0, -0.088, 0),
                    ring(0.040, sides=6) + vec(0, -0.012, 0),
                    ring(0.036, sides=6) + vec(0, 0.022, 0),
                    ring(0.003, sides=6) + vec(0, 0.092, 0)], CRYSTAL, 15)
    for i, bright in enumerate((1.0, 0.78, 1.12, 0.86, 1.2, 0.9) * 3):
        crystal.colors[i] = np.clip(color(CRYSTAL) * bright, 0, 1)
    small = [crystal.copy().scale(0.32).turn(z=20 * s).move(s * 0.070, 0.905, 0) for s in (1, -1)]
    rings = [band([(y - 0.014, r, r, 0), (y + 0.014, r, r, 0)], 0.005, GOLD, 6, 2)
             for y, r in ((0.640, 0.032), (0.20, 0.026), (-0.20, 0.025))]
    charm = blade([(0, -0.075), (0.014, -0.02), (0, 0.0), (-0.014, -0.02)], 0.010, 0.002,
                  paint=CRYSTAL, crease=20)
    whole = join([shaft, crook, crystal.move(0, 0.820, 0).shaded(0.3),
                  charm.move(0.052, 0.615, 0)] + small + rings)
    return polished(whole, GOLD)


def dagger():
    """Curved, sharp on its outer side."""
    middle = [(0.0, 0.045), (0.012, 0.14), (0.010, 0.24), (-0.010, 0.33), (-0.048, 0.41)]
    outer = [(0.022, 0.045), (0.040, 0.13), (0.042, 0.22), (0.022, 0.32)]
    inner = [(-0.022, 0.045), (-0.020, 0.14), (-0.024, 0.23), (-0.038, 0.31)]
    edge = blade(outer + [middle[-1]] + inner[::-1], 0.016, 0.0, paint=SILVER, crease=15)
    edge.painted(EDGE, lambda p: p[0] > 0.018).turn(0, -90, 0)
    guard = blade([(-0.055, 0.050), (-0.042, 0.028), (0.042, 0.028), (0.062, 0.058), (0.030, 0.044),
                   (-0.030, 0.044)], 0.030, 0.008, paint=JADE, crease=20).turn(0, -90, 0)
    grip = tube([(0, -0.060, 0), (0, -0.01, 0), (0, 0.035, 0)],
                [(0.013, 0.016), (0.015, 0.018), (0.012, 0.015)], 6, paint="2d2434", crease=50)
    knob = ball((0.018, 0.020, 0.018), 4, 6, paint=JADE, crease=20).move(0, -0.075, 0)
    return polished(join([edge, guard, grip, knob]), SILVER)
