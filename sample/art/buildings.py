"""What people have built on the maps. Fronts look along +z."""

import numpy as np

import scenery
from people import smooth
from scenery import GOLD, IRON, LAMP, RED, SLATE, STONE, STONE_DARK, STONE_LIGHT, WOOD, arch
from shape import Shape, ball, blade, box, join, loft, ring, rock, sheet, tube, vec

PLASTER, BEAM, PLANK, TILE, THATCH = "f0e2c4", "66442f", "a87c50", "c4583c", "c9a458"


def varied(shape, dice, amount=0.08):
    gain = 1 + dice.uniform(-amount, amount)
    return shape.tinted(lambda p: np.full(len(p), gain))


def beam(a, b, thick=0.16, paint=BEAM):
    way = vec(*b) - a
    front = (1, 0, 0) if abs(way[2]) > 0.9 * np.linalg.norm(way) else (0, 0, 1)
    return tube([a, b], [thick * 0.7] * 2, 4, front, paint=paint, crease=30).shaded(0.4)


def round_thing(profile, sides, paint, crease=30, **looks):
    """From radii and their heights."""
    return loft([ring(r, sides=sides) + vec(0, y, 0) for r, y in profile], paint, crease, **looks)


def pane(width, height, paint):
    x, y = width / 2, height / 2
    return Shape([(-x, -y, 0), (x, -y, 0), (x, y, 0), (-x, y, 0)], [(0, 1, 2, 3)], paint).shaded(0)


def window(shutters=None):
    glass = pane(0.56, 0.7, LAMP).move(0, 0, 0.07).glowing()
    glass.tint[:2] = (1, 0.78, 0.55)
    parts = [box(0.74, 0.88, 0.12, paint=BEAM).shaded(0), glass, pane(0.06, 0.7, BEAM).move(0, 0, 0.08),
             pane(0.56, 0.06, BEAM).move(0, 0.05, 0.08)]
    if shutters:
        parts += [pane(0.28, 0.84, shutters).move(side * 0.53, 0, 0.06) for side in (-1, 1)]
    return join(parts)


def door(wide=0.95, high=1.8):
    outline = [(-0.5, 0), (0.5, 0), (0.5, 0.8), (0.28, 1), (-0.28, 1), (-0.5, 0.8)]
    def leaf(w, h, z, paint):
        return Shape([(x * w, y * h, z) for x, y in outline], [range(6)], paint).shaded(0)
    return join([leaf(wide + 0.28, high + 0.14, 0.09, BEAM), leaf(wide, high, 0.1, "9c6238"),
                 pane(wide, 0.07, IRON).move(0, high * 0.25, 0.11),
                 pane(wide, 0.07, IRON).move(0, high * 0.7, 0.11),
                 box(wide + 0.5, 0.5, 0.6, paint=STONE_LIGHT).move(0, -0.15, 0.2).shaded(0.3)])


def wall_lamp():
    return join([round_thing([(0.07, -0.14), (0.11, 0.1)], 4, LAMP).glowing().move(0, 0, 0.25),
                 round_thing([(0.17, 0.1), (0.02, 0.24)], 4, IRON).move(0, 0, 0.25),
                 beam((0, 0.24, 0), (0, 0.24, 0.28), 0.04, IRON)])


def roof(long, deep, rise, paint, seed, courses=5):
    """Overlapping courses of tiles; the ridge runs along x and the eaves are at height 0."""
    dice = np.random.default_rng(seed)
    def slope(t):
        return vec(0, rise * (0.72 * t + 0.28 * t * t), deep / 2 * (1 - t))
    parts = []
    for course in range(courses):
        low, high = slope(course / courses), slope((course + 1) / courses)
        count = round(long / 0.8)
        cuts = np.clip((np.arange(count + 2) - course % 2 / 2) / count, 0, 1) * long - long / 2
        for a, b in zip(cuts, cuts[1:]):
            if b - a < 0.01:
                continue
            lip = low + vec(0, dice.uniform(0.08, 0.13), dice.uniform(0.02, 0.08))
            tile = Shape([p + vec(x, 0, 0) for p in (low - vec(0, 0.04, 0), lip, high) for x in (a, b)],
                         [(0, 1, 3, 2), (2, 3, 5, 4), (1, 5, 3), (0, 2, 4)], paint, 20)  # closed at its sides
            tile.tint = np.repeat([0.5, 1.1, 0.8], 2)[:, None] * np.ones(3)
            parts.append(varied(tile, dice).shaded(0))
    for x in (-long / 2, long / 2):
        parts += [beam(slope(t) + (x, 0, 0), slope(t + 0.5) + (x, 0, 0), 0.2) for t in (0, 0.5)]
    half = join(parts)
    return join([half, half.copy().turn(y=180),
                 beam((-long / 2 - 0.15, rise + 0.05, 0), (long / 2 + 0.15, rise + 0.05, 0), 0.24)])


def gable(long, deep, rise, paint=PLASTER):
    """What fills the roof."""
    ends = [[(x, 0, -deep / 2), (x, 0, deep / 2), (x, rise * 0.88, 0)] for x in (-long / 2, long / 2)]
    walls = loft(ends, paint, 20).shaded(0).tinted(lambda p: 0.92 - 0.25 * p[:, 1] / rise)
    return join([walls] + [beam((x, 0, 0), (x, rise * 0.85, 0)) for x in (-long / 2, long / 2)])


def storey(wide, deep, low, high, paint=PLASTER, posts=3):
    """Plaster in a timber frame."""
    body = box(wide, high - low, deep, paint=paint).move(0, (low + high) / 2, 0).shaded(0)
    parts = [body.tinted(lambda p: 1 - 0.26 * smooth(low, high, p[:, 1]))]
    parts += [box(wide + 0.14, 0.17, deep + 0.14, paint=BEAM).move(0, y, 0).shaded(0)
              for y in (low, high)]
    for z in (-deep / 2, deep / 2):
        parts += [beam((x, low, z), (x, high, z)) for x in np.linspace(-wide / 2, wide / 2, posts + 1)]
    for x in (-wide / 2, wide / 2):
        parts += [beam((x, low, side * deep / 2), (x, high, side * deep / 4), 0.13) for side in (-1, 1)]
    return join(parts)


def masonry(wide, deep, low, high, seed, stones=10):
    """A block with some stones that stand out of its front and back."""
    dice = np.random.default_rng(seed)
    body = box(wide, high - low, deep, paint=STONE).move(0, (low + high) / 2, 0).shaded(0)
    parts = [body.tinted(lambda p: 0.72 + 0.33 * smooth(low, high, p[:, 1]))]
    rows = np.arange(max(low, 0) + 0.2, high - 0.12, 0.36)
    for i in range(stones):
        stone = pane(dice.uniform(0.4, 0.7), 0.28, dice.choice([STONE_LIGHT, "b2aaa0", "8a8489"]))
        x = ((i * 0.618 + 0.2) % 1 - 0.5) * (wide - 0.8)
        stone.move(x, rows[i % len(rows)], deep / 2 + 0.02 + i * 0.001)
        parts += [stone, stone.copy().turn(y=180)]
    return join(parts)


def chimney(x, low, high, z):
    return join([box(0.6, high - low, 0.6, paint=STONE).move(x, (low + high) / 2, z),
                 box(0.78, 0.18, 0.78, paint=STONE_LIGHT).move(x, high, z),
                 box(0.42, 0.04, 0.42, paint="2a2430").move(x, high + 0.1, z)]).shaded(0.4)


def flower_box():
    blooms = [rock(0.11, i, 0.2, 0, paint=("e8586c", "6ca04c", "ffd25c")[i % 3]).move(x, 0.14, 0)
              for i, x in enumerate((-0.26, -0.09, 0.09, 0.26))]
    return join([box(0.8, 0.18, 0.24, paint=WOOD)] + blooms).shaded(0.2)


def cottage():
    parts = [masonry(5.1, 4.1, -1, 0.55, 1, 5), storey(5, 4, 0.55, 2.45),
             gable(5, 4, 2).move(0, 2.45, 0),
             roof(5.7, 4.9, 2.15, TILE, 1).move(0, 2.3, 0), chimney(1.5, 3, 4.9, -0.5),
             door().move(0, 0.1, 2), wall_lamp().move(0.83, 1.75, 2.05)]
    for x in (-1.67, 1.67):
        parts += [window("4f7c8c").move(x, 1.5, 2), flower_box().move(x, 0.95, 2.16)]
    parts += [window().move(0, 1.5, 2.5).turn(y=side) for side in (90, -90)]
    return join(parts)


def townhouse():
    top = gable(5.2, 4.9, 2.1).move(0, 3.7, 0) + roof(5.9, 5.6, 2.3, SLATE, 2).move(0, 3.55, 0)
    parts = [masonry(4.6, 5, -1, 2.1, 2, 12), storey(4.9, 5.2, 2.1, 3.7, "ecd2a8"), top.turn(y=90),
             chimney(-1.3, 4, 5.9, -1), door().move(-1, 0.05, 2.5), wall_lamp().move(0.05, 1.6, 2.5),
             window("a8483c").move(1.15, 1.25, 2.5), window().scale(0.7).move(0, 4.35, 2.68)]
    parts += [window().move(x, 2.95, 2.6) for x in (-1.63, 0, 1.63)] + [flower_box().move(0, 2.4, 2.76)]
    parts += [window().move(0, y, far).turn(y=side) for side in (90, -90)
              for y, far in ((1.25, 2.3), (2.95, 2.45))]
    return join(parts)


def hall():
    porch = gable(2.6, 3.6, 1.5).move(0, 3, 0) + roof(3.2, 4.4, 1.75, SLATE, 4, 4).move(0, 2.85, 0)
    parts = [masonry(11.2, 6, -1, 2.4, 3, 26), storey(11.3, 6.2, 2.4, 4, posts=7),
             gable(11.3, 6.2, 2.5).move(0, 4, 0), roof(12, 7.1, 2.7, SLATE, 3, 6).move(0, 3.85, 0),
             porch.turn(y=90).move(0, 0, 2.9), door(1.9, 2.4).move(0, 0.05, 3.05),
             chimney(4, 5, 7, -0.8), window().scale(0.7).move(0, 3.55, 4.28)]
    for side in (-1, 1):
        parts += [beam((side * 1.65, 0, 4.05), (side * 1.65, 3, 4.05), 0.24),
                  wall_lamp().move(side * 1.65, 2.1, 4.15),
                  scenery.banner().scale(0.62).turn(y=180).move(side * 2.75, 3.2, 3.25),
                  window().scale(1.2).move(side * 4.3, 1.4, 3)]
        parts += [window().move(side * x, 3.2, 3.1) for x in (4.85,)]
    return join(parts)


def forge():
    hearth = join([masonry(1.7, 1.3, -0.3, 0.8, 5, 3),
                   round_thing([(1.05, 1.55), (0.45, 2.3), (0.4, 3.9)], 4, STONE_DARK),
                   box(1.6, 1, 0.3, paint="4a4048").move(0, 1.2, -0.5),
                   rock((0.62, 0.16, 0.45), 3, 0.3, 1, paint="ff7a24").move(0, 0.82, 0.05).glowing()])
    anvil = join([round_thing([(0.34, -0.1), (0.3, 0.45)], 7, WOOD),
                  box(0.3, 0.2, 0.2, paint=IRON).move(0, 0.55, 0),
                  tube([(-0.35, 0.72, 0), (0.2, 0.72, 0), (0.55, 0.76, 0)], [0.14, 0.14, 0.02], 4,
                       paint="77748a")])
    parts = [hearth.move(-0.8, 0, 0.2), anvil.move(0.9, 0, 0.9),
             roof(4, 2.2, 0.8, TILE, 5, 3).move(0, 2.3, -0.6),
             box(3.6, 2.4, 0.12, paint=WOOD).move(0, 1.1, -1.3)]
    parts += [beam((x, -0.3, z), (x, 2.4, z), 0.18) for x in (-1.75, 1.75) for z in (-1.3, 0.3)]
    parts += [blade([(-0.07, 0), (0.07, 0), (0.07, 0.9), (0, 1.1), (-0.07, 0.9)], 0.05,
                    paint="c8ccd8").move(x, 0.7, -1.2)
              for x in (0.6, 1, 1.4)]
    return join(parts)


def stall():
    dice = np.random.default_rng(6)
    parts = [box(2.4, 0.85, 0.9, paint=PLANK).move(0, 0.38, 0.25)]
    parts += [beam((x, -0.2, z), (x, 2.15 - z * 0.3, z), 0.1) for x in (-1.2, 1.2)
              for z in (-0.65, 0.65)]
    for i, x in enumerate(np.linspace(-1.4, 1.4, 8)[:-1]):
        rows = [[(x, y, z), (x + 0.4, y, z)]
                for y, z in ((1.72, 0.97), (1.92, 0.95), (2.12, 0.2), (2.45, -0.8))]
        parts.append(sheet(rows, paint=(RED, "f4e8cc")[i % 2], crease=30).shaded(0))
    for x, paint in ((-0.75, "e8503c"), (0, "9cc050"), (0.75, "f0b040")):
        parts.append(box(0.62, 0.14, 0.6, paint=WOOD).move(x, 0.87, 0.3))
        parts += [rock(0.13, i, 0.1, 0, paint=paint,
                       crease=70).move(x + dx, 0.98 + dice.uniform(0, 0.06), 0.3 + dz).shaded(0.3)
                  for i, (dx, dz) in enumerate(((-0.14, -0.12), (0.14, -0.1), (0, 0.14)))]
    return join(parts)


def fountain():
    """The great lantern that the town is named after, over a basin."""
    basin = round_thing([(2.55, -0.2), (2.5, 0.15), (2.3, 0.2), (2.3, 0.5), (2.42, 0.55), (2.42, 0.68),
                         (2.05, 0.68), (2.05, 0.3)],
                        12, STONE_LIGHT, 20, ends=(False, False))
    basin.painted(STONE, lambda p: p[1] < 0.5)
    water = round_thing([(2.1, 0.45), (1.3, 0.46), (0.3, 0.47)], 12, "3c84b4",
                        ends=(False, False)).glowing()
    water.tinted(lambda p: vec(0.75, 0.8, 0.85) +
                 smooth(2.1, 0.3, np.hypot(p[:, 0], p[:, 2]))[:, None] * vec(1.3, 0.65, 0.3))
    if water.face_normals()[0, 1] < 0:
        water.flip()
    column = round_thing([(0.6, 0.3), (0.36, 0.9), (0.3, 1.3), (0.95, 1.6), (1, 1.75), (0.3, 1.7),
                          (0.2, 2.5), (0.48, 2.7)], 8, STONE_LIGHT, 25)
    glass = round_thing([(0.34, 2.7), (0.52, 3.5)], 6, LAMP).glowing()
    glass.tinted(lambda p: 1 - smooth(3.5, 2.7, p[:, 1])[:, None] * vec(0, 0.25, 0.5))
    parts = [basin, water, column, glass,
             round_thing([(0.72, 3.5), (0.25, 3.85), (0.03, 4.3)], 6, GOLD, 25)]
    parts += [beam(a, b, 0.06, IRON)
              for a, b in zip(ring(0.35, sides=6) + (0, 2.7, 0), ring(0.53, sides=6) + (0, 3.5, 0))]
    parts += [tube([(0, 1.7, 0.95), (0, 1.45, 1.2), (0, 0.45, 1.35)], [0.05, 0.05, 0.03], 3, (1, 0, 0),
                   paint="a8dcf0", crease=130).glowing().turn(y=a)
              for a in range(45, 360, 90)]
    return join(parts)


def windmill():
    body = round_thing([(2.25, -1), (2.15, 0.9), (2.0, 0.95), (1.5, 4.2)], 8, PLASTER, 20).shaded(0.4)
    body.painted(STONE, lambda p: p[1] < 0.95)
    return join([body, round_thing([(1.9, 4.1), (1.2, 5.1), (0.05, 6)], 8, TILE, 20),
                 round_thing([(1.84, 2.5), (1.82, 2.68)], 8, BEAM),
                 door().move(0, 0.05, 1.98), wall_lamp().move(0.85, 1.7, 1.8),
                 beam((0, 4, 1), (0, 4, 2.4), 0.3)] +
                [window().scale(0.8).move(0, 1.8, 1.76).turn(y=a) for a in (-45, 90)])


def sails():
    """The windmill's; they turn about z."""
    arm = [beam((0, 0, 0), (0, 2.9, 0), 0.12),
           box(0.75, 2, 0.03, paint="f4ead0").move(0.42, 1.85, 0).shaded(0)]
    arm += [beam((0, y, 0.03), (0.82, y, 0.03), 0.05) for y in (0.85, 1.5, 2.2, 2.85)]
    return join(join(arm).turn(z=a) for a in (45, 135, 225, 315))


def gate():
    """Low, with its towers: the camera looks over them at whoever has just come through."""
    wide, high, top = 1.45, 1.8, 3.75
    angle = np.radians(np.linspace(0, 180, 10))
    way = np.stack([np.cos(angle), np.sin(angle)], 1)
    def outline(radius):
        return np.concatenate([[(radius, -0.5), (radius, 0.7), (radius, 1.4)], way * radius + (0, high),
                               [(-radius, 1.4), (-radius, 0.7), (-radius, -0.5)]])
    inner = outline(wide)
    outer = np.stack([np.clip(inner[:, 0] * 2.6, -2.7, 2.7),
                      np.where(inner[:, 1] > high + 0.6, top, inner[:, 1])], 1)
    parts = [arch(inner, outer, 0.6, [STONE]).shaded(0.3),
             arch(outline(wide - 0.04), outline(wide + 0.4), 0.76,
                  [STONE_LIGHT, STONE_DARK, STONE_LIGHT, STONE]).shaded(0.5),
             box(5.4, 0.2, 1.5, paint=STONE_LIGHT).move(0, top, 0).shaded(0.3),
             blade([(0, -0.3), (0.18, 0), (0, 0.3), (-0.18, 0)], 0.26, 0.04, paint="6ff2ee",
                   crease=20).glowing().move(0, high + wide + 0.2, 0.82)]
    parts += [box(0.6, 0.4, 1.4, 0.05, paint=STONE_LIGHT).move(x, top + 0.28, 0).shaded(0.4)
              for x in (-1.65, -0.55, 0.55, 1.65)]
    for side in (-1, 1):
        parts += [scenery.banner().scale(0.6).turn(y=180).move(side * 3.9, 2.6, 1.62),
                  wall_lamp().scale(1.4).move(side * 2.1, 2.2, 0.6)]
    return join(parts)


def tower():
    return scenery.tower().scale(0.88).turn(y=180)


def gate_tower():
    return scenery.tower(high=2.2, steep=0.26).scale(0.88).turn(y=180)


def wall():
    parts = [masonry(4.3, 1, -1, 2.5, 7, 12),
             box(4.3, 0.2, 1.25, paint=STONE_LIGHT).move(0, 2.55, 0).shaded(0.2),
             loft([[(x, y, z) for x, z in ((-0.3, -d), (0.3, -d), (0.3, d), (-0.3, d))]
                   for y, d in ((-0.5, 0.85), (2.2, 0.55))], STONE_DARK, 20).shaded(0.3)]
    return join(parts + [box(0.75, 0.5, 1.15, paint=STONE_LIGHT).move(x, 2.9, 0).shaded(0.4)
                         for x in (-1.4, 0, 1.4)])


def lantern():
    """Its post is long enough to stand in water."""
    post = round_thing([(0.1, -1.5), (0.085, 0.3), (0.06, 2.5), (0.1, 2.55), (0.01, 2.68)], 5, WOOD,
                       50).shaded(0.3)
    arm = tube([(0, 2.0, 0), (0.14, 2.36, 0), (0.38, 2.48, 0), (0.64, 2.42, 0)],
               [0.03, 0.04, 0.035, 0.02], 4, paint=IRON, crease=90)
    glass = round_thing([(0.11, -0.24), (0.18, 0.14)], 6, "fff0b8").glowing()
    glass.tint[:6] = (1, 0.8, 0.5)
    lamp = join([glass, round_thing([(0.22, 0.14), (0.02, 0.36)], 6, IRON),
                 round_thing([(0.04, -0.32), (0.13, -0.24)], 6, IRON)])
    return join([post, arm, lamp.move(0.6, 2.05, 0)])


def garland():
    """Paper lanterns on a rope across a street."""
    def rope(x):
        return vec(x, 3.5 - 0.55 * (1 - (x / 3.2) ** 2), 0)
    parts = [beam((x, -0.3, 0), (x, 3.6, 0), 0.12, WOOD) for x in (-3.2, 3.2)]
    parts.append(tube([rope(x) for x in np.linspace(-3.2, 3.2, 9)], [0.018] * 9, 3, paint=BEAM))
    for i, x in enumerate(np.linspace(-2.4, 2.4, 7)):
        parts.append(ball((0.15, 0.17, 0.15), 3, 6,
                          paint=("ffc860", "ff8a4c",
                                 "ffe6a0")[i % 3]).glowing().move(rope(x) - (0, 0.19, 0)))
    return join(parts)


def fence():
    return join([beam((x, -0.3, 0), (x + 0.03, 0.95, 0), 0.13, WOOD) for x in (-0.93, 0.93)] +
                [beam((-1.05, y, 0.07), (1.05, y + tilt, 0.07), 0.09, PLANK)
                 for y, tilt in ((0.35, 0.04), (0.75, -0.04))])


def barrel():
    body = round_thing([(0.3, 0), (0.355, 0.18), (0.365, 0.25), (0.38, 0.45), (0.365, 0.65),
                        (0.355, 0.72), (0.3, 0.9)], 8, PLANK, 30)
    return body.painted(IRON, lambda p: 0.2 < abs(p[1] - 0.45) < 0.27)


def barrels():
    crate = box(0.62, 0.62, 0.62, 0.04, paint="c09860").turn(y=20).move(0, 0.3, 0.45)
    return join([barrel().move(-0.38, 0, -0.2), barrel().scale(0.85).move(0.38, 0, -0.25),
                 crate]).shaded(0.6)


def cart():
    wheel = round_thing([(0.5, -0.05), (0.5, 0.05)], 10,
                        BEAM) + round_thing([(0.38, -0.06), (0.1, 0.12)], 10, PLANK)
    parts = [box(1.3, 0.45, 2, paint=PLANK).move(0, 0.75, 0),
             wheel.copy().turn(z=-90).move(0.74, 0.5, -0.2).both(),
             beam((0.5, 0.6, 0.9), (0.45, 0.1, 2.1), 0.09, WOOD).both(),
             rock((0.62, 0.45, 0.95), 2, 0.15, 1, paint=THATCH, crease=40).move(0, 1.0, 0)]
    return join(parts).shaded(0.6)


def haystack():
    hay = round_thing([(1.0, -0.1), (1.05, 0.5), (0.85, 1.1), (0.45, 1.6), (0.08, 1.8)], 9, "e0b85c",
                      30)
    return hay.tinted(lambda p: 0.8 + 0.15 * p[:, 1] +
                      0.05 * np.sin(p[:, 0] * 9)) + beam((0, 1.5, 0), (0.05, 2.3, 0), 0.07, WOOD)


def signpost():
    arrow = [(-0.4, -0.11), (0.4, -0.11), (0.56, 0), (0.4, 0.11), (-0.4, 0.11)]
    return join([beam((0, -0.3, 0), (0, 1.9, 0), 0.12, WOOD)] +
                [blade(arrow, 0.06, 0.025, paint="d2ac74").move(0.15, y, 0.1).turn(y=a).shaded(0)
                 for y, a in ((1.65, 8), (1.35, 172))])


def planks(long, wide, seed):
    """Their tops are at height 0."""
    dice = np.random.default_rng(seed)
    count = round(long / 0.4)
    parts = []
    for i in range(count):
        plank = box(long / count - 0.06, 0.08, wide + dice.uniform(-0.1, 0.12), paint=PLANK).shaded(0)
        plank.colors[:4] *= 0.4  # its sides
        parts.append(varied(plank, dice,
                            0.12).turn(y=dice.uniform(-1, 1)).move((i + 0.5) * long / count - long / 2,
                                                                   -0.04, 0))
    return join(parts)


def pile(x, z, high):
    return round_thing([(0.12, -2.5), (0.11, high)], 6, BEAM, 70).tinted(lambda p: 0.6 +
                                                                         0.5 * smooth(-1, 0.3,
                                                                                      p[:, 1])).move(x, 0, z).shaded(0).painted("c8a070", lambda p: p[1] > high - 0.01)


def boardwalk():
    return join([planks(2.08, 2.7, 8)] +
                [pile(0, z, 0.35) + beam((-1.04, -0.16, z * 0.85), (1.04, -0.16, z * 0.85))
                 for z in (-1.36, 1.36)])


def bridge():
    parts = [planks(14, 3.2, 9)]
    posts = np.linspace(-6, 6, 7)
    for z in (-1.55, 1.55):
        rail = [vec(x, 1.15 - 0.012 * x * x, z) for x in posts]
        parts += [pile(x, z, y + 0.15) for x, y, _ in rail] + [beam((-7, -0.2, z), (7, -0.2, z), 0.26)]
        parts += [beam(a - (0, drop, 0), b - (0, drop, 0), 0.11, RED) for a, b in zip(rail, rail[1:])
                  for drop in (0, 0.42)]
    return join(parts)


def boat():
    def section(z, wide, rim):
        return [(x * wide, y, z) for x, y in ((-1, rim), (-0.65, -0.15), (0.65, -0.15), (1, rim),
                                              (0.85, rim), (0.6, 0.06), (-0.6, 0.06), (-0.85, rim))]
    hull = loft([section(*row) for row in ((-1.5, 0.42, 0.42), (-0.7, 0.66, 0.34), (0.5, 0.64, 0.34),
                                           (1.3, 0.34, 0.44), (1.8, 0.03, 0.6))], WOOD, 30)
    hull.painted("4f7c8c", lambda p: p[1] > 0.33)
    return join([hull] +
                [box(1.1, 0.05, 0.28, paint=PLANK).move(0, 0.27, z) for z in (-0.7, 0.5)]).shaded(0.5)


def hut():
    parts = [storey(3.8, 3.2, 0.4, 2.3, "a08c6c"), gable(3.8, 3.2, 1.7, "a08c6c").move(0, 2.3, 0),
             roof(4.7, 4.3, 2, THATCH, 10, 4).move(0, 2.1, 0),
             box(4.3, 0.16, 3.7, paint=PLANK).move(0, 0.3, 0).shaded(0.4),
             door(0.85, 1.6).move(0, 0.35, 1.6), window().scale(0.8).move(1.27, 1.45, 1.6),
             window().scale(0.8).move(-1.27, 1.45, 1.6),
             wall_lamp().move(0.65, 1.75, 1.65)]
    return join(parts + [pile(x, z, 0.5) for x in (-2.05, 2.05) for z in (-1.75, 1.75)])
