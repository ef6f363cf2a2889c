-- The HUD's switches for the auto battle and the mount, and the bar that fills while a plant is picked.
local EVENT_FUNC_DATA_RESPONSE = 13012
local autoRing, mountRing, picking, fill

local function part(path) return gameObject.transform:FindChild(path).gameObject end

local function onResponse(packet)
    if packet:GetShort(0) == FuncProp.HorseRide and packet:GetInt(1) ~= 0 then TellError(packet:GetInt(1)) end
end

function Awake()
    Core.EventConnLua.Instance:RegistEvent(EVENT_FUNC_DATA_RESPONSE, "AutoButtons", onResponse)
    autoRing, mountRing, picking = part("Auto/Ring"), part("Mount/Ring"), part("Picking")
    fill = part("Picking/Room/Fill"):Get("RectTransform")
    part("Auto/Text"):Get("Label").text = LanguageMnager.Get(95652)
    part("Mount/Text"):Get("Label").text = LanguageMnager.Get(95653)
    part("Auto"):Get("Button"):AddListener(function()
        Hear("click")
        AutoBattle.Switch(not AutoBattle.IsOn())
    end)
    part("Mount"):Get("Button"):AddListener(function()
        Hear("click")
        local requests = Core.PlayerControlUtils
        if Core.PlayerDeriveFacade.OnRide() then requests.SendOffHorseReq() else requests.SendOnHorseReq() end
    end)
end

function OnDestroy() Core.EventConnLua.Instance:RemoveEvent(EVENT_FUNC_DATA_RESPONSE, "AutoButtons", onResponse) end

local function showPicking(plant)
    picking:SetActive(plant ~= nil)
    if not plant then return end
    local player = Core.GhostMgr.Instance.PlayerDerive
    local isLeaving = player and player:CurInMoving() and os.clock() > plant.since + 0.2
    if not player or player:isDie() or isLeaving or not Dialogue.IsNear() then
        return Dialogue.StopPicking()
    end
    fill.anchorMax = Core.Vector2(math.min((os.clock() - plant.since) / plant.seconds, 1), 1)
    part("Picking/Text"):Get("Label").text = LanguageMnager.Format(95616, plant.name)
end

function Update()
    autoRing:SetActive(AutoBattle.IsOn())
    mountRing:SetActive(Core.PlayerDeriveFacade.OnRide())
    showPicking(Dialogue.picking)
end
