-- What the scripts know of the player: numbers of the server by their function ids.
PlayerMediator = {
    properties = {},  -- of EntityProp
    combat = {},      -- of CombatProp
    spentGenes = {},
    -- What the windows show: a new character, until the server says more.
    state = {
        name = "", calling = 1, level = 1, scene = 1001, coins = 25, gems = 0,
        health = {120, 120}, spirit = {40, 40}, experience = {0, 100},
        quest = {title = "A light in the reeds", text = "Speak with Ilva at the gate"},
    },
    onChange = nil,  -- the main window listens here while it is shown
}

function PlayerMediator.Change(news)
    for name, value in pairs(news) do PlayerMediator.state[name] = value end
    if PlayerMediator.onChange then PlayerMediator.onChange() end
end

function PlayerMediator.GetEntityProp(id) return PlayerMediator.properties[id] or 0 end
function PlayerMediator.GetCombatProp(id) return PlayerMediator.combat[id] or 0 end

-- Beyond the highest level players are born again and start anew.
local highest = 370
function PlayerMediator.GetPlayerLvStr(level)
    if level <= highest then return tostring(level) end
    return LanguageMnager.Get(80024) .. level - highest
end

function PlayerMediator.GetGeneDeduction(gene) return PlayerMediator.spentGenes[gene] == true end

GuildMediator = {name = ""}
function GuildMediator.GetGuildName() return GuildMediator.name end
