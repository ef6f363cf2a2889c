"""Puts shapes, skeletons and clips into .glb files."""

import json
import pathlib

import numpy as np

import paint
from gltf import (BYTE, SHORT, SIGNED_BYTE, SIGNED_SHORT, TRIANGLES, VERTICES, File, corners)
from motion import bake
from shape import turn

CHARACTER_SHADER, SCENERY_SHADER = "Corvane/Bumped Specular Point Light", "Corvane/Diffuse"


def quaternion(matrix):
    """x, y, z, w."""
    m = matrix
    trace = np.trace(m)
    if trace > 0:
        s = np.sqrt(trace + 1) * 2
        q = ((m[2, 1] - m[1, 2]) / s, (m[0, 2] - m[2, 0]) / s, (m[1, 0] - m[0, 1]) / s, s / 4)
    else:
        i = int(np.argmax(np.diag(m)))
        j, k = (i + 1) % 3, (i + 2) % 3
        s = np.sqrt(1 + m[i, i] - m[j, j] - m[k, k]) * 2
        q = [0, 0, 0, (m[k, j] - m[j, k]) / s]
        q[i], q[j], q[k] = s / 4, (m[j, i] + m[i, j]) / s, (m[k, i] + m[i, k]) / s
    q = np.array(q)
    return q / np.linalg.norm(q)


def mesh(file, name, shape, joints=(), shader=CHARACTER_SHADER, lightmap=None, upright=False,
         **shading):
    """With one part for what light falls on and one for what shines by itself. What has joints is
    one part: the game gives a body one material at a time. `lightmap(points, normals)` gives the
    second texture coordinates; what is `upright` is lit like the ground."""
    shades = paint.shades(shape, **shading)
    parts = []
    if joints:
        shape.glow[:] = False
    for glows in (False, True):
        own = [i for i, glow in enumerate(shape.glow) if glow == glows]
        if not own:
            continue
        part = shape.keep(own)
        light = np.ones_like(shades) if glows else shades
        source, normals, colors, triangles = corners(part, light)
        if upright:  # both sides of a leaf then share their vertices
            _, kept, to = np.unique(np.column_stack([source, colors]), True, True, axis=0)
            source, colors, triangles = source[kept], colors[kept], to.reshape(-1)[triangles]
            normals = np.tile((0, 1, 0), (len(kept), 1))
        alpha = part.alpha[source][:, None]
        attributes = {"POSITION": file.numbers(part.points[source], target=VERTICES, bounds=True),
                      "NORMAL": file.numbers(np.round(normals * 127), SIGNED_BYTE, True, VERTICES),
                      "COLOR_0": file.numbers(np.round(np.hstack([colors, alpha]) * 255), BYTE,
                                              True, VERTICES)}
        if lightmap:
            attributes["TEXCOORD_1"] = file.numbers(
                np.round(np.clip(lightmap(part.points[source], normals), 0, 1) * 255), BYTE, True, VERTICES)
        if joints:
            which, much = strongest(part, source, joints)
            attributes["JOINTS_0"] = file.numbers(which, BYTE, target=VERTICES)
            attributes["WEIGHTS_0"] = file.numbers(much, BYTE, True, VERTICES)
        look = (("Painted", "Shadow"), ("Glow", "Halo"))[glows][bool(alpha.min() < 1)]
        parts.append({"attributes": attributes, "material": material(file, look, shader),
                      "indices": file.numbers(triangles.reshape(-1), SHORT, target=TRIANGLES)})
    return file.add("meshes", name=name, primitives=parts)


def material(file, name, shader):
    for i, known in enumerate(file.parts["materials"]):
        if known["name"] == name:
            return i
    looks = {"name": name, "pbrMetallicRoughness": {"metallicFactor": 0, "roughnessFactor": 1}}
    if name == "Glow":
        looks["extensions"] = {"KHR_materials_unlit": {}}
    if name == "Shadow":
        looks["alphaMode"] = "BLEND"
        looks["extras"] = {"shader": "BlobShadow"}
    if name == "Halo":
        looks["alphaMode"] = "BLEND"
        looks["extras"] = {"shader": "Additive"}
    if name == "Painted":
        looks["extras"] = {"shader": shader}
    return file.add("materials", **looks)


def strongest(shape, source, joints):
    """The four joints that move each point most, and their shares of 255."""
    all_weights = np.zeros((len(shape.points), max(len(joints), 4)))
    for joint, weight in shape.weights.items():
        all_weights[:, joints.index(joint)] = weight
    all_weights = all_weights[source]
    which = np.argsort(-all_weights, 1, kind="stable")[:, :4]
    much = np.take_along_axis(all_weights, which, 1)
    much = np.round(much / much.sum(1, keepdims=True) * 255)
    much[:, 0] += 255 - much.sum(1)
    which[much == 0] = 0
    return which, much


def reference(figure, node, component="Transform"):
    """To a node of the figure, as a template writes it."""
    path, joint = [node], figure.nodes[node][0] if node in figure.nodes else None
    while joint:
        path.insert(0, joint)
        joint = figure.parents[joint]
    return {"$object": "/".join(path), "$component": component}


MATERIALS = {"GameMaterial": {"$part": "Painted"}, "ShowMaterial": {"$part": "Painted"}}


def actor(figure):
    """What the game looks for on the body of a player, a monster or a person."""
    nodes = {name: reference(figure, name) for name in ("LeftHandNode", "RightHandNode", "BackNode")
             if name in figure.nodes}
    # Effects can be bound to these.
    bound = [{"NodeName": name, "NodeTran": reference(figure, name)} for name in (*nodes, "hitpos", "flyObjPos")
             if name in figure.nodes]
    return [{"class": "SwitchBodyMaterial", **MATERIALS, **nodes, "BoundNodeList": bound,
             "SkinMaterial": reference(figure, "Body", "SkinnedMeshRenderer")},
            {"class": "PlayerActionTrigger"}]


def equipment(node, renderer="MeshRenderer"):
    """And on a weapon or on wings."""
    return [{"class": "SwitchEquipMaterial", **MATERIALS,
             "EquipMaterial": {"$object": node, "$component": renderer}}]


def save_figure(path, name, shape, body, clips, components=None, size=1.0, graph="../Actor.graph.json"):
    """A body with its skeleton and movements, `size` times as large as it was made. Without a
    graph its clips only loop."""
    figure = body.figure
    file = File()
    joints = list(figure.parents)
    number = {joint: file.add("nodes", name=joint) for joint in joints}
    for joint, parent in figure.parents.items():
        place = figure.places[joint] - (figure.places[parent] if parent else 0)
        file.parts["nodes"][number[joint]]["translation"] = rounded(place * size)
        if parent:
            file.parts["nodes"][number[parent]].setdefault("children", []).append(number[joint])
    top = [number[joints[0]]]
    for node, (joint, place, matrix) in figure.nodes.items():
        at = file.add("nodes", name=node, translation=rounded(
            (place - (figure.places[joint] if joint else 0)) * size))
        if not np.allclose(matrix, np.eye(3)):
            file.parts["nodes"][at]["rotation"] = rounded(quaternion(matrix))
        if joint:
            file.parts["nodes"][number[joint]].setdefault("children", []).append(at)
        else:
            top.append(at)
    rest = []
    for joint in joints:
        matrix = np.eye(4)
        matrix[:3, 3] = -figure.places[joint] * size
        rest.append(matrix.T)
    skin = file.add("skins", joints=[number[j] for j in joints], skeleton=top[0],
                    inverseBindMatrices=file.numbers(np.array(rest)))
    skinned = mesh(file, name, shape.copy().scale(size), joints, reach=0.35 * size)
    top.append(file.add("nodes", name="Body", skin=skin, mesh=skinned))
    # A corpse dissolves only when its material has a texture.
    file.parts["materials"][0]["pbrMetallicRoughness"]["baseColorTexture"] = {"index": file.white()}
    if path.parent.name == "Monster":  # the colour of the hit flash
        file.parts["materials"][0]["extras"]["values"] = json.dumps({"_RimColor": [1.6, 1.25, 0.9, 1]})
    for clip in clips:
        save_clip(file, clip, body, number, size)
    file.write(f"{path}.glb", top, actor(figure) if components is None else components)
    save_graph(path, clips, graph)


def save_graph(path, clips, graph):
    """What happens in the clips, besides movement."""
    details = {clip.name: {"loop": True} if clip.loop else {} for clip in clips}
    for clip in (clip for clip in clips if clip.events):
        details[clip.name]["events"] = [
            {"time": time, "method": method, **({} if argument is None else {"argument": argument})}
            for time, method, argument in sorted(clip.events, key=lambda event: event[0])]
    lines = ",\n".join(f"        {json.dumps(name)}: {json.dumps(clip)}" for name, clip in details.items() if clip)
    like = f'    "like": "{graph}",\n' if graph else ""
    pathlib.Path(f"{path}.graph.json").write_text(f'{{\n{like}    "clips": {{\n{lines}\n    }}\n}}\n')


def save_clip(file, clip, body, number, size):
    figure = body.figure
    times, frames = bake(body, clip)
    animation = {"name": clip.name, "channels": [], "samplers": []}

    def channel(joint, kind, values, near):
        kept = needed(times, values, near)
        form = (np.round(values * 32767), SIGNED_SHORT, True) if kind == "rotation" else (values,)
        if len(kept) == 2 and abs(values[kept[0]] - values[kept[1]]).max() < near:
            kept = kept[:1]
        animation["channels"].append({"sampler": len(animation["samplers"]),
                                      "target": {"node": number[joint], "path": kind}})
        animation["samplers"].append({"input": file.numbers(times[kept], bounds=True),
                                      "output": file.numbers(form[0][kept], *form[1:])})

    for joint, parent in figure.parents.items():
        values = [quaternion(turns[parent].T @ turns[joint] if parent else turns[joint])
                  for turns, _ in frames]
        for i in range(1, len(values)):
            if np.dot(values[i], values[i - 1]) < 0:
                values[i] = -values[i]
        channel(joint, "rotation", np.array(values), 0.002)
        if not parent:
            channel(joint, "translation", np.array([place for _, place in frames]) * size, 0.0008)
    file.add("animations", **animation)


def needed(times, values, near):
    """The keys between which straight lines stay so near to all values."""
    kept, todo = {0, len(times) - 1}, [(0, len(times) - 1)]
    while todo:
        a, b = todo.pop()
        if b - a < 2:
            continue
        share = ((times[a + 1:b] - times[a]) / (times[b] - times[a]))[:, None]
        off = abs(values[a] + (values[b] - values[a]) * share - values[a + 1:b]).max(1)
        worst = int(np.argmax(off)) + a + 1
        if off.max() > near:
            kept.add(worst)
            todo += [(a, worst), (worst, b)]
    return sorted(kept)


def save_thing(path, name, shape, components=(), **shading):
    """Something that does not move by itself."""
    file = File()
    file.write(f"{path}.glb",
               [file.add("nodes", name=name, mesh=mesh(file, name, shape, **shading))], components)


def save_board(path, name):
    """An upright square with a side of 1, for a picture. Its front looks along -z."""
    file = File()
    places = [(x, y) for y in (0, 1) for x in (0, 1)]  # from the picture's upper left
    attributes = {
        "POSITION": file.numbers([(0.5 - x, 0.5 - y, 0) for x, y in places], target=VERTICES, bounds=True),
        "NORMAL": file.numbers([(0, 0, -127)] * 4, SIGNED_BYTE, True, VERTICES),
        "TEXCOORD_0": file.numbers(places, target=VERTICES)}
    part = {"attributes": attributes, "indices": file.numbers([0, 2, 1, 1, 2, 3], SHORT, target=TRIANGLES)}
    file.write(f"{path}.glb", [file.add("nodes", name=name, mesh=file.add("meshes", name=name, primitives=[part]))])


def save_scene(path, parts, places, lights):
    """Many things that share their meshes."""
    file = File()
    meshes = {name: mesh(file, name, shape, shader=SCENERY_SHADER, **shading)
              for name, (shape, shading) in parts.items()}
    count = dict.fromkeys(parts, 0)
    top = []
    for name, place, degrees, size in places:
        count[name] += 1
        node = {"name": f"{name}{count[name]}", "mesh": meshes[name], "translation": rounded(place)}
        if degrees:
            node["rotation"] = rounded(quaternion(turn(y=degrees)))
        if size != 1:
            node["scale"] = rounded([size] * 3)
        if name in lights:
            node["children"] = [light_node(file, *lights[name])]
        top.append(file.add("nodes", **node))
    file.write(f"{path}.glb", top)


def light_node(file, at, color, intensity, reach):
    light = {"light": file.add("lights", type="point", color=color, intensity=intensity, range=reach)}
    return file.add("nodes", name="Light", translation=at, extensions={"KHR_lights_punctual": light})


def rounded(values):
    return [round(float(v), 6) for v in values]
