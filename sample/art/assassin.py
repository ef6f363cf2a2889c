"""The assassin: slim and hooded, in leather, with a long scarf."""

import numpy as np

import people
from people import band, dome, lock, polished, smooth, trunk
from rig import person
from shape import blade, box, join, sheet, tube

CLOTH, CLOTH_DARK = "5d4a8c", "3b3260"
LEATHER, LEATHER_DARK = "8a5646", "4a2f38"
SCARF, SILVER, GREEN = "1fb08e", "b9c3d2", "5cf0b0"
HAIR, SKIN = "2b2230", "edc4a6"


def figure():
    return person(hips=0.92, chest=1.15, neck=1.37, head=1.43, top=1.74, shoulders=0.155, arm=0.250,
                  forearm=0.235, legs=0.080, knee=0.49, cape=(1.36, 0.62, -0.14),
                  skirt=(0.95, 0.56, 0.11))


def body(f):
    whole = join([face(f), torso(f), scarf(f), arms(f), belts(f), legs(f), tails(f)])
    return polished(whole, SILVER)


def face(f):
    head = people.head(SKIN, jaw=0.88, nose=0.78, iris="48b87f", brows=HAIR, lips="b8605c",
                       stern=0.55, blush=0.25, eye_size=1.1, brow_size=1.0,
                       covered=lambda p: p[1] > 0.20 or p[2] < 0.0)
    neck = tube([(0, -0.09, -0.02), (0, 0.05, -0.01)], [0.045, 0.043], 7, paint=SKIN).on("Neck")
    at = f.places["Head"]
    return (head + hair() + hood()).scale(1.18).move(at) + neck.move(at)


def hair():
    parts = []
    for path, width, paint in ((((0.030, 0.215, 0.080), (-0.020, 0.195, 0.104),
                                 (-0.058, 0.150, 0.094), (-0.078, 0.085, 0.074)), 0.030, HAIR),
                               (((0.020, 0.212, 0.082), (0.045, 0.188, 0.098),
                                 (0.072, 0.150, 0.080), (0.086, 0.085, 0.060)), 0.024, HAIR),
                               (((0.070, 0.170, 0.050), (0.086, 0.110, 0.052),
                                 (0.082, 0.040, 0.060), (0.064, -0.010, 0.070)), 0.022, HAIR),
                               (((-0.070, 0.170, 0.050), (-0.086, 0.110, 0.052),
                                 (-0.082, 0.030, 0.060), (-0.062, -0.025, 0.072)), 0.024, SCARF)):
        parts.append(lock(path, width, paint, 0.5, front=(0, 0, 1), root=0.5))
    parts.append(people.scalp(HAIR, lambda p: p[1] > 0.185 and p[2] > 0))
    return join(parts).shaded(0.6).on("Head")


def hood():
    """Around the face from the crown to the neck, with a point in front and one behind."""
    rows = []
    angle = np.radians(np.linspace(-118, 118, 13))  # 0 is at the crown
    for z, wide, high, middle in ((0.100, 0.104, 0.120, 0.125), (0.066, 0.118, 0.134, 0.121),
                                  (-0.010, 0.130, 0.146, 0.115), (-0.090, 0.116, 0.120, 0.110),
                                  (-0.150, 0.066, 0.072, 0.110), (-0.225, 0.002, 0.005, 0.105)):
        over, under = np.maximum(np.cos(angle), 0), np.minimum(np.cos(angle), 0)
        down = under / 0.47 * (middle + 0.050)  # to the scarf
        rows.append(np.stack([np.sin(angle) * wide, middle + over * high + down,
                              z + (0.034 * over ** 6 + 0.045 * under) * (z > 0.05)], 1))
    cloth = sheet(np.array(rows)[:, ::-1], 0.010, paint=CLOTH, crease=45)
    edge = tube(rows[0], 0.0065 + np.zeros(13), 4, front=(0, 0, 1), paint=SILVER, crease=50)
    return (cloth + edge).on("Head")


def torso(f):
    rows = [(0.90, 0.140, 0.104, 0), (0.98, 0.118, 0.088, 0), (1.05, 0.112, 0.088, 0.002),
            (1.18, 0.140, 0.116, 0.010), (1.28, 0.146, 0.104, -0.004), (1.36, 0.070, 0.066, -0.015)]
    vest = trunk(rows, LEATHER, 12, 2.2, crease=40)
    vest.painted(CLOTH_DARK, lambda p: abs(p[0]) > 0.10 and p[1] > 1.1)
    parts = [vest.along(f, ["Hips", "Spine", "Chest"], 4)]
    strap = tube([(0.120, 1.33, 0.060), (0.040, 1.22, 0.135), (-0.060, 1.08, 0.112),
                  (-0.125, 0.985, 0.050)], [(0.018, 0.010)] * 4, 4, front=(0, 0, 1), square=4,
                 phase=0.5, paint=LEATHER_DARK)
    clasp = blade([(0, -0.030), (0.022, 0), (0, 0.030), (-0.022, 0)], 0.026, 0.005, paint=SILVER,
                  crease=20)
    parts += [strap.along(f, ["Hips", "Spine", "Chest"], 4),
              clasp.move(0.0, 1.165, 0.138).on("Chest")]
    return join(parts)


def scarf(f):
    """Wound around the neck, with two long ends that fly behind."""
    parts = []
    for y, wide, thick, tilt in ((1.345, 0.118, 0.036, -6), (1.392, 0.098, 0.032, 5)):
        angle = np.arange(11) / 10 * 2 * np.pi
        path = np.stack([np.sin(angle) * wide, 0 * angle, np.cos(angle) * wide * 0.92], 1)
        parts.append(tube(path, [(thick, thick * 0.9)] * 11, 5, front=(0, 1, 0), paint=SCARF,
                          crease=50,
                          ends=(False, False)).turn(x=tilt + 8, z=tilt).move(0, y, -0.012))
    wound = join(parts).along(f, ["Chest", "Neck"], 2)
    ends = []
    for x, low, wide in ((0.050, 0.62, 0.046), (-0.035, 0.78, 0.042)):
        rows = []
        for t in np.linspace(0, 1, 6):
            w = wide * (0.7 + 0.6 * t)
            y = 1.385 + (low - 1.385) * t
            z = -0.115 - 0.055 * np.sin(t * 2.2)
            rows.append([(x * (1 + t) + w, y + 0.03 * (t == 1), z), (x * (1 + t), y, z - 0.010),
                         (x * (1 + t) - w, y - 0.03 * (t == 1), z)])
        ends.append(sheet(rows[::-1], 0.006, paint=SCARF, crease=50))
    flying = join(ends).tinted(lambda p: 0.8 + 0.3 * smooth(1.3, 0.7, p[:, 1]))
    return wound + flying.along(f, ["Cape_1", "Cape_2", "Cape_3"], 3)


def arms(f):
    arm = people.sleeve(f, [0.056, 0.054, 0.045, 0.047, 0.047, 0.034], CLOTH, 7)
    pad = dome((0.074, 0.066, 0.078), 95, 3, 8, 0.008, paint=LEATHER,
               crease=30).turn(z=-28).move(0.010, -0.012, 0)
    guard = band([(-0.205, 0.042, 0.042, 0), (-0.185, 0.044, 0.045, 0), (-0.075, 0.056, 0.058, 0),
                  (-0.055, 0.058, 0.060, 0)], 0.008, LEATHER, 7, crease=30)
    guard.painted(SILVER, lambda p: abs(p[1] + 0.13) > 0.062)
    return arm + people.arms(f, [("UpperArm", pad), ("LowerArm", guard),
                                 ("Hand", people.hand(LEATHER_DARK, 1, 0.98))])


def belts(f):
    belt = band([(0.935, 0.142, 0.108, 0), (0.975, 0.130, 0.100, 0)], 0.012, LEATHER_DARK, 12)
    buckle = box(0.05, 0.045, 0.02, 0.006, paint=SILVER, crease=20).move(0, 0.955, 0.112)
    parts = [belt, buckle]
    for x in (0.085, -0.085):
        pouch = box(0.060, 0.070, 0.040, 0.012, paint=LEATHER, crease=25)
        parts.append(pouch.turn(0, x * 500).move(x * 1.28, 0.915, 0.080))
    return join(parts).on("Hips")


def tails(f):
    """The coat below the belt, open in front."""
    rows = []
    angle = np.radians(np.linspace(48, 312, 11))
    for t in np.linspace(0, 1, 5):
        wide, deep = 0.142 + 0.075 * t, 0.106 + 0.085 * t
        y = 0.945 - (0.36 + 0.08 * np.cos(angle * 2)) * t
        rows.append(np.stack([np.sin(angle) * wide, y, np.cos(angle) * deep], 1))
    cloth = sheet(rows[::-1], 0.008, paint=CLOTH, crease=50)
    cloth.tinted(lambda p: 0.8 + 0.25 * smooth(0.5, 0.9, p[:, 1]))
    x, y, z = cloth.points.T
    down = smooth(0.95, 0.72, y)
    back = smooth(-0.02, -0.12, z)
    left = smooth(-0.10, 0.10, x)
    cloth.weights = {"Hips": 1 - down, "Skirt_Back": down * back,
                     "UpperLeg_L": down * (1 - back) * left,
                     "UpperLeg_R": down * (1 - back) * (1 - left)}
    return cloth


def legs(f):
    leg = people.legs(f, [0.088, 0.084, 0.060, 0.059, 0.060, 0.044], CLOTH_DARK, 7)
    x, knee, z = f.places["LowerLeg_L"]
    shaft = band([(0.09, 0.050, 0.054, -0.010), (0.24, 0.070, 0.074, -0.010),
                  (0.40, 0.074, 0.078, -0.002), (0.47, 0.080, 0.086, 0.004)], 0.008, LEATHER, 7,
                 crease=35).move(x * 1.02, 0, 0)
    shaft.painted(LEATHER_DARK, lambda p: p[1] > 0.41)
    pad = dome((0.050, 0.034, 0.060), 90, 2, 6, 0.006, paint=SILVER, crease=25)
    pad.turn(80).move(x, knee + 0.005, z + 0.052)
    boots = people.boot(f, LEATHER_DARK, "1d1622", 0.98, 0.88)
    return leg + (shaft + pad).on("LowerLeg_L").both() + boots
