#!/usr/bin/python3 -B
"""Takes the pictures behind the loading window in the built client."""

import pathlib
import subprocess
import tempfile

import numpy as np
from PIL import Image

ART = pathlib.Path(__file__).resolve().parent


def evening(picture):
    """Leaves the light to the lanterns: the rest is darker and bluer than the game can be played in."""
    colors = np.asarray(picture, float) / 255
    red, green, blue = np.moveaxis(colors, -1, 0)
    warm = np.clip((red - 0.55 * green - 0.45 * blue) * 5, 0, 1) * np.clip((red - 0.5) * 2.6, 0, 1)
    white = np.clip((colors.mean(-1) - 0.78) * 9, 0, 1)
    lit = np.asarray(Image.fromarray((np.maximum(warm, white) * 255).astype(np.uint8)).resize(
        (picture.width // 8, picture.height // 8), Image.BOX).resize(picture.size, Image.BICUBIC), float) / 255
    lit = np.clip(0.6 * np.maximum(warm, white) + 0.6 * lit, 0, 1)[..., None]
    y, x = np.mgrid[-1:1:picture.height * 1j, -1:1:picture.width * 1j]
    corners = 1 - 0.4 * np.clip(np.hypot(x, y * 0.9) - 0.55, 0, 1)[..., None]
    graded = colors * (np.array([0.42, 0.47, 0.68]) * (1 - lit) + np.array([1.06, 0.95, 0.8]) * lit) * corners
    return Image.fromarray((np.clip(graded, 0, 1) * 255 + 0.5).astype(np.uint8))


with tempfile.TemporaryDirectory() as folder:
    subprocess.run([ART / "../../tools/start", "--data", f"{folder}/data", "--shots", folder, "--clock",
                    "fixed",
                    "--offscreen", "--play", ART / "loading.lua"], check=True)
    for shot in pathlib.Path(folder).glob("*.png"):
        picture = evening(Image.open(shot).convert("RGB").resize((1280, 720), Image.LANCZOS))
        picture.save(ART / f"../hot_fix_file/Res/UI/BigImage/{shot.stem}.jpg", quality=84)
