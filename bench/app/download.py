"""An update of 200 MB in 200 bundles, beside curl and sha256sum; and the frames during a background
download. Times are milliseconds."""

import shutil
import subprocess
import time

from installation import Installation, noise

game = Installation("bench-download")
update = game.make_update(files={f"Test/Big/{i}.txt": noise(1 << 20, i) for i in range(200)})
game.order(f"offer {update}")
print(game.play("bench/app/download.lua", "update", clock="real"), end="")

fetched = game.folder / "fetched"
start = time.monotonic()
subprocess.run(["curl", "-sf", "--create-dirs", f"{game.web}/hot/hot_fix_file/Test/Big/[0-199].velt3d",
                "-o", f"{fetched}/#1"], check=True)
subprocess.run(["sha256sum", *fetched.iterdir()], check=True, stdout=subprocess.DEVNULL)
print("curl =", (time.monotonic() - start) * 1000)
shutil.rmtree(game.folder)

files = {f"Test/Big/{i}.txt": noise(100_000, i) for i in range(30)}
game = Installation("bench-download", files, {"Test/Big": 2}, first=True)
print(game.play("bench/app/download.lua", "background", clock="real"), end="")
