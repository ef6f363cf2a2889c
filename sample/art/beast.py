"""How four-legged things move."""

from motion import Body, Clip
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


def gallop(length, reach, lift, phases):
    """A loop; `phases` say when each hoof lands."""
    c = clip("run", length, {"wind": (0, 0, -10)}, True)
    for leg, later in zip(LEGS, phases):
        for phase, ahead, above, pitch in ((0.0, 0.85, 0.02, -12), (0.14, 0.1, 0.0, 0),
                                           (0.30, -0.85, 0.05, 30), (0.44, -0.95, 0.75, 70),
                                           (0.64, -0.05, 1.0, 55), (0.84, 0.95, 0.62, 5)):
            time = (phase + later) % 1 * length
            c.at(time, **{leg: (0, above * lift, ahead * reach), leg + "_turn": (pitch, 0, 0)})
    return c
