"""The mage: a long robe, wide sleeves and a tall hat."""

import numpy as np

import people
from people import band, lock, polished, smooth, trunk
from rig import person
from shape import ball, blade, join, ring, sheet, tube, vec

ROBE, ROBE_DARK, LINING = "2f5d8c", "223f6b", "8c3f6e"
GOLD, CREAM, GEM = "dba14a", "e8dcc4", "5fe3e0"
HAIR, SKIN = "e4dcec", "b9784f"
LEATHER = "6b3f33"


def figure():
    return person(hips=0.90, chest=1.13, neck=1.36, head=1.42, top=1.74, shoulders=0.150, arm=0.245,
                  forearm=0.225, legs=0.075, knee=0.48, cape=(1.42, 0.80, -0.17),
                  skirt=(0.95, 0.10, 0.12))


def body(f):
    whole = join([face(f), torso(f), skirt(f), arms(f), boots(f)])
    return polished(whole, GOLD)


def face(f):
    head = people.head(SKIN, jaw=0.90, nose=0.72, eye_size=1.15, cheeks=1.08, iris="38a3a5",
                       brows="a894b8", lips="a3453f", stern=0.05, blush=0.3, brow_size=0.85,
                       covered=lambda p: p[1] > 0.19 or p[2] < -0.02)
    neck = tube([(0, -0.09, -0.02), (0, 0.05, -0.01)], [0.043, 0.042], 7, paint=SKIN).on("Neck")
    at = f.places["Head"]
    return (head + hair(f) + hat()).scale(1.2).move(at) + neck.move(at)


def hair(f):
    parts = [people.scalp(HAIR, lambda p: p[1] > 0.185 + 0.2 * p[2] if p[2] > 0 else True,
                          0.006).shaded(0.5)]
    for side in (1, -1):
        for path, width in ((((0.010, 0.205, 0.086), (0.052, 0.186, 0.088), (0.086, 0.140, 0.060),
                              (0.090, 0.085, 0.040)), 0.024),
                            (((0.060, 0.200, 0.040), (0.092, 0.130, 0.034), (0.094, 0.030, 0.034),
                              (0.086, -0.060, 0.058), (0.062, -0.150, 0.070)), 0.030)):
            parts.append(lock(np.array(path) * (side, 1, 1), width, HAIR, 0.6, front=(side, 0, 0.5),
                              root=0.4))
    strands = join(parts).on("Head")
    long = []
    for x, width, low in ((0, 0.056, -0.28), (0.052, 0.046, -0.25), (-0.052, 0.046, -0.26),
                          (0.088, 0.036, -0.22), (-0.088, 0.036, -0.24)):
        path = [(x * 0.9, 0.19, -0.075), (x, 0.09, -0.112 + abs(x) * 0.4),
                (x * 1.1, -0.06, -0.122 + abs(x) * 0.4),
                (x * 1.2, low * 0.6, -0.175 + abs(x) * 0.3), (x * 0.7, low, -0.165)]
        long.append(lock(path, width, HAIR, 0.55, root=0.7))
    back = join(long)
    low = smooth(0.05, -0.12, back.points[:, 1])
    lower = smooth(-0.12, -0.34, back.points[:, 1])
    back.weights = {"Head": 1 - low, "Cape_1": low * (1 - lower), "Cape_2": low * lower}
    return strands + back.shaded(0.7)


def hat():
    rows = []
    count = 14
    for out, up in ((0.118, 0.0), (0.205, -0.012), (0.228, -0.008)):
        r = ring(out, out * 1.02, count, 2)
        angle = np.arctan2(r[:, 0], r[:, 2])
        r[:, 1] = up + (out - 0.1) * (0.22 * np.cos(2 * angle + 0.5) - 0.10 + 0.16 * np.sin(angle))
        rows.append(r)
    brim = sheet(rows[::-1], 0.010, True, paint=ROBE, crease=45)
    brim.painted(GOLD, lambda p: np.hypot(p[0], p[2]) > 0.212)
    cone = tube([(0, -0.012, 0), (0, 0.030, 0), (0, 0.085, -0.004), (0.004, 0.150, -0.018),
                 (0.014, 0.210, -0.048), (0.030, 0.245, -0.095), (0.052, 0.245, -0.142)],
                [0.121, 0.117, 0.094, 0.068, 0.046, 0.030, 0.006], 10, paint=ROBE, crease=45)
    strap = band([(-0.006, 0.125, 0.125, 0), (0.030, 0.121, 0.121, 0)], 0.006, GOLD, 10, 2)
    star = blade([(np.sin(a) * r, np.cos(a) * r) for a,
                  r in zip(np.arange(8) * -np.pi / 4, [0.034, 0.012] * 4)], 0.014, 0.002,
                 paint=GOLD, crease=20)
    gem = ball((0.015, 0.019, 0.010), 4, 6, paint=GEM, crease=20).glowing()
    parts = [brim, cone, strap, (gem).move(0, 0.012, 0.128), star.move(0.056, 0.205, -0.150)]
    return join(parts).turn(-9, 0, 3).move(0, 0.205, -0.012).on("Head")


def torso(f):
    rows = [(0.93, 0.128, 0.100, 0), (1.00, 0.112, 0.088, 0), (1.08, 0.118, 0.094, 0.002),
            (1.19, 0.142, 0.122, 0.012), (1.28, 0.142, 0.105, -0.004),
            (1.345, 0.085, 0.072, -0.015)]
    bodice = trunk(rows, ROBE, 12, 2.1, crease=45)
    bodice.painted(CREAM, lambda p: p[2] > 0.05 and abs(p[0]) < 0.05)
    collar = band([(1.325, 0.088, 0.078, -0.012), (1.375, 0.074, 0.068, -0.010),
                   (1.42, 0.098, 0.092, -0.016)], 0.006, GOLD, 10)
    capelet = []
    for wide, deep, y in ((0.080, 0.075, 1.352), (0.150, 0.112, 1.340), (0.172, 0.138, 1.265),
                          (0.168, 0.146, 1.235)):
        r = ring(wide, deep, 14, 2.1) + vec(0, y, -0.012)
        r[:, 1] -= 0.05 * np.maximum(r[:, 2], 0) / deep * (y < 1.3)
        capelet.append(r)
    cloak = sheet(capelet[::-1], 0.008, True, paint=ROBE_DARK, crease=50)
    cloak.painted(GOLD, lambda p: p[1] < 1.252 - 0.05 * max(p[2], 0) / 0.146)
    brooch = ball((0.030, 0.036, 0.018), 4, 6, paint=GOLD, crease=20).move(0, 1.300, 0.120)
    brooch += ball((0.018, 0.023, 0.020), 4, 6, paint=GEM,
                   crease=20).glowing().move(0, 1.300, 0.126)
    sash = band([(0.955, 0.130, 0.104, 0), (1.02, 0.120, 0.096, 0)], 0.010, LINING, 12)
    upper = (cloak + collar).on("Chest")
    return bodice.along(f, ["Hips", "Spine", "Chest"],
                        4) + upper + brooch.on("Chest") + sash.on("Hips")


def skirt(f):
    rows = []
    for y, wide, deep, fold in ((0.965, 0.124, 0.098, 0), (0.86, 0.172, 0.140, 0.002),
                                (0.62, 0.212, 0.185, 0.007), (0.36, 0.258, 0.232, 0.012),
                                (0.13, 0.305, 0.280, 0.018), (0.065, 0.318, 0.292, 0.020)):
        r = ring(wide, deep, 16, 2, 0.5)
        r *= 1 + fold / wide * 2.2 * np.where(np.arange(16) % 2, 1, -1)[:, None]
        rows.append(r + vec(0, y, -0.01))
    cloth = sheet(rows[::-1], 0.008, True, paint=ROBE, crease=50)
    cloth.painted(CREAM, lambda p: abs(p[0]) < 0.07 * (1.6 - p[1]) and p[2] > 0)
    cloth.painted(GOLD, lambda p: p[1] < 0.12)
    cloth.tinted(lambda p: 0.78 + 0.3 * smooth(0.05, 0.9, p[:, 1]))
    robe_weights(cloth)
    return cloth


def robe_weights(cloth):
    """Cloth around the legs follows both of them, and the skirt joints before and behind."""
    x, y, z = cloth.points.T
    leg = smooth(0.93, 0.55, y) * 0.62
    low = smooth(0.55, 0.25, y) * 0.35
    left = smooth(-0.14, 0.14, x)
    loose = smooth(0.93, 0.70, y) - leg
    front = smooth(-0.08, 0.08, z)
    cloth.weights = {"Hips": 1 - leg - loose, "Skirt_Front": loose * front,
                     "Skirt_Back": loose * (1 - front)}
    for side, share in (("L", left), ("R", 1 - left)):
        cloth.weights[f"UpperLeg_{side}"] = leg * (1 - low) * share
        cloth.weights[f"LowerLeg_{side}"] = leg * low * share


def arms(f):
    arm = people.sleeve(f, [0.052, 0.052, 0.048, 0.048, 0.040, 0.030], ROBE, 7)
    rows = []
    for y, wide, deep, back in ((-0.01, 0.050, 0.052, 0), (-0.09, 0.064, 0.076, -0.018),
                                (-0.180, 0.082, 0.112, -0.046), (-0.205, 0.086, 0.122, -0.054)):
        r = ring(wide, deep, 10, 2) + vec(0, y, back)
        r[:, 1] += 0.25 * np.minimum(r[:, 2], 0) * (y < -0.1)
        rows.append(r)
    bell = sheet(rows[::-1], 0.006, True, paint=ROBE, crease=50)
    bell.painted(GOLD, lambda p: p[1] < -0.192 + 0.25 * min(p[2], 0))
    hands = people.arms(f, [("Hand", people.hand(SKIN, 1, 0.95))], "R")
    hands += people.arms(f, [("Hand", people.hand(SKIN, 0.25, 0.95))], "L")
    puff = people.dome((0.074, 0.080, 0.076), 105, 4, 8, paint=ROBE_DARK, crease=50)
    puff.painted(GOLD, lambda p: p[1] < 0)
    return arm + people.arms(f, [("UpperArm", puff.move(0.004, -0.030, 0)), ("LowerArm", bell)]) + hands


def boots(f):
    shaft = people.legs(f, [0.06, 0.06, 0.056, 0.058, 0.056, 0.048], LEATHER, 6)
    return shaft + people.boot(f, LEATHER, "3d241f", 0.98, 0.9)
