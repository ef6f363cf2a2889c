"""The pouch in which a drop lies on the ground."""

import numpy as np

from shape import ball, join, loft, ring, tube, vec

LEATHER, LINING, CORD, BRASS = "a8683a", "e0b070", "c8322a", "e8b44e"


def pouch():
    """Full and round below, gathered by a cord, with a ruffled mouth."""
    folds = np.where(np.arange(12) % 2, 1.0, -1.0)[:, None]

    def row(height, radius, ruffle):
        return ring(radius, sides=12) * (1 + ruffle * folds) + vec(0, height, 0)

    body = loft([row(0, 0.14, 0), row(0.05, 0.23, 0.01), row(0.15, 0.26, 0.03), row(0.26, 0.20, 0.07),
                 row(0.35, 0.08, 0.12)], LEATHER, 50)
    mouth = loft([row(0.35, 0.07, 0.1), row(0.42, 0.11, 0.16), row(0.48, 0.15, 0.2)], LINING, 30)
    cord = loft([row(0.325, 0.095, 0), row(0.35, 0.11, 0), row(0.375, 0.095, 0)], CORD, 50)
    ends = []
    for side in (-1, 1):
        path = [(0, 0.35, 0.10), (side * 0.05, 0.30, 0.20), (side * 0.08, 0.20, 0.27)]
        ends += [tube(path, [0.014] * 3, 5, front=(1, 0, 0), paint=CORD),
                 ball(0.03, 4, 6, paint=BRASS).move(*path[-1])]
    return join([body, mouth, cord] + ends)
