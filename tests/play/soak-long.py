"""Plays soak-long.lua, and checks that the client's memory is flat after the first hour.

Only the frames of its screenshots are drawn. Do not set GALLIUM_NOOP: with that driver, memory grows by
some 9 MB for each map that was drawn, and with a real one it does not.
"""

import os
import pathlib
import re
import shutil
import subprocess
import sys

SCRIPT = pathlib.Path(__file__).resolve().with_suffix(".lua")
ROOT = SCRIPT.parents[2]
FOLDER = ROOT / "out/play/soak-long"
MOST_GROWTH = 1.05  # of the last hour's peak over the second hour's


def resident_megabytes(starter):
    """Of the client, which is the starter's child that plays the script."""
    for child in pathlib.Path(f"/proc/{starter}/task/{starter}/children").read_text().split():
        if "--play" in pathlib.Path(f"/proc/{child}/cmdline").read_text():
            pages = int(pathlib.Path(f"/proc/{child}/statm").read_text().split()[1])
            return pages * os.sysconf("SC_PAGESIZE") / 2**20
    return 0


def main():
    shutil.rmtree(FOLDER, ignore_errors=True)
    FOLDER.mkdir(parents=True)
    command = [ROOT / "tools/start", "--data", FOLDER / "data", "--shots", FOLDER / "shots",
               "--clock", "fixed", "--offscreen", "--play", SCRIPT]
    peaks = {}  # by hour, from 0
    with subprocess.Popen(command, stdout=subprocess.PIPE, text=True) as run:
        for line in run.stdout:
            if report := re.match(r"minute (\d+)", line):
                hour, megabytes = (int(report[1]) - 1) // 60, resident_megabytes(run.pid)
                peaks[hour] = max(peaks.get(hour, 0), megabytes)
                line = f"{line.rstrip()}, {megabytes:.1f} MB\n"
            print(line, end="", flush=True)
    if run.returncode != 0:
        return run.returncode
    second, last = peaks[1], peaks[max(peaks)]
    print(f"{second:.1f} MB in the second hour, {last:.1f} MB in the last")
    return 0 if last <= second * MOST_GROWTH else 1


sys.exit(main())
