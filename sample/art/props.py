"""The models that maps are furnished with (`ResFile/Scenery`), each in a file of its own.

The packer gives each placed copy a few texels of a lightmap, and lights a texel like the vertices that
point at it. So the second texture coordinates need not unwrap a model: they only have to sort its
vertices by what light they get.
"""

import numpy as np

import buildings
import model
import plants
import ruins
import scenery
from gltf import File
from shape import Shape, ring


def by_place(points, normals):
    """For what is flat or small: the light changes from place to place."""
    low, high = points.min(0), points.max(0)
    return ((points - low) / np.maximum(high - low, 1e-6))[:, [0, 2]]


def by_facing(points, normals):
    """For what stands: mostly by the way that a surface looks."""
    facing = normals[:, [0, 2]]
    below = normals[:, 1:2] < 0
    facing = np.where(below, facing / np.maximum(np.linalg.norm(facing, axis=1, keepdims=True), 1e-3),
                      facing)
    return 0.5 + 0.36 * facing + 0.28 * (by_place(points, normals) - 0.5)


WARM, COLD = (1.0, 0.66, 0.28), (0.3, 0.85, 1.0)
COVER = {"lightmap": by_place, "edges": 0, "reach": 0, "upright": True}
DECK = {"lightmap": by_place, "ground": False, "edges": 0.1, "upright": True}
LARGE = {"reach": 1.2, "edges": 0.08}


def lamp(x, y, z, intensity=0.7, reach=6.0, color=WARM):
    return {"light": ((x, y, z), color, intensity, reach)}


def halo(x, y, z, radius, paint="ffa040"):
    """The glow in the air round a lamp. It is flat, so the model has to look north or south."""
    sides = 10
    points = np.concatenate([[(0, 0, 0)]] +
                            [ring(radius * part, sides=sides) for part in (0.22, 0.5, 1)])
    faces = []
    for a in range(1, sides + 1):
        b = a % sides + 1
        faces += [(0, a, b)] + [(a + i, a + i + sides, b + i + sides, b + i) for i in (0, sides)]
    disc = Shape(points, faces, paint).glowing()
    disc.alpha = np.repeat([0.75, 0.36, 0.11, 0], [1, sides, sides, sides])
    return {"glow": disc.turn(x=90).move(x, y, z)}


PROPS = {
    "Pine": (plants.pine, {"edges": 0}), "Oak": (plants.oak, LARGE), "Maple": (plants.maple, LARGE),
    "Willow": (plants.willow, LARGE), "DeadTree": (plants.dead_tree, {}), "Bush": (plants.bush, {}),
    "Boulder": (lambda: scenery.boulder(4), LARGE), "Crag": (plants.crag, LARGE),
    "Stump": (plants.stump, {}),
    "Grass": (plants.grass, COVER), "Flowers": (plants.flowers, COVER), "Fern": (plants.fern, COVER),
    "Reeds": (plants.reeds, COVER), "Wheat": (plants.wheat, COVER),
    "Pumpkins": (plants.pumpkins, COVER),
    "Lilies": (plants.lilies, COVER), "Toadstools": (plants.toadstools, COVER),
    "Rubble": (ruins.rubble, {}),

    "Gate": (buildings.gate, LARGE | lamp(0, 2.6, 2.2, 0.8, 7)),
    "Tower": (buildings.tower, LARGE), "GateTower": (buildings.gate_tower, LARGE), "Wall": (buildings.wall, LARGE),
    "Cottage": (buildings.cottage, LARGE | lamp(0.5, 1.7, 3.2)),
    "Townhouse": (buildings.townhouse, LARGE | lamp(0, 1.7, 3.7)),
    "Hall": (buildings.hall, LARGE | lamp(0, 2.1, 5.4, 0.45, 8)),
    "Forge": (buildings.forge, LARGE | lamp(-0.6, 1.3, 1.3, 0.9, 5.5, (1.0, 0.5, 0.2))),
    "Stall": (buildings.stall, {}),
    "Fountain": (buildings.fountain, LARGE | lamp(0, 3.3, 0, 1.0, 11) | halo(0, 3.1, 0, 2.0)),
    "Windmill": (buildings.windmill, LARGE | lamp(0.6, 1.7, 3.2)),
    "Sails": (buildings.sails, {"ground": False}),
    "Lantern": (buildings.lantern, lamp(0.6, 2.0, 0, 0.9, 7) | halo(0.6, 2.0, 0, 0.95)),
    "Garland": (buildings.garland, lamp(0, 2.7, 0, 0.7, 7)),
    "Fence": (buildings.fence, {}), "Barrels": (buildings.barrels, {}), "Cart": (buildings.cart, {}),
    "Haystack": (buildings.haystack, {}), "Signpost": (buildings.signpost, {}),
    "Bridge": (buildings.bridge, DECK), "Boardwalk": (buildings.boardwalk, DECK),
    "Boat": (buildings.boat, {"ground": False}), "Hut": (buildings.hut, LARGE | lamp(0.4, 1.7, 2.8)),
    "Hearth": (lambda: scenery.hearth() + ruins.flames(1.1).move(0, 0.1, 0), {}),

    "Arch": (ruins.portal, LARGE | lamp(0, 1.8, 1.0, 0.7, 6, COLD)),
    "Menhir": (ruins.menhir, {}), "Pillar": (ruins.pillar, {}), "Stub": (ruins.stub, {}),
    "Quay": (ruins.quay, {"ground": False}), "Arcade": (ruins.arcade, LARGE),
    "Brazier": (ruins.brazier, lamp(0, 1.8, 0, 1.0, 8, (1.0, 0.62, 0.28)) |
                halo(0, 1.3, 0, 0.9, "c06018")),
    "Crystals": (ruins.crystals, lamp(0, 1.4, 0.3, 0.7, 6, COLD) | halo(0, 1, 0, 1.3, "2080c0")),
    "Statue": (ruins.statue, LARGE),
}


def save(folder, name, shape, light=None, glow=None, lightmap=by_facing, **looks):
    file = File()
    node = {"name": name, "mesh": model.mesh(file, name, shape, shader=model.SCENERY_SHADER,
                                             lightmap=lightmap, **looks)}
    if light:
        node["children"] = [model.light_node(file, *light)]
    if glow:
        node["children"].append(file.add("nodes", name="Halo",
                                         mesh=model.mesh(file, "Disc", glow, reach=0)))
    file.write(folder / f"{name}.glb", [file.add("nodes", **node)])


def make(out, name):
    (out / "Scenery").mkdir(exist_ok=True)
    shape, looks = PROPS[name]
    save(out / "Scenery", name, shape(), **looks)
