from installation import TABLE, Installation, check

DAMAGED, DELETED = "ResFile/Model/Weapon/Axe.velt3d", "ResFile/Sounds/Gong.velt3d"
PACKAGED = "ResFile/UI/Window/BagSysWindowUI.velt3d"


def play(stage, version, *options, **values):
    game.play("tests/play/repair.lua", stage, *options, version=version, **values)


def damage():
    file = game.files / "hot_fix_file" / DAMAGED
    file.write_bytes(file.read_bytes()[1:])
    (game.files / "hot_fix_file" / DELETED).unlink(missing_ok=True)


game = Installation("repair", first=True)
play("start", 10, pack=3)
downloaded = game.downloads()
play("btnOK", 10, "--repair", draws=True, isMeasured=True)
check(game.downloads(), [])

damage()
(game.files / "hot_fix_file/left.velt3d.temp").write_text("half")
play("btnCancel", 10, "--repair")
check(game.downloads(), [])
play("btnOK", 10, "--repair")
check(game.downloads(), [DAMAGED, DELETED])
game.check_files(game.full, downloaded)

# With an update pending, the list of the downloads lost, and damage in the package itself.
damage()
(game.files / "res_list.txt").unlink()
(game.package / "hot_fix_file" / PACKAGED).write_text("damaged")
game.order(f"offer {game.make_update()}")
play("btnOK", 11, "--repair")
check(game.downloads(), sorted([DAMAGED, DELETED, PACKAGED, TABLE] + game.UPDATED))
game.check_files(game.folder / "newest", downloaded + [PACKAGED] + game.UPDATED)
play("start", 11)
check(game.downloads(), [])

# Who leaves in the middle gets the rest at the next start.
damage()
game.order("web Gong hold")
play("btnOK", 11, "--repair", leavesAt="1/2")
game.order("web Gong normal")
game.requests()
play("start", 11)
check(game.downloads(), [DELETED])

# The server fails for a moment, for longer, or has the files no more. The next start gets what may still come.
for faults, told, tries, due in ((["status 503", "once"], None, (2, 2), []),
                                 (["status 503"], "next start", (3, 2), [DAMAGED, DELETED]),
                                 (["status 404"], "install the game", (3, 3), [])):
    damage()
    for fault in faults:
        game.order(f"web ResFile/ {fault}")
    play("btnOK", 11, "--repair", fails=True, told=told)
    check(game.downloads(), tries[0] * [DAMAGED] + tries[1] * [DELETED])
    game.order("web ResFile/ normal")
    play("start", 11)
    check(game.downloads(), due)

# The service names an older version again: what that one has in another form cannot be repaired.
damage()
patch = game.files / "hot_fix_file/Test/patch.velt3d"
patch.write_text("damaged")
game.order("offer")
play("btnOK", 11, "--repair", draws=True, fails=True, told="install the game")
check(game.downloads(), sorted([DAMAGED, DELETED] + 3 * ["Test/patch.velt3d"]))
game.order('web checkVersionByClient answer {"url": ""}')
play("btnOK", 11, "--repair", fails=True, told="next start")
check(game.downloads(), [])
