"""The Lantern Spirit, into which every calling can turn: a figure of embers with a flame for hair."""

import assassin
import assassin_moves
import people
from people import lock, smooth
from shape import ball, join
from steps import SPEED, reach_for, run

EMBER, CHAR, FLAME, HEART = "e8642a", "4a2226", "ffb638", "fff3c0"
SIZE = 1.3


def figure():
    return people.nodes(assassin.figure(), points_back=True, title=0.45)


def flames(roots, length, width):
    tongues = [lock([(x, y, z), (x * 1.5, y + length * 0.35, z - 0.05), (x * 1.2, y + length * 0.7, z - 0.12),
                     (x * 1.4, y + length, z - 0.13)], width, FLAME, 0.8, 5, root=0.9) for x, y, z in roots]
    low = min(y for _, y, _ in roots)
    return join(tongues).shaded(0).tinted(lambda p: 1.25 - smooth(low, low + length, p[:, 1])[:, None] * (0, 0.6, 0.8))


def body(f):
    with people.recoloured(assassin, CLOTH=EMBER, CLOTH_DARK=CHAR, LEATHER="7a3024", LEATHER_DARK=CHAR, SCARF=FLAME,
                           SILVER=FLAME):
        shell = join(part(f) for part in (assassin.torso, assassin.scarf, assassin.arms, assassin.legs, assassin.tails))
    mask = ball((0.105, 0.135, 0.115), 6, 8, paint=CHAR, crease=30).move(0, 0.12, 0)
    eye = ball((0.036, 0.016, 0.02), 3, 6, paint=HEART).shaded(0).turn(z=24).move(0.046, 0.13, 0.092)
    hair = flames([(0, 0.18, 0.05), (0.06, 0.15, 0), (-0.06, 0.15, 0), (0, 0.12, -0.06)], 0.40, 0.07)
    head = join([mask, eye.both(), hair]).move(f.places["Head"]).on("Head")
    heart = ball((0.06, 0.075, 0.04), 4, 6, paint=HEART).shaded(0).move(0, 1.19, 0.115).on("Chest")
    claws = join(lock([(0, -0.08, z), (0, -0.24, z * 1.4), (-0.06, -0.42, z * 1.6)], 0.022, HEART, 0.5, root=1)
                 for z in (-0.035, 0, 0.035)).shaded(0)
    epaulette = flames([(0.03, 0.0, 0.03), (0.04, -0.03, -0.03)], 0.26, 0.05)
    return shell + head + heart + people.arms(f, [("Hand", claws), ("UpperArm", epaulette)])


def clips():
    arrival = assassin_moves.appear()
    arrival.name = "Transfiguration"
    stride = run(0.62, assassin_moves.STANCE, lean=24, reach=reach_for(SPEED / SIZE, 0.62))
    return [arrival, stride] + [clip for clip in assassin_moves.clips() if clip.name not in ("run", "appear", "show")]
