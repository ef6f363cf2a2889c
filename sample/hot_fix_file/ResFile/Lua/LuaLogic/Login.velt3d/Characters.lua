-- The characters of the account on this realm; the chosen one stands in the light.
require("LuaLogic/Login/Road")
local most = 4
local isShown = false
local cards, chosen = {}, 1
local listed  -- the characters among whom the player has chosen

local function label(card, part) return card.transform:FindChild(part).gameObject:Get("Label") end
local function callingOf(character) return LanguageMnager.Get(80020 + character.calling) end

local function choose(place)
    chosen = place
    local character = LoginRoad.characters[place]
    for i, card in ipairs(cards) do
        card.transform:FindChild("Chosen").gameObject:SetActive(i == place)
    end
    name:Get("Label").text = Core.Markup.Escape(character.name)
    about:Get("Label").text = LanguageMnager.Format(94043, character.level, callingOf(character))
    LoginScene.Show(character.calling)
end

function OnShow()
    isShown = true
    local characters = LoginRoad.characters
    for i, character in ipairs(characters) do
        if not cards[i] then
            cards[i] = i == 1 and first or Core.SceneObject.Instantiate(first, first.transform.parent)
            cards[i].transform:SetSiblingIndex(i - 1)
            cards[i]:Get("Button"):AddListener(function()
                Hear("click")
                choose(i)
            end)
        end
        local card = cards[i]
        card:SetActive(true)
        label(card, "Name").text = Core.Markup.Escape(character.name)
        label(card, "Level").text = LanguageMnager.Format(94043, character.level, callingOf(character))
        card.transform:FindChild("Face").gameObject:Get("Image").sprite =
            Core.SpriteManager.Instance:GetSprite("face_" .. character.calling)
    end
    for i = #characters + 1, #cards do cards[i]:SetActive(false) end
    new:SetActive(#characters < most)
    if listed ~= characters then chosen = LoginRoad.LastPlayed() end
    listed = characters
    choose(chosen)
    UiLoadCompelte()
end

function OnHide() isShown = false end

function Update()
    if not isShown or LoginRoad.IsCovered() then return end
    LoginScene.Turn()
    if Core.Input.KeyDown("Return") then OnClick("Enter") end
    if Core.Input.KeyDown("Escape") then OnClick("Back") end
    local step = Core.Input.KeyDown("Down") and 1 or Core.Input.KeyDown("Up") and -1
    if step then choose((chosen - 1 + step) % #LoginRoad.characters + 1) end
end

function OnClick(button)
    Hear("click")
    if button == "New" then return LoginRoad.Go(LoginRoad.steps.CreateCharacter) end
    if button == "Enter" then return LoginRoad.Enter(LoginRoad.characters[chosen]) end
    LoginRoad.Leave()
    LoginRoad.Go(LoginRoad.steps.Prepare)
end
