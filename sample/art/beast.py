"""How four-legged things move."""

from motion import Body, Clip
from rig import Figure
from shape import turn, vec

REST = {"body": (0, 0, 0), "lean": (0, 0, 0), "spine": (0, 0, 0), "chest": (0, 0, 0),
        "neck": (0, 0, 0), "head": (0, 0, 0), "jaw": (0,), "wind": (0, 0, 0)}
LEGS = [f"{part}_{side}" for part in ("Front", "Hind") for side in "LR"]
for leg in LEGS:
    REST[leg] = (0, 0, 0)  # the hoof, from where it is at rest
    REST[leg + "_turn"] = (0, 0, 0)


class Beast(Body):
    def pose(self, controls):
        c, f = controls, self.figure
        turns, places = {"Hips": turn(*c["lean"])}, {"Hips": f.places["Hips"] + c["body"]}

        def put(joint, matrix):
            parent = f.parents[joint]
            turns[joint] = matrix
            places[joint] = places[parent] + turns[parent] @ (f.places[joint] - f.places[parent])

        for joint in ("Spine", "Chest", "Neck", "Head"):
            put(joint, turns[f.parents[joint]] @ turn(*c[joint.lower()]))
        put("Jaw", turns["Head"] @ turn(x=28 * c["jaw"][0]))
        for leg in LEGS:
            part, side = leg.split("_")
            high, low, hoof = (f"{part}{name}_{side}" for name in ("Leg", "Shin", "Hoof"))
            parent = f.parents[high]
            start = places[parent] + turns[parent] @ (f.places[high] - f.places[parent])
            self.bones(put, (high, low), start, f.places[hoof] + c[leg], f.places[hoof],
                       vec(0, 0, 1))
            put(hoof, turn(*c[leg + "_turn"]))
        return turns, places


def clip(name, length, stance=None, loop=False):
    return Clip(name, length, stance or {}, loop, REST)


def gallop(length, speed, lift, phases):
    """A loop in which no hoof slides at that speed; `phases` say when each one lands."""
    reach = speed * 0.30 * length / 1.7
    c = clip("run", length, {"wind": (0, 0, -10)}, True)
    for leg, later in zip(LEGS, phases):
        for phase, ahead, above, pitch in ((0.0, 0.85, 0.02, -12), (0.14, 0.1, 0.0, 0),
                                           (0.30, -0.85, 0.05, 30), (0.44, -0.95, 0.75, 70),
                                           (0.64, -0.05, 1.0, 55), (0.84, 0.95, 0.62, 5)):
            time = (phase + later) % 1 * length
            c.at(time, **{leg: (0, above * lift, ahead * reach), leg + "_turn": (pitch, 0, 0)})
    return c


def skeleton(hips, chest, neck, head, muzzle, tail, width):
    """Places are pairs of height and z; `width` is half the distance between the legs."""
    def at(place, x=0.0):
        return vec(x, *place)

    middle = (at(hips) + at(chest)) / 2
    f = Figure()
    f.joint("Hips", None, at(hips), middle)
    f.joint("Spine", "Hips", middle, at(chest))
    f.joint("Chest", "Spine", at(chest), at(neck))
    f.joint("Neck", "Chest", at(neck), at(head))
    f.joint("Head", "Neck", at(head), at(muzzle))
    f.joint("Jaw", "Head", at(head) + vec(0, -0.06, 0.06), at(muzzle))
    f.joint("Tail", "Hips", at(tail[0]), at(tail[1]))
    for side, x in (("L", width), ("R", -width)):
        for part, parent, (high, z), back in (("Front", "Chest", chest, 0.0), ("Hind", "Hips", hips, 0.10)):
            f.joint(f"{part}Leg_{side}", parent, (x, high * 0.88, z + 0.06 - back))
            f.joint(f"{part}Shin_{side}", f"{part}Leg_{side}", (x, high * 0.48, z + 0.10 - back * 0.6))
            f.joint(f"{part}Hoof_{side}", f"{part}Shin_{side}", (x, 0.10, z + 0.06 - back * 1.6),
                    (x, 0, z + 0.10 - back * 1.6))
    f.node("hitpos", "Chest", at(chest))
    f.node("flyObjPos", "Head", at(muzzle))
    return f
