"""Two clients on one local server, as the README starts them. They run on the real clock, since a
server follows one fixed clock only, and know of each other only what the game shows them.
Nothing is rasterised: in software that would make them too slow for a real clock."""

import os
import shutil
import subprocess
import time

from installation import ROOT


class Pair:
    """`name` is the play script. It finds which of the two it plays in the global `me`."""

    def __init__(self, name):
        self.name = name
        self.folder = ROOT / "out/play" / name
        shutil.rmtree(self.folder, ignore_errors=True)
        shutil.copytree(ROOT / "tests/play/lib", self.folder / "lib")

    def _start(self, who, *options):
        script = self.folder / f"{who}.lua"
        script.write_text(f'me = "{who}" ' + (ROOT / f"tests/play/{self.name}.lua").read_text())
        return subprocess.Popen(["setpriv", "--pdeathsig", "TERM", ROOT / "tools/start", "--offscreen",
                                 "--play", script, *options], env=os.environ | {"GALLIUM_NOOP": "1"})

    def play(self):
        """Returns the exit code."""
        data = self.folder / "data"
        host = self._start("Anwen", "--data", data)
        while not (self.folder / "data.server/running").exists():
            assert host.poll() is None, "the first client has ended"
            time.sleep(0.05)
        guest = self._start("Bran", "--join", data)
        return guest.wait() | host.wait()
