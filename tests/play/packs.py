from installation import Installation, check

game = Installation("packs", {"Test/later.txt": b"in pack 3"}, {"Test/later": 3}, first=True)
lacking = sorted(
    str(file.relative_to(game.full / "hot_fix_file"))
    for file in game.full.glob("hot_fix_file/**/*.velt3d")
    if not (game.package / file.relative_to(game.full)).exists())

game.play("tests/play/packs.lua", "background", draws=True)
# A download that is held back for long is begun again.
fetched = list(dict.fromkeys(path for path, _, _ in game.requests()))
check(sorted(fetched), lacking)
check([path.rsplit("/")[-1] for path in fetched[-3:]], ["loading_reeds.velt3d", "Monster_01.velt3d", "later.velt3d"])
game.check_files(game.full, lacking)
game.play("tests/play/packs.lua", "title")
check(game.downloads(), [])

for stage in ("extras", "fullSpeed", "failing", "failingRelease"):
    game.wipe()
    game.play("tests/play/packs.lua", stage, draws=True)
    game.check_files(game.full, lacking)
