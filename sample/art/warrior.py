"""The warrior: broad, in plate and fur."""

import numpy as np

import people
from people import band, dome, lock, polished, smooth, trunk
from rig import person
from shape import blade, join, ring, sheet, tube, vec

STEEL, BRASS = "566380", "cf9440"
CLOTH, CLOTH_DARK = "b8322b", "842436"
LEATHER, LEATHER_DARK = "85502f", "543322"
FUR, FUR_DARK = "d8bd97", "8d6a4a"
HAIR, HAIR_DARK, SKIN = "b9521f", "85371a", "dc9f78"


def figure():
    return person(hips=0.90, chest=1.15, neck=1.42, head=1.475, top=1.80, shoulders=0.235,
                  arm=0.270, forearm=0.245, legs=0.115, knee=0.475, cape=(1.38, 0.42, -0.21),
                  skirt=(0.95, 0.46, 0.17))


def body(f):
    whole = join([face(f), torso(f), mantle(f), arms(f), belt(f), legs(f), cape(f)])
    return polished(whole, STEEL, BRASS)


def face(f):
    head = people.head(SKIN, jaw=1.2, nose=1.25, iris="4f86a3", brows=HAIR_DARK, stern=0.7,
                       brow_size=1.6, covered=lambda p: p[1] > 0.20 or p[2] < -0.02 and p[1] > 0.09)
    neck = tube([(0, -0.09, -0.02), (0, 0.05, -0.01)], [0.072, 0.066], 8, paint=SKIN).on("Neck")
    return (head + hair()
            + beard()).scale(1.22).move(f.places["Head"]) + neck.move(f.places["Head"])


def hair():
    """Swept back from the forehead into a short tail, the sides shorn."""
    parts = [people.scalp(HAIR_DARK, lambda p: p[1] > 0.178 + 0.25 * max(p[2], 0) if p[2] > -0.02
                          else p[1] > 0.075, 0.003)]
    for x, width, high in ((0, 0.040, 0.262), (0.034, 0.037, 0.250), (-0.034, 0.037, 0.250),
                           (0.064, 0.030, 0.222), (-0.064, 0.030, 0.222)):
        path = [(x * 0.85, high - 0.062, 0.070 - abs(x) * 0.35),
                (x, high - 0.012, 0.072 - abs(x) * 0.3), (x * 1.1, high, -0.015),
                (x * 0.95, high - 0.050, -0.100), (x * 0.3, 0.150, -0.140)]
        parts.append(lock(path, width, HAIR, 0.55, front=(0, 1, 0.2), root=0.3))
    tail = lock([(0, 0.165, -0.115), (0, 0.168, -0.150), (0, 0.100, -0.172), (0, 0.020, -0.150)],
                0.036, HAIR, 0.8, 5)
    knot = band([(-0.012, 0.024, 0.022, 0), (0.012, 0.024, 0.022, 0)], 0.004, BRASS, 6)
    parts += [tail, knot.turn(75).move(0, 0.167, -0.138)]
    return join(parts).shaded(0.7).on("Head")


def beard():
    parts = []
    for side in (1, -1):
        for path, width in ((((0.074, 0.112, 0.000), (0.078, 0.050, 0.022), (0.048, -0.040, 0.050)),
                             0.027),
                            (((0.062, 0.075, 0.036), (0.064, 0.018, 0.052), (0.034, -0.070, 0.072)),
                             0.030),
                            (((0.036, 0.044, 0.064), (0.040, -0.006, 0.082),
                              (0.016, -0.095, 0.084)), 0.029),
                            (((0.002, 0.072, 0.096), (0.024, 0.068, 0.094), (0.043, 0.042, 0.086),
                              (0.050, 0.008, 0.086)), 0.0135)):
            parts.append(lock(np.array(path) * (side, 1, 1), width, HAIR, 0.75, front=(0, 0, 1),
                              root=0.5))
    parts.append(lock([(0, 0.036, 0.072), (0, 0.005, 0.094), (0, -0.050, 0.102),
                       (0, -0.130, 0.088)], 0.036, HAIR, 0.75, 5))
    knot = band([(-0.009, 0.027, 0.022, 0), (0.010, 0.029, 0.024, 0)], 0.004, BRASS, 6)
    return join(parts + [knot.move(0, -0.062, 0.101)]).shaded(0.7).on("Head")


def torso(f):
    tunic = trunk([(0.86, 0.165, 0.122, 0), (0.96, 0.160, 0.118, 0), (1.10, 0.165, 0.122, 0)],
                  CLOTH_DARK, ends=(True, False)).along(f, ["Hips", "Spine"], 4)

    def keel(p):  # the breastplate comes to a soft edge in its middle
        p[:, 2] += np.where(p[:, 2] > 0, 0.022 * np.clip(1 - abs(p[:, 0]) / 0.10, 0, 1), 0)
        return p

    rows = [(1.045, 0.176, 0.134, 0.002), (1.10, 0.182, 0.142, 0.008), (1.20, 0.216, 0.168, 0.014),
            (1.30, 0.226, 0.170, 0.008), (1.375, 0.190, 0.140, -0.008),
            (1.41, 0.120, 0.100, -0.015)]
    plate = trunk(rows, STEEL, crease=28).bend(keel)
    low = band([(1.030, 0.190, 0.148, 0.002), (1.062, 0.184, 0.144, 0.004)], 0.010,
               BRASS).bend(keel)
    gem = blade([(0, -0.060), (0.036, 0), (0, 0.060), (-0.036, 0)], 0.030, 0.006, paint=BRASS,
                crease=20)
    stone = blade([(0, -0.034), (0.020, 0), (0, 0.034), (-0.020, 0)], 0.050, paint="c8342c",
                  crease=20)
    badge = (gem + stone).turn(-8).move(0, 1.235, 0.208)
    return tunic + (plate + low).along(f, ["Spine", "Chest"], 4) + badge.on("Chest")


def mantle(f):
    """Fur over the shoulders, in three rows."""
    hide = trunk([(1.375, 0.240, 0.165, -0.02), (1.43, 0.215, 0.150, -0.02),
                  (1.485, 0.105, 0.100, -0.02)], FUR_DARK).shaded(0.5)
    rows = [hide]
    for count, wide, deep, high, down in ((16, 0.215, 0.135, 1.415, 0.9),
                                          (13, 0.165, 0.115, 1.462, 0.55),
                                          (10, 0.110, 0.090, 1.490, 0.25)):
        at = ring(wide, deep, count, 2.2, 0.5) + vec(0, high, -0.02)
        out = at * (1, 0, 1) / (wide, 1, deep)
        rows.append(people.tufts(at, out - vec(0, down, 0), 0.150, 0.048, FUR))
    return join(rows).along(f, ["Chest", "Shoulder_L", "Shoulder_R"], 1.6)


def arms(f):
    arm = people.sleeve(f, [0.080, 0.084, 0.062, 0.064, 0.066, 0.044], SKIN, 6)
    plates = []
    for y, size in ((-0.095, 0.108), (-0.030, 0.124)):
        shell = dome((size, size * 0.95, size * 1.04), 92, 4, 8, 0.010, paint=STEEL, crease=28)
        shell.painted(BRASS, lambda p, size=size: p[1] < size * 0.2)
        plates.append(shell.turn(z=-30).move(0.022, y, 0))
    guard = band([(-0.222, 0.056, 0.058, 0), (-0.200, 0.058, 0.060, 0), (-0.075, 0.086, 0.090, 0),
                  (-0.050, 0.090, 0.094, 0)], 0.010, STEEL, 7, crease=25)
    guard.painted(BRASS, lambda p: abs(p[1] + 0.136) > 0.070)
    return arm + people.arms(f, [("UpperArm", join(plates)), ("LowerArm", guard),
                                 ("Hand", people.hand(LEATHER, 1, 1.2))])


def belt(f):
    strap = band([(0.935, 0.180, 0.138, 0), (0.965, 0.186, 0.144, 0), (1.005, 0.176, 0.136, 0)],
                 0.014, LEATHER).on("Hips")
    buckle = blade([(0, -0.052), (0.05, -0.02), (0.05, 0.02), (0, 0.052), (-0.05, 0.02),
                    (-0.05, -0.02)], 0.036, 0.008, paint=BRASS,
                   crease=20).move(0, 0.968, 0.152).on("Hips")
    return strap + buckle + flap(f, 1) + flap(f, -1) + tassets(f)


def flap(f, sign):
    """Cloth that hangs from the belt, before or behind."""
    rows = []
    for t in np.linspace(0, 1, 5):
        wide = 0.085 + 0.030 * t
        x = np.linspace(-wide, wide, 3)
        y = 0.96 - 0.46 * t - (0.06 * (1 - abs(x) / wide) if t == 1 else 0 * x)
        z = 0.140 + 0.030 * t - 1.2 * x ** 2 + 0 * x
        rows.append(np.stack([x * sign, y, z * sign], 1))
    cloth = sheet(rows[::-1], 0.008, paint=CLOTH, crease=50)
    cloth.painted(BRASS, lambda p: p[1] < 0.56)
    joint = "Skirt_Front" if sign > 0 else "Skirt_Back"
    cloth.tinted(lambda p: 0.85 + 0.25 * smooth(0.95, 0.5, p[:, 1]))
    return cloth.on(joint)


def tassets(f):
    """Plates over the thighs."""
    parts = []
    for low, high, out in ((0.68, 0.80, 0.240), (0.76, 0.95, 0.222)):
        rows = []
        for y, swell in ((low, 0.016), ((low + high) / 2, 0.010), (high, -0.012)):
            angle = np.radians(np.linspace(38, 142, 5))
            r = out + swell
            rows.append(np.stack([np.sin(angle) * r, 0 * angle + y, np.cos(angle) * r * 0.82], 1))
        rows[0][2, 1] -= 0.025
        plate = sheet(rows, 0.010, back=False, paint=STEEL, crease=25)
        plate.painted(BRASS, lambda p, low=low: p[1] < low + 0.002)
        parts.append(plate)
    return join(parts).along(f, ["Hips", "UpperLeg_L"], 1.2).both()


def legs(f):
    leg = people.legs(f, [0.112, 0.108, 0.080, 0.078, 0.074, 0.060], LEATHER_DARK, 6)
    x, knee, z = f.places["LowerLeg_L"]
    cop = dome((0.086, 0.060, 0.086), 90, 3, 6, 0.008, paint=STEEL, crease=25)
    cop.turn(78).move(x, knee, z + 0.035)
    greave = band([(0.10, 0.072, 0.076, -0.008), (0.22, 0.086, 0.094, -0.008),
                   (0.36, 0.094, 0.100, 0.0)], 0.010, STEEL, 7, crease=25).move(x * 1.02, 0, 0)
    at = ring(0.076, 0.080, 9, 2) + vec(x, 0.425, 0)
    trim = people.tufts(at, at - vec(x, 0.52, 0), 0.115, 0.040, FUR)
    shin = (greave + trim + cop).on("LowerLeg_L").both()
    return leg + shin + people.boot(f, LEATHER, LEATHER_DARK, 1.18, 1.05)


def cape(f):
    rows = []
    for t in np.linspace(0, 1, 6):
        angle = np.linspace(-1, 1, 7)
        wide = 0.20 + 0.13 * t
        y = 1.42 - 1.02 * t - 0.045 * (np.arange(7) % 2) * (t == 1)
        fold = 0.018 * t * np.cos(np.arange(7) * np.pi)
        rows.append(np.stack([-angle * wide, y + 0 * angle,
                              -0.17 - 0.10 * t + 0.07 * angle ** 2 - fold], 1))
    cloth = sheet(rows[::-1], 0.008, paint=CLOTH, crease=50)
    cloth.tinted(lambda p: 0.75 + 0.3 * smooth(0.4, 1.3, p[:, 1]))
    return cloth.along(f, ["Cape_1", "Cape_2", "Cape_3"], 3)
