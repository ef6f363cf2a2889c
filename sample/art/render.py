"""Draws figures without the client: for portraits, and for looking at clips while one makes them."""

import numpy as np

import paint
from gltf import corners
from motion import bake
from shape import turn, unit, vec

KEY_LIGHT, RIM_LIGHT = unit(vec(-0.45, 0.65, 0.62)), unit(vec(0.8, 0.25, -0.55))
SAMPLES = 2  # along each side of a pixel


class Mesh:
    """A shape as triangles with painted light, which can be posed."""

    def __init__(self, shape, **shading):
        self.source, self.normals, self.colors, self.triangles = corners(shape, paint.shades(shape, **shading))
        self.points = shape.points[self.source]
        self.weights = {joint: weight[self.source] for joint, weight in shape.weights.items()}

    def placed(self, matrix, at):
        return self.points @ matrix.T + at, self.normals @ matrix.T, self.colors, self.triangles

    def posed(self, figure, turns, places):
        points, normals = np.zeros_like(self.points), np.zeros_like(self.normals)
        for joint, weight in self.weights.items():
            moved, turned, _, _ = self.placed(turns[joint], places[joint] - turns[joint] @ figure.places[joint])
            points += moved * weight[:, None]
            normals += turned * weight[:, None]
        return points, unit(normals), self.colors, self.triangles


def frames(body, mesh, clip, times, held=()):
    """Yields what `draw` takes, for each of the times. `held` are pairs of a node and a mesh."""
    figure = body.figure
    baked, poses = bake(body, clip)
    for time in times:
        turns, root = poses[int(np.argmin(abs(baked - time)))]
        places = {}
        for joint, parent in figure.parents.items():
            places[joint] = root if not parent else (
                places[parent] + turns[parent] @ (figure.places[joint] - figure.places[parent]))
        parts = [mesh.posed(figure, turns, places)]
        for node, thing in held:
            joint, place, matrix = figure.nodes[node]
            parts.append(thing.placed(turns[joint] @ matrix,
                                      places[joint] + turns[joint] @ (place - figure.places[joint])))
        yield parts


def draw(parts, pixels, centre, span, yaw=0.0, pitch=0.0):
    """Returns colours and alpha of a square that is `span` metres wide. Yaw 0 looks at the front."""
    size = pixels * SAMPLES
    view = turn(x=pitch) @ turn(y=yaw)
    image, depth = np.zeros((size, size, 3)), np.full((size, size), -np.inf)
    for points, normals, colors, triangles in parts:
        seen, facing = (points - centre) @ view.T, normals @ view.T
        light = 0.62 + 0.62 * np.clip(facing @ KEY_LIGHT, 0, 1)[:, None] * vec(1, 0.93, 0.8)
        lit = colors * light + np.clip(facing @ RIM_LIGHT, 0, 1)[:, None] ** 2 * vec(0.12, 0.2, 0.34)
        screen = np.column_stack([(0.5 + seen[:, 0] / span) * size, (0.5 - seen[:, 1] / span) * size, seen[:, 2]])
        for triangle in triangles:
            fill(image, depth, screen[triangle], lit[triangle])
    blocks = (pixels, SAMPLES, pixels, SAMPLES)
    alpha = np.isfinite(depth).reshape(blocks).mean((1, 3))
    return np.clip(image.reshape(*blocks, 3).mean((1, 3)) / np.maximum(alpha, 1e-9)[..., None], 0, 1), alpha


def fill(image, depth, corners_, colors):
    (ax, ay, _), (bx, by, _), (cx, cy, _) = corners_
    area = (bx - ax) * (cy - ay) - (cx - ax) * (by - ay)
    left, right = max(int(min(ax, bx, cx)), 0), min(int(max(ax, bx, cx)) + 1, len(image))
    top, bottom = max(int(min(ay, by, cy)), 0), min(int(max(ay, by, cy)) + 1, len(image))
    if area >= 0 or left >= right or top >= bottom:  # seen from behind, or outside
        return
    x, y = np.arange(left, right)[None] + 0.5, np.arange(top, bottom)[:, None] + 0.5
    a = ((bx - x) * (cy - y) - (cx - x) * (by - y)) / area
    b = ((cx - x) * (ay - y) - (ax - x) * (cy - y)) / area
    shares = np.stack([a, b, 1 - a - b], -1)
    z = shares @ corners_[:, 2]
    wins = (shares >= 0).all(-1) & (z > depth[top:bottom, left:right])
    depth[top:bottom, left:right][wins] = z[wins]
    image[top:bottom, left:right][wins] = shares[wins] @ colors
