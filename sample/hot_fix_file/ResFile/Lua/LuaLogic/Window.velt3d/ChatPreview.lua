-- The newest line of the chat, in the HUD. A tap opens the chat, and its key begins a line there.
local label, shown

function Awake()
    label = gameObject.transform:FindChild("Room/Line").gameObject:Get("LinkImageText")
    gameObject:Get("Button"):AddListener(function() OpenWindow("ChatWindowUI") end)
end

function Update()
    if IsKeyDown("C") then OpenWindow("ChatWindowUI", true) end
    if shown == Chat.version then return end
    shown = Chat.version
    label.text = Chat.lines[#Chat.lines] or LanguageMnager.Get(95261)
end
