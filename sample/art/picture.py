"""Pictures out of shapes. A shape is a function that gives the distance of points to its rim, in
units of the widgets, negative inside."""

import numpy as np

import png

DENSITY = 2  # pixels per unit
INK = "14161f"


def rgb(code):
    return np.array([int(code[i:i + 2], 16) / 255 for i in (0, 2, 4)])


def mix(a, b, part):
    return rgb(a) * (1 - part) + rgb(b) * part


def ramp(part, stops):
    """Colours between stops, each a place and a code."""
    places = [place for place, _ in stops]
    return np.stack([np.interp(part, places, [rgb(code)[i] for _, code in stops]) for i in range(3)], -1)


# ---- shapes ----

def circle(x, y, r):
    return lambda px, py: np.hypot(px - x, py - y) - r


def box(x, y, w, h, r=0):
    """By its middle and size, with round corners."""
    def distance(px, py):
        dx, dy = abs(px - x) - w / 2 + r, abs(py - y) - h / 2 + r
        return np.hypot(np.maximum(dx, 0), np.maximum(dy, 0)) + np.minimum(np.maximum(dx, dy), 0) - r
    return distance


def line(x1, y1, x2, y2, r1, r2=None):
    """Round at both ends; it may grow on its way."""
    r2 = r1 if r2 is None else r2

    def distance(px, py):
        dx, dy = x2 - x1, y2 - y1
        part = np.clip(((px - x1) * dx + (py - y1) * dy) / (dx * dx + dy * dy), 0, 1)
        return np.hypot(px - x1 - part * dx, py - y1 - part * dy) - (r1 + (r2 - r1) * part)
    return distance


def polygon(*points, r=0):
    def distance(px, py):
        best, inside = np.full(px.shape, 1e9), np.zeros(px.shape, bool)
        for (ax, ay), (bx, by) in zip(points, points[1:] + points[:1]):
            dx, dy = bx - ax, by - ay
            part = np.clip(((px - ax) * dx + (py - ay) * dy) / (dx * dx + dy * dy), 0, 1)
            best = np.minimum(best, np.hypot(px - ax - part * dx, py - ay - part * dy))
            if dy != 0:
                inside ^= ((ay > py) != (by > py)) & (px < ax + (py - ay) * dx / dy)
        return np.where(inside, -best, best) - r
    return distance


def arc(x, y, r, width, begin, end):
    """Part of a ring; degrees clockwise from the top. It grows from nothing to its width."""
    def distance(px, py):
        angle = (np.degrees(np.arctan2(px - x, y - py)) - begin) % 360
        part = np.clip(angle / (end - begin), 0, 1)
        along = np.where(angle <= end - begin, 0, 1e3)
        return np.maximum(abs(np.hypot(px - x, py - y) - r) - width * part / 2, along - 500)
    return distance


def star(x, y, r, inner, points, turn=0):
    corners = []
    for i in range(points * 2):
        angle = np.pi * i / points + np.radians(turn)
        size = r if i % 2 == 0 else inner
        corners.append((x + size * np.sin(angle), y - size * np.cos(angle)))
    return polygon(*corners)


def both(*shapes):
    return lambda px, py: np.minimum.reduce([shape(px, py) for shape in shapes])


def common(*shapes):
    return lambda px, py: np.maximum.reduce([shape(px, py) for shape in shapes])


def without(shape, *others):
    return lambda px, py: np.maximum.reduce([shape(px, py)] + [-other(px, py) for other in others])


def grown(shape, by):
    return lambda px, py: shape(px, py) - by


def rim(shape, width):
    """A band inside the shape's edge."""
    return lambda px, py: abs(shape(px, py) + width / 2) - width / 2


# ---- painting ----

class Picture:
    def __init__(self, width, height):
        self.width, self.height = width, height
        columns, rows = np.arange(round(width * DENSITY)), np.arange(round(height * DENSITY))
        self.x, self.y = np.meshgrid((columns + 0.5) / DENSITY, (rows + 0.5) / DENSITY)
        self.rgb, self.alpha = np.zeros(self.x.shape + (3,)), np.zeros(self.x.shape)

    def cover(self, shape, dx=0, dy=0):
        return np.clip(0.5 - shape(self.x - dx, self.y - dy) * DENSITY, 0, 1)

    def put(self, colors, alpha):
        """Over what is there; colours are not multiplied by it."""
        total = alpha + self.alpha * (1 - alpha)
        # What is not seen takes the colour, too: it shines through when the picture is scaled.
        share = np.divide(alpha, total, out=np.ones_like(total), where=total > 0)[..., None]
        self.rgb = self.rgb * (1 - share) + colors * share
        self.alpha = total

    def fill(self, shape, top, bottom=None, alpha=1.0, between=None):
        """One colour, or two from top to bottom."""
        low, high = between or (0, self.height)
        part = np.clip((self.y - low) / (high - low), 0, 1)[..., None]
        self.put(rgb(top) * (1 - part) + rgb(bottom or top) * part, self.cover(shape) * alpha)

    def glow(self, shape, code, reach, alpha=1.0, power=2):
        """Light around a shape, or its shadow."""
        part = np.clip(1 - np.maximum(shape(self.x, self.y), 0) / reach, 0, 1) ** power
        self.put(rgb(code), part * alpha)

    def thing(self, shape, light, dark, outline=1.8, between=None):
        """Something with a body: an inked outline, light from the upper left."""
        if outline:
            self.fill(grown(shape, outline), INK)
        self.fill(shape, light, dark, between=between)
        body = self.cover(shape)
        self.put(rgb("ffffff"), body * (1 - self.cover(shape, 1.3, 1.6)) * 0.45)
        self.put(rgb(INK), body * (1 - self.cover(shape, -1.6, -2)) * 0.35)


def save(path, rgba):
    """Bytes, four for each pixel."""
    png.save(path, rgba.shape[1], [row.tobytes() for row in rgba])
