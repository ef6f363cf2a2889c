"""What all people share: heads, hands and boots. Made around the origin, to be put in place."""

from unittest import mock

import numpy as np

from rig import arm_turn
from shape import (Shape, ball, blob, bone, carve, color, join, loft, melt, outward, ring, sheet,
                   tube, turn, unit, vec, weld, wrap)

EYE = vec(0.037, 0.112, 0.070)
EYE_RADIUS = 0.0255


def smooth(low, high, x):
    t = np.clip((x - low) / (high - low), 0, 1)
    return t * t * (3 - 2 * t)


def head(skin="e8b48c", jaw=1.0, nose=1.0, iris="3f7fa6", brows="6b4423", lips="b5675a", stern=0.0,
         blush=0.35, brow_size=1.0, white="e6dccf", covered=None,
         eye_size=1.0, cheeks=1.0):
    """The bare head above its joint, with eyes and lids; `jaw` and `nose` are sizes around 1, and
    `stern` from 0 to 1 lowers the brows. What `covered(point)` accepts lies under hair or a hood
    and is left out."""
    eye_size *= 0.80
    cheek = 0.5 + 0.5 * jaw
    face = melt(0.030,
                blob((0, 0.140, -0.012), (0.088, 0.104, 0.104)),
                blob((0, 0.066, 0.024), (0.062 * jaw, 0.066, 0.066)),
                blob((0, 0.020, 0.071), (0.026 * jaw, 0.020, 0.020)),
                blob((0.046 * cheek, 0.078, 0.050), 0.028 * cheeks),
                blob((-0.046 * cheek, 0.078, 0.050), 0.028 * cheeks))
    face = melt(0.012, face, bone((-0.05, 0.146, 0.070), (0.05, 0.146, 0.070), 0.014 + 0.004 * jaw))
    face = carve(face, 0.016,
                 blob((EYE[0], EYE[1], EYE[2] + 0.014),
                      (0.022 * eye_size, 0.013 * eye_size, 0.020)),
                 blob((-EYE[0], EYE[1], EYE[2] + 0.014),
                      (0.022 * eye_size, 0.013 * eye_size, 0.020)))
    face = melt(0.010, face, bone((0, 0.132, 0.082), (0, 0.086, 0.103 + 0.010 * nose), 0.008,
                                  0.0125 * nose), blob((0.010, 0.083, 0.096), 0.0085 * nose),
                blob((-0.010, 0.083, 0.096), 0.0085 * nose))
    face = melt(0.008, face, blob((0, 0.0555, 0.082), (0.022, 0.006, 0.011)),
                blob((0, 0.045, 0.082), (0.018, 0.006, 0.011)))

    high = np.radians([-88, -60, -42, -33, -27, -20, -13, -5, 4, 13, 23, 36, 60, 89])
    front = np.radians([0, 7, 15, 25, 38, 54, 80, 115, 155])
    wide = np.concatenate([front, -front[:0:-1]])
    ways = np.stack([np.cos(high)[:, None] * np.sin(wide), np.sin(high)[:, None] + 0 * wide,
                     np.cos(high)[:, None] * np.cos(wide)], -1)
    middle = vec(0, 0.105, 0.0)
    skull = loft(wrap(face, middle, ways, 0.2), skin, crease=70)
    if covered:
        skull = skull.keep([i for i, points in enumerate(skull.faces)
                            if not all(covered(skull.points[p]) for p in points)])

    warm = color("e07a5f") / np.maximum(color(skin), 0.2)

    def blushing(p):
        near = np.exp(-((abs(p[:, 0]) - 0.048) ** 2 + (p[:, 1] - 0.078) ** 2) / 0.00035)
        near += np.exp(-(p[:, 0] ** 2 + (p[:, 1] - 0.086) ** 2) / 0.00018) * 0.8
        near *= smooth(0.04, 0.07, p[:, 2]) * blush
        return 1 + (warm - 1) * np.clip(near, 0, 1)[:, None]

    skull.tinted(blushing)
    lip = color(lips) / np.maximum(color(skin), 0.2)

    def lipped(p):
        near = np.exp(-((p[:, 0] / 0.019) ** 4 + ((p[:, 1] - 0.0505) / 0.0085) ** 4))
        return 1 + (lip - 1) * (near * smooth(0.06, 0.08, p[:, 2]))[:, None]

    skull.tinted(lipped)
    parts = [skull.on("Head"), eyes(iris, white, eye_size), lids(skin, stern, eye_size)]
    parts.append(mouth(face))
    for sign in (1, -1):
        parts.append(brow(face, brows, stern, brow_size, sign))
        ear = tube([(0, -0.022, 0.006), (0.006, -0.010, 0), (0.012, 0.010, -0.006),
                    (0.006, 0.030, -0.010)], [0.004, 0.011, 0.016, 0.006], 5, front=(1, 0, 0.4),
                   paint=skin, crease=60)
        parts.append(ear.scale(sign, 1, 1).move(sign * 0.083, 0.098, -0.012).on("Head"))
    return join(parts).shaded(0.2)


def eyes(iris, white, size=1.0):
    """Balls, of which the front is seen, with the iris painted on."""
    rows = np.radians([0.01, 24, 47, 90])
    sides = 8
    looks = [color("17151a"), color(iris) * 0.62, color(white) * 0.92]
    rings = [ring(np.sin(a), sides=sides, phase=0) + vec(0, np.cos(a), 0) for a in rows]
    eye = loft(rings, white, crease=80, ends=(False, False))
    for i, paint in enumerate(looks):
        for c in range(sides):
            eye.colors[i * sides + c] = paint
    eye = weld(eye).turn(90).scale(EYE_RADIUS)
    # The upper part of the eye lies in the lid's shadow, the lower one catches the light.
    eye.tinted(lambda p: 0.85 + 0.4 * smooth(0.3, -0.4, p[:, 1] / EYE_RADIUS))
    spark = Shape([(-1, 0, 0), (0, -1, 0), (1, 0, 0), (0, 1, 0)], [(0, 1, 2, 3)]).glowing()
    spark.scale(0.0034).turn(-20, 12).move(0.007, 0.009, EYE_RADIUS * 0.97)
    both = []
    for sign in (1, -1):
        one = eye.copy().turn(2, sign * 5) + spark
        both.append(one.scale(size, size, 1).move(sign * EYE[0], EYE[1], EYE[2]))
    return join(both).on("Head")


def lids(skin, stern, size=1.0):
    """Part of a ball over each eye, which turns down to close it."""
    wide = np.radians(np.linspace(-80, 80, 7))

    def part(*highs):
        high = np.radians(highs)[:, None]
        return np.stack([np.sin(wide) * np.cos(high), np.sin(high) + 0 * wide,
                         np.cos(wide) * np.cos(high)], -1) * EYE_RADIUS

    over = part(25 - 8 * stern, 66, 120) * 1.10
    lid = loft(over, skin, 70, loop=False)
    lash = loft([over[0] * 1.07 - vec(0, 0.0015, 0), over[0] * 1.03 + vec(0, 0.003, 0)], "2b1d1a",
                70, loop=False)
    upper = (lid + lash).turn(z=-4 + 11 * stern).on("Eyelids")
    both = []
    for sign in (1, -1):
        both.append(upper.copy().scale(sign * size, size, 1).move(sign * EYE[0], EYE[1], EYE[2]))
    return join(both)


def mouth(face):
    wide = np.linspace(-1, 1, 5)
    way = np.stack([wide * 0.0205, 0 * wide, 0 * wide], 1)
    at = wrap(face, way + vec(0, 0.0502, 0) + vec(0, 0.004, 0) * (wide ** 2)[:, None], vec(0, 0, 1),
              0.15)
    return tube(at, 0.0028 * (1.05 - wide ** 2) ** 0.5, 3, front=(0, 1, 0), paint="6e3333",
                crease=60).on("Head")


def brow(face, paint, stern, size, sign):
    along = np.linspace(0, 1, 4)
    x = 0.016 + 0.046 * along
    y = 0.143 + 0.007 * np.sin(along * 2.4) - stern * 0.008 * (1 - along) ** 1.5 - 0.006 * along
    at = wrap(face, np.stack([x * sign, y, 0 * x], 1), vec(0, 0, 1), 0.15)
    return tube(at, [(0.004 * size * k, 0.006 * size * k) for k in (0.85, 1.15, 0.9, 0.25)], 4,
                front=(0, 1, 0), paint=paint, crease=50).on("Head")


# Hands and feet. Arms hang straight down here, the palm of the left hand looks to -x.


def hand(paint, grip=1.0, size=1.0):
    """A left hand below its wrist; `grip` goes from 0, open, to 1, a fist around a stick."""
    palm = loft([ring(0.020, 0.026, 6) + vec(0, 0.012, 0),
                 ring(0.022, 0.038, 6) + vec(0, -0.030, 0.002),
                 ring(0.018, 0.043, 6) + vec(0, -0.082, 0.002)], paint, 45)
    parts = [palm]
    for i in range(4):
        z = 0.034 - i * 0.0215
        length = (0.034, 0.038, 0.036, 0.029)[i]
        at, way = vec(0.002, -0.078, z), vec(0, -1, 0)
        path = [at]
        for bend in (25, 80, 75):
            way = turn(z=-(bend * grip + 12 * (1 - grip))) @ way
            at = at + way * length
            length *= 0.85
            path.append(at)
        parts.append(tube(path, [0.0125, 0.0135, 0.012, 0.008], 4, front=(0, 0, 1), square=3,
                          paint=paint, crease=50))
    bend = 1 if grip > 0.5 else 0.4
    thumb = [(-0.004, -0.022, 0.030), (-0.014, -0.050, 0.052),
             (-0.030 * bend - 0.008, -0.078, 0.050 + 0.016 * (1 - grip)),
             (-0.052 * bend - 0.002, -0.094, 0.036 + 0.034 * (1 - grip))]
    parts.append(tube(thumb, [0.014, 0.0155, 0.013, 0.008], 4, front=(1, 0, 0), square=3,
                      paint=paint, crease=50))
    return join(parts).scale(size)


GRIP = vec(-0.030, -0.098, 0.0)  # the middle of what a hand holds


def nodes(f, hand_size=1.0, points_back=False, title=0.25):
    """The places where the game attaches weapons, wings, names and effects. Held things point along
    their node's y: out of the fist at the thumb, or at the little finger."""
    y = -1.0 if points_back else 1.0
    grip = np.array([[y, 0, 0], [0, 0, -1], [0, y, 0]])
    for node, side, sign in (("LeftHandNode", "L", 1), ("RightHandNode", "R", -1)):
        rest = arm_turn(side)
        f.node(node, f"Hand_{side}",
               f.places[f"Hand_{side}"] + rest @ (GRIP * (sign, 1, 1) * hand_size), rest @ grip)
    chest = f.places["Chest"]
    f.node("BackNode", "Chest", chest + vec(0, 0.14, -0.15))
    f.node("hitpos", "Chest", chest + vec(0, 0.05, 0.02))
    f.node("flyObjPos", "Chest", chest + vec(0, 0.08, 0.45))
    f.node("headTitle", None, (0, f.ends["Head"][1] + title, 0))
    return f


def recoloured(module, **paints):
    """Inside this `with`, what the module makes has these colours in place of its own."""
    return mock.patch.multiple(module, **paints)


def in_hand(f, shape, side="R"):
    """Makes a thing that was built like a weapon a part of the body."""
    _, place, matrix = f.nodes["RightHandNode" if side == "R" else "LeftHandNode"]
    return shape.by(matrix).move(place).on(f"Hand_{side}")


def lantern(size=1.0, glass="ffd27a", metal="8a6428"):
    """Hangs from the origin."""
    light = trunk([(-0.150, 0.046, 0.046, 0), (-0.060, 0.038, 0.038, 0)], glass, 6, 2, crease=20)
    roof = trunk([(-0.062, 0.056, 0.056, 0), (-0.030, 0.018, 0.018, 0), (0, 0.006, 0.006, 0)], metal, 6, 2)
    base = trunk([(-0.170, 0.040, 0.040, 0), (-0.148, 0.054, 0.054, 0)], metal, 6, 2)
    return (light.shaded(0).tinted(lambda p: 1.25 + 0 * p[:, 0]) + roof + base).scale(size)


def arms(f, parts, sides="LR"):
    """Puts what was made around a joint of a left arm that hangs down on both sides, or one."""
    made = []
    for joint, shape in parts:
        shape = shape.copy().by(arm_turn("L")).move(f.places[joint + "_L"]).on(joint + "_L")
        made += [shape if side == "L" else shape.mirrored() for side in sides]
    return join(made)


def sleeve(f, sizes, paint, sides=8, **looks):
    """Both arms; the sizes are for the shoulder, the upper arm, before and behind the elbow, the
    forearm and the wrist."""
    a, b, c = (f.places[j] for j in ("UpperArm_L", "LowerArm_L", "Hand_L"))
    path = [a - (b - a) * 0.05, a + (b - a) * 0.45, b - (b - a) * 0.12, b + (c - b) * 0.12,
            b + (c - b) * 0.42, c]
    arm = tube(path, sizes, sides, front=(0, 0, 1), paint=paint, **looks)
    return arm.along(f, ["UpperArm_L", "LowerArm_L"], 6).both()


def legs(f, sizes, paint, sides=8, **looks):
    """Both legs, from the hip to the ankle, like `sleeve`."""
    a, b, c = (f.places[j] for j in ("UpperLeg_L", "LowerLeg_L", "Foot_L"))
    path = [a + vec(-0.005, 0.03, 0), a + (b - a) * 0.4, b - (b - a) * 0.1, b + (c - b) * 0.1,
            b + (c - b) * 0.45, c]
    leg = tube(path, sizes, sides, front=(0, 0, 1), paint=paint, **looks)
    return leg.along(f, ["UpperLeg_L", "LowerLeg_L"], 6).both()


def boot(f, paint, sole, size=1.0, toe=1.0, crease=40):
    """The feet alone; shafts differ."""
    s = size
    # From heel to toe: z, half width, height.
    rows = [(-0.072, 0.032, 0.070), (-0.050, 0.045, 0.104), (0.010, 0.048, 0.110),
            (0.080, 0.054 * toe, 0.080), (0.150, 0.050 * toe, 0.058), (0.185, 0.026 * toe, 0.034)]
    rings = []
    for z, wide, high in rows:
        flat = [(-1, 0.06), (-0.95, 0.55), (-0.45, 1), (0.45, 1), (0.95, 0.55), (1, 0.06)]
        rings.append([(x * wide * s, y * high * s + 0.010, z * s) for x, y in flat])
    upper = outward(loft(rings, paint, crease))
    heel = [(x * (w + 0.005) * s, y, (z + (0.006 if z > 0.1 else -0.004 if z < -0.05 else 0)) * s)
            for y in (0.0, 0.022) for x, (z, w, _) in
            [(1, r) for r in rows] + [(-1, r) for r in rows[::-1]]]
    base = loft(np.array(heel).reshape(2, len(rows) * 2, 3), sole, 30)
    foot = (upper + base).turn(y=9)
    x, _, z = f.places["Foot_L"]
    return foot.move(x, 0, z).on("Foot_L").both()


def polished(shape, *paints):
    """Lets the faces of these colours mirror the sky above and the earth below."""
    up = unit(shape.face_normals()) @ unit(vec(0.1, 1, 0.25))
    shine = 1 + 0.24 * smooth(0.05, 0.55, up) - 0.30 * smooth(0.02, -0.5, up)
    for paint in paints:
        own = abs(shape.colors - color(paint)).max(1) < 1e-6
        shape.colors[own] *= shine[own][:, None]
    return shape


def trunk(rows, paint, sides=12, square=2.3, **looks):
    """Rings around the middle from rows of height, half width, half depth and z."""
    return loft([ring(w, d, sides, square) + vec(0, y, z) for y, w, d, z in rows], paint, **looks)


def tufts(at, ways, length, width, paint, droop=0.4):
    """Fur: pointed strands that grow from `at` along `ways` and hang down a little."""
    parts = []
    for i, (start, way) in enumerate(zip(at, unit(ways))):
        far = length * (1, 0.86, 1.08, 0.93, 1.13)[i * 7 % 5]
        side = unit(np.cross(way, vec(0, 1, 0.01))) * width
        over = np.cross(side, way)
        over *= np.sign(over[1] + 1e-9) * 0.75
        low = start - over * 0.6
        middle = start + way * far * 0.5 + vec(0, -droop * 0.12 * far, 0)
        tip = start + way * far + vec(0, -droop * 0.5 * far, 0)
        points = [low - side, start + over * 0.5, low + side, middle - side * 0.95 - over * 0.25,
                  middle + over * 0.75, middle + side * 0.95 - over * 0.25, tip]
        faces = [(0, 3, 4, 1), (1, 4, 5, 2), (3, 6, 4), (4, 6, 5), (3, 5, 6)]
        tuft = Shape(points, faces, paint, 60)
        tuft.tint = np.repeat([[0.62], [0.70], [0.62], [0.80], [0.92], [0.80], [1.18]], 3, 1)
        normal = tuft.face_normals()[1]
        parts.append(tuft.flip() if np.dot(normal, over) < 0 else tuft)
    return join(parts).shaded(0.55)


def lock(path, width, paint, flat=0.55, sides=4, root=0.6, **looks):
    """A strand of hair that ends in a point."""
    path = np.asarray(path, float)
    along = np.linspace(0, 1, len(path))
    fat = np.interp(along, [0, 0.35, 0.6, 0.85, 1], [root, 1, 0.85, 0.45, 0.04])
    sizes = [(width * k, width * flat * k) for k in fat]
    return tube(path, sizes, sides, paint=paint, **{"crease": 45, **looks})


def scalp(paint, hairline, swell=0.0):
    """Hair close to the skull, where `hairline(point)` says so."""
    cap = ball((0.092 + swell, 0.107 + swell, 0.108 + swell), 7, 10, crease=60)
    cap.move(0, 0.142, -0.014)
    middles = [cap.points[list(face)].mean(0) for face in cap.faces]
    return cap.keep([i for i, p in enumerate(middles) if hairline(p)]).painted(paint).on("Head")


def dome(radius, to=95, rows=4, sides=10, thickness=0.008, **looks):
    """A shell that is open below, with its top at +y."""
    angles = np.radians(np.linspace(0, to, rows + 1))
    rings = [ring(max(np.sin(a), 0.01), sides=sides) + vec(0, np.cos(a), 0) for a in angles]
    radius = radius if np.ndim(radius) else (radius,) * 3
    return sheet(np.array(rings[::-1]) * radius, thickness, True, back=False, **looks)


def band(rows, thickness, paint, sides=12, square=2.3, **looks):
    """A hoop from rows of height, half width, half depth and z."""
    rings = [ring(w, d, sides, square) + vec(0, y, z) for y, w, d, z in rows]
    return sheet(rings, thickness, True, back=False, paint=paint, **looks)
