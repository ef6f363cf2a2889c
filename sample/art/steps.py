"""The gait that all people share."""

from motion import Clip

SPEED = 4.75  # metres each second, as fast as players run

# Where an ankle is in each part of a double step: ahead, above the ground, and the sole's turn.
RUN = [(0.00, 0.33, 0.035, -14), (0.07, 0.15, 0.004, 0), (0.16, -0.11, 0.008, 8),
       (0.25, -0.38, 0.085, 46), (0.36, -0.54, 0.30, 82), (0.50, -0.32, 0.43, 78),
       (0.64, 0.10, 0.34, 40), (0.78, 0.44, 0.21, 2), (0.90, 0.45, 0.10, -16)]


def run(length, stance, bounce=0.04, lean=12, twist=10, width=0.0, arms=1.0, reach=1.0):
    """A loop of two steps; the left foot lands first."""
    c = Clip("run", length, {**stance, "wind": (0, 0.6, -16)}, loop=True)
    for side, sign, later in (("L", 1, 0.0), ("R", -1, 0.5)):
        for phase, ahead, above, pitch in RUN:
            time = (phase + later) % 1 * length
            c.at(time, **{f"foot_{side}": (sign * (width - 0.035), above, ahead * reach),
                          f"sole_{side}": (pitch, sign * 4, 0)})
    c.at(0, hips=(0, -0.035, 0.02), lean=(lean, 0, 0), spine=(0, 0, 0), chest=(2, 0, 0),
         head=(-lean * 0.8, 0, 0), neck=(-2, 0, 0), hold=0, blink=0)
    # Lowest when the weight is caught, highest between the steps.
    c.sway("hips", (0, bounce, 0), 2, 0.32).sway("hips", (0.012, 0, 0), 1, -0.10)
    c.sway("lean", (0, -twist * 0.7, 3.0), 1, -0.22).sway("lean", (2.0, 0, 0), 2, 0.05)
    c.sway("chest", (0, twist * 2.0, -2), 1, -0.22).sway("head", (0, -twist * 1.1, 0), 1, -0.22)
    c.sway("head", (2.5, 0, 0), 2, 0.2)
    # Arms swing against the legs, bent in front and nearly straight behind.
    for side, sign, later in (("L", 1, 0.5), ("R", -1, 0.0)):
        for phase, ahead, high in ((0.0, 0.26, -0.20), (0.25, 0.06, -0.36), (0.5, -0.22, -0.32),
                                   (0.75, 0.04, -0.34)):
            time = (phase + later) % 1 * length
            c.at(time,
                 **{f"hand_{side}": (sign * (0.28 - 0.10 * max(ahead, 0) / 0.26), high,
                                     ahead * arms),
                    f"aim_{side}": (-sign * 0.15, 0.55 if ahead > 0.1 else 0.0, 1),
                    f"elbow_{side}": (sign * 0.5, -0.4, -1)})
    return c


def blinks(clip, *times):
    clip.at(0, blink=0)
    for t in times:
        clip.at(t - 0.07, blink=0).at(t, blink=1).at(t + 0.04, blink=1).at(t + 0.14, blink=0)
    return clip


def hit(stance, weight=1.0):
    """Struck in the chest: the body folds at once, and the head comes after."""
    w = 1 / weight
    c = Clip("hit01", 0.50, stance)
    x, y, z = stance["hips"]
    c.at(0.07, hips=(x, y - 0.04, z - 0.10 * w), lean=(-9 * w, 10, 0), spine=(12 * w, 4, 0),
         chest=(13 * w, 8, 5), head=(-16 * w, -4, -4), blink=0.8)
    c.at(0.14, head=(14 * w, 4, 6), chest=(8 * w, 10, 4), blink=1)
    c.at(0.24, hips=(x, y - 0.05, z - 0.07 * w), lean=(2, 4, 0), spine=(6, 2, 0), chest=(5, 4, 2),
         head=(4, 0, 2), blink=0.6)
    return c.start().back()


def still(clip):
    """The last pose of a clip, held."""
    last = {name: keys[max(keys)] for name, keys in clip.keys.items()}
    return Clip(clip.name + "Frame", 0.2, {**clip.stance, **last}, rest={})
