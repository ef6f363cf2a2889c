-- The account service as players and windows meet it: well, refusing, late and out of order. The
-- local server checks every sign.
lua([[
    Core.HttpManager.Instance:AddCallBack(function(event)
        answers[event.m_type] = event.m_www.error == "" and event.m_www.text or "failed"
    end)
]])

local function ask(call)
    lua("answers = {} Core.HttpMsgUtils." .. call)
end
local function answer(kind)
    return lua("return answers[Core.HttpEventType." .. kind .. "]")
end
local function expect(kind, call, text)
    ask(call)
    local got = waitfor(function() return answer(kind) end, 5)
    assert(got:find(text, 1, true), call .. " is answered with " .. got)
    return got
end

-- A new account, and its next visits.
local login = expect("HET_Login", "LoginMsg('Ann', 'Ann', 'pass word')", '"errcode":0')
local aid = login:match('"aid":(%d+)')
expect("HET_Login", "LoginMsg('Ann', 'Ann', 'guess')", '"errcode":6')
expect("HET_Svrlist", "SvrListMsg(" .. aid .. ")", '"serverPort":')
expect("HET_HistroySvrList", "HistorySvrListMsg(" .. aid .. ")", '"servers":[]')
expect("HET_Update", "UpdateMsg()", "{}")

-- What the start asks for.
expect("HET_CheckVer", "CheckVer(1, 10)", "The lanterns are lit")
expect("HET_CheckApkVer", "CheckApkVer(1)", '"maximum_version_number":1')
expect("HET_CheckApkReward", "CheckApkRewards()", '"gameVersion"')
expect("HET_CpSwitching", "CheckHandSwitch()", "1")
expect("HET_FCM", "CheckFCM()", '"fcm":0')

-- Uploads.
expect("HET_HuryingPoint", "ErrorLogUpdown('a broken lantern')", "")
expect("HET_SugestBack", "SugestBackMsg(1, 2, 'It rains', 'Rain', 1, '', '', '', '')", "code=0")

-- A service that is not well gives a failure, and one that is late holds up nobody else.
expecterror("/api/login/local")
for _, trouble in ipairs { "status 503", "cut" } do
    server("web login " .. trouble)
    expect("HET_Login", "LoginMsg('Ann', 'Ann', 'pass word')", "failed")
    server("web login normal")
end
server("web svrlist hold")
ask("SvrListMsg(" .. aid .. ") Core.HttpMsgUtils.CheckFCM()")
waitfor(function() return answer("HET_FCM") end, 5)
wait(5)
assert(not answer("HET_Svrlist"), "the list is still held back")
server("web svrlist normal")
waitfor(function() return answer("HET_Svrlist") end, 5)

local status = server("status")
assert(status:find("faults=0", 1, true), status)
log("all calls were answered")

-- Scripts get no file of the player's, whichever way they ask.
expecterror("/etc/passwd")
lua([[
    copied = Core.AppConst.LoaclDataPath .. "copied"
    Core.WWWDownFile.Instance:AddEvent(Core.DownloadInfo("file:///etc/passwd", copied, 0, false))
    stolen = Core.WebRequest.Get("file:///etc/passwd")
    Core.HttpManager.Instance:Get(Core.HttpEventType.HET_Update, "file:///etc/passwd")
    answers = {}
]])
wait(1)
assert(lua("return stolen.isDone and stolen.text") == "" and answer("HET_Update") == "failed")
assert(lua("copied = Core.WebRequest.Get('file://' .. copied)") == nil)
wait(0.1)
assert(lua("return copied.status") == 404)
