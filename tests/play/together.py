"""Two clients on one local server, started as the README says. They run on the real clock, since a
server follows one fixed clock only, and know of each other only what the game shows them.
Nothing is rasterised: in software that would make them too slow for a real clock."""

import os
import shutil
import subprocess
import sys
import time

from installation import ROOT

folder = ROOT / "out/play/together"
shutil.rmtree(folder, ignore_errors=True)
shutil.copytree(ROOT / "tests/play/lib", folder / "lib")


def start(name, *options):
    script = folder / f"{name}.lua"
    script.write_text(f'me = "{name}" ' + (ROOT / "tests/play/together.lua").read_text())
    return subprocess.Popen(["setpriv", "--pdeathsig", "TERM", ROOT / "tools/start", "--offscreen",
                             "--play", script, *options], env=os.environ | {"GALLIUM_NOOP": "1"})


host = start("Anwen", "--data", folder / "data")
while not (folder / "data.server/running").exists():
    assert host.poll() is None, "the first client has ended"
    time.sleep(0.05)
guest = start("Bran", "--join", folder / "data")
sys.exit(guest.wait() | host.wait())
