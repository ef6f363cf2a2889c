-- The skill buttons of the HUD, with their keys and cool-downs.
local skills = require("LuaLogic/Data/Skills")

local Input, manager, bus = Core.Input, Core.SkillManager.Instance, Core.EventConnLua.Instance
local EVENT_SKILL_COOL_DOWN_STATE_CHANGED = 15000
local usable, unusable = Core.Color(1, 1, 1, 1), Core.Color(0.36, 0.4, 0.52, 1)

-- In the order of SkillMediator.buttons.
local buttons = {
    {name = "Strike", key = "Space"}, {name = "Skill1", key = "1"}, {name = "Skill2", key = "2"},
    {name = "Skill3", key = "3"}, {name = "Spirit", key = "4"},
}
local isStale, shownVersion = true, nil

-- Keys that go into a text field are not meant for the skills.
local function isKeyDown(key)
    if not Input.KeyDown(key) then return false end
    local selected = Core.Control.Selected()
    return not (selected and selected.gameObject:Get("InputField"))
end

local function press(button)
    if not Fights.Cast(button.place) then Hear("refused") end
end

local function showSkill(button, place, combat)
    button.place, button.id = place, SkillMediator.GetSkillIdByPos(place)
    local skill = skills[button.id]
    button.object:SetActive(skill ~= nil)
    if not skill then
        button.isWaiting = false
        return
    end
    local isUsable = manager:CheckHasEnoughMP(button.id) and SkillMediator.FitsForm(button.id)
        and (combat == nil or combat:CheckBehaviorForbid(place))
    button.icon.sprite = Core.SpriteManager.Instance:GetSprite(skill.icon)
    button.icon.color = isUsable and usable or unusable

    local wasWaiting = button.isWaiting
    button.isWaiting = not manager:CheckSkillCoolDown(button.id)
    button.shade.gameObject:SetActive(button.isWaiting)
    if wasWaiting and not button.isWaiting then
        button.icon.transform.localScale = Core.Vector3(1.4, 1.4, 1)
        Core.Tween.To(button.icon.transform, "localScale", Core.Vector3(1, 1, 1), 0.3):SetEase(Core.Ease.OutBack)
    end
end

local function showCoolDown(button)
    local left = manager:GetSkillCD(button.id)
    button.shade.fillAmount = left * 1000 / math.max(skills[button.id].cooldown, 1)
    if button.seconds == math.ceil(left) then return end
    button.seconds = math.ceil(left)
    button.label.text = tostring(button.seconds)
end

local function invalidate() isStale = true end

function Awake()
    for _, button in ipairs(buttons) do
        local root = gameObject.transform:FindChild(button.name)
        button.object = root.gameObject
        button.icon = root:FindChild("Icon").gameObject:Get("Image")
        button.shade = root:FindChild("CoolDown").gameObject:Get("Image")
        button.label = root:FindChild("CoolDown/Text").gameObject:Get("Label")
        button.object:Get("Button"):AddListener(function() press(button) end)
    end
end

function OnEnable()
    invalidate()
    PlayerMediator.listeners.SkillBar = invalidate
    bus:RegistEvent(EVENT_SKILL_COOL_DOWN_STATE_CHANGED, "SkillBar", invalidate)
end

function OnDisable()
    PlayerMediator.listeners.SkillBar = nil
    bus:RemoveEvent(EVENT_SKILL_COOL_DOWN_STATE_CHANGED, "SkillBar", invalidate)
end

function Update()
    if isStale or shownVersion ~= SkillMediator.version then
        isStale, shownVersion = false, SkillMediator.version
        local hero = Core.GhostMgr.Instance.Player
        for i, button in ipairs(buttons) do
            local place = i == 1 and SkillMediator.BasePlace() or SkillMediator.buttons[i]
            showSkill(button, place, hero and hero.m_combatSystem)
        end
    end
    for i = 1, #buttons do
        local button = buttons[i]
        if button.isWaiting then showCoolDown(button) end
        if isKeyDown(button.key) then press(button) end
    end
    if isKeyDown("Tab") then Core.AutoSelectTargetFacade.ChangeTarget(Core.GhostMgr.Instance.Player) end
end
