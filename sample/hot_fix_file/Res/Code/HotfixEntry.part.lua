-- The client calls these at the fixed moments of its life.
local Entry = class("Hotfix.HotfixEntry")

local state = "loaded"
local frames = 0

function Entry.Entry()
    PutListeners()
    ListenForEffects()
end

-- Once per frame, and once more when everybody else has had theirs.
function Entry.OnUpdate()
    frames = frames + 1
    UpdateSceneTarget()
    OverloadedLua.Instance:OnUpdate()  -- for developers: F5 brings in what has changed
end
function Entry.OnLateUpdate() end

-- After each piece of the start, 0 to 6.
function Entry.ApplicationInitialize(step) state = "started " .. step end

-- The player's character has come into the world, and has left it.
function Entry.LoginGame() state = "playing" end
function Entry.LogoutGame() state = "left" end

function Entry.OnApplicationQuit() state = "ended" end

-- For developers: what the module is doing.
function Entry.Report() return state .. ", " .. frames .. " frames" end
