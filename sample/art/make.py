#!/usr/bin/python3 -B
"""Makes all models and pictures of the sample. See README.md."""

import pathlib
import sys

import assassin
import assassin_moves
import beast
import boar
import boar_moves
import controls
import items
import lettering
import mage
import mage_moves
import marks
import model
import motion
import people
import scenery
import warrior
import warrior_moves
import water
import weapons
import widgets

OUT = pathlib.Path(__file__).parent.parent / "hot_fix_file/ResFile"


def player(name, look, moves, **nodes):
    figure = people.nodes(look.figure(), **nodes)
    body = motion.Person(figure, nodes.get("points_back", False))
    model.save_figure(OUT / "Model/Player" / name, name, look.body(figure), body, moves.clips())


def mossback():
    figure = boar.figure()
    model.save_figure(OUT / "Model/Monster/Monster_01", "Mossback", boar.body(figure),
                      beast.Beast(figure), boar_moves.clips())


def weapon(name, shape):
    model.save_thing(OUT / "Model/Weapon" / name, name, shape, ground=False)


def clearing():
    places = scenery.places()
    model.save_scene(OUT / "Model/Scene/Clearing", scenery.parts(places), places, scenery.LIGHTS)


def shadow(name, **size):
    model.save_thing(OUT / "Effect" / name, name, scenery.shadow(**size), edges=0)


MODELS = {
    "Warrior": lambda: player("Warrior", warrior, warrior_moves, hand_size=1.2),
    "Mage": lambda: player("Mage", mage, mage_moves, hand_size=0.95, title=0.55),
    "Assassin": lambda: player("Assassin", assassin, assassin_moves, hand_size=0.98,
                               points_back=True),
    "Mossback": mossback,
    "Axe": lambda: weapon("Axe", weapons.axe()),
    "Staff": lambda: weapon("Staff", weapons.staff()),
    "Dagger": lambda: weapon("Dagger", weapons.dagger()),
    "Clearing": clearing,
    "Hearth": lambda: model.save_thing(OUT / "Model/Scene/Hearth", "Hearth", scenery.hearth()),
    # Below all actors; the local player's shows where the sun stands.
    "SimpleShadow": lambda: shadow("SimpleShadow", wide=0.55),
    "RealShadow": lambda: shadow("RealShadow", wide=0.5, long=0.45),
    "Water": lambda: water.make(OUT),
    "Lettering": lambda: lettering.make(OUT),
    "Items": lambda: items.make(OUT),
    "Marks": lambda: marks.make(OUT),
    "Widgets": lambda: widgets.make(OUT),
    "Controls": lambda: controls.make(OUT),
}

if __name__ == "__main__":
    for wanted in sys.argv[1:] or MODELS:
        MODELS[wanted]()
        print(wanted)
