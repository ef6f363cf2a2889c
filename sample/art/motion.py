"""Movement: poses by the things an animator thinks of, curves between them, cloth that follows.

A pose is a dictionary of controls. Turns are degrees: forwards, to the left, tilted to the right.
What hands do is told in the space of the chest, so they follow the body; feet stand on the ground.
"""

import numpy as np

from rig import arm_turn
from shape import turn, unit, vec

FRAMES = 30  # each second

REST = {
    "hips": (0, 0, 0), "lean": (0, 0, 0), "spine": (0, 0, 0), "chest": (0, 0, 0), "neck": (0, 0, 0),
    "head": (0, 0, 0), "blink": (0,),
    # Wrists, from the middle between the shoulders; where a held thing points; where elbows point.
    "hand_L": (0.30, -0.42, 0.08), "hand_R": (-0.30, -0.42, 0.08),
    "aim_L": (0, 0.1, 1), "aim_R": (0, 0.1, 1),
    "elbow_L": (0.6, -0.3, -0.8), "elbow_R": (-0.6, -0.3, -0.8),
    # Ankles, from where they are at rest; how the feet are turned; where knees point.
    "foot_L": (0, 0, 0), "foot_R": (0, 0, 0), "sole_L": (0, 8, 0), "sole_R": (0, -8, 0),
    "knee_L": (0.25, 0, 1), "knee_R": (-0.25, 0, 1),
    # How far down the shaft of the right hand's weapon the left hand holds it, and how firmly.
    "shaft": (0.3,), "hold": (0,),
    "wind": (0, 0, 0),  # on cloth
}


def aligned(a, b, c, d):
    """The turn that takes direction a to c, and b as near to d as can be."""
    def frame(u, v):
        u = unit(u)
        w = unit(np.cross(u, v))
        return np.stack([u, np.cross(w, u), w], 1)

    return frame(c, d) @ frame(a, b).T


def about(axis, angle):
    """A matrix that turns by radians about an axis."""
    x, y, z = unit(axis)
    k = np.array([[0, -z, y], [z, 0, -x], [-y, x, 0]])
    return np.eye(3) + np.sin(angle) * k + (1 - np.cos(angle)) * k @ k


def limb(start, end, first, second, pole):
    """Where the middle joint of a limb comes to lie, and the end as far as it reaches."""
    way = end - start
    far = np.clip(np.linalg.norm(way), abs(first - second) * 1.02 + 1e-4, (first + second) * 0.998)
    way = unit(way)
    along = (first ** 2 - second ** 2 + far ** 2) / (2 * far)
    side = unit(pole - np.dot(pole, way) * way)
    return start + way * along + side * np.sqrt(max(first ** 2 - along ** 2, 0)), start + way * far


class Body:
    """Turns the controls of a pose into turns of a figure's joints."""

    def __init__(self, figure):
        self.figure = figure

    def bones(self, put, joints, start, end, rest_end, pole):
        """Bends two bones so that they reach from one place to another."""
        f = self.figure
        a, b = (f.places[j] for j in joints)
        first, second = b - a, rest_end - b
        middle, end = limb(start, end, np.linalg.norm(first), np.linalg.norm(second), pole)
        hinge, way = np.cross(first, second), unit(end - start)
        bent = -np.cross(way, pole)
        put(joints[0], aligned(first, hinge, middle - start, bent))
        put(joints[1], aligned(second, hinge, end - middle, bent))


class Person(Body):
    def __init__(self, figure, points_back=False):
        super().__init__(figure)
        self.points_back = points_back  # held things point out of the little finger's side

    def pose(self, controls):
        """The turn of each joint in space, and the places of all joints."""
        c, f = controls, self.figure
        turns, places = {}, {}

        def put(joint, matrix):
            parent = f.parents[joint]
            turns[joint] = matrix
            if parent:
                bone = f.places[joint] - f.places[parent]
                places[joint] = places[parent] + turns[parent] @ bone
            else:
                places[joint] = f.places[joint] + c["hips"]

        put("Hips", turn(*c["lean"]))
        parent = "Hips"
        for joint in ("Spine", "Chest", "Neck", "Head"):
            put(joint, turns[parent] @ turn(*c[joint.lower()]))
            parent = joint
        put("Eyelids", turns["Head"] @ turn(x=62 * c["blink"][0]))

        chest = turns["Chest"]
        middle = places["Chest"] + chest @ ((f.places["UpperArm_L"] + f.places["UpperArm_R"]) / 2
                                            - f.places["Chest"])
        aim_r = chest @ unit(c["aim_R"])
        self.arm("R", put, turns, places, middle + chest @ c["hand_R"], aim_r, chest @ c["elbow_R"])
        wrist, elbow = middle + chest @ c["hand_L"], chest @ c["elbow_L"]
        aim = chest @ unit(c["aim_L"])
        hold = c["hold"][0]
        aim = unit(aim + (aim_r - aim) * hold)
        self.arm("L", put, turns, places, wrist, aim, elbow)
        shaft = self.held("R", turns, places) - aim_r * c["shaft"][0]
        for _ in range(4 if hold > 0 else 0):
            wrist = wrist + (shaft - self.held("L", turns, places)) * hold
            self.arm("L", put, turns, places, wrist, aim, elbow)

        for side in "LR":
            hip, low, foot = (f"{name}_{side}" for name in ("UpperLeg", "LowerLeg", "Foot"))
            start = places["Hips"] + turns["Hips"] @ (f.places[hip] - f.places["Hips"])
            sole = turn(*c[f"sole_{side}"])
            pole = turn(y=(c[f"sole_{side}"][1] + c["lean"][1]) * 0.5) @ c[f"knee_{side}"]
            self.bones(put, (hip, low), start, f.places[foot] + c[f"foot_{side}"], f.places[foot],
                       pole)
            put(foot, sole)
        return turns, places

    def arm(self, side, put, turns, places, wrist, aim, elbow):
        f = self.figure
        shoulder, upper, lower, hand = (f"{n}_{side}"
                                        for n in ("Shoulder", "UpperArm", "LowerArm", "Hand"))
        # The shoulder follows a reaching hand a little.
        rest = places["Chest"] + turns["Chest"] @ (f.places[upper] - f.places["Chest"])
        reach = wrist - rest
        lift = np.clip(np.dot(reach, turns["Chest"] @ vec(0, 1, 0)) * 45, -4, 20)
        ahead = np.clip((np.dot(reach, turns["Chest"] @ vec(0, 0, 1)) - 0.15) * 40, -8, 16)
        sign = 1 if side == "L" else -1
        put(shoulder, turns["Chest"] @ turn(0, -sign * ahead, sign * lift))
        start = places[shoulder] + turns[shoulder] @ (f.places[upper] - f.places[shoulder])
        self.bones(put, (upper, lower), start, wrist, f.places[hand], elbow)

        rest_turn = arm_turn(side)
        fingers, thumb = rest_turn @ vec(0, -1, 0), rest_turn @ vec(0, 0, 1)
        way = unit(f.places[hand] - f.places[lower])
        forearm = turns[lower] @ way
        grip = -aim if self.points_back else aim
        onward = forearm + 0.25 * (turns["Chest"] @ vec(0, -1, 0))
        matrix = aligned(thumb, fingers, grip, onward)
        # Half of the hand's roll happens in the forearm.
        across = np.cross(way, vec(0, 1, 0))
        was, now = turns[lower] @ across, matrix @ across
        now = now - np.dot(now, forearm) * forearm
        roll = np.arctan2(np.dot(np.cross(was, now), forearm), np.dot(was, now))
        turns[lower] = about(forearm, roll * 0.5) @ turns[lower]
        put(hand, matrix)

    def held(self, side, turns, places):
        """The middle of what a hand holds."""
        hand = f"Hand_{side}"
        _, place, _ = self.figure.nodes["RightHandNode" if side == "R" else "LeftHandNode"]
        return places[hand] + turns[hand] @ (place - self.figure.places[hand])


def curve(times, values, at, length, loop):
    """Through all values, without swinging over them; eases into and out of every extreme."""
    times, values = np.asarray(times, float), np.asarray(values, float)
    if len(times) == 1:
        return np.repeat(values, len(at), 0)
    if loop:
        times = np.concatenate([times - length, times, times + length])
        values = np.concatenate([values] * 3)
    span = np.diff(times)[:, None]
    slope = np.diff(values, axis=0) / span
    tangent = np.zeros_like(values)
    before, after = slope[:-1], slope[1:]
    same = before * after > 0
    a, b = 2 * span[1:] + span[:-1], span[1:] + 2 * span[:-1]
    with np.errstate(divide="ignore", invalid="ignore"):
        tangent[1:-1] = np.where(same, (a + b) / (a / before + b / after), 0)
    i = np.clip(np.searchsorted(times, at, "right") - 1, 0, len(times) - 2)
    h = span[i]
    t = np.clip((at - times[i])[:, None] / h, 0, 1)
    return (values[i] * (1 + 2 * t) * (1 - t) ** 2 + h * tangent[i] * t * (1 - t) ** 2 +
            values[i + 1] * t * t * (3 - 2 * t) + h * tangent[i + 1] * t * t * (t - 1))


class Clip:
    """Controls over time."""

    def __init__(self, name, length, stance, loop=False, rest=REST):
        self.name, self.length, self.loop = name, length, loop
        self.stance = {**rest, **stance}
        self.keys = {}  # control: {time: value}
        self.waves = []
        self.events = []

    def at(self, time, **controls):
        for name, value in controls.items():
            value = np.atleast_1d(np.asarray(value, float))
            assert len(value) == np.size(self.stance[name]), name
            self.keys.setdefault(name, {})[time] = value
        return self

    def start(self):
        """Begins in the stance, for all controls that move."""
        return self._hold(0)

    def back(self, time=None):
        """Ends in the stance."""
        return self._hold(self.length if time is None else time)

    def _hold(self, time):
        for name in self.keys:
            value = np.atleast_1d(np.asarray(self.stance[name], float))
            self.keys[name].setdefault(time, value)
        return self

    def sway(self, control, amount, times=1, phase=0.0):
        """Adds a wave; the phase is the share of a wave by which it comes later."""
        self.waves.append((control, np.atleast_1d(np.asarray(amount, float)), times, phase))
        return self

    def event(self, time, method, argument=None):
        self.events.append((time, method, argument))
        return self

    def controls(self, times):
        found = {}
        for name in self.stance:
            keys = self.keys.get(name) or {0: np.atleast_1d(
                np.asarray(self.stance[name], float))}
            order = sorted(keys)
            found[name] = curve(order, [keys[t] for t in order], times, self.length, self.loop)
        for name, amount, often, phase in self.waves:
            angle = 2 * np.pi * (times / self.length * often - phase)
            found[name] = found[name] + np.sin(angle)[:, None] * amount
        return [{name: values[i] for name, values in found.items()} for i in range(len(times))]


class Cloth:
    """Joints that hang from others and are dragged along: the tip of each is a weight on a
    spring."""

    def __init__(self, figure, stiff=60, drag=9.0, weight=16.0):
        self.figure = figure
        self.stiff, self.drag, self.weight = stiff, drag, weight
        self.tips, self.speeds = {}, {}

    def step(self, turns, places, wind, seconds):
        f = self.figure
        for joint in f.parents:
            if not joint.startswith(("Cape", "Skirt", "Tail")):
                continue
            parent = f.parents[joint]
            place = places[parent] + turns[parent] @ (f.places[joint] - f.places[parent])
            rest = f.ends[joint] - f.places[joint]
            length = np.linalg.norm(rest)
            want = turns[parent] @ unit(rest)
            tip = self.tips.get(joint, place + want * length)
            speed = self.speeds.get(joint, np.zeros(3))
            force = (place + want * length - tip) * self.stiff - speed * self.drag
            force += vec(0, -self.weight, 0) + wind
            speed = speed + force * seconds
            new = tip + speed * seconds
            way = self.clear(joint, unit(new - place), turns, places)
            new = place + way * length
            if new[1] < 0.03:  # on the ground
                way = unit(new + vec(0, 0.03 - new[1], 0) - place)
                new = place + way * length
            self.speeds[joint] = (new - tip) / seconds * 0.98
            self.tips[joint] = new
            places[joint] = place
            turns[joint] = smallest(want, way) @ turns[parent]

    def clear(self, joint, way, turns, places):
        """Keeps the cloth out of the body and the legs."""
        if joint == "Tail":
            return way
        frame = turns["Hips"] if joint.startswith("Skirt") else turns["Chest"]
        own = frame.T @ way
        sign = 1 if joint == "Skirt_Front" else -1
        least = 0.02
        if joint.startswith("Skirt"):
            for side in "LR":
                thigh = places[f"LowerLeg_{side}"] - places[f"UpperLeg_{side}"]
                ahead = (frame.T @ unit(thigh))[2] * sign
                least = max(least, ahead * 0.92)
        elif joint != "Cape_1":
            least = -0.25
        if own[2] * sign < least:
            own[2] = sign * least
        return unit(frame @ own)


def smallest(a, b):
    """The smallest turn that takes one direction to another."""
    axis = np.cross(a, b)
    size = np.linalg.norm(axis)
    if size < 1e-9:
        return np.eye(3)
    return about(axis, np.arctan2(size, np.dot(a, b)))


def bake(body, clip):
    """The clip's frames: for each the turns of the joints in space, and the place of the first."""
    count = max(int(round(clip.length * FRAMES)), 1)
    times = np.linspace(0, clip.length, count + 1)
    cloth = Cloth(body.figure)
    moments = [(body.pose(controls), controls["wind"]) for controls in clip.controls(times)]
    frames = []
    for (turns, places), wind in (moments[:1] * 30 + (moments[:-1] * 3 if clip.loop else []) +
                                  moments):
        for _ in range(4):
            cloth.step(turns, places, wind, 0.25 / FRAMES)
        frames.append((dict(turns), places["Hips"]))
    frames = frames[-len(moments):]
    if clip.loop:
        frames[-1] = frames[0]
    return times, frames
