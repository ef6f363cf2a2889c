"""The modelling kit: shapes made of points and faces, with colours and the joints that move them.

Units are metres. x points to a figure's left, y up, z the way it looks (as in glTF).
"""

import numpy as np

UP = np.array([0.0, 1.0, 0.0])


def vec(*values):
    return np.array(values, float)


def unit(v):
    v = np.asarray(v, float)
    return v / np.maximum(np.linalg.norm(v, axis=-1, keepdims=True), 1e-12)


def color(text):
    """The colour as a picture shows it, from "c8553d"."""
    return np.array([int(text[i:i + 2], 16) / 255 for i in (0, 2, 4)])


def turn(x=0, y=0, z=0):
    """A matrix that turns by degrees about z, then x, then y."""
    x, y, z = np.radians([x, y, z])
    about_x = np.array([[1, 0, 0], [0, np.cos(x), -np.sin(x)], [0, np.sin(x), np.cos(x)]])
    about_y = np.array([[np.cos(y), 0, np.sin(y)], [0, 1, 0], [-np.sin(y), 0, np.cos(y)]])
    about_z = np.array([[np.cos(z), -np.sin(z), 0], [np.sin(z), np.cos(z), 0], [0, 0, 1]])
    return about_y @ about_x @ about_z


class Shape:
    """Faces are lists of point numbers, anticlockwise from outside."""

    def __init__(self, points, faces, paint="ffffff", crease=35):
        self.points = np.array(points, float).reshape(-1, 3)
        self.faces = [tuple(int(i) for i in f) for f in faces]
        paint = color(paint) if isinstance(paint, str) else np.asarray(paint, float)
        self.colors = np.tile(paint, (len(self.faces), 1))
        self.tint = np.ones((len(self.points), 3))  # of the points, on top of the colours
        self.crease = np.full(len(self.faces), float(crease))  # degrees; sharper edges stay sharp
        self.glow = np.zeros(len(self.faces), bool)  # shines by itself
        self.alpha = np.ones(len(self.points))  # below 1 things behind show through
        self.shade = np.ones(len(self.points))  # how much they darken in corners, see paint.py
        self.weights = {}  # joint: a number for each point

    def copy(self):
        return self.keep(range(len(self.faces)))

    def keep(self, faces):
        """The same shape with these faces only."""
        faces = list(faces)
        other = Shape(self.points, [self.faces[i] for i in faces])
        other.colors, other.crease = self.colors[faces], self.crease[faces]
        other.glow, other.tint, other.shade = self.glow[faces], self.tint.copy(), self.shade.copy()
        other.alpha = self.alpha.copy()
        other.weights = {joint: w.copy() for joint, w in self.weights.items()}
        return other

    def __add__(self, other):
        """Both, side by side."""
        start = len(self.points)
        both = Shape(np.concatenate([self.points, other.points]),
                     self.faces + [tuple(i + start for i in f) for f in other.faces])
        for part in ("colors", "tint", "crease", "glow", "alpha", "shade"):
            setattr(both, part, np.concatenate([getattr(self, part), getattr(other, part)]))
        for joint in {**self.weights, **other.weights}:
            both.weights[joint] = np.concatenate([
                shape.weights.get(joint, np.zeros(len(shape.points))) for shape in (self, other)])
        return both

    # Placing

    def move(self, x, y=0, z=0):
        self.points += np.asarray(x if np.ndim(x) else (x, y, z), float)
        return self

    def scale(self, x, y=None, z=None):
        factors = (x, x, x) if y is None else (x, y, z)
        self.points *= np.array(factors, float)
        if np.prod(factors) < 0:
            self.flip()
        return self

    def turn(self, x=0, y=0, z=0):
        return self.by(turn(x, y, z))

    def by(self, matrix):
        self.points = self.points @ np.asarray(matrix).T
        return self

    def bend(self, change):
        """Moves every point to where `change(points)` puts it."""
        self.points = np.asarray(change(self.points.copy()), float)
        return self

    def flip(self):
        self.faces = [f[::-1] for f in self.faces]
        return self

    def mirrored(self):
        """The other side's twin; joints of the left move what was moved by those of the right."""
        other = self.copy().scale(-1, 1, 1)
        swap = {"L": "R", "R": "L"}
        other.weights = {j[:-1] + swap[j[-1]] if j[-2:] in ("_L", "_R") else j: w
                         for j, w in other.weights.items()}
        return other

    def both(self):
        return self + self.mirrored()

    # Looks

    def painted(self, paint, where=None):
        """Colours the faces whose middle `where` accepts, or all."""
        paint = color(paint) if isinstance(paint, str) else paint
        for i, face in enumerate(self.faces):
            if where is None or where(self.points[list(face)].mean(0)):
                self.colors[i] = paint
        return self

    def tinted(self, tint):
        """`tint(points)` gives what the colours are multiplied by."""
        amount = np.asarray(tint(self.points), float)
        self.tint *= amount[:, None] if amount.ndim == 1 else amount
        return self

    def shaded(self, amount):
        self.shade[:] = amount
        return self

    def glowing(self):
        self.glow[:] = True
        return self

    # Joints

    def on(self, joint):
        """Moves with one joint."""
        self.weights = {joint: np.ones(len(self.points))}
        return self

    def along(self, figure, joints, softness=3.0):
        """Moves with the nearest of these bones, softly between them."""
        near = np.stack([figure.distance(joint, self.points) for joint in joints])
        share = 1 / np.maximum(near, 1e-3) ** softness
        share /= share.sum(0)
        share[share < 0.04] = 0
        self.weights = dict(zip(joints, share / share.sum(0)))
        return self

    # Facts

    def face_normals(self):
        """Not of unit length: larger faces have longer ones."""
        normals = np.zeros((len(self.faces), 3))
        for i, face in enumerate(self.faces):
            p = self.points[list(face)]
            normals[i] = np.cross(p - p[0], np.roll(p, -1, 0) - p[0]).sum(0) / 2
        return normals

    def volume(self):
        middles = np.array([self.points[list(f)].mean(0) for f in self.faces])
        return float((middles * self.face_normals()).sum()) / 3



def join(shapes):
    shapes = list(shapes)
    whole = shapes[0]
    for shape in shapes[1:]:
        whole = whole + shape
    return whole


def outward(shape):
    """Turns the faces of a closed shape to the outside."""
    return shape.flip() if shape.volume() < 0 else shape


# Makers


def loft(rings, paint="ffffff", crease=35, ends=(True, True), loop=True):
    """A skin over rings of equally many points. Ends are closed flat where asked for."""
    rings = np.asarray(rings, float)
    rows, count = rings.shape[:2]
    faces = []
    for r in range(rows - 1):
        for c in range(count if loop else count - 1):
            n = (c + 1) % count
            a, b = r * count, (r + 1) * count
            faces.append((a + c, a + n, b + n, b + c))
    if loop and ends[0]:
        faces.append(tuple(range(count))[::-1])
    if loop and ends[1]:
        faces.append(tuple(range((rows - 1) * count, rows * count)))
    shape = Shape(rings.reshape(-1, 3), faces, paint, crease)
    return outward(shape) if loop else shape


def ring(width, depth=None, sides=8, square=2.0, phase=0.5):
    """Points around y: an ellipse, or with a higher `square` nearly a box. Width and depth are half
    sizes. A phase of 0.5 puts an edge, not a point, to the front."""
    depth = width if depth is None else depth
    angle = (np.arange(sides) + phase) / sides * 2 * np.pi
    s, c = np.sin(angle), np.cos(angle)
    far = (abs(s) ** square + abs(c) ** square) ** (-1 / square)
    return np.stack([width * s * far, np.zeros(sides), depth * c * far], 1)


def tube(path, sizes, sides=8, front=(0, 0, 1), square=2.0, phase=0.5, **looks):
    """Rings along a path. A size is a radius or (half width, half depth), depth along `front`."""
    path = np.asarray(path, float)
    rings = []
    for i, (at, size) in enumerate(zip(path, sizes)):
        way = unit(path[min(i + 1, len(path) - 1)] - path[max(i - 1, 0)])
        side = unit(np.cross(way, np.asarray(front, float)))
        matrix = np.stack([side, way, np.cross(side, way)], 1)
        size = size if np.ndim(size) else (size, size)
        rings.append(ring(*size, sides, square, phase) @ matrix.T + at)
    return loft(rings, **looks)


def ball(radius=1.0, rows=6, sides=8, **looks):
    """Around the origin; the radius may be one for each axis."""
    rings = []
    for r in range(rows + 1):
        angle = np.pi * r / rows
        rings.append(ring(max(np.sin(angle), 1e-4), sides=sides) + UP * -np.cos(angle))
    shape = loft(rings, **looks)
    radius = radius if np.ndim(radius) else (radius,) * 3
    return weld(shape).scale(*radius)


def box(width, height, depth, bevel=0.0, **looks):
    """With its edges cut by `bevel`; sizes are whole ones."""
    x, y, z = width / 2, height / 2, depth / 2
    b = min(bevel, x * 0.99, y * 0.99, z * 0.99)
    if b <= 0:
        square = np.array([[-x, 0, z], [x, 0, z], [x, 0, -z], [-x, 0, -z]])
        return loft([square - UP * y, square + UP * y], **looks)

    def row(inset, height_):
        w, d = x - inset, z - inset
        return np.array([[-w + b, height_, d], [w - b, height_, d], [w, height_, d - b],
                         [w, height_, -d + b], [w - b, height_, -d], [-w + b, height_, -d],
                         [-w, height_, -d + b], [-w, height_, d - b]])

    return loft([row(b, -y), row(0, -y + b), row(0, y - b), row(b, y)], **looks)


def blade(outline, thickness, edge=0.0, **looks):
    """A flat thing with a sharp rim, from its outline in x and y; `edge` is the rim's half
    thickness. The outline turns anticlockwise."""
    outline = np.asarray(outline, float)
    middle = outline.mean(0)
    count = len(outline)
    inner = outline + (middle - outline) * 0.35
    rows = []
    for points, z in ((inner, thickness / 2), (outline, edge), (outline, -edge),
                      (inner, -thickness / 2)):
        rows.append(np.column_stack([points, np.full(count, z)]))
    if edge == 0:
        del rows[2]
    return loft(rows, **looks)


def sheet(rows, thickness=0.0, loop=False, back=True, **looks):
    """Cloth or plate from rows of points. The front is where rows that rise and run to the right
    are seen from; the thickness lies behind it. Without a back only the rim has a thickness."""
    rows = np.asarray(rows, float)
    if loop:
        rows = np.concatenate([rows, rows[:, :1]], 1)
    front = weld(loft(rows, loop=False, **looks))
    normals = np.zeros_like(front.points)
    for face, normal in zip(front.faces, front.face_normals()):
        normals[list(face)] += normal
    behind = front.copy().flip()
    behind.points = front.points - unit(normals) * max(thickness, 1e-4)
    start = len(front.points)
    edges = {(a, b) for face in front.faces for a, b in zip(face, face[1:] + face[:1])}
    rim = [(b, a, a + start, b + start) for a, b in sorted(edges) if (b, a) not in edges]
    whole = front + behind if back else front + behind.keep([])
    if thickness > 0:
        whole = weld(whole + Shape(whole.points, rim, front.colors[0], front.crease[0]), 1e-9)
    return whole


def weld(shape, near=1e-5):
    """Makes points at the same place one; faces that lose their area go."""
    keys = np.round(shape.points / near).astype(np.int64)
    _, first, to = np.unique(keys, axis=0, return_index=True, return_inverse=True)
    to = to.reshape(-1)
    kept, faces = [], []
    for i, face in enumerate(shape.faces):
        face = [to[j] for j in face]
        face = [j for k, j in enumerate(face) if j != face[k - 1]]
        if len(set(face)) >= 3:
            kept.append(i)
            faces.append(tuple(int(j) for j in face))
    other = shape.keep(kept)
    other.faces, other.points = faces, shape.points[first]
    other.tint, other.shade = shape.tint[first], shape.shade[first]
    other.weights = {joint: w[first] for joint, w in shape.weights.items()}
    return other


def rock(radius, seed, rough=0.25, detail=1, **looks):
    """A lump with flat sides."""
    shape = icosphere(detail, **looks)
    random = np.random.default_rng(seed)
    ways = unit(random.normal(size=(14, 3)))
    cuts = 1 - rough * random.random(14)
    reach = shape.points @ ways.T
    far = np.where(reach > 1e-3, cuts / np.maximum(reach, 1e-3), 9).min(1)
    shape.points *= np.minimum(far, 1)[:, None]
    return shape.scale(*(radius if np.ndim(radius) else (radius,) * 3))


def icosphere(detail=1, **looks):
    t = (1 + 5 ** 0.5) / 2
    points = [unit(p) for p in ((-1, t, 0), (1, t, 0), (-1, -t, 0), (1, -t, 0), (0, -1, t),
                                (0, 1, t), (0, -1, -t), (0, 1, -t), (t, 0, -1), (t, 0, 1),
                                (-t, 0, -1), (-t, 0, 1))]
    faces = [(0, 11, 5), (0, 5, 1), (0, 1, 7), (0, 7, 10), (0, 10, 11), (1, 5, 9), (5, 11, 4),
             (11, 10, 2), (10, 7, 6), (7, 1, 8), (3, 9, 4), (3, 4, 2), (3, 2, 6), (3, 6, 8),
             (3, 8, 9), (4, 9, 5), (2, 4, 11), (6, 2, 10), (8, 6, 7), (9, 8, 1)]
    for _ in range(detail):
        middles, finer = {}, []

        def middle(a, b):
            key = (min(a, b), max(a, b))
            if key not in middles:
                middles[key] = len(points)
                points.append(unit(points[a] + points[b]))
            return middles[key]

        for a, b, c in faces:
            ab, bc, ca = middle(a, b), middle(b, c), middle(c, a)
            finer += [(a, ab, ca), (b, bc, ab), (c, ca, bc), (ab, bc, ca)]
        faces = finer
    return Shape(points, faces, **looks)


# Bodies from fields: a function that gives the distance to a surface, below 0 inside


def blob(center, radius):
    """An ellipsoid."""
    center = np.asarray(center, float)
    radius = np.asarray(radius if np.ndim(radius) else (radius,) * 3, float)

    def field(p):
        q = (p - center) / radius
        length = np.linalg.norm(q, axis=-1)
        slope = np.linalg.norm(q / radius, axis=-1)
        return length * (length - 1) / np.maximum(slope, 1e-9)

    return field


def bone(a, b, from_radius, to_radius=None):
    """A rod with round ends."""
    a, b = np.asarray(a, float), np.asarray(b, float)
    to_radius = from_radius if to_radius is None else to_radius

    def field(p):
        t = np.clip(((p - a) @ (b - a)) / max(np.dot(b - a, b - a), 1e-12), 0, 1)
        far = np.linalg.norm(p - a - t[..., None] * (b - a), axis=-1)
        return far - from_radius - (to_radius - from_radius) * t

    return field


def melt(soft, *fields):
    """All together, flowing into each other over `soft`."""

    def field(p):
        d = fields[0](p)
        for other in fields[1:]:
            e = other(p)
            h = np.clip(0.5 + 0.5 * (e - d) / soft, 0, 1)
            d = e + (d - e) * h - soft * h * (1 - h)
        return d

    return field


def carve(field, soft, *hollows):
    """The field without the hollows."""

    def carved(p):
        d = field(p)
        for hollow in hollows:
            e = -hollow(p)
            h = np.clip(0.5 - 0.5 * (e - d) / soft, 0, 1)
            d = e + (d - e) * h + soft * h * (1 - h)
        return d

    return carved


def wrap(field, starts, ways, far=0.6, steps=160, beyond=0.0):
    """Where rays from `starts` along `ways` leave the field for good, so far outside it."""
    starts, ways = np.broadcast_arrays(np.asarray(starts, float), np.asarray(ways, float))
    reach = np.linspace(0, far, steps)
    inside = field(starts[..., None, :] + ways[..., None, :] * reach[:, None]) < beyond
    last = np.where(inside.any(-1), steps - 1 - np.argmax(inside[..., ::-1], -1), 0)
    low, high = reach[last], reach[np.minimum(last + 1, steps - 1)]
    for _ in range(12):
        middle = (low + high) / 2
        within = field(starts + ways * middle[..., None]) < beyond
        low, high = np.where(within, middle, low), np.where(within, high, middle)
    return starts + ways * low[..., None]
