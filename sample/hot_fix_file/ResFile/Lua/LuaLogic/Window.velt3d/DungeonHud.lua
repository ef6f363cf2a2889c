-- Beside the HUD while the player is in a dungeon: the way out.
local town = 1001

function OnShow() UiLoadCompelte() end

function OnClick()
    Hear("click")
    Dungeons.FlyTo(town)
end
