"""The authoring tools, by the commands of docs/maps.md."""

import filecmp
import random
import shutil
import struct
import subprocess

from installation import ROOT

folder = ROOT / "out/play/authoring"
shutil.rmtree(folder, ignore_errors=True)


def run(*options):
    return subprocess.run([ROOT / "tools/start", "--data", folder / "data", *options], capture_output=True, text=True)


def succeed(*options):
    done = run(*options)
    assert done.returncode == 0, done.stderr
    return done.stdout


def fail(text, *options):
    done = run(*options)
    assert done.returncode == 1 and text in done.stderr, done.stderr


def scene_packer():
    scene, pack, dice = folder / "scene", folder / "scene.pack", random.Random(1)
    regions = [f"{x}_{y}" for x in (-1, 0, 1) for y in (-1, 0, 1)]
    files = ["Scene.bytes", "Lightmap/0.png", "Lightmap/1.png", *(f"{region}/Region.bytes" for region in regions[1:])]
    for name in ("Lightmap", *regions):
        (scene / name).mkdir(parents=True)
    for size, name in enumerate(files):
        (scene / name).write_bytes(dice.randbytes(9000 - 900 * size) * 3)

    succeed("--pack-scene", scene, "--file", pack)
    succeed("--unpack-scene", "7", "--file", pack)
    assert filecmp.cmpfiles(scene, folder / "data/Resources/Scenes/7", files, shallow=False)[0] == files

    whole = pack.read_bytes()
    stream = whole[4:4 + struct.unpack_from("<i", whole)[0]]
    assert subprocess.check_output(["xz", "--format=lzma", "-dc"], input=stream) == (scene / files[0]).read_bytes()

    (scene / regions[0]).rmdir()
    fail(regions[0], "--pack-scene", scene, "--file", pack)
    assert pack.read_bytes() == whole
    for damaged in (whole[:-9], whole[:40] + b"\0" * 99 + whole[139:], b"\xff" * 8, whole.replace(b"0.png", b"../..")):
        pack.write_bytes(damaged)
        fail("is not a scene pack", "--unpack-scene", "8", "--file", pack)


def block_tool():
    options = ("--block-tool", "--file", folder / "vault", "--clock", "fixed", "--offscreen", "--shots", folder / "shots")
    rows = succeed(*options, "--play", ROOT / "tests/play/authoring.lua").splitlines()
    floor = [float(cell.split(":")[1]) for row in rows for cell in row.split(";")[:-1]]
    file = (folder / "vault.bytes").read_bytes()
    assert struct.unpack_from("<3i", file) == (1000000, 80, 96)
    heights = {key: height / 100 for key, (height,) in enumerate(struct.iter_unpack("<h", file[12:])) if height}
    painted = {x + y * 96 for x in (35, 36, 37) for y in (49, 50, 51)}
    assert painted.isdisjoint(heights) and "".join((folder / "vault.ps").read_text().split()[5:]).count("1") == len(painted)
    hall = {x + y * 96 for x in range(24, 48) for y in range(44, 72)} - painted
    worst = max(abs(heights[key] - floor[key]) for key in hall if floor[key] > 0)  # not under the props
    assert worst < 0.0101, worst

    (folder / "vault.bytes").chmod(0o444)
    (folder / "vault.ps").write_text("1003\n96\n80\n")
    (folder / "again.lua").write_text('''
        waitfor(function() return find("Panel/Open") end, 30)
        wait(1)
        expecterror("vault.ps is not a project")
        expecterror("vault.bytes was not saved")
        tap("Panel/Open")
        tap("Panel/SaveHeights")
        wait(0.1)''')
    succeed(*options, "--play", folder / "again.lua")
    assert (folder / "vault.bytes").read_bytes() == file


scene_packer()
block_tool()
