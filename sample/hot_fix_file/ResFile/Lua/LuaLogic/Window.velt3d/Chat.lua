-- The chat: the last lines, and a field with buttons for emoticons and links.
local gap = 8
local rows, shown
local gone = 0  -- the value of `Chat.gone` that is shown
local lines  -- of the character whose draft is in the field

-- How much higher the rest stands once the lines that have left are gone.
local function heightOfGone()
    local height = 0
    for i = 1, math.min(Chat.gone - gone, #rows) do height = height + rows[i]:Get("RectTransform").size.y + gap end
    return height
end

local function show()
    shown = Chat.version
    local rect = content:Get("RectTransform")
    local viewHeight = content.transform.parent.gameObject:Get("RectTransform").size.y
    -- Whoever has scrolled up to read stays there.
    local follows = rect.anchoredPosition.y >= rect.size.y - viewHeight - gap
    local top = math.max(rect.anchoredPosition.y - heightOfGone(), 0)
    gone = Chat.gone
    local height = gap
    for i, row in ipairs(rows) do
        row:SetActive(Chat.lines[i] ~= nil)
        if Chat.lines[i] then
            local label, place = row:Get("LinkImageText"), row:Get("RectTransform")
            label.text = Chat.lines[i]
            place.size = Core.Vector2(place.size.x, label.preferredHeight)
            place.anchoredPosition = Core.Vector2(0, -height)
            height = height + place.size.y + gap
        end
    end
    rect.size = Core.Vector2(rect.size.x, height)
    rect.anchoredPosition = Core.Vector2(0, follows and math.max(height - viewHeight, 0) or top)
end

local function send(kind)
    local input = field:Get("InputField")
    if input.text:find("%S") then Chat.Send(kind, input.text) end
    input.text = ""
end

function Awake() rows = CopiesOf(firstLine, Chat.mostLines) end

-- With `isTyping` the keyboard is ready, in the next frame: the field would get the key that has opened the window.
local framesToTyping = 0
function OnShow(parameters)
    framesToTyping = parameters[1] == true and 2 or 0
    if lines ~= Chat.lines then field:Get("InputField").text = "" end
    lines = Chat.lines
    PopUp(frame)
    show()
    UiLoadCompelte()
end

function OnHide() framesToTyping = 0 end

local wasTyping, hasReturned, typedAt = false, false, 0
function Update()
    if shown and shown ~= Chat.version then show() end
    if Chat.unsent then
        local input = field:Get("InputField")
        input.text, Chat.unsent = (Chat.unsent .. " " .. input.text):match("^(.-)%s*$"), nil
    end
    local isTyping = field:Get("InputField").isFocused
    if hasReturned and wasTyping and not isTyping then
        send(Chat.SAY)
        field:Get("InputField"):Focus()  -- the next line can follow at once
    end
    -- The field ends its editing after this, unless the key belongs to an input method.
    wasTyping, hasReturned = isTyping, Core.Input.KeyDown("Return")
    if isTyping then typedAt = os.clock() end
    if framesToTyping == 1 then field:Get("InputField"):Focus() end
    framesToTyping = math.max(framesToTyping - 1, 0)
end

-- The buttons for emoticons and links pass the code that they type. The press has taken the keyboard from
-- the field, which gets it back.
local longestTap = 1  -- seconds
function OnClick(button)
    Hear("click")
    if button == "Close" then return CloseWindow(uiNameIdx) end
    if button == "Say" then return send(Chat.SAY) end
    if button == "Shout" then return send(Chat.SHOUT) end
    local input = field:Get("InputField")
    if utf8.len(input.text) + #button <= input.characterLimit then input.text = input.text .. button end
    if os.clock() - typedAt < longestTap then input:Focus() end
end
