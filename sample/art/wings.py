"""Moth wings, whose root is at the wearer's back."""

import numpy as np

from motion import Body, Clip
from rig import Figure
from shape import Shape, ball, color, join, turn

# From the middle of a wing to its rim: the share of the way, and the colour up to there.
BANDS = ((0.13, "20305c"), (0.22, "7fd6ff"), (0.30, "fff3d0"), (0.80, "e8b868"), (0.92, "8a5434"), (1.0, "fff3d0"))
UPPER = [(0.02, 0.0), (0.40, -0.06), (0.74, 0.04), (0.92, 0.32), (0.98, 0.66), (0.66, 0.62), (0.28, 0.36), (0.02, 0.08)]
LOWER = [(0.02, -0.08), (0.12, -0.40), (0.26, -0.58), (0.36, -0.86), (0.44, -0.56), (0.60, -0.36), (0.54, -0.12), (0.04, -0.02)]


def figure():
    f = Figure()
    f.joint("Hips", None, (0, 0, 0))
    for side, sign in (("L", 1), ("R", -1)):
        f.joint(f"Wing_{side}", "Hips", (sign * 0.02, 0, -0.10))
    return f


def wing(outline, spot, z):
    outline, count = np.array(outline), len(outline)
    rings = [spot + (outline - spot) * share for share, _ in BANDS]
    points = [(x, y, z) for one in rings for x, y in one]
    faces = [tuple(range(count))] + [(r * count + i, (r + 1) * count + i, (r + 1) * count + (i + 1) % count,
                                      r * count + (i + 1) % count) for r in range(len(BANDS) - 1) for i in range(count)]
    front = Shape(points, faces)
    front.colors = np.array([color(BANDS[0][1])] + [color(paint) for _, paint in BANDS[1:] for _ in range(count)])
    return (front + front.copy().flip().move(0, 0, -0.006)).shaded(0)


def body(_):
    left = join([wing(UPPER, (0.62, 0.32), -0.10), wing(LOWER, (0.34, -0.34), -0.112)]).on("Wing_L")
    return left.both() + ball((0.05, 0.11, 0.07), 4, 6, paint="8a5434").move(0, 0, -0.07).on("Hips")


class Wings(Body):
    def pose(self, controls):
        turns = {"Hips": np.eye(3), "Wing_L": turn(y=controls["fold"][0]), "Wing_R": turn(y=-controls["fold"][0])}
        return turns, dict(self.figure.places)


def clips():
    """One second: the game plays it once for each clip of the wearer."""
    return [Clip("flap", 1.0, {}, True, {"fold": (30,), "wind": (0, 0, 0)}).sway("fold", 16)]
