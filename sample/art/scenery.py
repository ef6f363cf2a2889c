"""A clearing before a town's gate, with woods and mountains around it."""

import numpy as np

from paint import mossy
from people import smooth
from shape import Shape, ball, blade, box, color, join, loft, ring, rock, sheet, tube, unit, vec

GRASS, MEADOW, SAND = "6d9a4c", "8aa750", "8f8a7c"
STONE, STONE_LIGHT, STONE_DARK = "a39c98", "c6bca8", "77727c"
SLATE, WOOD, IRON, GOLD = "46669a", "8a5b38", "4c4756", "dba14a"
RED, LAMP = "b8322b", "ffd67a"
GATE = 30.0  # metres that the gate is away from the middle


def path_at(z):
    """Where the path runs: through the middle, and straight through the gate."""
    return 2.4 * np.sin(z * np.pi / GATE) * smooth(0, 9, abs(z - GATE))


def height(x, z):
    """Flat where people stand, with hills around."""
    away = np.hypot(x, z * 0.8)
    hills = 2.2 + np.sin(x * 0.13 + 1) * np.cos(z * 0.11)
    hills += 0.9 * np.sin(x * 0.31) * np.sin(z * 0.27 + 2)
    beside = smooth(2.5, 16, abs(x - path_at(z)))
    return smooth(12, 55, away) * (2.4 * hills * (0.25 + 0.75 * beside) + away * 0.05 * beside)


def ground():
    """Its rows of squares follow the path."""
    x = np.array([2.0, 1.45, 3.6, 6.2, 9.5, 13.5, 18.5, 25, 34, 47, 66, 90])[1:]
    x = np.concatenate([-x[::-1], x])
    z = np.array([-46, -34, -26, -20, -15.5, -12, -9, -6.5, -4, -2, 0, 2, 4, 6.5, 9, 12, 15, 18, 21,
                  25, 30, 36, 43, 52, 63, 78, 100])
    random = np.random.default_rng(5)
    rows = []
    for at in z:
        wobble = random.uniform(-0.3, 0.3, (2, len(x))) * np.clip(abs(x) - 2, 0, 6) / 6 * 2
        wobble[0] += random.uniform(-0.2, 0.2, len(x)) * (abs(x) < 2)
        across, along = x + path_at(at) + wobble[0], at + wobble[1]
        rows.append(np.stack([across, height(across, along), along], 1))
    land = loft(rows[::-1], GRASS, crease=9, loop=False)
    if land.face_normals()[:, 1].sum() < 0:
        land.flip()
    for i, face in enumerate(land.faces):
        middle = land.points[list(face)].mean(0)
        if abs(middle[0] - path_at(middle[2])) < 1.4:
            land.colors[i] = color(SAND)
    sunny = color(MEADOW) / color(GRASS)

    def varied(p):
        beside = smooth(1.2, 2.5, abs(p[:, 0] - path_at(p[:, 2])))
        patches = smooth(-0.3, 1.3, np.sin(p[:, 0] * 0.4) + np.sin(p[:, 2] * 0.5 + 1)) * beside
        return (1 + (sunny - 1) * patches[:, None]) * random.uniform(0.94, 1.05, (len(p), 1))

    land.tinted(varied)
    return land.shaded(0)


def slabs():
    """Worn stones in the path."""
    random = np.random.default_rng(8)
    stones = []
    for z in np.arange(-13, GATE + 3, 0.80):
        for side in (-0.62, 0.12, 0.78):
            if random.random() < 0.25:
                continue
            size = random.uniform(0.26, 0.40)
            outline = ring(size, size * random.uniform(0.75, 1), 6, phase=random.random())
            x = path_at(z) + side + random.uniform(-0.12, 0.12)
            stone = loft([outline * 1.08 - vec(0, 0.05, 0),
                          outline + vec(0, random.uniform(0.02, 0.05), 0)],
                         (STONE_LIGHT, STONE)[random.integers(2)], 90, (False, True))
            stones.append(stone.move(x, 0, z + random.uniform(-0.15, 0.15)))
    return join(stones).shaded(0)


def grass(seed, flowers):
    """A patch of blades, some with flowers."""
    random = np.random.default_rng(seed)
    parts = []
    for i in range(26):
        at = vec(random.normal(0, 0.22), -0.02, random.normal(0, 0.22))
        lean = at[[0, 2]] * 0.5 + random.uniform(-0.06, 0.06, 2)
        high = random.uniform(0.18, 0.34)
        side = unit(vec(random.normal(), 0, random.normal())) * 0.026
        tip = at + vec(lean[0], high, lean[1])
        leaf = Shape([at - side, at + side, tip], [(0, 1, 2), (0, 2, 1)],
                     ("95b852", "a9c45c")[i % 2], 80)
        leaf.tint = np.array([[0.92] * 3, [0.92] * 3, [1.30] * 3])
        parts.append(leaf)
        if i < flowers:
            bloom = ball((0.045, 0.022, 0.045), 2, 5,
                         paint=("f4efe0", "f0b83c", "c878d8")[seed % 3], crease=30)
            parts.append(bloom.move(tip))
    return join(parts).shaded(0)


def pine(seed):
    random = np.random.default_rng(seed)
    parts = [tube([(0, -0.3, 0), (0.02, 0.6, 0), (0, 1.6, 0)], [0.26, 0.18, 0.13], 6,
                  paint="6d4a36", crease=50)]
    tiers, high = 5, 5.4
    for i in range(tiers):
        t = i / (tiers - 1)
        low, wide = 0.85 + t * (high - 1.9), 1.45 * (1 - t) ** 0.85 + 0.42
        top = low + 1.75 - 0.35 * t
        skirt = ring(wide, sides=10, phase=random.random())
        inward = np.arange(10) % 2
        skirt *= np.where(inward, 0.78, 1.08)[:, None] * random.uniform(0.92, 1.08, (10, 1))
        skirt[:, 1] = np.where(inward, 0.16, -0.12) + random.uniform(-0.05, 0.05, 10)
        inner = ring(wide * 0.42, sides=10) + vec(0, 0.62, 0)
        tier = loft([skirt * (0.25, 1, 0.25) + vec(0, low + 0.22, 0), skirt + vec(0, low, 0),
                     inner + vec(0, low, 0), ring(0.015, sides=10) + vec(0, top, 0)], "3f7d58", 35)
        x, y, z = tier.points.T
        rim = np.hypot(x, z) > wide * 0.6
        tier.tint *= (0.82 + 0.16 * t + 0.30 * smooth(low + 0.1, low - 0.15, y) * rim)[:, None]
        bend = random.uniform(-0.05, 0.05, 2) * t
        parts.append(tier.turn(random.uniform(-4, 4), 0,
                               random.uniform(-4, 4)).move(bend[0], 0, bend[1]))
    return join(parts)


def oak():
    trunk = tube([(0, -0.3, 0), (0.06, 0.7, 0), (-0.05, 1.7, 0.05), (0.1, 2.9, 0)],
                 [0.44, 0.27, 0.22, 0.14], 7, paint="7b5640", crease=45)
    arm = tube([(0, 1.4, 0), (0.7, 2.3, 0.2), (1.1, 3.0, 0.2)], [0.15, 0.12, 0.08], 5,
               paint="7b5640", crease=45)
    leaves = []
    for i, (x, y, z, size, paint) in enumerate(((0, 4.0, 0, 1.45, "8fae45"),
                                                (1.15, 3.2, 0.3, 1.05, "7d9f42"),
                                                (-1.05, 3.15, -0.2, 1.15, "84a643"),
                                                (0.1, 3.0, -1.0, 1.0, "7d9f42"),
                                                (-0.1, 3.1, 1.0, 0.95, "98b64c"))):
        leaves.append(rock((size, size * 0.82, size), 30 + i, 0.24, 1, paint=paint,
                           crease=22).move(x, y, z))
    crown = join(leaves).tinted(lambda p: 0.80 + 0.34 * smooth(2.3, 4.6, p[:, 1]))
    return join([trunk, arm, crown])


def boulder(seed):
    parts = [rock((1.0, 0.72, 0.85), seed, 0.34, 1, paint=STONE, crease=18).move(0, 0.30, 0),
             rock((0.45, 0.36, 0.42), seed + 1, 0.34, 1, paint=STONE,
                  crease=18).move(0.95, 0.12, 0.35)]
    return mossy(join(parts), "8aa548", STONE)


def hearth():
    """A ring of stones, and logs that lean together over the embers."""
    stones = [rock((0.19, 0.13, 0.15), 40 + i, 0.3, 1, paint=STONE, crease=18)
              .move(0, 0.06, 0.52).turn(0, i * 40, 0) for i in range(9)]
    logs = [tube([(0, 0.04, 0.42), (0, 0.2, 0.22), (0, 0.38, 0.02)], [0.06, 0.055, 0.04], 6,
                 front=(1, 0, 0), paint=WOOD, crease=40)
            .painted("2e2024", lambda p: p[1] > 0.2).turn(0, 20 + i * 72, 0) for i in range(5)]
    embers = rock((0.3, 0.07, 0.3), 3, 0.3, 1, paint="e8571c", crease=18).move(0, 0.03, 0).glowing()
    return join(stones + logs + [embers])


def lantern():
    """Stands at the path and shines."""
    post = tube([(0, -0.2, 0), (0, 1.1, 0), (0, 2.05, 0)], [0.075, 0.055, 0.05], 6, paint=WOOD,
                crease=40)
    arm = tube([(0, 1.62, 0), (0.12, 1.90, 0), (0.30, 1.99, 0), (0.50, 1.95, 0)],
               [0.03, 0.035, 0.03, 0.02], 5, paint=IRON, crease=50)
    cage = loft([ring(0.075, sides=6) + vec(0, -0.20, 0), ring(0.115, sides=6) + vec(0, 0.04, 0)],
                LAMP, 30).glowing()
    lid = loft([ring(0.15, sides=6) + vec(0, 0.04, 0), ring(0.02, sides=6) + vec(0, 0.17, 0)], IRON,
               25)
    foot = loft([ring(0.09, sides=6) + vec(0, -0.24, 0), ring(0.09, sides=6) + vec(0, -0.20, 0)],
                IRON, 25)
    lamp = join([cage, lid, foot]).move(0.46, 1.76, 0)
    return join([post, arm, lamp])


def tower(high=5.6, steep=1.0):
    """Round, with a pointed roof; things of its size stand on their own as well."""
    eaves = high + 1.15
    rows = [(1.95, -1.5), (1.95, 0.2), (1.72, 0.7), (1.55, high), (1.95, high + 0.6), (1.95, high + 1.3)]
    wall = loft([ring(r, sides=10) + vec(0, y, 0) for r, y in rows], STONE, 30)
    wall.painted(STONE_DARK, lambda p: p[1] < 0.7).painted(STONE_LIGHT, lambda p: p[1] > high)
    rows = [(r, eaves + y * steep) for r, y in ((2.30, 0), (1.35, 1.55), (0.55, 3.45), (0.04, 4.95))]
    roof = loft([ring(r, sides=10) + vec(0, y, 0) for r, y in rows], SLATE, 30)
    roof.tinted(lambda p: 1.18 - 0.30 * smooth(eaves, eaves + 1.75 * steep, p[:, 1]) +
                0.25 * smooth(eaves + 2.25 * steep, eaves + 4.95 * steep, p[:, 1]))
    parts = [wall, roof, ball((0.13, 0.20, 0.13), 4, 6, paint=GOLD, crease=25).move(0, eaves + 4.95 * steep + 0.15, 0)]
    random = np.random.default_rng(3)
    for _ in range(16):  # stones that stick out
        angle, y = random.uniform(0, 2 * np.pi), random.uniform(0.9, high - 0.4)
        far = 1.70 - (y - 0.7) * 0.035
        stone = box(random.uniform(0.4, 0.6), 0.26, 0.16,
                    paint=(STONE_LIGHT, STONE_DARK)[random.integers(2)])
        stone.turn(y=np.degrees(angle)).move(np.sin(angle) * far * 0.96, y,
                                             np.cos(angle) * far * 0.96)
        parts.append(stone)
    for angle in (180, 60, -60):
        a = np.radians(angle)
        frame = box(0.52, 1.00, 0.14, paint=STONE_LIGHT)
        light = box(0.30, 0.74, 0.10, paint=LAMP).move(0, 0, 0.05).glowing()
        parts.append((frame + light).turn(y=angle).move(np.sin(a) * 1.54, high - 1.4, np.cos(a) * 1.54))
    return join(parts)


def banner():
    """Looks to -z, where people come from."""
    rows = []
    for t in np.linspace(0, 1, 5):
        x = np.linspace(-0.52, 0.52, 3) * (1 - 0.05 * np.sin(t * 3))
        y = -3.0 * t - 0.35 * (abs(x) > 0.1) * (t == 1) + 0 * x
        rows.append(np.stack([-x, y, -0.10 * np.sin(t * 5) - 0.05 * (abs(x) < 0.1)], 1))
    cloth = sheet(rows[::-1], 0.03, paint=RED, crease=40)
    cloth.tinted(lambda p: 0.85 + 0.25 * smooth(-3, 0, p[:, 1]))
    hem = box(1.25, 0.09, 0.09, paint=GOLD)
    sign = blade([(0, -0.42), (0.27, 0), (0, 0.42), (-0.27, 0)], 0.10, 0.02, paint=GOLD,
                 crease=20).move(0, -1.25, -0.12)
    heart = blade([(0, -0.20), (0.13, 0), (0, 0.20), (-0.13, 0)], 0.18, 0.02, paint="f0e2c0",
                  crease=20).move(0, -1.25, -0.12)
    return join([cloth, hem, sign, heart])


def arch(inner, outer, depth, paints, crease=25):
    """Blocks around an opening, from the right foot to the left one."""
    rings = [[(*a, -depth), (*a, depth), (*b, depth), (*b, -depth)] for a, b in zip(inner, outer)]
    shape = loft(rings, paints[0], crease)
    for i in range(len(rings) - 1):
        shape.colors[i * 4:i * 4 + 4] = color(paints[i % len(paints)])
    return shape


def gate():
    """Two towers, the wall between them with an open door, and walls to both sides."""
    wide, high = 1.75, 2.5
    angle = np.radians(np.linspace(0, 180, 10))
    curve = np.stack([np.cos(angle) * wide, high + np.sin(angle) * wide], 1)
    inner = np.concatenate([[(wide, -0.5)], curve, [(-wide, -0.5)]])
    sides = np.maximum(abs(inner[:, 0]) / 3.2, np.maximum(inner[:, 1] - high, 0) / 3.0)
    outer = np.where(inner[:, 1:] > high + 1e-6, (inner - (0, high)) / sides[:, None] + (0, high),
                     inner * (3.2 / wide, 1))
    parts = [arch(inner, outer, 0.75, [STONE])]
    bow = curve + np.stack([np.cos(angle), np.sin(angle)], 1) * 0.42
    far = np.concatenate([[(wide + 0.42, -0.5)], bow, [(-wide - 0.42, -0.5)]])
    parts.append(arch(inner * (0.97, 1), far, 0.92, [STONE_LIGHT, STONE_DARK, STONE_LIGHT, STONE]))
    for x in np.arange(-2.4, 2.5, 1.2):
        parts.append(box(0.68, 0.75, 1.7, 0.05, paint=STONE_LIGHT).move(x, 5.8, 0))
    gem = blade([(0, -0.42), (0.26, 0), (0, 0.42), (-0.26, 0)], 0.30, 0.04, paint="6ff2ee",
                crease=20).glowing()
    parts.append(gem.move(0, high + wide + 0.28, -1.0))
    for sign in (1, -1):
        door = []
        for i in range(4):
            plank = box(0.40, 3.4 + 0.16 * i, 0.12,
                        paint=WOOD).move(0.22 + 0.41 * i, 1.72 + 0.08 * i, 0)
            door.append(plank.tinted(lambda p, i=i: np.full(len(p), (1, 0.86, 1.08, 0.92)[i])))
        for y in (0.7, 2.6):
            door.append(box(1.66, 0.16, 0.18, paint=IRON).move(0.84, y, 0))
        leaf = join(door).turn(y=-112).scale(sign, 1, 1)
        parts.append(leaf.move(-sign * wide, 0, 0.3))
        for x, long in ((6.9, 3.2), (10.1, 3.2), (13.2, 3.0)):
            wall = box(long, 5.4, 1.1, paint=STONE).move(x, 1.5 - (x - 6.9) * 0.07, 0)
            wall.painted(STONE_LIGHT, lambda p: p[1] > 3.5)
            parts.append(wall.scale(sign, 1, 1))
            for k in (-1, 0, 1):
                merlon = box(0.62, 0.65, 1.25, paint=STONE_LIGHT)
                parts.append(merlon.move(sign * (x + k * 1.05), 4.45 - (x - 6.9) * 0.07, 0))
    return join(parts)


def shadow(wide, long=0.0, dark=0.5):
    """A soft disc on the ground, longer by `long` on the side that looks away from the sun."""
    sides, away = 10, unit(vec(-0.62, 0, 0.78))
    edges = [ring(wide * size, sides=sides) for size in (0.5, 1)]
    points = np.concatenate([[vec(0, 0, 0)], *edges])
    points += np.maximum(points @ away, 0)[:, None] * away * long / wide
    faces = []
    for i in range(1, sides + 1):
        n = i % sides + 1
        faces += [(0, i, n), (i, i + sides, n + sides, n)]
    disc = Shape(points, faces, "1d2440", 90).move(0, 0.06, 0)
    disc.alpha = np.repeat([dark, dark * 0.8, 0], [1, sides, sides])
    return disc.shaded(0)


def portal_seal():
    """Glowing rings and a star on the ground: what is left of a portal without its particles."""
    def band(outer, inner, sides, phase=0.0):
        points = np.concatenate([ring(size, sides=sides, phase=phase) for size in (inner, outer)])
        faces = [(i, i + sides, (i + 1) % sides + sides, (i + 1) % sides) for i in range(sides)]
        return Shape(points, faces, "7fd6ff", 90)

    bands = [band(1.3, 1.2, 32), band(1.08, 1.05, 32), band(1.05, 0.97, 3), band(1.05, 0.97, 3, 0.5)]
    return join(bands).move(0, 0.1, 0).glowing()


def shadows(found):
    """Of all that stands in the clearing, in one mesh."""
    sizes = {"Pine": 1.6, "Oak": 1.9, "Boulder": 1.35, "Lantern": 0.22, "Tower": 2.6}
    discs = []
    for name, (x, _, z), _, size in found:
        if name in sizes and np.hypot(x, z) < 26:
            disc = shadow(sizes[name] * size, sizes[name] * size * 0.7, 0.42).move(x, 0, z)
            disc.points[:, 1] += height(disc.points[:, 0], disc.points[:, 2])
            discs.append(disc)
    return join(discs)


def mountains():
    random = np.random.default_rng(12)
    count = 60
    angle = np.linspace(0, 2 * np.pi, count, endpoint=False)
    way = np.stack([np.sin(angle), 0 * angle, np.cos(angle)], 1)
    peak = 13 + 16 * random.random(count) + 5 * np.cos(angle)
    peak[1::2] *= 0.62
    rows = [way * 120 + vec(0, -8, 0),
            way * (140 + random.uniform(-6, 6, (count, 1))) + vec(0, 1, 0) * (peak * 0.55)[:, None],
            way * 155 + vec(0, 1, 0) * peak[:, None]]
    ridge = loft(rows[::-1], "7f93b8", 10, (False, False))
    ridge = ridge.flip() if np.dot(ridge.face_normals()[count], way[0]) > 0 else ridge
    ridge.tinted(lambda p: 1 + 0.45 * smooth(30, 44,
                                             p[:, 1])[:,
                                                      None] * vec(1, 0.92, 0.8) - 0.12
                 * smooth(14, 0, p[:, 1])[:, None])
    return ridge.shaded(0)


def cloud():
    lumps = [rock((size, size * 0.55, size * 0.8), 50 + i, 0.2, 1, paint="ffffff",
                  crease=50).move(x, y, z) for i,
             (x, y, z, size) in enumerate(((0, 0, 0, 6), (6.5, -0.8, 1, 4.4), (-6, -0.6, -1, 4.8),
                                           (11, -1.6, 0, 2.6)))]
    return join(lumps).shaded(0.25)


# The point lights that meshes carry: place, colour, intensity and range.
LIGHTS = {"Lantern": ((0.46, 1.62, 0), (1.0, 0.66, 0.30), 2.5, 7.0)}


def parts(found):
    """The meshes that stand in these places; what is behind a name says how they are painted."""
    wide = {"reach": 1.5}
    return {"Ground": (ground(), {"edges": 0}), "Slabs": (slabs(), {"edges": 0}),
            "Shadows": (shadows(found), {"edges": 0}), "Gate": (gate(), wide),
            "Tower": (tower(), wide), "Banner": (banner(), {"ground": False}),
            "Pine": (pine(1), wide), "Oak": (oak(), wide), "Boulder": (boulder(4), wide),
            "Lantern": (lantern(), {}), "Grass": (grass(1, 3), {}), "Flowers": (grass(2, 8), {}),
            "Mountains": (mountains(), {"edges": 0}),
            "Cloud": (cloud(), {"ground": False, "reach": 3})}


def places():
    """Where the meshes stand: name, place, turn and size."""
    found = [(name, (0, 0, 0), 0, 1) for name in ("Ground", "Slabs", "Shadows", "Mountains")]
    found.append(("Gate", (0, 0, GATE), 0, 1))
    for sign in (1, -1):
        found += [("Tower", (sign * 4.3, 0, GATE), 0, 1),
                  ("Banner", (sign * 4.3, 4.9, GATE - 1.85), 0, 0.85)]
        z = 9.5 - sign * 3.5
        found.append(("Lantern", (path_at(z) + sign * 2.1, 0, z), 90 - sign * 90, 1))
        z = 21 - sign * 3
        found.append(("Lantern", (path_at(z) + sign * 2.1, 0, z), 90 - sign * 90, 1))
        found.append(("Lantern", (0.15 + sign * 2.9, 0, -0.2), 90 + sign * 90, 1.15))
    # The town's keep, on the hill behind.
    for x, z, size in ((-9.5, 88, 2.1), (-2, 94, 3.0), (5, 89, 2.2), (11, 95, 1.6)):
        found.append(("Tower", (x, height(x, z) + 0.8, z), x * 9, size))
    for x, y, z, size in ((-62, 52, 120, 1.3), (30, 60, 128, 1.7), (88, 46, 96, 1.2),
                          (-110, 48, 60, 1.4), (5, 44, 140, 0.9), (60, 50, -100, 1.5)):
        found.append(("Cloud", (x, y, z), x, size))
    for x, z, turn, size in ((6.4, 4.2, 20, 1.1), (-7.6, 7.5, 130, 1.5), (-6.2, -3.2, 250, 0.7),
                             (8.6, -4.5, 70, 1.3), (-12, 1.0, 10, 2.1), (12.5, 12.5, 200, 1.8)):
        found.append(("Boulder", (x, height(x, z), z), turn, size))

    random = np.random.default_rng(21)
    trees = []
    while len(trees) < 64:
        far = 11 + 42 * random.random() ** 1.4
        angle = random.uniform(0, 2 * np.pi)
        x, z = np.sin(angle) * far, np.cos(angle) * far * 1.15
        before_gate = 5 < z < GATE and abs(x) < 10
        at_wall = abs(z - GATE) < 4 and abs(x) < 17
        at_path = abs(x - path_at(z)) < 4.5
        if before_gate or at_wall or at_path or any(np.hypot(x - a, z - b) < 3.2 for a, b in trees):
            continue
        trees.append((x, z))
        kind = "Oak" if random.random() < 0.35 else "Pine"
        found.append((kind, (x, height(x, z), z), random.uniform(0, 360),
                      random.uniform(0.85, 1.55)))
    for i in range(60):
        angle, far = random.uniform(0, 2 * np.pi), 15 * random.random() ** 0.6
        x, z = np.sin(angle) * far, np.cos(angle) * far
        if abs(x - path_at(z)) > 1.9 and abs(z - GATE) > 2.5:
            found.append((("Grass", "Flowers")[i % 3 == 0], (x, height(x, z), z),
                          random.uniform(0, 360), random.uniform(0.9, 1.5)))
    return found
