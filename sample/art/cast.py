"""All figures and what they hold, and where the game finds them."""

import dataclasses
import functools
import typing

import assassin
import assassin_moves
import beast
import boar
import boar_moves
import elk
import lurker
import mage
import mage_moves
import model
import motion
import people
import spirit
import townsfolk
import warden
import warrior
import warrior_moves
import weapons
import wings
import wolf
from steps import SPEED


@dataclasses.dataclass
class Member:
    path: str
    figure: typing.Callable
    shape: typing.Callable  # of the figure
    clips: typing.Callable
    body: typing.Callable = motion.Person  # which turns poses into joints
    size: float = 1.0
    components: typing.Callable = model.actor  # of the figure
    graph: str = "../Actor.graph.json"
    holds: str = ""  # in pictures that are made here


def painted(module, make, **paints):
    def recoloured(*arguments):
        with people.recoloured(module, **paints):
            return make(*arguments)
    return recoloured


def lamplighter(look, belt, **paints):
    """The second outfit: the guild's colours, and its lantern on the belt."""
    return lambda f: painted(look, look.body, **paints)(f) + people.lantern().move(belt).on("Hips")


def hero(name, look, moves, holds, outfit, **nodes):
    first = Member(f"Player/{name}", lambda: people.nodes(look.figure(), **nodes), look.body, moves.clips,
                   functools.partial(motion.Person, points_back=nodes.get("points_back", False)), holds=holds)
    return {name: first, name + "2": dataclasses.replace(first, path=first.path + "2", shape=outfit, holds=holds + "2")}


def person(name, figure, shape):
    return {name: Member(f"People/{name}", figure, shape, townsfolk.clips)}


def saddle(figure):
    return [{"class": "HorseRidePos", "ridepos": model.reference(figure, "Saddle"), "offset": 0.25},
            {"class": "HorseActionTrigger"}]


FIGURES = {
    **hero("Warrior", warrior, warrior_moves, "Axe", lamplighter(
        warrior, (0.25, 0.95, 0.08), STEEL="b98a3e", BRASS="eadcb4", CLOTH="2f62a8", CLOTH_DARK="233f70", FUR="f0ece4",
        FUR_DARK="9a9aa8"), hand_size=1.2),
    **hero("Mage", mage, mage_moves, "Staff", lamplighter(
        mage, (0.19, 0.95, 0.09), ROBE="e6ddc8", ROBE_DARK="2f62a8", LINING="2f62a8", CREAM="2f62a8", GEM="ffc45e"),
        hand_size=0.95, title=0.55),
    **hero("Assassin", assassin, assassin_moves, "Dagger", lamplighter(
        assassin, (0.19, 0.94, -0.02), CLOTH="2f62a8", CLOTH_DARK="1f3050", LEATHER="c9b48c", SCARF="f0a838", SILVER="e0b85c"),
        hand_size=0.98, points_back=True),
    "Spirit": Member("Player/Spirit", spirit.figure, spirit.body, spirit.clips,
                     functools.partial(motion.Person, points_back=True), spirit.SIZE),
    "Mossback": Member("Monster/Monster_01", boar.figure, boar.body, boar_moves.clips, beast.Beast),
    "Wolf": Member("Monster/Monster_02", wolf.figure, wolf.body, lambda: wolf.clips(4.37 / 1.15, 0.5), beast.Beast, 1.15),
    "Lurker": Member("Monster/Monster_03", lurker.figure, lurker.body, lurker.clips, size=1.1),
    "Warden": Member("Monster/Monster_04", warden.figure, warden.body, warden.clips, size=warden.SIZE),
    "Fox": Member("Pet/Fox", wolf.figure, painted(wolf, lambda f: wolf.body(f, 1.45, 1.9, fangs=False), COAT="e8762c", BACK="c4501e",
                                                  BELLY="fff0d8", PAWS="3a2428", EYE="2a1c1a",
                                                  GUMS="fff0d8"),
                  lambda: wolf.clips(SPEED / 0.55, 0.28, pants=0), beast.Beast, 0.55),
    "Elk": Member("Mount/Elk", elk.figure, elk.body, elk.clips, beast.Beast, components=saddle),
    "Wings": Member("Wings/Moth", wings.figure, wings.body, wings.clips, wings.Wings, graph="",
                    components=lambda _: model.equipment("Body", "SkinnedMeshRenderer") + [{"class": "WingActionFreq"}]),
    **person("Ilva", townsfolk.slight, townsfolk.ilva),
    **person("Tamsin", townsfolk.slight, townsfolk.tamsin),
    **person("Hedda", townsfolk.slight, townsfolk.hedda),
    **person("Bram", townsfolk.broad, townsfolk.bram),
    **person("Oskar", townsfolk.broad, townsfolk.oskar),
}

THINGS = {
    "Axe": weapons.axe,
    "Staff": weapons.staff,
    "Dagger": weapons.dagger,
    "Axe2": lambda: painted(weapons, weapons.axe, STEEL="4a4250", EDGE="ffa23c", WOOD="3a2626", LEATHER="e0b85c")().scale(1.14),
    "Staff2": lambda: painted(weapons, weapons.staff, GOLD="dfe6f4", CRYSTAL="ffd98a", WOOD="2c3560")().scale(1.2, 1.06, 1.2),
    "Dagger2": lambda: painted(weapons, weapons.dagger, SILVER="e8c060", EDGE="fff6d8", JADE="3f7fd0")().scale(1, 1.35, 0.9),
    "Glowcap": townsfolk.glowcap,
}


def save(out, name):
    if name == "Glowcap":
        (out / "Model/People").mkdir(exist_ok=True)
        return model.save_thing(out / "Model/People" / name, name, THINGS[name]())
    if name in THINGS:
        return model.save_thing(out / "Model/Weapon" / name, name, THINGS[name](), model.equipment(name), ground=False)
    member = FIGURES[name]
    figure, path = member.figure(), out / "Model" / member.path
    path.parent.mkdir(exist_ok=True)
    model.save_figure(path, name, member.shape(figure), member.body(figure), member.clips(), member.components(figure),
                      member.size, member.graph)
