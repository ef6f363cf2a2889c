"""The client on a bad day: faults.py kill|withdrawn|disk|waste|trouble|published|web|forged|bundle|rate|fight, and by hand faults.py calls|queries."""

import hashlib
import http.server
import itertools
import re
import shutil
import sys
import threading
from collections import Counter
from pathlib import Path

from installation import ROOT, TABLE, Installation, check, make_bundle, noise, open_bundle, preload

SCRIPT = "tests/faults/faults.lua"
QUERIES = "ResFile/Lua/LuaLogic/Manager/other_data.velt3d/GameDataLoad.lua"

# Behind the sample's data queries: those that the preference names fail. All that were asked are noted.
FAILING_QUERIES = b"""
local failing, asked, names = {}, {}, {}
for name in Core.Preferences.GetString("failing_queries"):gmatch("%S+") do failing[name] = true end
for name, query in pairs(Query.all) do
    _ENV[name] = function(arguments)
        if not asked[name] then
            asked[name], names[#names + 1] = true, name
            Core.Preferences.SetString("asked_queries", table.concat(names, " "))
        end
        if failing[name] then error("as asked") end
        return query(arguments)
    end
end
"""

# Without these the game looks and sounds poorer, but can be played.
DISPENSABLE_QUERIES = """
onGameVersion GetLoadingTip get_loading_images onGetPlayerCreateShowPropData GetEncryptKeyCount
onCheckSwitchSceneMode onGetMapType onGetLogLoadNav onGetInstanceDisabledSceneEffect getMapPortalsSize
GetMapPortalShowEffect GetPostProcessingPath onGetMapCameraEffectsData getMapsSoundsID gdMapNameShowImage
onGetMapShiquState onGetMapGuaJiState CheckCanSetWorldCameraState onGetPlayerRadiusAndHeightData
""".split()


def faulty_disk(game, **settings):
    return preload("faulty_disk", DISK_FOLDER=str(game.data), **settings)


def check_finished(game, version, expected):
    game.check_files(game.folder / "newest", expected)
    game.requests()
    game.play(SCRIPT, "start", version=version)
    check(game.downloads(), [])


def kill():
    """At every change of a file: in the first update of a first package, which fetches its packs
    too, and in a later one, which replaces downloaded files and the table."""
    packs = {"ResFile/Model": 0, "ResFile/Sounds": 0, "ResFile/Model/Monster": 0,
             "Res/UI/BigImage/loading_reeds": 0, "Test/one": 1, "Test/three": 3}
    game = Installation("kill", {"Test/one.txt": b"1", "Test/three.txt": b"3"}, packs, first=True)
    files = game.UPDATED + ["Test/one.velt3d", "Test/three.velt3d"]
    before = game.folder / "before"
    before.mkdir()
    for version in (11, 12):
        game.order(f"offer {game.make_update(version)}")
        for change in itertools.count(1):
            game.wipe()
            shutil.copytree(before, game.data)
            disk = faulty_disk(game, DISK_KILL_AT=str(change))
            if game.play(SCRIPT, "start", version=version, environment=disk, may_die=True) is not None:
                break
            print(f"version {version}, killed at change {change}", flush=True)
            game.play(SCRIPT, "start", version=version)
            game.check_files(game.folder / "newest", files)
            assert f"allver_ver\t{version}" in (game.data / "preferences.txt").read_text()
        assert change > 20, "the client's changes were not seen"
        check_finished(game, version, files)
        shutil.rmtree(before)
        shutil.copytree(game.data, before)


def withdrawn():
    """Killed at every change of a file in an update that is no longer offered afterwards: the client
    has the old version or the new one, whole."""
    game = Installation("withdrawn")
    game.order(f"offer {game.make_update(11)}")
    game.play(SCRIPT, "start", version=11)
    before = game.data.rename(game.folder / "before")
    folders = {11: (game.folder / "newest").rename(game.folder / "11"), 12: game.folder / "newest"}
    update = game.make_update(12)
    results = Counter()
    for change in itertools.count(1):
        game.order(f"offer {update}")
        game.wipe()
        shutil.copytree(before, game.data)
        disk = faulty_disk(game, DISK_KILL_AT=str(change))
        if game.play(SCRIPT, "start", version=12, environment=disk, may_die=True) is not None:
            break
        isComplete = ((game.files / "Down/complete_update.txt").exists()
                      or "allver_ver\t12" in (game.data / "preferences.txt").read_text())
        version = 12 if isComplete else 11
        game.order("offer")
        game.play(SCRIPT, "start", version=version)
        game.check_files(folders[version], game.UPDATED)
        results[version] += 1
    assert results[11] > 10 and results[12] > 5, results


def disk():
    game = Installation("disk")
    game.order(f"offer {game.make_update()}")
    room = game.folder / "shots/room.png"
    for full in ("/", ".temp", "hot_fix_down.txt", "res_list.txt"):
        print("no room for", full, flush=True)
        game.wipe()
        room.unlink(missing_ok=True)
        environment = faulty_disk(game, DISK_FULL=full, DISK_ROOM=str(room))
        game.play(SCRIPT, "fullDisk", "--shots", room.parent, version=11, environment=environment)
        check_finished(game, 11, game.UPDATED)

    # A repair: of a damaged file, of the list of files, and of a file that the next start has to fetch.
    patch, files = game.files / "hot_fix_file/Test/patch.velt3d", game.files / "res_list.txt"
    for full in (".temp", "hot_fix_down.txt", files.name, "down_fail_tag.txt"):
        isLate = full == "down_fail_tag.txt"
        print("no room for", full, "in a repair", flush=True)
        if full == files.name:
            files.unlink()
        else:
            patch.write_bytes(b"damaged")
        room.unlink(missing_ok=True)
        if isLate:
            game.order("web Test/patch status 503")
        game.play(SCRIPT, "fullDisk", "--repair", "--shots", room.parent, version=11, repairs=True, isLate=isLate,
                  environment=faulty_disk(game, DISK_FULL=full, DISK_ROOM=str(room)))
        game.order("web Test/patch normal")
        if isLate:
            game.requests()
            game.play(SCRIPT, "start", version=11)
            check(game.downloads(), ["Test/patch.velt3d"])
        check_finished(game, 11, game.UPDATED)


def waste():
    """All bundles break off at their last byte: the player is asked before that becomes dear."""
    game = Installation("waste")
    sizes = [4_000_000] + 40 * [100_000]
    update = game.make_update(11, {f"Test/Big/{i}.txt": noise(size, i) for i, size in enumerate(sizes)})
    tries = Counter()

    class Cutter(http.server.BaseHTTPRequestHandler):
        def do_GET(self):
            path = self.path.removeprefix("/")
            content = (update / path).read_bytes()
            self.send_response(200)
            self.send_header("Content-Length", str(len(content)))
            self.end_headers()
            tries[path] += 1
            self.wfile.write(content if path == TABLE else content[:-1])

        def log_message(self, *_):
            pass

    with http.server.ThreadingHTTPServer(("127.0.0.1", 0), Cutter) as server:
        threading.Thread(target=server.serve_forever, daemon=True).start()
        game.order(f"offer {update}")
        game.order(f'web checkVersionByClient answer {{"url": "http://127.0.0.1:{server.server_port}/"}}')
        for clock in ("fixed", "real"):
            tries.clear()
            game.play(SCRIPT, "asked", clock=clock)
            bundles = {path: count for path, count in tries.items() if path != TABLE}
            assert len(bundles) == 45 and max(bundles.values()) == 3, bundles
        server.shutdown()


def trouble():
    """The file server fails altogether, on the real clock: the player soon hears of it, the server is left
    in peace until then, and goes on when it is well again."""
    game = Installation("trouble")
    files = {f"Test/Small/{i}.txt": noise(1000, i) for i in range(36)}
    bundles, paths = "/hot/hot_fix_file/", game.UPDATED + [name.replace("txt", "velt3d") for name in files]
    game.order(f"offer {game.make_update(11, files)}")
    game.order('web checkVersionByClient answer {"releaseFlag": 1}')
    for faults, code in ((["status 503"], 7), (["status 404", "body x"], 7), (["body Please log in."], 5), (["hold"], 14)):
        game.wipe()
        for fault in faults:
            game.order(f"web {bundles} {fault}")
        told = game.play(SCRIPT, "trouble", bundles=bundles, version=11, clock="real")
        print(faults, told, flush=True)
        assert f"ode {code}" in told
        check_finished(game, 11, paths)

    print("a repair, where a file comes and the next one fails in the same frame", flush=True)
    for i in range(6):
        (game.files / f"hot_fix_file/Test/Small/{i}.velt3d").write_bytes(b"damaged")
        for order in () if i == 4 else ("status 503", "once"):
            game.order(f"web Test/Small/{i}.velt3d {order}")
    game.play(SCRIPT, "repaired", "--repair", version=11, clock="real")
    check_finished(game, 11, paths)

    print("the table comes late", flush=True)
    game.wipe()
    for order in ("status 503", "hold"):
        game.order(f"web hot_fix_file.ver {order}")
    game.play(SCRIPT, "late", version=11, clock="real")


def published():
    """What is published does not go together, and is put right while the player reads of it."""
    game = Installation("published")
    update = {version: game.make_update(version) for version in (11, 12)}

    def publish(name, table, bundles):
        folder = game.folder / name
        shutil.copytree(update[table], folder)
        shutil.copytree(update[bundles] / "hot_fix_file", folder / "hot_fix_file", dirs_exist_ok=True)
        return folder

    mixed, lacking, old = publish("mixed", 11, 12), publish("lacking", 12, 12), publish("old", 12, 12)
    shutil.rmtree(lacking / "hot_fix_file/Test/New")
    shutil.copy(update[11] / TABLE, old)
    changed = [path for path in game.UPDATED if "patch" not in path]  # by each update in another way
    service = "web checkVersionByClient"
    cases = (
        ("the files", f"offer {mixed}", f"offer {update[11]}", 11, changed),
        ("a newer update", f"offer {mixed}", f"offer {update[12]}", 12, changed),
        ("no update", f"offer {mixed}", "offer", 10, []),
        ("no address", f"offer {lacking}", service + ' answer {"url": ""}', 10, []),
        ("a file is there", f"offer {lacking}", f"offer {update[12]}", 12, ["Test/New/data.velt3d"]),
        ("the table", f"offer {old}", f"offer {update[12]}", 12, game.UPDATED),
        ("another wrong one first", f"offer {mixed}", f"offer;offer {lacking}|offer {update[11]}", 11, changed),
        ("the address", f"offer {update[11]};" + service + ' answer {"url": "http://127.0.0.1:1/"}',
         service + " normal", 11, game.UPDATED),
    )
    for name, wrong, corrections, version, fetched in cases:
        print("put right:", name, flush=True)
        game.wipe()
        for order in wrong.split(";"):
            game.order(order)
        game.play(SCRIPT, "corrected", corrections=corrections, version=version, draws=True)
        check(game.downloads(), sorted(fetched + [TABLE] * bool(fetched)))
        game.play(SCRIPT, "start", version=version)
        check(game.downloads(), [])
        game.order(service + " normal")
        game.order("offer")

    # The pack that the login needs has come for the first update, and the second one has it in its old form.
    game = Installation("published-first", {"Test/one.txt": b"old"}, {"Test/one": 1}, first=True)
    update = game.make_update(11, {"Test/one.txt": b"new"})
    shutil.rmtree(update / "hot_fix_file/Test/New")
    game.order(f"offer {update}")
    corrected = game.make_update(12, {"Test/one.txt": b"old"})
    game.play(SCRIPT, "corrected", corrections=f"offer;offer {corrected}", version=12)
    one = "hot_fix_file/Test/one.velt3d"
    check((game.files / one).read_bytes(), (game.full / one).read_bytes())


def web():
    """Each request fails once in each way, on the real clock."""
    game = Installation("web")
    game.order(f"offer {game.make_update()}")
    for fault in ("cut", "stall", "status 404", "status 500", "corrupt", "endless", "norange"):
        print(fault, flush=True)
        game.wipe()
        parts = ("checkVersionByClient", "/hot/")
        for part, order in itertools.product(parts, (fault, "once")):
            game.order(f"web {part} {order}")
        # An update asks for no ranges, so there the server's fault is none.
        tries = 1 if fault == "norange" else 2
        game.play(SCRIPT, "failing" if tries == 2 else "start", version=11, clock="real")
        check(game.downloads(), sorted(tries * (game.UPDATED + [TABLE])))
        for part in parts:
            game.order(f"web {part} normal")
        check_finished(game, 11, game.UPDATED)


def forge(table):
    """The table as a stranger would change it: another bundle, and a hash that fits again."""
    bundle, text = open_bundle(table)
    head, lines = text.split(b"\n", 1)
    forged = re.sub(rb"(?<=Test/patch.velt3d\|)\w{32}", b"0" * 32, lines)
    check = re.sub(rb"(?<=check=)\w{32}", hashlib.sha256(forged).hexdigest()[:32].encode(), head)
    assert forged != lines and check != head
    return make_bundle(bundle, check + b"\n" + forged)


def forged():
    """A stranger on the connection offers tables that were not made for this version."""
    game = Installation("forged")
    update, served = game.make_update(11), game.folder / "served"
    tables = {11: (update / TABLE).read_bytes(), 10: (game.full / TABLE).read_bytes()}
    for name, announced, table in (("changed", 11, forge(tables[11])), ("of an older update", 12, tables[11]),
                                   ("of the package", 11, tables[10])):
        print("a table that is", name, flush=True)
        game.wipe()
        shutil.copytree(update, served, dirs_exist_ok=True)
        (served / TABLE).write_bytes(table)
        game.order(f"offer {served}")
        game.order(f'web checkVersionByClient answer {{"newversion": {announced}}}')
        game.play(SCRIPT, "refused")
        check(set(game.downloads()), {TABLE})
        check((game.files / TABLE).exists(), False)
        game.order("web checkVersionByClient normal")
        game.order(f"offer {update}")
        game.play(SCRIPT, "start", version=11)

    # What lies in the data folder may be just as old, or changed.
    for table in (tables[10], forge(tables[11])):
        (game.files / TABLE).write_bytes(table)
        game.requests()
        game.play(SCRIPT, "start" if table == tables[10] else "mended", version=11)
        check(game.downloads(), [TABLE])
        check((game.files / TABLE).read_bytes(), tables[11])
        check_finished(game, 11, game.UPDATED)

    # Without a key only the old one is noticed.
    game = Installation("unsigned", key=False)
    game.order(f"offer {game.make_update(11)}")
    game.play(SCRIPT, "start", version=11)
    shutil.copy(game.full / TABLE, game.files)
    game.requests()
    game.play(SCRIPT, "start", version=11)
    check(game.downloads(), [TABLE])
    check_finished(game, 11, game.UPDATED)


def bundle():
    """The file server has another bundle than the table lists, smaller or larger, and keeps it."""
    bad = ["Test/patch.velt3d", "Test/New/data.velt3d"]
    game = Installation("bundle", {"Test/two.txt": b"in pack 2"}, {"Test/two": 2}, first=True)
    update = game.make_update(11)
    sound = {path: (update / "hot_fix_file" / path).read_bytes() for path in bad}
    game.order(f"offer {update}")
    for path, change in zip(bad, (lambda bytes: bytes[:-1], lambda bytes: bytes + b"more")):
        game.wipe()
        (update / "hot_fix_file" / path).write_bytes(change(sound[path]))
        game.play(SCRIPT, "badBundle", bundle=path, version=11)
        (update / "hot_fix_file" / path).write_bytes(sound[path])
        game.play(SCRIPT, "start", version=11)
        check((game.files / "hot_fix_file" / path).read_bytes(), sound[path])

    # In the background nobody is asked.
    game.wipe()
    game.play(SCRIPT, "badPack", version=11)


def rate():
    """The background download keeps to the 512 KB a second of the sample's scripts."""
    files = {f"Test/Big/{i}.txt": noise(size, i) for i, size in enumerate([1_500_000] + 10 * [100_000])}
    game = Installation("rate", files, {"Test/Big": 2}, first=True)
    game.play(SCRIPT, "start", version=10, clock="real")
    requests = game.requests()
    start = next(i for i, (path, _, _) in enumerate(requests) if "loading_reeds" in path)
    background = requests[start:]
    seconds = background[-1][2] - background[0][2]
    kilobytes = sum(size for _, size, _ in background[:-1]) / 1024
    print(f"{kilobytes / seconds:.0f} KB a second")
    assert kilobytes / seconds < 512 * 1.05


def play_to_fight(game, account, kind=None, part="", at=1, **settings):
    """Goes from the start into the first fight while a call fails; see FaultyCalls.cpp. Returns what
    the player was told on the way, and "fought" when he got there."""
    faults = {"FAIL": kind, "FAIL_PART": part, "FAIL_AT": str(at)} if kind else {}
    environment = preload("faulty_calls", CALL_FOLDER=str(game.folder), **faults, **settings)
    output = game.play(SCRIPT, "fight", account=account, environment=environment)
    return output.splitlines()


def fight():
    """What fails once is tried again, by the client or by the player, and damaged files are repaired."""
    game = Installation("failing-once")  # a play script is called "fight"
    once = [("open", "EngineMain.velt3d", 1), ("damage", "Window/InGameUI.velt3d", 1),
            ("write", "preferences.txt.new", 1), ("connect", "", 4), ("send", "", 14), ("receive", "", 60)]
    for number, (kind, part, at) in enumerate(once):
        game.wipe()
        told = play_to_fight(game, f"once{number}", kind, part, at)
        print(kind, part, told, flush=True)
        assert told[-1] == "fought"
    game.wipe()
    damaged = ["ResFile/UI/Window/Prepare.velt3d", "ResFile/Lua/LuaLogic/EngineMain.velt3d"]
    for part in damaged:  # one is missed during the login, the other before it
        (game.package / "hot_fix_file" / part).write_text("damaged")
        told = play_to_fight(game, "damage")
        assert told[-1].startswith("told: Some files of the game are damaged"), told
        (game.data / "preferences.txt").replace(game.folder / "kept")  # or the next start would repair it
    (game.folder / "kept").replace(game.data / "preferences.txt")
    assert play_to_fight(game, "damage")[-1] == "fought"
    check(game.downloads(), sorted(damaged))
    assert fight_without(game_with_failing_queries(), *DISPENSABLE_QUERIES)[-1] == "fought"


def game_with_failing_queries():
    module = (ROOT / "sample/hot_fix_file" / QUERIES).read_bytes()
    return Installation("queries", {QUERIES: module + FAILING_QUERIES})


def fight_without(game, *queries):
    game.wipe()
    game.data.mkdir(parents=True)
    (game.data / "preferences.txt").write_text(f"text\tfailing_queries\t{' '.join(queries)}\n")
    return play_to_fight(game, f"{len(queries)}{(*queries, '')[0]}")


def queries():
    """Each data query on the way fails for good, one after the other."""
    game = game_with_failing_queries()
    fight_without(game)
    names = re.search(r"asked_queries\t(.*)", (game.data / "preferences.txt").read_text())[1].split()
    for name in names:
        try:
            told = fight_without(game, name)
        except AssertionError as failure:
            told = [str(failure)]
        print("" if told[-1:] == ["fought"] else "LOOK:", name, told, flush=True)


def calls():
    """The first call of each kind at each place in the program, and all that write or send."""
    game = Installation("calls")
    log = game.folder / "calls"
    play_to_fight(game, "first", CALL_LOG=str(log))
    places, counts = set(), Counter()
    for line in log.read_text().splitlines():
        kind, what, place = re.fullmatch(r"(\S+) (.*) (\d+)", line).groups()
        part = what.removeprefix(str(game.folder))
        counts[kind, part] += 1
        is_own = part.endswith((".lua", "/ready"))
        if is_own or (kind, place) in places and kind not in ("write", "sync", "rename", "send"):
            continue
        places.add((kind, place))
        at = counts[kind, part]
        game.wipe()
        try:
            told = play_to_fight(game, f"call{len(places)}.{at}", kind, "" if part == "socket" else part, at)
        except AssertionError as failure:
            told = [str(failure)]
        print("" if told[-1:] == ["fought"] else "LOOK:", kind, part, at, told, flush=True)


{"kill": kill, "withdrawn": withdrawn, "disk": disk, "waste": waste, "trouble": trouble, "published": published, "web": web, "forged": forged, "bundle": bundle, "rate": rate, "fight": fight, "calls": calls,
 "queries": queries}[sys.argv[1]]()
