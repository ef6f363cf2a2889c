"""The people whom players talk to, put together from the same few garments."""

import numpy as np

import mage
import people
import warrior
from motion import Clip
from people import band, dome, lock, trunk
from shape import ball, blade, box, join, ring, sheet, tube, vec
from steps import blinks

WOOD, STEEL, BRASS, LEATHER = "6d4128", "8d9cb8", "cf9440", "6b4430"

# What the right hand holds stands upright beside them.
STANCE = dict(hips=(0, -0.012, 0), lean=(0, -4, 0), chest=(-1, 4, 0), hand_R=(-0.38, -0.26, 0.22), aim_R=(0, 1, 0),
              elbow_R=(-1, -0.6, -0.5), hand_L=(0.30, -0.40, 0.10), foot_L=(0.02, 0, 0.04), foot_R=(-0.02, 0, -0.03),
              sole_L=(0, 14, 0), sole_R=(0, -14, 0))


def clips():
    idle = Clip("idle", 6.0, STANCE, loop=True)
    idle.sway("hips", (0.014, 0, 0)).sway("chest", (1.5, 0, 0), 3).sway("lean", (0, 3, 1), 1, 0.1)
    for time, look in ((0, 0), (1.2, 2), (1.9, 24), (3.1, 20), (3.9, -16), (5.0, -14)):
        idle.at(time, head=(2, look, 0))
    return [blinks(idle, 1.5, 3.4, 5.4)]


def slight():
    return people.nodes(mage.figure(), 0.95, title=0.35)


def broad():
    return people.nodes(warrior.figure(), 1.2, title=0.3)


def head(f, skin, extras, is_broad=False, **face):
    shape = people.head(skin, **face) + join(extras).on("Head")
    neck = tube([(0, -0.09, -0.02), (0, 0.05, -0.01)], [0.068 if is_broad else 0.044] * 2, 7, paint=skin).on("Neck")
    return (shape.scale(1.2) + neck).move(f.places["Head"])


def hair(paint, knot=None):
    cap = people.scalp(paint, lambda p: p[1] > 0.172 + 0.2 * p[2] if p[2] > 0.01 else True, 0.008)
    cap += lock([(0.004, 0.215, 0.078), (0.055, 0.190, 0.082), (0.090, 0.140, 0.036), (0.092, 0.090, -0.030),
                 (0.060, 0.060, -0.085)], 0.036, paint, 0.5, front=(1, 0, 0.5), root=0.6).both()
    return cap + ball(0.052, 4, 7, paint=paint, crease=50).move(knot) if knot else cap


def beard(paint):
    with people.recoloured(warrior, HAIR=paint):
        return warrior.beard()


def hat(paint, brim, crown):
    rows = [ring(out, sides=12) + vec(0, up, 0) for out, up in ((brim, -0.035), (0.112, 0.0))]
    top = trunk([(-0.01, 0.114, 0.118, 0), (crown * 0.7, 0.100, 0.104, 0), (crown, 0.060, 0.060, 0)], paint, 10, 2)
    return (sheet(rows, 0.008, True, paint=paint, crease=50) + top).turn(-10).move(0, 0.205, -0.016)


def garment(f, paint, sleeves, skin, girth):
    """From the hips to the neck, with arms; `girth` is 1 for a slight figure."""
    low, top = f.places["Hips"][1] - 0.04, f.places["Neck"][1]
    rows = [(low + (top - low) * share, wide * girth, deep * girth, 0) for share, wide, deep in
            ((0, 0.138, 0.108), (0.28, 0.122, 0.098), (0.62, 0.146, 0.120), (0.86, 0.156, 0.102), (1.02, 0.060, 0.056))]
    belt = band([(low + 0.08, 0.138 * girth, 0.110 * girth, 0), (low + 0.13, 0.132 * girth, 0.106 * girth, 0)], 0.01, LEATHER)
    arms = people.sleeve(f, np.array([0.058, 0.056, 0.047, 0.048, 0.046, 0.032]) * girth, sleeves, 7, crease=50)
    hands = people.arms(f, [("UpperArm", ball(0.062 * girth, 4, 7, paint=sleeves, crease=60)),
                            ("Hand", people.hand(skin, 0.9, 0.95 if girth < 1.2 else 1.2))])
    return (trunk(rows, paint, crease=50) + belt).along(f, ["Hips", "Spine", "Chest"], 4) + arms + hands


def skirt(f, paint, panel, hem):
    with people.recoloured(mage, ROBE=paint, CREAM=panel, GOLD=hem):
        return mage.skirt(f) + mage.boots(f)


def trousers(f, paint, girth):
    legs = people.legs(f, np.array([0.086, 0.082, 0.060, 0.060, 0.062, 0.048]) * girth, paint, 7, crease=50)
    return legs.painted(LEATHER, lambda p: p[1] < 0.36) + people.boot(f, LEATHER, "2e2229", 0.95 + (girth - 1) * 0.7)


def shawl(f, paint, girth=1.0):
    top = f.places["Neck"][1]
    rows = [ring(wide * girth, deep * girth, 12, 2.2) + vec(0, top + y, -0.01) for wide, deep, y in
            ((0.215, 0.150, -0.15), (0.195, 0.128, -0.03), (0.070, 0.066, 0.035))]
    return sheet(rows, 0.008, True, paint=paint, crease=50).on("Chest")


def pole(top, radius=0.018):
    return tube([(0, -1.02, 0), (0, top, 0)], [radius, radius], 6, paint=WOOD, crease=50)


def ilva(f):
    skin = "d9a988"
    crook = tube([(0, 0.80, 0), (-0.03, 0.94, 0), (-0.13, 0.99, 0), (-0.21, 0.93, 0)], [0.018] * 4, 5, paint=WOOD)
    staff = pole(0.80) + crook + people.lantern(1.7).move(-0.21, 0.93, 0)
    return join([head(f, skin, [hair("b4b0ba", (0, 0.24, -0.075))], jaw=0.92, nose=0.85, iris="8a6a3a", brows="8f8a96"),
                 garment(f, "8c4a2c", "b8702e", skin, 1), shawl(f, "e0a840"), skirt(f, "8c4a2c", "e8dcc4", "e0a840"),
                 people.in_hand(f, staff)])


def tamsin(f):
    skin = "a86e48"
    herbs = people.tufts(ring(0.01, sides=7) + vec(0, 0.10, 0), ring(0.5, sides=7) + vec(0, 1, 0), 0.26, 0.035, "79b04a", 0.1)
    flowers = [ball(0.026, 3, 5, paint="c99cf0").move(at) for at in ring(0.08, sides=4) + vec(0, 0.33, 0)]
    bunch = join([tube([(0, -0.10, 0), (0, 0.12, 0)], [0.016, 0.02], 5, paint="4f8a44"), herbs, *flowers])
    return join([head(f, skin, [hair("2e2024", (0, 0.06, -0.12)), hat("dcc078", 0.23, 0.07)], jaw=0.88, nose=0.75,
                      iris="6a8a3a", brows="2e2024", lips="9a4a44", eye_size=1.1),
                 garment(f, "4f8250", "e8dcc4", skin, 1), skirt(f, "4f8250", "e8dcc4", "36603c"), people.in_hand(f, bunch)])


def hedda(f):
    skin = "e6b896"
    helmet = dome((0.108, 0.115, 0.122), 88, 4, 10, paint=STEEL, crease=30).move(0, 0.168, -0.012)
    helmet += band([(0.158, 0.150, 0.164, -0.012), (0.180, 0.110, 0.124, -0.012)], 0.006, STEEL, 10, 2)
    braid = lock([(0.07, 0.10, -0.06), (0.11, 0.0, 0.0), (0.10, -0.12, 0.08), (0.09, -0.24, 0.10)], 0.028, "d9b25c", 0.9, 5)
    spear = pole(0.95) + blade([(0, 0.92), (0.05, 1.02), (0, 1.28), (-0.05, 1.02)], 0.024, paint=STEEL, crease=15).turn(y=45)
    pads = people.arms(f, [("UpperArm", dome(0.085, 95, 3, 8, paint=STEEL, crease=30).turn(z=-25).move(0.01, -0.02, 0))])
    tabard = trunk([(0.62, 0.190, 0.150, 0), (0.92, 0.156, 0.124, 0)], "2f5d8c").on("Hips")
    badge = people.lantern(0.8).scale(1, 1, 0.3).move(0, 1.26, 0.130).on("Chest")
    return people.polished(join([head(f, skin, [hair("d9b25c"), helmet, braid], jaw=0.95, nose=0.85, brows="a8823c", stern=0.4),
                                 garment(f, "2f5d8c", "6f7a90", skin, 1.1), pads, tabard, badge, trousers(f, "3b4256", 1),
                                 people.in_hand(f, spear)]), STEEL)


def bram(f):
    skin = "b87c58"
    apron = sheet([[(-wide, y, z - 0.05), (0, y, z), (wide, y, z - 0.05)] for y, wide, z in
                   ((0.48, 0.19, 0.19), (0.92, 0.18, 0.185), (1.22, 0.14, 0.215), (1.33, 0.10, 0.200))], 0.01, paint="4a2f22")
    hammer = tube([(0, -0.16, 0), (0, 0.36, 0)], [0.019, 0.019], 6, paint=WOOD)
    hammer += box(0.11, 0.11, 0.24, 0.018, paint=STEEL, crease=20).turn(y=50).move(0, 0.38, 0)
    return join([head(f, skin, [beard("2c2226")], True, jaw=1.2, nose=1.2, iris="5a4028", brows="2c2226", brow_size=1.6),
                 garment(f, "b9a98c", skin, skin, 1.48), apron.along(f, ["Hips", "Spine", "Chest"], 4),
                 trousers(f, "4b4a56", 1.3), people.in_hand(f, hammer)])


def oskar(f):
    skin = "d49a7a"
    coat = trunk([(0.44, 0.290, 0.225, 0), (0.78, 0.250, 0.190, 0), (0.94, 0.200, 0.156, 0)], "b08a34", crease=50).on("Hips")
    oar = pole(0.62, 0.022) + blade([(-0.03, 0.55), (0.03, 0.55), (0.085, 0.75), (0.07, 1.15), (-0.07, 1.15), (-0.085, 0.75)],
                                    0.03, paint="8a5c38").turn(y=45)
    return join([head(f, skin, [hair("b9b9bd"), beard("cfcfd2"), hat("8a6a28", 0.20, 0.08)], True, jaw=1.05, nose=1.35,
                      iris="5f8496", brows="cfcfd2", brow_size=1.5),
                 garment(f, "b08a34", "b08a34", skin, 1.38), shawl(f, "8a6a28", 1.42), coat, trousers(f, "3a4450", 1.2),
                 people.in_hand(f, oar)])


def glowcap():
    """A clump of the mushrooms that players pick."""
    clump = []
    for x, z, size, lean in ((0, 0, 1.0, 4), (0.26, 0.10, 0.62, -18), (-0.20, 0.18, 0.48, 20), (-0.08, -0.24, 0.7, 10)):
        stem = tube([(0, -0.03, 0), (0.01, 0.25, 0), (0, 0.52, 0)], [0.07, 0.045, 0.04], 6, paint="e9dfc8")
        cap = trunk([(0.46, 0.10, 0.10, 0), (0.45, 0.27, 0.27, 0), (0.55, 0.23, 0.23, 0), (0.66, 0.10, 0.10, 0),
                     (0.68, 0.01, 0.01, 0)], "6ff0d8", 10, 2).painted("2f9f9a", lambda p: p[1] < 0.52).glowing()
        clump.append((stem + cap).scale(size).turn(z=lean).move(x, 0, z))
    return join(clump)
