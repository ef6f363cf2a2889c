from installation import GREEN, RED, TABLE, Installation, check, corner_color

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
for damaged in (whole[: len(whole) // 2], whole.replace(b"Test/A", b"Test/a")):
    table.write_bytes(damaged)
    play("damagedTable")
    check(game.downloads(), [TABLE])
    check(table.read_bytes(), whole)
table.unlink()
play("start")
check(game.downloads(), [TABLE])

# An interrupted update goes on where it was, or is undone when the server has withdrawn it.
game.wipe()
play("interrupted")
game.order("web Test/patch normal")
game.requests()
play("start")
check(game.downloads(), ["Test/patch.velt3d", "Test/rest.velt3d", TABLE])

game.wipe()
play("interrupted")
game.order("web Test/patch normal")
game.order("offer")
play("start", 10)

game.wipe()
game.order(f"offer {update}")
play("mobile", draws=True)

game.wipe()
(game.package / TABLE).write_bytes(whole[:100])
play("damagedPackage", draws=True)
