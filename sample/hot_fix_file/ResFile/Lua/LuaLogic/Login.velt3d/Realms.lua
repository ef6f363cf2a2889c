-- All realms, the newest first.
require("LuaLogic/Login/Road")
local bus, historyEvent = Core.EventConnLua.Instance, 20010
local isShown = false
local realms = {}
local cards = {}

local function label(card, name) return card.transform:FindChild(name).gameObject:Get("Label") end

local function played(realm)
    for _, known in ipairs(LoginRoad.history) do
        if known.serverId == realm.serverId then return known end
    end
end

local function showState(card, realm)
    local known = played(realm)
    label(card, "State").text = known
        and LanguageMnager.Format(94033, Core.Markup.Escape(known.playerName), known.level)
        or LanguageMnager.Get(LoginRoad.StateOf(realm).text)
end

-- The history may come after the realms.
local function onHistory()
    for i, realm in ipairs(realms) do showState(cards[i], realm) end
end

local function choose(realm)
    Hear("click")
    local state = LoginRoad.StateOf(realm)
    if state.isFull or state.isClosed then
        return TellPlayer(state.isFull and 94071 or 94072, Core.Markup.Escape(realm.serverName))
    end
    Core.GameMain.Instance.mLoginSvrInfo = realm
    LoginRoad.Go(LoginRoad.steps.Prepare)
end

function OnShow(params)
    isShown = true
    PopUp(frame)
    realms = params[1] or {}
    for i, realm in ipairs(realms) do
        if not cards[i] then
            cards[i] = i == 1 and first or Core.SceneObject.Instantiate(first, first.transform.parent)
        end
        local card = cards[i]
        card.name = "Realm" .. i
        card:SetActive(true)
        label(card, "Name").text = Core.Markup.Escape(realm.serverName)
        showState(card, realm)
        label(card, "Mark").text = i == 1 and LanguageMnager.Get(94034) or ""
        card.transform:FindChild("Light").gameObject:Get("Image").color = LoginRoad.StateOf(realm).color
        local button = card:Get("Button")
        button:RemoveAllListeners()
        button:AddListener(function() choose(realm) end)
    end
    first:SetActive(#realms > 0)
    for i = #realms + 1, #cards do cards[i]:SetActive(false) end
    first.transform.parent.gameObject:Get("RectTransform").anchoredPosition = Core.Vector2(0, 0)
    none:SetActive(#realms == 0)
    mine:Get("Label").text = LanguageMnager.Format(94035, #realms)
    bus:RegistEvent(historyEvent, "Realms", onHistory)
    UiLoadCompelte()
end

function OnHide()
    isShown = false
    bus:RemoveEvent(historyEvent, "Realms", onHistory)
end

function Update()
    if isShown and not LoginRoad.IsCovered() and Core.Input.KeyDown("Escape") then OnClick("Close") end
end

function OnClick(button)
    Hear("click")
    if button == "Refresh" then return LoginRoad.AskForRealms() end
    LoginRoad.Go(LoginRoad.steps.Prepare)
end
