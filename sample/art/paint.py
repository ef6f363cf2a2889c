"""Light that is painted on: dark where little of the sky is to be seen, bright on edges."""

import numpy as np

from shape import color, unit

SHADE = np.array([0.42, 0.34, 0.50])  # what is left of a colour in the deepest corner


def mossy(stone, moss, bare):
    """Green where rain falls on it."""
    for i, normal in enumerate(unit(stone.face_normals())):
        stone.colors[i] = color(moss if normal[1] > 0.55 else bare)
    return stone


def soft_normals(shape):
    normals = np.zeros_like(shape.points)
    for face, normal in zip(shape.faces, shape.face_normals()):
        normals[list(face)] += normal
    return unit(normals)


def shades(shape, reach=0.35, ground=True, edges=0.22):
    """What the colours of each point are multiplied by. `reach` is how far off things still darken
    each other; `ground` says that it stands on some."""
    normals = soft_normals(shape)
    light = np.clip(open_sky(shape, normals, reach, ground), 0, 1) ** 0.9 if reach else 1
    light = 1 - (1 - light) * shape.shade
    bright = 1 + edges * np.clip(bulge(shape, normals) * 1.6, -0.6, 1)
    return shape.tint * (SHADE + (1 - SHADE) * light[:, None]) * bright[:, None]


def bulge(shape, normals):
    """From -1 in a groove to 1 on a peak."""
    total, count = np.zeros(len(shape.points)), np.zeros(len(shape.points))
    for face in shape.faces:
        face = list(face)
        middle = shape.points[face].mean(0)
        way = unit(middle - shape.points[face])
        total[face] -= (way * normals[face]).sum(1)
        count[face] += 1
    return total / np.maximum(count, 1)


def open_sky(shape, normals, reach, ground, ways=72):
    """The share of light from all around that reaches each point."""
    low = shape.points.min(0) - 0.02
    cell = max(float((shape.points.max(0) - low).max()) / 150, reach / 40)
    size = np.ceil((shape.points.max(0) - low) / cell).astype(int) + 2
    filled = np.zeros(size, bool)
    for face in shape.faces:
        p = shape.points[list(face)]
        for k in range(1, len(face) - 1):
            a, b, c = p[0], p[k], p[k + 1]
            steps = int(np.ceil(max(np.linalg.norm(b - a), np.linalg.norm(c - a),
                                    np.linalg.norm(c - b)) / cell * 1.5)) + 1
            u, v = np.meshgrid(np.linspace(0, 1, steps + 1), np.linspace(0, 1, steps + 1))
            within = u + v <= 1.0001
            spots = a + u[within][:, None] * (b - a) + v[within][:, None] * (c - a)
            filled[tuple(((spots - low) / cell).astype(int).T)] = True

    number = np.arange(ways) + 0.5
    height, angle = 1 - 2 * number / ways, np.pi * (1 + 5 ** 0.5) * number
    flat = np.sqrt(1 - height ** 2)
    rays = np.stack([flat * np.cos(angle), height, flat * np.sin(angle)], 1)
    slope = np.clip(normals @ rays.T, 0, 1)
    slope *= 0.75 + 0.25 * rays[:, 1]  # more light comes from above
    slope[normals @ rays.T < 0.08] = 0
    light = np.ones_like(slope)
    start = shape.points + normals * cell * 1.8
    steps = int(reach / cell)
    for step in range(steps):
        at = start[:, None] + rays * (step * cell)
        spot = ((at - low) / cell).astype(int)
        within = ((spot >= 0) & (spot < size)).all(-1) & (at >= low).all(-1)
        spot = np.where(within[..., None], spot, 0)
        hit = within & filled[spot[..., 0], spot[..., 1], spot[..., 2]]
        if ground:
            hit |= at[..., 1] < 0
        light = np.minimum(light, np.where(hit, (step / steps) ** 0.7, 1))
    return (light * slope).sum(1) / np.maximum(slope.sum(1), 1e-9)
