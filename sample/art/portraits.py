#!/usr/bin/python3 -B
"""The faces in windows, rendered from the models. Run by itself it draws figures for a look:

    portraits.py OUT.png Wolf Elk               each from several sides
    portraits.py OUT.png Warrior:skill1 ...     a clip as a strip of frames
"""

import pathlib
import sys

import numpy as np

import cast
import render
from picture import DENSITY, Picture, circle, save
from widgets import sheet, sprite_list

SIDE = 96  # units of the widgets
HEROES = {"face_1": "Warrior", "face_2": "Mage", "face_3": "Assassin"}
PEOPLE = {"face_person_1": "Ilva", "face_person_2": "Oskar", "face_person_3": "Bram", "face_person_4": "Tamsin",
          "face_person_5": "Hedda"}


def posed(name, clip, shares, is_armed=True):
    """The figure at these shares of the clip."""
    member = cast.FIGURES[name]
    figure = member.figure()
    chosen = next((each for each in member.clips() if each.name == clip), None) or member.clips()[0]
    held = [("RightHandNode", render.Mesh(cast.THINGS[member.holds](), ground=False))] if member.holds and is_armed else []
    return list(render.frames(member.body(figure), render.Mesh(member.shape(figure)), chosen,
                              [share * chosen.length for share in shares], held))


def portrait(name, lift=0.125, span=0.54):
    member = cast.FIGURES[name]
    figure = member.figure()
    parts = [render.Mesh(member.shape(figure)).placed(np.eye(3), 0)]
    colors, alpha = render.draw(parts, SIDE * DENSITY, figure.places["Head"] + (0, lift, 0), span, yaw=18, pitch=-2)
    picture = Picture(SIDE, SIDE)
    picture.put(colors, alpha * picture.cover(circle(SIDE / 2, SIDE / 2, SIDE / 2 - 0.5)))
    return picture, None


def make(out):
    pictures = {sprite: lambda name=name: portrait(name) for sprite, name in (HEROES | PEOPLE).items()}
    pictures["face_pet_1"] = lambda: portrait("Fox", 0.06, 0.5)
    sheet(pathlib.Path(out) / "UI", "faces", pictures, 1024)
    sprite_list(pathlib.Path(out), "faces", pictures)


def strip(wanted, pixels=240, count=8):
    name, _, clip = wanted.partition(":")
    frames = posed(name, clip or "idle", np.linspace(0.08, 0.85, count) if clip else [0] * count)
    yaws = [65] * count if clip else np.arange(count) * 360 / count
    return np.hstack([np.dstack([colors * alpha[..., None] + 0.3 * (1 - alpha[..., None]), np.ones_like(alpha)])
                      for colors, alpha in (render.draw(parts, pixels, (0, 1.15, 0), 3.0 if clip else 2.6, yaw, 12)
                                            for parts, yaw in zip(frames, yaws))])


if __name__ == "__main__":
    save(pathlib.Path(sys.argv[1]), (np.vstack([strip(wanted) for wanted in sys.argv[2:]]) * 255).astype(np.uint8))
