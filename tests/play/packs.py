import shutil

from installation import Installation, check

game = Installation("packs", {"Test/needed.txt": b"in pack 1", "Test/later.txt": b"in pack 3"},
                    {"Test/needed": 1, "Test/later": 3}, first=True)
lacking = sorted(
    str(file.relative_to(game.full / "hot_fix_file"))
    for file in game.full.glob("hot_fix_file/**/*.velt3d")
    if not (game.package / file.relative_to(game.full)).exists())

game.play("tests/play/packs.lua", "background", draws=True)
# A download that is held back for long is begun again.
fetched = list(dict.fromkeys(path for path, _, _ in game.requests()))
check(sorted(fetched), lacking)
third = [path for path in lacking if "/Monster/" in path] + ["Test/later.velt3d"]
check(fetched[-len(third) - 1 :], ["Res/UI/BigImage/loading_reeds.velt3d"] + third)
game.check_files(game.full, lacking)
game.play("tests/play/packs.lua", "title")
check(game.downloads(), [])

for stage in ("extras", "cutExtras", "someoneElse", "fullSpeed", "failing", "failingRelease",
              "movedFolder"):
    game.wipe()
    game.play("tests/play/packs.lua", stage, draws=True)
    game.check_files(game.full, lacking)

# Pack 1 has come from an update that is withdrawn before it is finished.
update = game.make_update(11, {"Test/needed.txt": b"changed", "Test/later.txt": b"changed"})
game.wipe()
game.order(f"offer {update}")
game.play("tests/play/packs.lua", "slowTable", draws=True)
game.wipe()
game.play("tests/play/packs.lua", "interruptedUpdate")
game.order("web Test/patch normal")
game.order("offer")
game.play("tests/play/packs.lua", "allPacks")
needed = "hot_fix_file/Test/needed.velt3d"
check((game.files / needed).read_bytes(), (game.full / needed).read_bytes())

# While a store looks at it, a package takes an update only if some of its content is still to come.
review = 'web checkVersionByClient answer {"isshstate": 1}'
game.wipe()
game.order(f"offer {update}")
game.order(review)
game.play("tests/play/packs.lua", "allPacks")
game.check_files(game.folder / "newest", lacking + game.UPDATED)
update = game.make_update(12, {"Test/needed.txt": b"changed again"})
game.order(f"offer {update}")
game.requests()
game.play("tests/play/packs.lua", "allPacks")
check(game.downloads(), [])
game.order("web checkVersionByClient normal")
game.wipe()
game.order("offer")
game.play("tests/play/packs.lua", "allPacks")

# A newer package is installed over the downloads of the old one.
game.order(f"offer {update}")
game.install_first_package()
game.play("tests/play/packs.lua", "allPacks")
game.check_files(game.folder / "newest", lacking)

# The next package has the same data in other files.
game.scramble_files()
shutil.rmtree(update)
game.order(f"offer {game.make_update(12)}")
game.install_first_package()
game.play("tests/play/packs.lua", "allPacks")
game.check_files(game.folder / "newest", lacking)

game = Installation("packs-two", {"Res/Table/ex_res.txt": b"5\nResFile/Model/Monster/Monster_01.velt3d\n"},
                    {"ResFile/Scenes/1002": 3, "Scenes/1002": 3}, first=True)
game.play("tests/play/packs.lua", "missingMap", draws=True)
game.wipe()
game.play("tests/play/packs.lua", "savedInMissingMap", draws=True)
game.wipe()
game.play("tests/play/packs.lua", "twoCharacters")
game.wipe()
game.play("tests/play/packs.lua", "secondCharacter")
