#!/usr/bin/python3 -B
"""Takes the pictures behind the loading window in the built client."""

import pathlib
import subprocess
import tempfile

from PIL import Image

ART = pathlib.Path(__file__).resolve().parent

with tempfile.TemporaryDirectory() as folder:
    subprocess.run([ART / "../../tools/start", "--data", f"{folder}/data", "--shots", folder, "--clock",
                    "fixed",
                    "--offscreen", "--play", ART / "loading.lua"], check=True)
    for shot in pathlib.Path(folder).glob("*.png"):
        picture = Image.open(shot).convert("RGB").resize((1280, 720), Image.LANCZOS)
        picture.save(ART / f"../hot_fix_file/Res/UI/BigImage/{shot.stem}.jpg", quality=84)
