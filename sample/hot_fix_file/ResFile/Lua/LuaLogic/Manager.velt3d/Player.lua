-- What the scripts know of the player: numbers of the server by their function ids.
PlayerMediator = {
    properties = {},  -- of EntityProp
    combat = {},      -- of CombatProp
    spentGenes = {},
}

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
