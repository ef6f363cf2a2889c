-- The newest line of the chat, in the HUD. A tap opens the chat, and its key begins a line there.
local label, shown

function Awake()
    label = gameObject.transform:FindChild("Room/Line").gameObject:Get("LinkImageText")
    gameObject:Get("Button"):AddListener(function() OpenWindow("ChatWindowUI") end)
end

-- The key does no more than a tap could: not over a question, in the tutorial or for the dead.
local function isCovered()
    local popUps = Core.UIRootManager.Instance.PopWindowUI.transform
    for i = 0, popUps.childCount - 1 do
        local window = popUps:Child(i)
        if window.gameObject.activeSelf and window.localScale.x > 0 then return true end
    end
    return not Core.MovementFacade.CheckGhostCanMoveState(-1)
end

function Update()
    if IsKeyDown("C") and not isCovered() then OpenWindow("ChatWindowUI", true) end
    if shown == Chat.version then return end
    shown = Chat.version
    label.text = Chat.lines[#Chat.lines] or LanguageMnager.Get(95261)
    local goesOn = label.preferredHeight > label.rectTransform.size.y
    gameObject.transform:FindChild("More").gameObject:SetActive(goesOn)
end
