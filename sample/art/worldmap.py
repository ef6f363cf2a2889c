"""The painted world map, the medallions of its places, and the pointers of map and tutorial."""

import pathlib

import numpy as np
from PIL import Image

from lettering import write
from picture import INK, Picture, both, box, circle, common, grown, line, polygon, rgb, rim, without
from widgets import (AMBER, AMBER_DARK, BRASS, BRASS_DARK, BRASS_LIGHT, CREAM, RED, RED_DARK, STEEL,
                     STEEL_DARK, icon, sheet, sprite_list)

WIDTH, HEIGHT = 800, 480  # half of what the window shows
# As `block` in Data/Maps.lua: from the middle of the window, y up.
PLACES = {"Lanternfall": (-330, 30), "The Long Reeds": (20, -110), "The Sunken Vault": (340, -20),
          "The Warden's Hall": (180, 158)}


def at(x, y):
    return WIDTH / 2 + x / 2, HEIGHT / 2 - y / 2


def noise(p, wave, seed):
    """From -1 to 1, with hills `wave` units wide and finer ones on them."""
    random, total = np.random.default_rng(seed), 0
    for octave in range(4):
        cells = random.uniform(-1, 1, (int(p.height / wave * 2 ** octave) + 2, int(p.width / wave * 2 ** octave) + 2))
        total = total + np.asarray(Image.fromarray(cells.astype("f4")).resize(p.x.shape[::-1], Image.BICUBIC)) / 2 ** octave
    return total / 1.6


def stamp(p, x, y, small):
    """Lays a small picture on the large one, with its middle at x and y."""
    high, wide = small.alpha.shape
    top, left = int(y * 2) - high // 2, int(x * 2) - wide // 2
    if top < 0 or left < 0 or top + high > len(p.alpha) or left + wide > p.alpha.shape[1]:
        return
    area, alpha = p.rgb[top:top + high, left:left + wide], small.alpha[..., None]
    area[:] = area * (1 - alpha) + small.rgb * alpha


def drawn(size, draw):
    small = Picture(size, size)
    draw(small)
    return small


def fir(p):
    p.fill(grown(polygon((8, 1), (13, 14), (3, 14)), 0.6), "16282c")
    p.fill(polygon((8, 1), (13, 14), (3, 14)), "4f8a6a", "25504a")


def peak(p):
    shape = polygon((24, 6), (31, 20), (35, 17), (46, 40), (2, 40))
    p.fill(grown(shape, 0.7), "222842", "3a4468")
    p.fill(shape, "8f9ac4", "48557e")
    p.fill(common(shape, polygon((24, 6), (27, 22), (22, 40), (48, 40), (48, 0))), "2c3456", alpha=0.55)
    p.fill(common(shape, polygon((16, 18), (21, 16), (24, 20), (27, 16), (32, 19), (24, 2))), "e6ecff", alpha=0.9)


def reed(p):
    for x, top in ((5, 6), (8, 3), (11, 7)):
        p.fill(line(8, 14, x, top, 0.45), "a9b878")


def land():
    p = Picture(WIDTH, HEIGHT)
    coast = both(circle(250, 210, 190), circle(450, 240, 150), circle(560, 170, 150), box(400, 40, 900, 160))
    shore = coast(p.x, p.y) + 34 * noise(p, 90, 1)
    p.put(rgb("1b2c52") + (rgb("35628a") - rgb("1b2c52")) * np.exp(-np.maximum(shore, 0) / 34)[..., None], np.ones_like(shore))
    p.put(rgb("9fc8e0"), (np.sin(shore / 1.6) > 0.88) * np.exp(-np.maximum(shore, 0) / 12) * 0.5)
    ground = np.clip(0.5 - shore, 0, 1)
    p.put(rgb("b9a878"), ground)
    p.put(rgb("4e7a5c") * (1 + 0.22 * noise(p, 30, 2))[..., None], np.clip(-shore / 6 - 0.4, 0, 1))
    p.put(rgb("48557e"), ground * np.clip((125 - p.y + 40 * noise(p, 70, 3)) / 50, 0, 1))
    marsh = np.clip((105 - np.hypot(p.x - 440, (p.y - 300) * 1.3) + 30 * noise(p, 40, 4)) / 25, 0, 1) * ground
    p.put(rgb("3f6660"), marsh)
    p.put(rgb("35628a"), marsh * np.clip(noise(p, 16, 5) * 14 - 2, 0, 1))
    p.put(rgb("c9b060"), np.clip((34 - np.hypot(p.x - 305, p.y - 255) + 14 * noise(p, 14, 6)) / 5, 0, 1) * (0.55 + 0.15 * np.sin(p.x + p.y)))
    river = abs(p.x - 165 + 16 * np.sin(p.y / 34) + 12 * noise(p, 50, 7)) - 0.6 - p.y / 130
    p.put(rgb("4a86b0"), np.clip(0.5 - river, 0, 1) * ground * np.clip((p.y - 70) / 20, 0, 1))

    random, stops = np.random.default_rng(8), [at(*place) for place in PLACES.values()]
    things = []
    for small, count, suits in ((drawn(48, peak), 330, lambda x, y, i: y < 105 or x > 640),
                                (drawn(16, fir), 2300, lambda x, y, i: y > 115 and marsh[i] < 0.1 and woods[i] > 0.1 and river[i] > 5),
                                (drawn(16, reed), 1900, lambda x, y, i: marsh[i] > 0.6)):
        woods = noise(p, 80, 9) + np.clip((170 - p.x) / 90, 0, 1)
        for x, y in random.uniform((0, 0), (WIDTH - 1, HEIGHT - 1), (count, 2)):
            index = int(y * 2), int(x * 2)
            if shore[index] < -14 and suits(x, y, index) and min(np.hypot(x - a, y - b) for a, b in stops) > 48:
                things.append((y, x, small))
    for y, x, small in sorted(things, key=lambda thing: thing[0]):
        stamp(p, x, y, small)

    lamp = drawn(16, lambda q: (q.glow(circle(8, 8, 1), AMBER, 7, 0.7), q.fill(circle(8, 8, 1.5), "fff3c0")))
    for (ax, ay), (bx, by) in zip(stops, stops[1:]):
        for share in np.linspace(0, 1, int(np.hypot(bx - ax, by - ay) / 9)):
            bow = np.sin(share * np.pi) * 0.16
            stamp(p, ax + (bx - ax) * share - (by - ay) * bow, ay + (by - ay) * share + (bx - ax) * bow, lamp)
    for name, (x, y) in zip(PLACES, stops):
        write(p, name, 11.5, x, y + 47, (CREAM, BRASS_LIGHT))
    edge = np.maximum(abs(p.x / WIDTH - 0.5), abs(p.y / HEIGHT - 0.5)) * 2
    p.put(rgb("0b1024"), np.clip((edge - 0.62) / 0.38, 0, 1) ** 2)
    return p


def town(p):
    for x, y, wide, high in ((38, 80, 26, 26), (82, 82, 26, 22), (60, 70, 20, 48)):
        p.thing(box(x, y, wide, high), "e8d8b8", "a89070", 1.2)
        p.thing(polygon((x - wide / 2 - 4, y - high / 2), (x, y - high / 2 - 17), (x + wide / 2 + 4, y - high / 2)), RED, RED_DARK, 1.2)
        window = box(x, y - high / 2 + 11, 7, 9, 2)
        p.glow(window, AMBER, 8, 0.7)
        p.fill(window, "fff3b8", AMBER)


def reeds(p):
    p.fill(box(60, 96, 120, 36), "4a86b0", "2c5078")
    for x, top, lean in ((30, 44, -4), (40, 32, -2), (84, 40, 3), (94, 52, 5)):
        p.fill(line(x, 92, x + lean, top, 1.1), "9ab868")
        p.thing(line(x + lean, top, x + lean * 0.8, top + 12, 2.6), "a9713f", "6d4226", 0.8)
    p.thing(both(line(62, 90, 62, 36, 1.8), line(62, 37, 70, 37, 1.4)), "a9713f", "6d4226", 0.8)
    p.glow(box(70, 48, 8, 12, 2), AMBER, 16, 0.8)
    p.thing(box(70, 48, 8, 12, 2), "fff3b8", AMBER, 1)


def vault(p):
    p.thing(both(box(60, 76, 58, 44), circle(60, 56, 29)), "9aa4b8", "565f78")
    door = both(box(60, 80, 30, 36), circle(60, 62, 15))
    p.fill(door, "0e1a24", "1f6f70", between=(55, 98))
    for y in (86, 92):
        p.fill(common(door, box(60, y, 40, 1.4)), "7fe8d8", alpha=0.6)


def bell(p):
    shape = both(circle(60, 52, 18), polygon((42, 52), (78, 52), (82, 76), (90, 84), (30, 84), (38, 76)))
    p.glow(shape, "6ff0d8", 16, 0.5)
    p.thing(without(circle(60, 30, 7), circle(60, 30, 3.5)), BRASS_LIGHT, BRASS_DARK, 1.2)
    p.thing(shape, "6fb8a8", "2c5f5c", between=(34, 84))
    p.fill(box(60, 59, 28, 8, 3), INK)
    p.fill(both(circle(53, 59, 2.4), circle(67, 59, 2.4)), "9dfff0")


def medallion(draw, is_locked):
    inside, p = Picture(120, 120), Picture(132, 132)
    inside.fill(circle(60, 60, 60), "2a3a74", "7a6a9c")
    inside.fill(box(60, 104, 120, 36), "3f6a50", "25463c")
    draw(inside)
    colors = np.pad(inside.rgb, ((12, 12), (12, 12), (0, 0)))
    if is_locked:
        colors = colors.mean(-1, keepdims=True) * rgb("8890a8")
    p.glow(circle(66, 68, 55), "05070c", 9, 0.7)
    p.put(colors, p.cover(circle(66, 66, 53)))
    p.thing(rim(circle(66, 66, 56), 5), *((STEEL, STEEL_DARK) if is_locked else (BRASS_LIGHT, BRASS_DARK)), 1.2)
    return p, None


def lock(p):
    p.thing(without(circle(32, 25, 13), circle(32, 25, 7.5)), STEEL, STEEL_DARK)
    p.thing(box(32, 40, 34, 26, 5), BRASS_LIGHT, BRASS_DARK)
    p.fill(both(circle(32, 37, 3.6), box(32, 43, 3, 9)), INK)


def swords(p):
    for x in (12, 52):
        p.thing(line(x, 52, 64 - x, 10, 3, 1.2), STEEL, RED)


def pin(p):
    shape = both(circle(32, 22, 17), polygon((18, 32), (46, 32), (32, 60)))
    p.thing(shape, "ffe08a", AMBER_DARK, 2)
    p.fill(circle(32, 22, 6.5), RED_DARK)


def scroll(p):
    p.thing(polygon((8, 16), (24, 10), (40, 16), (56, 10), (56, 48), (40, 54), (24, 48), (8, 54)), CREAM, "cfae86")
    p.fill(polygon((24, 10), (40, 16), (40, 54), (24, 48)), BRASS, alpha=0.3)
    for x, y in ((15, 42), (21, 35), (29, 34), (36, 37)):
        p.fill(circle(x, y, 1.7), "6d4226")
    p.fill(both(line(42, 22, 51, 31, 1.7), line(51, 22, 42, 31, 1.7)), RED)


def caption(text):
    p = Picture(170, 34)
    write(p, text, 21, 85, 25, (CREAM, CREAM))
    return p, None


def hole():
    """The tutorial's shade round the control that it points at."""
    p = Picture(64, 64)
    p.put(rgb("ffffff"), np.clip((np.hypot(p.x - 32, p.y - 32) - 19) / 11, 0, 1))
    return p, None


def make(out):
    pictures = {f"map_{draw.__name__}{'_locked' * locked}": lambda draw=draw, locked=locked: medallion(draw, locked)
                for draw in (town, reeds, vault, bell) for locked in (False, True)}
    pictures |= {f"map_{draw.__name__}": lambda draw=draw: icon(draw) for draw in (lock, swords, pin, scroll)}
    pictures |= {"map_to_world": lambda: caption("The world"), "map_to_here": lambda: caption("This land")}
    pictures["guide_hole"] = hole
    sheet(pathlib.Path(out) / "UI", "worldmap", pictures, 1024)
    sprite_list(pathlib.Path(out), "worldmap", pictures)
    painting = Image.fromarray((np.clip(land().rgb, 0, 1) * 255).astype("u1"))
    painting.save(pathlib.Path(out).parent / "Res/UI/BigImage/world_map.jpg", quality=88)
