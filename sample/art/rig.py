"""Skeletons. At rest no joint is turned, so a joint's turn in a pose is also its turn in space."""

import numpy as np

from shape import turn, vec

ARM_REST = 50  # degrees that the arms hang below the horizontal at rest


class Figure:
    """Joints with their places, and nodes to which other things are attached."""

    def __init__(self):
        self.parents = {}  # in an order in which parents come first
        self.places = {}
        self.ends = {}  # where the bone that starts there ends
        self.nodes = {}  # name: (joint or None for the root, place, matrix)

    def joint(self, name, parent, place, end=None):
        self.parents[name], self.places[name] = parent, np.asarray(place, float)
        self.ends[name] = np.asarray(place if end is None else end, float)
        if end is None and parent and np.allclose(self.ends[parent], self.places[parent]):
            self.ends[parent] = self.places[name]

    def node(self, name, joint, place, matrix=np.eye(3)):
        self.nodes[name] = (joint, np.asarray(place, float), np.asarray(matrix, float))

    def distance(self, joint, points):
        a, b = self.places[joint], self.ends[joint]
        t = np.clip((points - a) @ (b - a) / max(np.dot(b - a, b - a), 1e-12), 0, 1)
        return np.linalg.norm(points - a - t[:, None] * (b - a), axis=1)


def person(hips=0.94, chest=1.20, neck=1.42, head=1.50, top=1.80, shoulders=0.17, arm=0.27,
           forearm=0.25, hand=0.17, legs=0.09, knee=0.50, ankle=0.09, cape=(1.36, 0.55, -0.13),
           skirt=(0.98, 0.50, 0.12)):
    """The skeleton that all players share; heights and lengths are those of one body."""
    f = Figure()
    spine = (hips * 2 + chest) / 3
    f.joint("Hips", None, (0, hips, 0))
    f.joint("Spine", "Hips", (0, spine, -0.005))
    f.joint("Chest", "Spine", (0, chest, -0.01))
    f.joint("Neck", "Chest", (0, neck, -0.015))
    f.joint("Head", "Neck", (0, head, 0.0), (0, top, 0.0))
    f.joint("Eyelids", "Head", (0, head, 0.05))
    f.places["Eyelids"] = f.ends["Eyelids"] = vec(0, head + 0.1, 0.06)
    for side, sign in (("L", 1), ("R", -1)):
        slope = np.radians(ARM_REST)
        way = vec(sign * np.cos(slope), -np.sin(slope), 0)
        at = vec(sign * shoulders, neck - 0.05, -0.015)
        elbow = at + way * arm + vec(0, 0, -0.012)
        wrist = elbow + way * forearm + vec(0, 0, 0.024)
        f.joint(f"Shoulder_{side}", "Chest", (sign * 0.035, neck - 0.03, -0.01), at)
        f.joint(f"UpperArm_{side}", f"Shoulder_{side}", at, elbow)
        f.joint(f"LowerArm_{side}", f"UpperArm_{side}", elbow, wrist)
        f.joint(f"Hand_{side}", f"LowerArm_{side}", wrist, wrist + way * hand)
    for side, sign in (("L", 1), ("R", -1)):
        at, low = vec(sign * legs, hips - 0.05, 0), vec(sign * legs * 1.08, ankle, -0.015)
        middle = vec(sign * legs * 1.04, knee, 0.012)
        f.joint(f"UpperLeg_{side}", "Hips", at, middle)
        f.joint(f"LowerLeg_{side}", f"UpperLeg_{side}", middle, low)
        f.joint(f"Foot_{side}", f"LowerLeg_{side}", low, low + vec(0, -ankle * 0.6, 0.15))
    start, end, back = cape
    for i in range(3):
        high, low = start + (end - start) * i / 3, start + (end - start) * (i + 1) / 3
        f.joint(f"Cape_{i + 1}", f"Cape_{i}" if i else "Chest", (0, high, back), (0, low, back))
    start, end, front = skirt
    f.joint("Skirt_Front", "Hips", (0, start, front), (0, end, front + 0.02))
    f.joint("Skirt_Back", "Hips", (0, start, -front), (0, end, -front - 0.02))
    return f


def arm_turn(side):
    """Turns what was built for an arm that hangs straight down into the pose at rest."""
    return turn(z=(90 - ARM_REST) * (1 if side == "L" else -1))
