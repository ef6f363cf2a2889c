"""Writes shapes, joints and clips as glTF 2.0 (.glb)."""

import json
import struct

import numpy as np

import png
from shape import unit

FLOAT, BYTE, SIGNED_BYTE, SHORT, SIGNED_SHORT = 5126, 5121, 5120, 5123, 5122
FORMS = {FLOAT: "<f4", BYTE: "u1", SIGNED_BYTE: "i1", SHORT: "<u2", SIGNED_SHORT: "<i2"}
VERTICES, TRIANGLES = 34962, 34963
WHITE = png.encode(1, [b"\xff" * 4])
KINDS = {1: "SCALAR", 2: "VEC2", 3: "VEC3", 4: "VEC4", 16: "MAT4"}


class File:
    """Collects the parts of a file. The numbers that it returns are glTF's indexes."""

    def __init__(self):
        self.parts = {"lights": [], "nodes": [], "meshes": [], "materials": [], "skins": [], "animations": [],
                      "images": [], "textures": [], "accessors": [], "bufferViews": []}
        self.bytes = bytearray()
        self.shared = bytearray()  # what belongs to no mesh, in one piece: that keeps files small
        self.known = {}

    def add(self, kind, **content):
        self.parts[kind].append(content)
        return len(self.parts[kind]) - 1

    def numbers(self, values, kind=FLOAT, normalized=False, target=None, bounds=False):
        """An accessor. What has a target is a part of a mesh, with its own piece of the buffer."""
        data = np.ascontiguousarray(np.asarray(values).astype(FORMS[kind]))
        accessor = {"componentType": kind, "count": len(data),
                    "type": KINDS[1 if data.ndim == 1 else int(np.prod(data.shape[1:]))]}
        if target:
            view = {}
            if target == VERTICES and data.strides[0] % 4:  # each vertex starts at a whole word
                data = np.pad(data, ((0, 0), (0, -data.strides[0] % 4)))
                view["byteStride"] = data.strides[0]
            accessor["bufferView"] = self.add("bufferViews", buffer=0, byteOffset=len(self.bytes),
                                              byteLength=data.nbytes, target=target, **view)
            self.bytes += data.tobytes() + bytes(-data.nbytes % 4)
        else:
            key = (kind, bounds, data.shape, data.tobytes())
            if key in self.known:
                return self.known[key]
            self.known[key] = len(self.parts["accessors"])
            accessor["byteOffset"] = len(self.shared)
            self.shared += data.tobytes() + bytes(-data.nbytes % 4)
        if normalized:
            accessor["normalized"] = True
        if bounds:
            flat = data.reshape(len(values), -1)
            accessor["min"], accessor["max"] = (
                [float(v) for v in flat.min(0)], [float(v) for v in flat.max(0)])
        return self.add("accessors", **accessor)

    def white(self):
        """A texture of one white pixel."""
        view = self.add("bufferViews", buffer=0, byteOffset=len(self.bytes), byteLength=len(WHITE))
        self.bytes += WHITE + bytes(-len(WHITE) % 4)
        return self.add("textures", source=self.add("images", name="White", mimeType="image/png",
                                                    bufferView=view))

    def write(self, path, scene, components=()):
        if self.shared:
            view = self.add("bufferViews", buffer=0, byteOffset=len(self.bytes),
                            byteLength=len(self.shared))
            self.bytes += self.shared
            for accessor in self.parts["accessors"]:
                accessor.setdefault("bufferView", view)
        document = {"asset": {"version": "2.0", "generator": "sample/art"}, "scene": 0,
                    "scenes": [{"nodes": scene}], "buffers": [{"byteLength": len(self.bytes)}],
                    # Normals are bytes.
                    "extensionsRequired": ["KHR_mesh_quantization"],
                    "extensionsUsed": ["KHR_mesh_quantization", "KHR_materials_unlit"]}
        if components:
            document["scenes"][0]["extras"] = {"components": json.dumps(components)}
        document.update({kind: part for kind, part in self.parts.items() if part})
        if "lights" in document:
            document["extensionsUsed"].append("KHR_lights_punctual")
            document["extensions"] = {"KHR_lights_punctual": {"lights": document.pop("lights")}}
        text = json.dumps(document, separators=(",", ":")).encode()
        text += b" " * (-len(text) % 4)
        with open(path, "wb") as file:
            file.write(struct.pack("<4sII", b"glTF", 2, 28 + len(text) + len(self.bytes)))
            file.write(struct.pack("<I4s", len(text), b"JSON") + text)
            file.write(struct.pack("<I4s", len(self.bytes), b"BIN\0") + self.bytes)


def corners(shape, shades):
    """Points as a graphics card wants them: each with one normal and one colour. Yields the arrays
    and the triangles."""
    normals = shape.face_normals()
    flat = unit(normals)
    around = [[] for _ in shape.points]
    for i, face in enumerate(shape.faces):
        for point in face:
            around[point].append(i)
    known, source, normal, paint, triangles = {}, [], [], [], []
    for i, face in enumerate(shape.faces):
        least = np.cos(np.radians(shape.crease[i]))
        own = []
        for point in face:
            near = around[point]
            soft = unit(normals[near][flat[near] @ flat[i] >= least - 1e-9].sum(0))
            shade = np.clip(shape.colors[i] * shades[point], 0, 1)
            key = (point, *np.round(soft * 60).astype(int), *np.round(shade * 255).astype(int))
            if key not in known:
                known[key] = len(source)
                source.append(point)
                normal.append(soft)
                paint.append(shade)
            own.append(known[key])
        triangles += [(own[0], own[k], own[k + 1]) for k in range(1, len(own) - 1)]
    return np.array(source), np.array(normal), np.array(paint), np.array(triangles)
