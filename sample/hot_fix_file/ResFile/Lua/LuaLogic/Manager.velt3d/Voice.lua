-- Voice messages in the chat. The platform's service keeps the clips; the game server only passes
-- on their addresses and what was understood of them. Phones alone can record and listen.
local service, bus, Net = Core.CloudVoiceMgr.Instance, Core.EventConnLua.Instance, Core.NetWorkUtils

local MC_Player, MsgChatRequestEx, MsgChatNotifyEx = 5, 416, 417
local MC_Login, MsgBeKicked = 1, 14
local EVENT_LOGOUT_GAME, EVENT_CHAT_INFO_HREF_CLICK, EVENT_CLOUD_VOICE, EVENT_SCENE_START_CHANGE = 3, 20004, 50423, 9003
local INIT, LOGIN, RECORDED, UPLOADED, RECOGNIZED, DOWNLOADED, PLAYED = 0, 1, 2, 3, 4, 6, 7
local shortest = 500  -- milliseconds

Voice = {
    isAvailable = Core.SystemDefine.IS_VELT_ANDROID or Core.SystemDefine.IS_VELT_IPHONE,
    isRecording = false,
    onChange = function(isRecording) end,  -- the button's
}

local isStarted, isReady, player
-- What the service is asked for. It gets one clip of each kind at a time, since its answers name none.
local login     -- {since}
local draft     -- {since, isLost, and the answers about the clip that was recorded last}
local download  -- {since, clip, isWanted}
local hasLost   -- a clip, of which the player is still to hear
local droppedAt = -1
local patience = 15  -- seconds, after which no answer comes any more
local clips, newest = {}, 0  -- {url, file} by the number in their links

local function isOpen(order) return order and os.clock() - order.since < patience end

-- Does nothing when this character is logged in already, or waits for the answer.
function Voice.LogIn()
    local session = Core.GameMain.Instance
    if player == session.mLoginCharInfo.pid and (isReady or isOpen(login)) then return end
    if not isStarted then service:InitOsmerIMVoice("", false, false) end
    if not isStarted then return end
    player, login = session.mLoginCharInfo.pid, {since = os.clock()}
    service:LoginVoice(tostring(player), tostring(session.mLoginSvrInfo.serverId))
end

-- The clips and their service belong to the character, whatever becomes of the connection.
ForEachCharacter(function()
    if player then service:LogOutVoice() end
    isReady, player, clips, hasLost = false, nil, {}, false
end)

-- ---- speaking ----

local function stopPlaying()
    if download then download.isWanted = false end
    service:RecordStopPlay()
end

local function setRecording(isRecording)
    Voice.isRecording = isRecording
    service:RecordSoundSet(not isRecording)
    Voice.onChange(isRecording)
end

function Voice.StartRecording()
    if not Core.SdkManager.Instance:CheckHasPermission("android.permission.RECORD_AUDIO") then return TellPlayer(95286) end
    if not isReady then
        Voice.LogIn()
        return TellPlayer(95285)
    end
    if Voice.isRecording or isOpen(draft) then return end
    stopPlaying()
    service:RecordStartVoice()
    setRecording(true)
end

function Voice.StopRecording()
    if not Voice.isRecording then return end
    draft = {since = os.clock()}
    service:RecordStopVoice()
    setRecording(false)
end

-- Nobody has let go of the button: a call has come, or another window.
function Voice.DropRecording()
    if not Voice.isRecording then return end
    Voice.StopRecording()
    draft.isLost = true
    TellPlayer(95282)
    droppedAt = os.clock()
end

-- The loading window hides what was just told, so it is told again.
bus:RegistEvent(EVENT_SCENE_START_CHANGE, "Voice", function()
    if os.clock() - droppedAt < 1 then hasLost = true end
end)

-- The three answers come in any order. Each is false when its step has failed.
local function addToDraft(name, value)
    if not draft then return end
    draft[name] = value
    local length, url, text, isLost = draft.length, draft.url, draft.text, draft.isLost
    if length == nil or url == nil or text == nil then return end
    draft = nil
    if isLost then return end
    if length and length < shortest then return TellPlayer(95281) end
    if not url then return TellPlayer(95282) end
    local _, mild = Core.UIDataMgr.CheckWordIsMaskWord(text or "")
    Chat.Request(text or "", MsgChatRequestEx, "int16", Chat.SAY, "int64", 0, "string", mild, "string", url)
end

-- ---- listening ----

ReadMessage(MC_Player, MsgChatNotifyEx, function()
    local kind = Net.Pop_int16()
    Net.Pop_int32()  -- the title of a game master
    Net.Pop_int64()  -- the speaker's id
    local name = Net.Pop_string() or ""
    for _ = 1, 4 do Net.Pop_int16() end  -- gender, rank as a customer, calling and its level
    local text = Chat.Markup(Net.Pop_string() or "", true)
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
    if not clip or Voice.isRecording then return end
    if clip.file then return play(clip) end
    if isOpen(download) then
        download.isWanted = download.isWanted or download.clip == clip
        return
    end
    download = {since = os.clock(), clip = clip, isWanted = true}
    service:DownLoadFileVoice(clip.url)
end)

-- ---- the service's answers ----

local answers = {
    [INIT] = function(ok) isStarted = ok end,
    [LOGIN] = function(ok, packet)
        if packet:GetString(6) ~= tostring(player) then return end  -- of the character before
        isReady, player = ok, ok and player or nil
    end,
    [RECORDED] = function(ok, packet) addToDraft("length", ok and tonumber(packet:GetString(2)) or false) end,
    [UPLOADED] = function(ok, packet) addToDraft("url", ok and packet:GetString(3)) end,
    [RECOGNIZED] = function(ok, packet) addToDraft("text", ok and packet:GetString(2)) end,
    [DOWNLOADED] = function(ok, packet)
        local done = download
        download = nil
        if not done then return end
        if ok then done.clip.file = packet:GetString(2) end
        if not done.isWanted then return end
        if not ok then return TellPlayer(95283) end
        play(done.clip)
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

-- The connection is over, and with it what the player was about to send.
local function interrupt()
    if not player then return end
    Voice.StopRecording()
    stopPlaying()
    service:RecordSoundSet(true)
    if not isOpen(draft) or draft.isLost then return end
    draft.isLost, hasLost = true, true
end
bus:RegistEvent(EVENT_LOGOUT_GAME, "Voice", interrupt)
ReadMessage(MC_Login, MsgBeKicked, interrupt)

-- The character is in the world, perhaps again. The loading window would have hidden the notice.
ListenTo("onGameMapLoadComp", function()
    if Voice.isAvailable then Voice.LogIn() end
    if hasLost then TellPlayer(95282) end
    hasLost = false
end)
