-- Voice messages in the chat. The platform's service keeps the clips; the game server only passes
-- on their addresses and what was understood of them. Phones alone can record and listen.
local service, bus, Net = Core.CloudVoiceMgr.Instance, Core.EventConnLua.Instance, Core.NetWorkUtils

local MC_Player, MsgChatRequestEx, MsgChatNotifyEx = 5, 416, 417
local EVENT_LOGOUT_GAME, EVENT_CHAT_INFO_HREF_CLICK, EVENT_CLOUD_VOICE = 3, 20004, 50423
local INIT, LOGIN, RECORDED, UPLOADED, RECOGNIZED, DOWNLOADED, PLAYED = 0, 1, 2, 3, 4, 6, 7
local shortest = 500  -- milliseconds

Voice = {isAvailable = Core.SystemDefine.IS_VELT_ANDROID or Core.SystemDefine.IS_VELT_IPHONE, isRecording = false}

local isStarted, isReady, player
local draft  -- the answers about the clip that was recorded last
local clips, newest = {}, 0  -- {url, file} by the number in their links
local wanted  -- the clip that is being downloaded

-- Does nothing when this character is logged in already, or waits for the answer.
function Voice.LogIn()
    local session = Core.GameMain.Instance
    if player == session.mLoginCharInfo.pid then return end
    if not isStarted then service:InitOsmerIMVoice("", false, false) end
    if not isStarted then return end
    player = session.mLoginCharInfo.pid
    service:LoginVoice(tostring(player), tostring(session.mLoginSvrInfo.serverId))
end

-- ---- speaking ----

function Voice.StartRecording()
    if not isReady then
        Voice.LogIn()
        return TellPlayer(95285)
    end
    if Voice.isRecording or draft then return end
    Voice.isRecording, wanted = true, nil
    service:RecordStopPlay()
    service:RecordSoundSet(false)
    service:RecordStartVoice()
end

function Voice.StopRecording()
    if not Voice.isRecording then return end
    Voice.isRecording, draft = false, {}
    service:RecordStopVoice()
    service:RecordSoundSet(true)
end

-- The three answers come in any order. Each is false when its step has failed.
local function addToDraft(name, value)
    if not draft then return end
    draft[name] = value
    local length, url, text = draft.length, draft.url, draft.text
    if length == nil or url == nil or text == nil then return end
    draft = nil
    if length and length < shortest then return TellPlayer(95281) end
    if not url then return TellPlayer(95282) end
    SendMessage(MC_Player, MsgChatRequestEx, "int16", Chat.SAY, "int64", 0, "string", text or "", "string", url)
end

-- ---- listening ----

ReadMessage(MC_Player, MsgChatNotifyEx, function()
    local kind = Net.Pop_int16()
    Net.Pop_int32()  -- the title of a game master
    Net.Pop_int64()  -- the speaker's id
    local name = Net.Pop_string() or ""
    for _ = 1, 4 do Net.Pop_int16() end  -- gender, rank as a customer, calling and its level
    local text = Core.Markup.Escape(((Net.Pop_string() or ""):sub(1, 400):gsub("%c", " ")))
    if not Voice.isAvailable then return Chat.Add(kind, name, text) end
    newest = newest + 1
    clips[newest], clips[newest - Chat.mostLines] = {url = Net.Pop_string() or ""}, nil
    local caption = ColorManager.StringAddColor(LanguageMnager.Get(95284), 1)
    Chat.Add(kind, name, ("<a hrefP=voice%d>%s</a> %s"):format(newest, caption, text))
end)

local function play(clip)
    service:RecordSoundSet(false)
    service:RecordStartPlay(clip.file, clip.url)
end

bus:RegistEvent(EVENT_CHAT_INFO_HREF_CLICK, "Voice", function(packet)
    local clip = clips[tonumber((packet:GetString(0) or ""):match("^voice(%d+)$") or "") or 0]
    if not clip or wanted or Voice.isRecording then return end
    if clip.file then return play(clip) end
    wanted = clip
    service:DownLoadFileVoice(clip.url)
end)

-- ---- the service's answers ----

local answers = {
    [INIT] = function(ok) isStarted = ok end,
    [LOGIN] = function(ok) isReady, player = ok, ok and player or nil end,
    [RECORDED] = function(ok, packet) addToDraft("length", ok and tonumber(packet:GetString(2)) or false) end,
    [UPLOADED] = function(ok, packet) addToDraft("url", ok and packet:GetString(3)) end,
    [RECOGNIZED] = function(ok, packet) addToDraft("text", ok and packet:GetString(2)) end,
    [DOWNLOADED] = function(ok, packet)
        local clip = wanted
        wanted = nil
        if not clip then return end
        if not ok then return TellPlayer(95283) end
        clip.file = packet:GetString(2)
        play(clip)
    end,
    [PLAYED] = function(ok)
        service:RecordSoundSet(not Voice.isRecording)
        if not ok then TellPlayer(95283) end
    end,
}

bus:RegistEvent(EVENT_CLOUD_VOICE, "Voice", function(packet)
    local answer = answers[packet:GetInt(0)]
    if answer then answer(packet:GetBool(1), packet) end
end)

bus:RegistEvent(EVENT_LOGOUT_GAME, "Voice", function()
    if not player then return end
    service:LogOutVoice()
    service:RecordSoundSet(true)
    Voice.isRecording, isReady, player, draft, wanted, clips = false, false, nil, nil, nil, {}
end)
