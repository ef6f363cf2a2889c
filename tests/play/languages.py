"""Plays languages.lua, and the other scripts that lead through all windows, with longer texts."""

import shutil
import subprocess

from installation import BUILD, ROOT
from longer import play, translate

folder = ROOT / "out/play/languages"
shutil.rmtree(folder, ignore_errors=True)
shutil.copytree(ROOT / "sample", folder / "sample", ignore=shutil.ignore_patterns("*.py"))
translate(folder / "sample")
shutil.copytree(ROOT / "tests/play/lib", folder / "lib")
subprocess.run([BUILD / "tools/pack/pack", folder / "sample", folder / "package"], check=True, stdout=subprocess.DEVNULL)
play("languages", folder, "--repair")
for script in ("screens", "panels", "story"):
    play(script, folder)
