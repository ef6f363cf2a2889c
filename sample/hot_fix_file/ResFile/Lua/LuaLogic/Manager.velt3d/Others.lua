-- The others in a scene: the server's messages about them that the client leaves to the scripts, and
-- how much of them the player wants to see.
local actors = require("LuaLogic/Data/Actors")

local Net, Pool, Kind, State = Core.NetWorkUtils, Core.DataPacketPool, Core.GhostType, Core.GhostStateType
local Titles, Settings = Core.HeadTitleFacade, Core.SystemSetting
local SCENE = Core.Msg.MC_Scene

local function ghosts() return Core.GhostMgr.Instance end
local function isOwn(ghost) return ghost.EID == Core.GhostMgr.PlayerEid end

-- ---- people and plants ----

-- MsgMapMeetNPCNotify
ReadMessage(SCENE, 53, function()
    local eid, id, _ = Net.Pop_uint16(), Net.Pop_uint16(), Net.Pop_string()
    local dir, x, y = Net.Pop_int16(), Net.Pop_int16(), Net.Pop_int16()
    local person = actors.people[id]
    if person then ghosts():SetMapMeetNPCNotify(person.model, id, eid, dir % 36 * 10, x, y) end
end)

-- ---- pets and summons ----

-- A repeated announcement is ignored; an actor of another kind that still has the id is stale.
local function makeRoomFor(eid, kind)
    if eid == 0 or eid == Core.GhostMgr.PlayerEid then return false end
    local known = ghosts():GetGhost(eid)
    if known and known.GhostType == kind then return false end
    ghosts():RemoveGhost(eid, 0)
    return true
end

local function createFollower(class, kind, met, ownerEid)
    local pet = actors.pets[met.id]
    if not pet or not makeRoomFor(met.eid, kind) then return end
    local at = Core.ClientAndServerCoordinateConverter.ServerToClient(Core.Vector2(met.x, met.y))
    local packet = Pool.newDataPacket()
    Pool.SetInt(packet, met.eid)
    Pool.SetInt(packet, met.id)
    Pool.SetString(packet, pet.name)
    for _, axis in ipairs {"x", "y", "z"} do Pool.SetFloat(packet, at[axis]) end
    Pool.SetInt(packet, met.dir % 36)
    Pool.SetObject(packet, nil)
    Pool.SetBool(packet, false)
    Pool.SetString(packet, "ResFile/" .. pet.model)
    Pool.SetInt(packet, ownerEid)

    local template = Core.ResourceManager.Instance:LoadBundle("ResFile/Model/PlayerContainer", true, true)
    local ghost = Core.SceneObject.Instantiate(template, ghosts().transform):Add("ILGhostBaseBridge")
    ghost:InitializeDerive(class, packet)
    Core.BasicInfoFacade.SetMaxHp(ghost, met.maxHealth)
    Core.BasicInfoFacade.SetRealHp(ghost, met.health)
    Core.BasicInfoFacade.SetCacheHp(ghost, met.health)
    ghosts():AddGhost(met.eid, ghost)
end

-- MsgMapMeetPetNotify
ReadMessage(SCENE, 58, function()
    local met = {eid = Net.Pop_uint16(), id = Net.Pop_uint16()}
    Net.Pop_string()
    Net.Pop_int64()
    Net.Pop_string()
    met.health, met.maxHealth = Net.Pop_int64(), Net.Pop_int64()
    met.dir, met.x, met.y = Net.Pop_int16(), Net.Pop_int16(), Net.Pop_int16()
    createFollower("Hotfix.GhostPet", Kind.GHOST_TYPE_PET, met, 0)
end)

-- MsgMapMeetDogNotify: a summon, whose owner is known by name only.
ReadMessage(SCENE, 56, function()
    local met = {eid = Net.Pop_uint16(), id = Net.Pop_int32()}
    Net.Pop_int16()
    Net.Pop_string()
    local _, ownerName = Net.Pop_int64(), Net.Pop_string()
    met.maxHealth, met.health = Net.Pop_int32(), Net.Pop_int32()
    met.dir, met.x, met.y = Net.Pop_int16(), Net.Pop_int16(), Net.Pop_int16()
    for _, player in ipairs(ghosts():GetGhostsByType(Kind.GHOST_TYPE_PLAYER) or {}) do
        if player.Name == ownerName then
            return createFollower("Hotfix.GhostSummon", Kind.GHOST_TYPE_SUMMON, met, player.EID)
        end
    end
end)

-- ---- drops ----

Drops = {gone = 11, outOfReach = 401, refusal = 0}
local taken = {}  -- by the hero, by their ids

-- MsgFetchItemResponse. One that is out of reach tries again by itself. While the answer is held up, the hero asks
-- again for what he has taken already.
ReadMessage(SCENE, 71, function()
    local refusal, drop = Net.Pop_int32(), Net.Pop_uint16()
    Drops.refusal = refusal
    if refusal == 0 then
        taken[drop] = true
        return LuaBaseUI.Hear("pouch")
    end
    local isTaken = refusal == Drops.gone and taken[drop]
    if refusal ~= Drops.outOfReach and not isTaken then TellError(refusal) end
end)

-- ---- what is shown of others ----

local HIDE_PETS, HIDE_WINGS, HIDE_TITLES, HIDE_GUILDS = 111, 112, 113, 114
local function isHidden(setting) return Settings.GetConfigInt(setting, true, 0) == 1 end

-- A pet is shown as its owner is. The client hands on later changes of the owner's states.
local function showPetOf(owner)
    local pet = ghosts():GetGhostWithType(owner:GetEntityProp(EntityProp.attr_pet_eid), Kind.GHOST_TYPE_PET)
    if not pet then return end
    for _, state in ipairs {State.Invisible, State.SettingHide} do
        pet:SetGhostState(state, owner:CheckGhostState(state))
    end
    pet:hideGhost(not isOwn(owner) and isHidden(HIDE_PETS) and 1 or 0)
end

local function showWingsOf(player)
    local wings = player.gameObject:Get("OutLookChange").CurBack
    if wings then wings:SetActive(not isHidden(HIDE_WINGS)) end
end

local function showTitleOf(player) Titles.SetDesignationState(player, not isHidden(HIDE_TITLES)) end
local function showGuildOf(player) Titles.SetGuildNameState(player, not isHidden(HIDE_GUILDS)) end

local function forOtherPlayers(show)
    return function() ghosts():ForeachGhostWithTypeWithoutPlayer(Kind.GHOST_TYPE_PLAYER, show) end
end

SystemSettingMediator = {
    SetPetsShowState = forOtherPlayers(showPetOf),
    ResetWingsState = forOtherPlayers(showWingsOf),
    ResetHeadTitleState = forOtherPlayers(showTitleOf),
    ResetGuildNameState = forOtherPlayers(showGuildOf),
}

-- A new body comes without the wings that hung on the old one.
ListenTo("onGhostModelLoaded", function(ghost)
    if not ghost or ghost.GhostType ~= Kind.GHOST_TYPE_PLAYER or isOwn(ghost) or ghost.m_TransformModel then return end
    local wings = ghost:GetEntityProp(EntityProp.attr_player_wings)
    if wings == 0 or ghost.gameObject:Get("OutLookChange").CurBack then return end
    ghost:changeBody(ghost.EID, ItemProp.ItemType_Equip_Wing, wings, 1, function() showWingsOf(ghost) end)
end)

ListenTo("onGhostAppear", function(ghost)
    if isOwn(ghost) then
        ghost:GetOrAddCompByStr("GhostModelHide")
    elseif ghost.GhostType == Kind.GHOST_TYPE_PET then
        SystemSettingMediator.SetPetsShowState()
    end
end)

ListenTo("onAttrChange", function(ghost, property)
    if property == EntityProp.attr_pet_eid then showPetOf(ghost) end
end)

ListenTo("onStringAttrChange", function(ghost, property, text)
    if property == EntityProp.attr_guild_name then
        Titles.SetGuildName(ghost, text, isOwn(ghost) or not isHidden(HIDE_GUILDS))
    elseif property == EntityProp.attr_title_name then
        Titles.SetDesignation(ghost, text)
        if not isOwn(ghost) then showTitleOf(ghost) end
    end
end)
