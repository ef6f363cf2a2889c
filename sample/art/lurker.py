"""The bog lurker: half toad, half heap of weed, with arms that reach the ground."""

import numpy as np

import people
from motion import Clip
from people import lock, smooth, trunk
from rig import person
from shape import ball, join, ring, tube, vec
from steps import ended, hit, reach_for, run, still

SKIN, BELLY, WEED, REED = "4f8468", "c3cf8e", "35573a", "a8934e"
EYE, PUPIL, MOUTH, CLAW = "ffe45e", "1a1612", "3a1822", "e6dfc0"
SPEED = 2.85

STANCE = dict(hips=(0, -0.12, -0.04), lean=(22, 0, 0), spine=(8, 0, 0), chest=(6, 0, 0), head=(-34, 0, 0),
              hand_L=(0.50, -0.44, 0.42), hand_R=(-0.50, -0.44, 0.42), elbow_L=(1, 0.2, -0.5), elbow_R=(-1, 0.2, -0.5),
              foot_L=(0.10, 0, 0.02), foot_R=(-0.10, 0, -0.04), sole_L=(0, 26, 0), sole_R=(0, -26, 0),
              knee_L=(0.7, 0, 1), knee_R=(-0.7, 0, 1))


def figure():
    return people.nodes(person(hips=0.66, chest=1.00, neck=1.26, head=1.28, top=1.56, shoulders=0.32, arm=0.40,
                               forearm=0.40, legs=0.17, knee=0.36, cape=(1.2, 0.5, -0.3)), 1.9, title=0.25)


def body(f):
    barrel = trunk([(0.50, 0.14, 0.12, 0), (0.62, 0.29, 0.25, 0.02), (0.84, 0.35, 0.31, 0.03), (1.08, 0.39, 0.30, -0.02),
                    (1.26, 0.33, 0.24, -0.04), (1.36, 0.16, 0.14, -0.04)], SKIN, 12, crease=50)
    barrel.painted(BELLY, lambda p: p[2] > 0.17 and p[1] < 1.15)
    limbs = people.sleeve(f, [0.13, 0.11, 0.075, 0.085, 0.115, 0.075], SKIN, 7, crease=50)
    limbs += people.legs(f, [0.17, 0.165, 0.10, 0.09, 0.085, 0.06], SKIN, 7, crease=50)
    limbs += people.arms(f, [("Hand", people.hand(SKIN, 0.3, 2.3).painted(CLAW, lambda p: p[1] < -0.33))])
    limbs += people.boot(f, SKIN, WEED, 1.45, 1.7)
    limbs.tinted(lambda p: 0.7 + 0.35 * smooth(0.1, 1.1, p[:, 1]))
    return (barrel + weed()).along(f, ["Hips", "Spine", "Chest"], 4) + limbs + head().move(f.places["Head"])


def head():
    skull = ball((0.30, 0.14, 0.27), 5, 10, paint=SKIN, crease=50).move(0, 0.10, 0.14)
    throat = ball((0.27, 0.13, 0.24), 4, 10, paint=BELLY, crease=50).move(0, -0.02, 0.14)
    angles = np.radians(np.linspace(-80, 80, 9))
    lips = np.stack([np.sin(angles) * 0.275, 0.045 - 0.03 * np.sin(angles) ** 2, 0.14 + np.cos(angles) * 0.25], 1)
    eye = ball(0.062, 4, 8, paint=EYE, crease=60).shaded(0).move(0, 0, 0.02)
    eye += ball((0.040, 0.013, 0.02), 3, 6, paint=PUPIL).move(0, 0, 0.072)
    eye += ball((0.080, 0.058, 0.075), 4, 8, paint=WEED, crease=50).turn(z=20).move(0, 0.034, -0.008)
    teeth = [lock([at, at + vec(0, 0.03, 0.012), at + vec(0, 0.07, 0.01)], 0.016, CLAW, 1, root=1) for at in lips[[2, 3, 5, 6]]]
    return join([skull, throat, tube(lips, [0.018] * 9, 4, front=(0, 1, 0), paint=MOUTH),
                 eye.turn(y=18).move(0.16, 0.215, 0.24).both(), *teeth]).on("Head")


def weed():
    parts = []
    for y, wide, deep, count in ((1.34, 0.20, 0.16, 9), (1.22, 0.33, 0.25, 12), (1.02, 0.37, 0.29, 13), (0.82, 0.33, 0.28, 12)):
        at = ring(wide, deep, count) + vec(0, y, -0.04)
        at = at[at[:, 2] < 0.0]
        parts.append(people.tufts(at, at * (1, 0, 1) + vec(0, -0.45, 0), 0.36, 0.085, WEED, 0.7))
    for x, z, high in ((0.10, -0.20, 0.62), (-0.06, -0.24, 0.74), (-0.18, -0.16, 0.52), (0.20, -0.12, 0.44)):
        tip = vec(x * 1.5, 1.25 + high, z - 0.22)
        parts.append(tube([(x, 1.2, z), tip], [0.014, 0.008], 4, paint=REED))
        parts.append(ball((0.028, 0.085, 0.028), 3, 5, paint="6b4226").turn(-18).move(tip))
    return join(parts)


def clips():
    idle = Clip("idle", 3.0, STANCE, loop=True)
    idle.sway("hips", (0.02, 0.015, 0)).sway("chest", (4, 0, 2), 2).sway("head", (-3, 14, 0), 1, 0.2)
    idle.sway("hand_L", (0.02, 0, 0.05), 1, 0.3).sway("hand_R", (0.02, 0, 0.05), 1, 0.8)

    waddle = run(0.56, STANCE, bounce=0.035, lean=30, twist=14, width=0.10, reach=reach_for(SPEED, 0.56), lift=0.5)
    waddle.at(0, hips=(0, -0.10, 0), head=(-32, 0, 0))
    for side, sign in (("L", 1), ("R", -1)):
        waddle.keys.pop(f"hand_{side}")
        waddle.sway(f"hand_{side}", (0, 0.04, 0.24), 1, 0.5 - sign * 0.25)

    slap = Clip("attack1", 1.15, STANCE)
    slap.at(0.42, hips=(0, 0, -0.10), lean=(-4, 0, 0), chest=(-12, 0, 0), head=(-4, 0, 0), hand_L=(0.40, 0.66, 0.02),
            hand_R=(-0.40, 0.66, 0.02))
    for time in (0.60, 0.80):
        slap.at(time, hips=(0, -0.22, 0.16), lean=(40, 0, 0), chest=(14, 0, 0), head=(-50, 0, 0),
                hand_L=(0.18, 0.10, 0.74), hand_R=(-0.18, 0.10, 0.74))

    die = Clip("die", 1.4, STANCE)
    die.at(0.16, hips=(0, 0, -0.14), lean=(-8, 0, 8), head=(-30, 0, 0), hand_L=(0.7, 0.3, 0.1), hand_R=(-0.7, 0.2, 0.1))
    die.at(0.55, hips=(0, -0.20, -0.04), lean=(20, 0, -6), head=(4, 0, 0), hand_L=(0.5, -0.5, 0.2), hand_R=(-0.5, -0.5, 0.2))
    for time, bounce in ((0.90, 0), (1.0, 0.05), (1.14, 0)):
        die.at(time, hips=(0, bounce - 0.40, 0.10), lean=(82, 0, 0), spine=(2, 0, 0), chest=(2, 0, 0), head=(-66, 0, 12),
               hand_L=(0.80, 0.30, 0.16), hand_R=(-0.84, 0.10, 0.16), foot_L=(0.24, 0.02, -0.36), foot_R=(-0.24, 0.02, -0.40),
               sole_L=(80, 30, 0), sole_R=(80, -30, 0))
    return [idle, waddle, ended(slap).event(0.59, "OnAttack", 0), hit(STANCE), die.start(), still(die)]
