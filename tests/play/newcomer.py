"""Plays newcomer.lua with each calling at the same time. Nothing is rasterised."""

import os
import shutil
import subprocess
import sys

from installation import ROOT

folder = ROOT / "out/play/newcomer"
shutil.rmtree(folder, ignore_errors=True)
shutil.copytree(ROOT / "tests/play/lib", folder / "lib")


def start(calling):
    script = folder / f"{calling}.lua"
    script.write_text(f"calling = {calling} " + (ROOT / "tests/play/newcomer.lua").read_text())
    return subprocess.Popen(["setpriv", "--pdeathsig", "TERM", ROOT / "tools/start", "--offscreen", "--clock", "fixed",
                             "--data", folder / f"data{calling}", "--play", script],
                            env=os.environ | {"GALLIUM_NOOP": "1"})


runs = [start(calling) for calling in (1, 2, 3)]
sys.exit(max(run.wait() for run in runs))
