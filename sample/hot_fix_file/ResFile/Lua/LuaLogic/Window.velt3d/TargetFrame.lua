-- The name, level and health of whom the player has chosen, in the HUD.
local bus = Core.EventConnLua.Instance
local events = {11001, 13008}  -- EVENT_SET_TARGET, EVENT_PLAYER_CLICK_TARGET
local Kind = Core.GhostType
local isFighter = {[Kind.GHOST_TYPE_MONSTER] = true, [Kind.GHOST_TYPE_MG] = true, [Kind.GHOST_TYPE_PLAYER] = true}

local frame, bar, place
local target, shownHealth

local function part(path) return frame.transform:FindChild(path).gameObject end

local function choose()
    local hero = Core.GhostMgr.Instance.PlayerDerive
    local object = hero and hero:getCacheTarget()
    local chosen = object and object:Get("GhostBase")
    target, shownHealth = chosen and isFighter[chosen.GhostType] and chosen or nil, nil
    frame:SetActive(target ~= nil)
    place:SetActive(target == nil)
    if not target then return end
    part("Name"):Get("Label").text = Core.Markup.Escape(target.Name)
    part("Level/Text"):Get("Label").text = tostring(target.Level)
end

function Awake()
    frame = gameObject.transform:FindChild("Frame").gameObject
    bar = part("Health")
    place = gameObject.transform.parent:FindChild("Place").gameObject  -- where the frame stands
end

function OnEnable()
    for _, event in ipairs(events) do bus:RegistEvent(event, "TargetFrame", choose) end
    choose()
end

function OnDisable()
    for _, event in ipairs(events) do bus:RemoveEvent(event, "TargetFrame", choose) end
end

function Update()
    if not target then return end
    if target:IsNull() then
        choose()
        return Core.PlayerControlUtils.UpdateTarget()
    end
    local health, most = Fights.ShownHealth(target)
    if health ~= shownHealth then
        shownHealth = health
        FillBar(bar, health, most)
    end
    Core.PlayerControlUtils.UpdateTarget()
end
