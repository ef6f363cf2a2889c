-- The tutorial: each step points at one control of a window, and blocks the rest unless it is `isFree`. It
-- ends for good after the last step, when it is skipped, or when a control has gone. A free step, which any order
-- to the hero ends, has done its work once it is shown.
local FREE, FORCED, IN_GAME, FINISHED = 0, 1, 4, 1
local town = 1001  -- elsewhere monsters would fall on a hero who cannot move

local steps = {
    {window = "InGameUI", control = "Menu/Bag", text = 97021},
    {window = "BagSysWindowUI", control = "Frame/Close", text = 97022, closes = true},
    {window = "InGameUI", control = "Quest/Mark", text = 97023, isFree = true},
}

local number  -- of the step that is due or shown; nil outside the tutorial
local overlay
local isSaved = false  -- that it has ended
local order   -- the hero's latest when the free step came

-- The overlay blocks touches only; the lock is for the keys that walk and fight.
local function setOverlay(object)
    overlay = object
    local isFree = not object or steps[number].isFree == true
    Core.MovementFacade.SetGhostCanMoveState(Core.GhostCantMoveReason.OnGuide, isFree)
end

local function removeOverlay()
    if overlay and not overlay:IsNull() then Core.SceneObject.Destroy(overlay) end
    setOverlay(nil)
end

local function saveEnd()
    if isSaved then return end
    isSaved = true
    SendMessage(Core.Msg.MC_Player, 378, "int16", FuncProp.save_guide_step,
        "int64", FINISHED, "int64", 0, "int64", 0, "int64", 0)
end

local function finish()
    number = nil
    saveEnd()
end

local function onStepEnd(isSkipped)
    setOverlay(nil)
    if isSkipped or number == #steps then return finish() end
    number = number + 1
end

-- The player has said that he wants no tutorial.
function Skip()
    if not number then return end
    removeOverlay()
    finish()
end

-- It lies over everything, so a question, such as whether to skip, is shown without it.
local function makeRoom()
    local isCovering = not Core.UIMgr.Instance:GetUIStateEx("NorPopPanel")
    overlay.transform:FindChild("InfoPanel").gameObject:SetActive(isCovering)
    overlay.transform:FindChild("ButtonSkip").gameObject:SetActive(isCovering and not steps[number].isFree)
end

local function shownWindow(name)
    local windows = Core.UIMgr.Instance
    return windows:GetUIStateEx(name) and windows:GetUI(Core.UIMgr.GetUIWindowIdx(name)) or nil
end

function Begin()
    if Core.GameSceneManager.Instance.SceneId ~= town then return end
    if number or PlayerMediator.GetEntityProp(EntityProp.guide_steps) ~= 0 then return end
    number, isSaved = 1, false
end

local EVENT_LOGOUT_GAME = 3
Core.EventConnLua.Instance:RegistEvent(EVENT_LOGOUT_GAME, "Guide", function()
    if not overlay then number = nil end  -- one that is due is not the next character's
end)

function Update()
    if not number then return end
    local step = steps[number]
    local isInGame = Core.GameStateMgr.getStateInt() == IN_GAME
        and not Core.UIMgr.Instance:GetUIStateEx("DisconnectedNetworkPopPanel")  -- nothing may cover it
    local window = isInGame and shownWindow(step.window)
    if window and overlay and overlay:IsNull() then setOverlay(nil) end  -- the window was made anew
    if overlay and not window then
        -- The back key closes a window as well as its button does. When something else has taken the
        -- screen, the tutorial begins anew at the next arrival in town.
        removeOverlay()
        if step.isFree then return finish() end
        number = step.closes and isInGame and not Core.GhostMgr.Instance.Player:isDie() and number + 1 or nil
    elseif window and not overlay then
        local control = window.transform:FindChild(step.control)
        if not control then return finish() end
        setOverlay(Core.GuideTools.LoadGuidePopClickPanel(number, control.gameObject, step.isFree and FREE or FORCED,
            false, onStepEnd, window.transform, true, 0))
        if not overlay then return finish() end
        Core.GuideWindowLuaLoader._instance:getDataForLua("Show", {step.text, step.isFree == true})
        if not step.isFree then return end
        order = Core.PlayerDeriveFacade.LatestOrder()
        saveEnd()
    elseif overlay and step.isFree and Core.PlayerDeriveFacade.LatestOrder() ~= order then
        Skip()
    elseif overlay then
        makeRoom()
    end
end
