-- A newer installation package, which the player may download during play.
NewPackage = {
    states = {none = 0, downloading = 1, complete = 2},
    isPaused = false,
    bytes = 0,
    totalBytes = 0,
}

local EVENT_APK_DOWN_CHANGE = 51320
local claimedBy

Core.EventConnLua.Instance:RegistEvent(EVENT_APK_DOWN_CHANGE, "NewPackage", function(packet)
    NewPackage.totalBytes, NewPackage.bytes = packet:GetLong(0), packet:GetLong(1)
end)

function NewPackage.State() return Core.GameMain.Instance:GetDowningState() end

-- Returns the gifts for the update, each as {item, count}.
function NewPackage.Rewards()
    local things = {}
    for item, count in Core.GameMain.Instance:GetRewards():gmatch("(%d+),(%d+),[^|]*") do
        things[#things + 1] = {item = tonumber(item), count = tonumber(count)}
    end
    return things
end

-- Pauses or resumes a running download; else begins one, or installs what was downloaded.
function NewPackage.Advance()
    local session = Core.GameMain.Instance
    if NewPackage.State() ~= NewPackage.states.downloading then return session:OpenURL() end
    NewPackage.isPaused = not NewPackage.isPaused
    session:SetDowningState(NewPackage.isPaused)
end

-- Shows the HUD's button while there is a new package, and asks for the gifts of an installed one.
function NewPackage.OnHudShown(hud)
    local button = hud.transform:FindChild("NewPackage")
    button.gameObject:SetActive(Core.GameMain.Instance:CheckNewApk())
    button:FindChild("Text").gameObject:Get("Label").text = LanguageMnager.Get(95850)
    if claimedBy == PlayerMediator.state.name then return end
    claimedBy = PlayerMediator.state.name
    Core.HttpMsgUtils.CheckApkRewards()
end
