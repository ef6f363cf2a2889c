"""How the mossback moves: it gallops, charges with its tusks and falls like a log."""

from beast import clip, gallop
from steps import still


def clips():
    dying = die()
    return [idle(), running(), toss(), hit(), dying, still(dying)]


def idle():
    c = clip("idle", 3.6, loop=True)
    c.sway("body", (0, 0.010, 0), 2, 0.1).sway("chest", (1.6, 0, 0), 2, 0.2)
    c.sway("spine", (-1.0, 0, 0), 2, 0.2).sway("body", (0.014, 0, 0), 1)
    c.at(0, head=(0, 0, 0), neck=(4, 0, 0)).at(0.7, head=(8, -10, -4), neck=(10, -12, 0))
    c.at(1.0, head=(12, -10, -4), neck=(12, -12, 0))
    c.at(1.2, head=(4, -12, -6)).at(1.4, head=(12, -10, -4))
    c.at(2.1, head=(-6, 8, 3), neck=(-2, 12, 0)).at(2.8, head=(-4, 8, 3), neck=(-2, 10, 0))
    # Scrapes the ground with a hoof.
    c.at(2.1, Front_R=(0, 0, 0), Front_R_turn=(0, 0, 0))
    c.at(2.3, Front_R=(0, 0.14, 0.10), Front_R_turn=(30, 0, 0))
    c.at(2.46, Front_R=(0, 0.01, 0.14), Front_R_turn=(-6, 0, 0))
    c.at(2.66, Front_R=(0, 0.0, -0.16), Front_R_turn=(24, 0, 0))
    c.at(2.86, Front_R=(0, 0.08, -0.04), Front_R_turn=(20, 0, 0))
    c.at(3.0, Front_R=(0, 0, 0), Front_R_turn=(0, 0, 0))
    return c.at(0, jaw=0.1).at(1.1, jaw=0.1).at(1.25, jaw=0.5).at(1.45, jaw=0.1)


def running():
    c = gallop(0.52, 3.23, 0.24, (0.50, 0.60, 0.0, 0.10))
    c.sway("lean", (7, 0, 0), 1, 0.12).sway("body", (0, 0.055, 0), 1, 0.42)
    c.sway("spine", (-6, 0, 0), 1, 0.05).sway("chest", (-6, 0, 0), 1, 0.10)
    c.sway("neck", (5, 0, 0), 1, 0.25).sway("head", (5, 0, 0), 1, 0.35)
    return c.at(0, neck=(8, 0, 0), head=(10, 0, 0), jaw=0.3, body=(0, -0.02, 0))


def toss():
    """Backs away with its head low, then drives the tusks forward and up."""
    c = clip("attack1", 1.0)
    c.at(0.34, body=(0, -0.10, -0.20), lean=(-6, 0, 0), chest=(8, 0, 0), neck=(26, 6, 0),
         head=(20, 6, 8), jaw=0, Front_L=(0.02, 0, 0.06), Front_R=(-0.02, 0, 0.02))
    c.at(0.42, body=(0, -0.11, -0.22), neck=(30, 8, 0), head=(22, 8, 10))
    c.at(0.54, body=(0, -0.02, 0.34), lean=(4, 0, 0), spine=(-4, 0, 0), chest=(-8, 0, 0),
         neck=(4, 0, 0), head=(4, 0, 0), jaw=0.4, Front_L=(0.02, 0.10, 0.42),
         Front_R=(-0.02, 0.02, 0.30), Hind_L=(0, 0, 0.0), Hind_R=(0, 0, -0.04),
         Hind_L_turn=(24, 0, 0), Hind_R_turn=(20, 0, 0))
    c.at(0.64, body=(0, 0.02, 0.30), lean=(-12, 0, 0), spine=(-8, 0, 0), chest=(-12, -6, 0),
         neck=(-26, -10, 0), head=(-30, -12, -14), jaw=1, Front_L=(0.02, 0.20, 0.44),
         Front_R=(-0.02, 0.12, 0.40), Front_L_turn=(40, 0, 0), Front_R_turn=(30, 0, 0))
    c.at(0.78, body=(0, -0.06, 0.16), lean=(2, 0, 0), chest=(4, 0, 0), neck=(4, 0, 0),
         head=(6, 0, 0), jaw=0.2, Front_L=(0.02, 0, 0.20), Front_R=(-0.02, 0, 0.12),
         Front_L_turn=(0, 0, 0), Front_R_turn=(0, 0, 0), Hind_L=(0, 0.06, 0.08))
    return c.start().back().event(0.60, "OnAttack", 0)


def hit():
    c = clip("hit01", 0.5)
    c.at(0.07, body=(0.02, -0.06, -0.12), lean=(-4, 6, 0), chest=(-4, 8, 4), neck=(-14, 16, 0),
         head=(-16, 14, 10), jaw=0.9)
    c.at(0.18, body=(0.02, -0.08, -0.10), neck=(10, 6, 0), head=(14, 0, -6), jaw=0.5)
    return c.start().back()


def die():
    """The front legs give way, then it rolls onto its side."""
    c = clip("die", 1.5)
    c.at(0.12, body=(0, 0.02, -0.10), lean=(-6, 0, 0), neck=(-20, 8, 0), head=(-22, 0, 8), jaw=1)
    c.at(0.42, body=(0, -0.06, 0.04), lean=(16, 0, 4), chest=(6, 0, 0), neck=(10, -4, 0),
         head=(6, 0, 0), jaw=0.4, Front_L=(0.04, 0.02, -0.22), Front_R=(-0.02, 0.02, -0.18),
         Front_L_turn=(60, 0, 0), Front_R_turn=(60, 0, 0), Hind_L=(0, 0, 0), Hind_R=(0, 0, 0))
    c.at(0.62, body=(0.02, -0.20, 0.06), lean=(14, 0, 12))
    c.at(0.92, body=(-0.10, -0.46, 0.06), lean=(0, 4, 82), spine=(0, 0, 2), chest=(0, 0, 4),
         neck=(0, 0, 4), head=(8, -4, 4), jaw=0.6, Front_L=(-0.62, 0.42, 0.10),
         Front_R=(-0.62, 0.04, 0.02), Hind_L=(-0.62, 0.38, 0.04), Hind_R=(-0.62, 0.04, -0.10),
         Front_L_turn=(20, 0, 82), Front_R_turn=(20, 0, 84), Hind_L_turn=(20, 0, 80),
         Hind_R_turn=(20, 0, 84))
    c.at(1.02, body=(-0.10, -0.43, 0.06), lean=(0, 4, 78), Front_L=(-0.60, 0.50, 0.12),
         Hind_L=(-0.60, 0.46, 0.06))
    c.at(1.16, body=(-0.10, -0.47, 0.06), lean=(0, 4, 84), neck=(4, 0, 8), head=(12, -4, 8),
         jaw=0.4, Front_L=(-0.62, 0.30, 0.06), Hind_L=(-0.62, 0.28, 0.02))
    c.at(1.5, body=(-0.10, -0.47, 0.06), head=(14, -4, 10), jaw=0.3, Front_L=(-0.62, 0.24, 0.06),
         Hind_L=(-0.62, 0.24, 0.02))
    return c.start()
