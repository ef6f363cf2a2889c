import shutil

from installation import (BLUE, GREEN, RED, TABLE, Installation, check, corner_color, make_bundle,
                          open_bundle, png)

game = Installation("update")
newest, shots = game.folder / "newest", game.folder / "shots"
changed = sorted(game.UPDATED + ["Test/rest.velt3d"])
update = game.make_update(11, {"Test/rest.txt": b"one more"})


def play(stage, version=11, **options):
    game.play("tests/play/update.lua", stage, version=version, **options)


play("start", 10, draws=True)
check(corner_color(shots / "title-10.png"), RED)
check(game.downloads(), [])

# Exactly the changed and the new bundles are fetched, and only once.
game.order(f"offer {update}")
play("progress", draws=True)
check(corner_color(shots / "title-11.png"), GREEN)
check(game.downloads(), sorted(changed + [TABLE]))
game.check_files(newest, changed)
play("start")
check(game.downloads(), [])

# A damaged table gives way to the package's. The bundles are still good.
table = game.files / TABLE
whole = table.read_bytes()
head, lines = open_bundle(whole)
for damaged in (whole[: len(whole) // 2], make_bundle(head, lines.replace(b"Test/A", b"Test/a"))):
    table.write_bytes(damaged)
    play("damagedTable")
    check(game.downloads(), [TABLE])
    check(table.read_bytes(), whole)
table.unlink()
play("start")
check(game.downloads(), [TABLE])

game.wipe()
play("lostTable", draws=True)
game.requests()

# An interrupted update goes on where it was, or is undone when the server has withdrawn it.
game.wipe()
play("interrupted", fetched="3/5")
game.order("web Test/patch normal")
game.requests()
play("start")
check(game.downloads(), ["Test/patch.velt3d", "Test/rest.velt3d", TABLE])

game.wipe()
play("interrupted", fetched="3/5")
game.order("web Test/patch normal")
game.order("offer")
play("start", 10)

game.wipe()
game.order(f"offer {update}")
play("mobile", draws=True)
game.order("web Test/patch normal")

# The installed update stays whole when a later one is interrupted, whatever the service says then.
installed = newest.rename(game.folder / "11")
later = game.make_update(12, {"Test/patch.png": png(BLUE)})
game.order(f"offer {later}")
play("interrupted", 12, fetched="3/4")
game.order("web Test/patch normal")
game.requests()
kept = game.data.rename(game.folder / "kept")
for order in ("offer", 'web checkVersionByClient answer {"url": ""}',
              'web checkVersionByClient answer {"isshstate": 1}'):
    game.order(f"offer {later}")
    game.order(order)
    shutil.copytree(kept, game.data)
    play("start", 11)
    game.check_files(installed, changed)
    game.order("web checkVersionByClient normal")
    game.requests()
    game.order(f"offer {later}")
    play("start", 12, draws=True)
    check(corner_color(shots / "title-12.png"), BLUE)
    check(game.downloads(), ["Test/patch.velt3d", TABLE])
    game.check_files(newest, changed)
    shutil.rmtree(game.data)
game.order(f"offer {update}")

# The scripts of an update do not start. The next one mends it.
boot = "ResFile/Lua/LuaLogic/EngineMain.velt3d/RequireFile.lua"
sound = (game.source / "hot_fix_file" / boot).read_bytes()
game.order(f"offer {game.make_update(13, {boot: b'error(123)'})}")
play("brokenScripts", draws=True)
game.order("offer")
game.order(f"offer {game.make_update(14, {boot: sound})}")
play("start", 14)

# Nothing can be written below the data folder.
game.order("offer")
game.wipe()
game.data.mkdir()
game.files.write_text("")
play("noFolder", 10)
game.data.joinpath("quennadrel").unlink()
game.order(f"offer {update}")

game.wipe()
(game.package / TABLE).write_bytes(whole[:100])
play("damagedPackage", draws=True)

# A package without content needs that of the server, also while a store looks at it.
game.remove_content()
game.order('web checkVersionByClient answer {"isshstate": 1}')
game.wipe()
play("start", 11)
game.requests()
table.write_bytes(whole[:100])
play("damagedTable", 11)
check(game.downloads(), [TABLE])
