#!/usr/bin/python3 -B
"""Makes all models and pictures of the sample. See README.md."""

import argparse
import pathlib

import cast
import controls
import dusk
import ground
import fights
import items
import lettering
import logo
import marks
import model
import portraits
import motion
import people
import png
import pouch
import props
import scenery
import switches
import water
import widgets
import worldmap

OUT = pathlib.Path(__file__).parent.parent / "hot_fix_file/ResFile"
TITLE = OUT.parent.parent / "InternalRes/Effect/DLBJ.velt3d"


def clearing():
    places = scenery.places()
    model.save_scene(OUT / "Model/Scene/Clearing", scenery.parts(places), places, scenery.LIGHTS)


def board():
    """What the logo of an edition is shown on. Without one it shows nothing."""
    model.save_board(TITLE / "Board", "Board")
    png.save(TITLE / "clear.png", 1, [bytes(4)])


def shadow(name, **size):
    model.save_thing(OUT / "Effect" / name, name, scenery.shadow(**size), edges=0)


MODELS = {
    **{name: lambda name=name: cast.save(OUT, name) for name in (*cast.FIGURES, *cast.THINGS)},
    "Clearing": clearing,
    "Board": board,
    "Pouch": lambda: model.save_thing(OUT / "Model/Common/Pouch", "Pouch", pouch.pouch()),
    "Hearth": lambda: model.save_thing(OUT / "Model/Scene/Hearth", "Hearth", scenery.hearth()),
    # Below all actors; the local player's shows where the sun stands.
    "SimpleShadow": lambda: shadow("SimpleShadow", wide=0.75, dark=0.7),
    "RealShadow": lambda: shadow("RealShadow", wide=1.4, long=1.0, dark=0.8),
    "PortalSeal": lambda: model.save_thing(OUT / "Effect/Scene/PortalSeal", "PortalSeal", scenery.portal_seal()),
    "Ground": lambda: ground.make(OUT),
    **{"Scenery/" + name: lambda name=name: props.make(OUT, name) for name in props.PROPS},
    "Water": lambda: water.make(OUT),
    "Lettering": lambda: lettering.make(OUT),
    "Logo": logo.make,
    "Dusk": dusk.make,
    "Items": lambda: items.make(OUT),
    "Icon": lambda: items.make_icon(OUT.parent.parent / "icon.png"),
    "Switches": lambda: switches.make(OUT),
    "Portraits": lambda: portraits.make(OUT),
    "Fights": lambda: fights.make(OUT),
    "WorldMap": lambda: worldmap.make(OUT),
    "Marks": lambda: marks.make(OUT),
    "Widgets": lambda: widgets.make(OUT),
    "Controls": lambda: controls.make(OUT),
}

if __name__ == "__main__":
    options = argparse.ArgumentParser(description=__doc__, epilog="All names: " + ", ".join(MODELS))
    options.add_argument("names", nargs="*", metavar="NAME", help="makes only these")
    wanted = options.parse_args().names
    if unknown := [name for name in wanted if name not in MODELS]:
        options.error(f"there is no {unknown[0]}")
    for name in wanted or MODELS:
        MODELS[name]()
        print(name)
