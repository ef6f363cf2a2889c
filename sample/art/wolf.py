"""The grey wolf, and the fox that players get as a pet."""

import numpy as np

import boar_moves
import people
from beast import clip, gallop, skeleton
from people import lock, smooth
from shape import ball, join, tube, vec
from steps import still

COAT, BACK, BELLY, PAWS, EYE = "8790a3", "4b5266", "dcd8d0", "6a7082", "ffd23e"
NOSE, TEETH, GUMS = "1e1a22", "f4eedd", "7c2f38"


def figure():
    f = skeleton(hips=(0.70, -0.42), chest=(0.74, 0.20), neck=(0.78, 0.40), head=(0.92, 0.60),
                 muzzle=(0.86, 1.00), tail=((0.74, -0.60), (0.52, -1.10)), width=0.115)
    f.node("headTitle", None, (0, 1.40, 0.1))
    return f


def body(f, head_size=1.0, brush=1.0, fangs=True):
    return join([trunk(f), head(head_size, fangs), legs(f), tail(brush)])


def counter_shaded(shape, middle):
    """Dark above and light below."""
    up = np.array([normal[1] for normal in shape.face_normals()]) / np.linalg.norm(shape.face_normals(), axis=1)
    heights = [shape.points[list(face)].mean(0)[1] for face in shape.faces]
    for paint, chosen in ((BACK, up > 0.72), (BELLY, (up < -0.45) & (np.array(heights) < middle))):
        shape.colors[chosen] = people.color(paint)
    return shape


def trunk(f):
    rows = [(-0.62, 0.05, 0.06, 0.72), (-0.54, 0.135, 0.140, 0.69), (-0.34, 0.145, 0.140, 0.70),
            (-0.10, 0.140, 0.150, 0.70), (0.14, 0.185, 0.225, 0.68), (0.34, 0.190, 0.235, 0.71),
            (0.50, 0.150, 0.175, 0.82), (0.62, 0.110, 0.120, 0.92)]
    skin = tube([(0, y, z) for z, _, _, y in rows], [(w, h) for _, w, h, _ in rows], 10, front=(0, 1, 0),
                paint=COAT, crease=35)
    ruff = []
    for z, y, wide, high in ((0.52, 0.84, 0.12, 0.14), (0.42, 0.77, 0.15, 0.19), (0.30, 0.73, 0.16, 0.20)):
        angles = np.arange(11) / 11 * 2 * np.pi
        out = np.stack([np.sin(angles), np.cos(angles), 0 * angles], 1)
        tufts = people.tufts(out * (wide, high, 0) + (0, y, z), out * 0.55 + (0, -0.1, -1), 0.24, 0.06, COAT, 0.2)
        ruff.append(tufts.painted(BELLY, lambda p, y=y: p[1] < y - 0.07).painted(BACK, lambda p, y=y: p[1] > y + 0.14))
    return (counter_shaded(skin, 0.8) + join(ruff)).along(f, ["Hips", "Spine", "Chest", "Neck"], 4)


def head(size, fangs):
    """Without fangs the mouth is closed."""
    rows = [(-0.06, 0.080, 0.080, 0.0), (0.04, 0.128, 0.112, 0.010), (0.14, 0.105, 0.090, 0.002),
            (0.22, 0.056, 0.048, -0.030), (0.35, 0.038, 0.034, -0.044)]
    skull = tube([(0, y, z) for z, _, _, y in rows], [(w, h) for _, w, h, _ in rows], 8, front=(0, 1, 0),
                 square=2.4, paint=COAT, crease=35)
    skull.painted(BELLY, lambda p: p[1] < -0.035)
    parts = [skull, ball((0.030, 0.022, 0.024), 3, 6, paint=NOSE).move(0, -0.024, 0.352)]
    for sign in (1, -1):
        parts.append(ball((0.020, 0.012, 0.018), 3, 6, paint=EYE).turn(z=sign * 22).move(sign * 0.064, 0.042, 0.170).shaded(0))
        parts.append(lock([(sign * 0.070, 0.07, 0.02), (sign * 0.092, 0.15, 0.01), (sign * 0.100, 0.24, 0.02)],
                          0.052, BACK, 0.45, root=1.0))
        parts.append(lock([(sign * 0.09, -0.02, 0.08), (sign * 0.15, -0.04, 0.02), (sign * 0.19, -0.07, -0.06)],
                          0.050, BELLY, 0.6, root=0.9))
        if fangs:
            parts.append(lock([(sign * 0.030, -0.06, 0.30), (sign * 0.031, -0.085, 0.302), (sign * 0.030, -0.11, 0.30)],
                              0.009, TEETH, 1, root=1))
    jaw = tube([(0, -0.075, 0.06), (0, -0.092, 0.20), (0, -0.094, 0.32)], [(0.066, 0.034), (0.042, 0.020), (0.026, 0.013)],
               6, front=(0, 1, 0), paint=BELLY).painted(GUMS, lambda p: p[1] > -0.080 and abs(p[0]) < 0.02)
    if not fangs:
        jaw.move(0, 0.022, 0)
    return (join(parts).on("Head") + jaw.on("Jaw")).scale(size).move(0, 0.92, 0.60)


def legs(f):
    parts = []
    for name, sizes in (("Front", (0.095, 0.072, 0.046, 0.036, 0.036)), ("Hind", (0.125, 0.105, 0.055, 0.036, 0.034))):
        a, b, c = (f.places[f"{name}{part}_L"] for part in ("Leg", "Shin", "Hoof"))
        leg = tube([a + vec(-0.02, 0.08, 0), a + (b - a) * 0.4, b, b + (c - b) * 0.55, c - vec(0, 0.04, 0)], sizes, 6,
                   paint=COAT, crease=40).painted(PAWS, lambda p: p[1] < 0.26)
        parts.append(leg.along(f, [f"{name}Leg_L", f"{name}Shin_L"], 5))
        parts.append(ball((0.050, 0.040, 0.075), 3, 6, paint=PAWS).move(c[0], 0.036, c[2] + 0.03).on(f"{name}Hoof_L"))
    return join(parts).both()


def tail(brush):
    fur = lock([(0, 0.74, -0.56), (0, 0.72, -0.72), (0, 0.66, -0.86), (0, 0.58, -1.00), (0, 0.52, -1.14)],
               0.088 * brush, COAT, 1.0, 6, root=0.4, front=(1, 0, 0))
    fur.painted(BELLY, lambda p: p[2] < -0.98).tinted(lambda p: 0.85 + 0.3 * smooth(-0.6, -1.1, p[:, 2]))
    return fur.on("Tail")


def clips(speed, stride, pants=1):
    dying = boar_moves.die()
    return [idle(pants), running(speed, stride), bite(), boar_moves.hit(), dying, still(dying)]


def idle(pants):
    c = clip("idle", 3.4, {"jaw": (0.35 * pants,)}, loop=True)
    c.sway("chest", (1.2, 0, 0), 5).sway("jaw", 0.12 * pants, 5).sway("body", (0.008, 0, 0)).sway("wind", (14, 6, 0), 3)
    c.at(0, neck=(6, 0, 0), head=(0, 0, 0)).at(0.9, neck=(2, 22, 0), head=(0, 12, 8)).at(1.6, neck=(2, 22, 0))
    return c.at(2.3, neck=(26, -12, 0), head=(14, -6, 0)).at(2.8, neck=(28, -8, 0))


def running(speed, stride):
    c = gallop(stride, speed, 0.24, (0.50, 0.62, 0.0, 0.12))
    c.sway("lean", (8, 0, 0), 1, 0.12).sway("body", (0, 0.05, 0), 1, 0.42).sway("spine", (-9, 0, 0), 1, 0.05)
    c.sway("chest", (-6, 0, 0), 1, 0.10).sway("neck", (6, 0, 0), 1, 0.25)
    return c.at(0, neck=(24, 0, 0), head=(-18, 0, 0), jaw=0.5, body=(0, -0.06, 0), wind=(0, 10, -26))


def bite():
    """Crouches, and springs with open jaws."""
    c = clip("attack1", 0.9)
    c.at(0.28, body=(0, -0.18, -0.18), neck=(30, 0, 0), head=(-26, 0, 0), jaw=0.5, Front_L=(0.02, 0, 0.06), Front_R=(0, 0, 0))
    c.at(0.42, body=(0, 0.06, 0.32), lean=(-16, 0, 0), neck=(16, 0, 0), head=(-14, 0, 0), jaw=1.5,
         Front_L=(0.02, 0.34, 0.66), Front_R=(-0.02, 0.28, 0.60), Hind_L=(0, 0, 0.02), Hind_R=(0, 0, 0))
    c.at(0.50, body=(0, 0.0, 0.42), head=(4, 0, 14), jaw=0, Hind_L=(0, 0.04, 0.14), Hind_R=(0, 0.02, 0.10))
    c.at(0.64, body=(0, -0.08, 0.24), lean=(2, 0, 0), head=(0, 0, -16), Front_L=(0.02, 0, 0.32), Front_R=(-0.02, 0, 0.26))
    return c.start().back().event(0.48, "OnAttack", 0)
