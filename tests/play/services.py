import json
import re
import resource
import signal

from installation import Installation, check, png

SCRIPT = "tests/play/services.lua"
SECRET = "open-sesame"

game = Installation("services")
uploads = game.folder / "server/uploads"
config = game.package / "game_config.txt"


def play(stage, *options, **values):
    """Returns what the script has logged, and the lines of the stand-in's log."""
    game.wipe()
    output = game.play(SCRIPT, stage, "--profile", "phone", *options, **values)
    return output, (game.data / "native_calls.txt").read_text().splitlines()


def native(answers):
    """Returns the options for a stand-in with these answers."""
    channel = {"callback": {"eventName": "channel", "channelId": 9999, "channelSign": "local"}}
    file = game.folder / "native.json"
    file.write_text(json.dumps({"OnChannelId": channel, "HasRequisiteSelfPermissions": {"returns": "0"},
                                "CheckHasPermission": {"returns": True}, **answers}))
    return "--native", file


def set_platform(number):
    config.write_text(re.sub(r"platform=\d+", f"platform={number}", config.read_text()))


def events():
    return [json.loads(line) for line in (uploads / "events.jsonl").read_text().splitlines()]


# ---- a voice message ----

_, calls = play("voice", draws=True)
voice = [line.split() for line in calls if line.startswith("Voice")]
take = ["VoiceStopPlaying", "VoiceStartRecording", "VoiceStopRecording"]
check([call[0] for call in voice], ["VoiceInit", "VoiceLogin", *take, *take, "VoiceDownload", "VoicePlay"])
recorded, downloaded = voice[-4][1], voice[-1][1]
assert recorded != downloaded and re.search(r"/Video/\d+13\d{16}\.amr$", recorded), recorded
check(open(downloaded, "rb").read(), open(recorded, "rb").read())
play("noVoice", *native({"VoiceStopRecording": {"returns": 7}}))
play("forbidden", *native({"CheckHasPermission": {"returns": False}}))
play("call", draws=True)
_, calls = play("interrupted", draws=True)
assert not any(line.startswith("VoiceLogout") for line in calls)

# ---- a picture with the feedback, and an error for the log collector ----

picture = game.package / "picture.png"  # nothing else than the game's own files is sent
picture.write_bytes(png((200, 40, 0), width=2173, height=1000))
game.order('web channelGameVersion body {"maximum_version_number": 1, "new_download_url": "", '
           '"update_content_description": "", "ison": "1", "log_push": "1"}')
play("feedback", picture=str(picture))
game.order("web channelGameVersion normal")
jpeg = (uploads / json.loads((uploads / "feedback.jsonl").read_text())["picture"]).read_bytes()
check(jpeg, (game.data / "aaa.jpg").read_bytes())
frame = jpeg.index(b"\xff\xc0")
check([int.from_bytes(jpeg[frame + at : frame + at + 2], "big") for at in (7, 5)], [1199, 552])
assert any(event["type"] == "10000" and "a broken lantern" in event["ext"] for event in events())

# ---- a crash ----

game.wipe()
resource.setrlimit(resource.RLIMIT_CORE, (0, 0))
with game.start(SCRIPT, "crash", "--profile", "phone") as client:
    check(client.stdout.readline(), "ready\n")
    client.send_signal(signal.SIGSEGV)
    check(client.wait(30), -signal.SIGSEGV)
[report] = (file.read_text() for file in (game.data / "crashes").iterdir())
assert report.startswith("signal: SIGSEGV\nAppId: 5a3f0c9d1e\nAppVersion: 1109999\n") and "client(" in report, report

# ---- accounts, when the platform is slow or fails ----

for platform, login, logout, answers in [
    (1, "LoginRequest", "LogoutRequest", {
        "LoginRequest": {"callback": {"eventName": "login", "code": "success", "uid": "u1", "userName": "u1", "pwd": "p"},
                         "after": 1},
        "LogoutRequest": {"callback": {"eventName": "logout", "code": "success"}, "after": 9}}),
    (3, '"doLogin"', '"doLogout"', {
        "doLogin": {"callback": {"eventName": "doLogin",
                                 "eventData": {"code": "100", "obj": {"userId": "u3", "token": "t"}}}, "after": 1},
        "doLogout": {"callback": {"eventName": "doLogout", "eventData": {"code": "7"}}}}),
]:
    set_platform(platform)
    _, calls = play("account", *native(answers), name="Kim" + "abcd"[platform], draws=True)
    check([sum(call in line for line in calls) for call in (login, logout)], [2, 2])
set_platform(0)

# ---- login, entry and payment in each edition ----

COMPANY = ("WukHandRecharge('1', '2', '3', '6', 'p1', 'Lamp', 'i1')",
           'HandRequest {"aid":"1","serverid":"2","pid":"3","productId":"p1","productName":"Lamp","yuan":"6",'
           '"iosproductId":"i1","pswitching":1}')
ROLE = '{"serverId":"$SID","serverName":"$SERVER","roleLevel":"1","roleId":"$PID","roleName":"$NAME"'
# The call from Lua, and lines of the stand-in's log in their order.
EDITIONS = {
    0: COMPANY,
    1: (COMPANY[0], "LoginRequest", "setUserUniqueID user1", COMPANY[1]),
    2: (COMPANY[0], "LoginRequest", COMPANY[1]),
    3: ("PyxRecharge('6', 'info', 'url', '1', 'o1', 'p1', 'lamp', '3', 'Ann', '9', '2', 'Realm')",
        'SendToSDKProxy {"eventName":"doInit"}',
        'SendToSDKProxy {"eventName":"doLogin","eventData":{}}',
        'SendToSDKProxy {"eventName":"updateRoleInfo","eventData":{"Name":"CreateRole"}}',
        "SetSDKValue RoleId $PID", "SetSDKValue RoleName $NAME", "SetSDKValue RolePartyId ",
        'SendToSDKProxy {"eventName":"updateRoleInfo","eventData":{"Name":"EnterGame"}}',
        'SendToSDKProxy {"eventName":"doPay","eventData":{"cash":"6","callbackInfo":"info","callbackUrl":"url",'
        '"count":"1","orderNo":"o1","productId":"p1","shopImageName":"lamp","roleId":"3","roleName":"Ann",'
        '"roleLevel":"9","serverId":"2","serverName":"Realm"}}'),
    4: (COMPANY[0], "LoginRequest", COMPANY[1]),
    5: ("UlvaHandRequest('6', 'Lamp', 'p1', 'o1', 'url', 'info')",
        'GetCustomerService {"serverid":"0","roleid":"","sdkuid":""}', "LoginRequest",
        'InitUlvaServiceInfo {"serverId":"$SID","roleid":"$PID","sdkuid":"user5"}',
        'UlvaHand {"serverid":"$SID","roleid":"$PID","amount":"6","productName":"Lamp","productid":"p1",'
        '"cpOrderId":"o1","cpNotifyUrl":"url","ctext":"info","sdkuid":"user5"}'),
    6: ("RoskHandRequest('o1', '6', 'q1', 'info', 'p1', '1', 'Lamp')", "showCustomerService", "LoginRequest",
        'ReportRoleInfo {"serverId":"$SID","serverName":"$SERVER","roleLevel":"1","roleId":"0","roleName":"",'
        '"remainCoin":"0","reportType":"0"}',
        f'ReportRoleInfo {ROLE},"remainCoin":"0","reportType":"2"}}',
        'RoskHand {"cpOrderId":"o1","productprice":"6","remainCoin":"35","serverId":"$SID","serverName":"$SERVER",'
        '"roleId":"$PID","roleName":"$NAME","otherProductId":"q1","ctext":"info","roleLevel":"1","productId":"p1",'
        '"productCount":"1","productName":"Lamp"}'),
    7: ("BoruxHandRequest('6', 'o1', '3', 'p1', '2', 'info')", "Login",
        'ReportCreateRoleInfo {"serverId":"vtrmobile_s$SID"}', 'ReportEnterGameInfo {"serverId":"vtrmobile_s$SID"}',
        'BoruxHandRequest {"money":"6","orderId":"o1","pid":"3","productId":"p1","serverId":"2","callbackInfo":"info"}'),
    8: ("TesmikHandRequest('o1', '6', 'p1', 'Lamp', 'info')", "LoginRequest", f"ReportCreateRoleInfo {ROLE}}}",
        'TesmikHandRequest {"cpOrderId":"o1","productprice":"6","serverId":"$SID","roleName":"$NAME","ctext":"info",'
        '"roleLevel":"1","productId":"p1","productName":"Lamp"}'),
}

for platform, (payment, *expected) in EDITIONS.items():
    set_platform(platform)
    user, name = f"user{platform}", "Ann" + "abcdefghi"[platform]
    login = {"eventName": "loginulva" if platform == 5 else "login", "code": "success", "uid": user,
             "userName": user, "pwd": SECRET, "token": SECRET, "isvistor": "0"}
    account = {"userId": user, "appKey": SECRET, "token": SECRET}
    answers = {"LoginRequest": login, "Login": login,
               "doLogin": {"eventName": "doLogin", "eventData": {"code": "100", "obj": account}},
               "doPay": {"eventName": "doPay", "eventData": {"code": "100"}},
               "LogoutRequest": {"eventName": "logout", "code": "success"},
               "SwitchAccount": {"eventName": "switchaccount", "code": "success"},
               "doLogout": {"eventName": "doLogout", "eventData": {"code": "100"}}}
    answers.setdefault(expected[-1].split()[0], {"eventName": "handrequest", "code": "success"})
    known = len(events())
    output, calls = play("edition", *native({method: {"callback": text} for method, text in answers.items()}),
                         platform=platform, name=name, payment=payment)

    values = dict(zip(["PID", "SID", "SERVER"], output.strip().split("|")), NAME=name)
    rest = iter(calls)
    for line in expected:
        line = re.sub(r"\$([A-Z]+)", lambda found: values[found[1]], line)
        assert line in rest, f"platform {platform} lacks {line}\n" + "\n".join(calls)
    check((game.data / "crashes").exists(), platform != 5)
    check("234" in [event["type"] for event in events()[known:]], platform != 0)
    assert SECRET not in game.errors
    for file in [*game.data.rglob("*"), *(game.folder / "server").rglob("*")]:
        assert not file.is_file() or SECRET.encode() not in file.read_bytes(), file
assert "faults=0" in game.order("status")
