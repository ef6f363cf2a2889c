-- A drop. It leaps from the fallen monster to its cell, and is picked up when the player comes near.
local Item = class("Hotfix.GhostItem", Actor)
Item.kind = GhostType.GHOST_TYPE_MAP_ITEM

local MSG_FETCH_ITEM_REQUEST = 70
local EVENT_PLAYER_FETCH_ITEM = 13007
local REACH = 2.6  -- world units; the server allows 3
local LEAP_SECONDS, LEAP_HEIGHT = 0.55, 1.6
local LOOK_SECONDS = 0.15
local ANSWER_SECONDS = 3  -- after which it asks again
local CATCH_UP_SECONDS = 0.5  -- for the server's hero, who is a few steps behind
local FLIGHT_SECONDS = 0.25

function Item:Setup(packet)
    self.nextAsk = 0
    local ghost, count = self.ghost, DataPacketPool.GetInt(packet, 9)
    if count > 1 then HeadTitleFacade.SetName(ghost, ("%s ×%d"):format(ghost.ShowName, count)) end
    HeadTitleFacade.ShowItemName(ghost)
    -- As low as the pouch, so that a tap reaches the enemy who stands behind it.
    local box = self.object:Get("BoxCollider")
    box.center, box.size = Vector3(0, 0.35, 0), Vector3(1.3, 0.7, 1.3)

    local goal = ClientAndServerCoordinateConverter.UpdateHeight(PointIn(packet, 10))
    Tween.Jump(self.place, "position", goal, LEAP_HEIGHT, 1, LEAP_SECONDS):OnComplete(function()
        -- The map's heights may have arrived meanwhile.
        self.place.position = ClientAndServerCoordinateConverter.UpdateHeight(goal)
    end)
    self:After(LEAP_SECONDS, self.LookForPlayer)
end

-- Its glow has the colour of its quality.
function Item:OnModelLoaded(body, base)
    local color = Ask("onGetItemGlowColor", self.ghost:GetStaticID())
    if not color then return end
    color = Color(color:GetFloat(0), color:GetFloat(1), color:GetFloat(2), 1)
    local glow = body.transform:FindChild("Glow")
    for i = 0, glow.childCount - 1 do
        local particles = glow:Child(i).gameObject:Get("ParticleSystem")
        particles.color = color
        particles:Restart()
    end
end

-- Only what the player has tapped, or what his settings say, is picked up.
function Item:IsWanted() return self.isTapped or LuaItemMediator.CheckItemFetchSetting(self.ghost:GetStaticID()) end

-- After a refusal it asks again when the player has stepped away, taps it, or has made room in a full bag. Who lies
-- there dead gets it when he rises.
function Item:LookForPlayer()
    local player = GhostMgr.Instance.Player
    if self:DistanceToPlayer() > REACH or self.wasBagFull and not LuaItemMediator.CheckBagIsFull() then
        self.isRefused, self.wasBagFull = false, false
    elseif player and not player:isDie() and not self.isRefused and not self:IsWaiting() and os.clock() >= self.nextAsk
        and self:IsWanted() then
        self:SetWaiting(true)
        NetWorkUtils.CreateMsg(NetWorkUtils.LuaMakeId(Msg.MC_Scene, MSG_FETCH_ITEM_REQUEST))
        NetWorkUtils.Push_uint16(self.ghost.EID)
        NetWorkUtils.SendMsg()
    end
    self:After(LOOK_SECONDS, self.LookForPlayer)
end

function Item:SetWaiting(isWaiting) self.askedAt = isWaiting and os.clock() or nil end
function Item:IsWaiting() return self.askedAt ~= nil and os.clock() < self.askedAt + ANSWER_SECONDS end

function Item:OnClickMe(base)
    self.isRefused, self.isTapped, self.owesAnswer = false, true, true
    if self:DistanceToPlayer() > REACH then
        TargetJudgeTool.Instance:ClickPointFollowPath(self.place.position)
    end
end

-- Who has tapped it is told, unless he is still on his way.
function Item:TryAgain()
    self.nextAsk = os.clock() + CATCH_UP_SECONDS
    if not self.owesAnswer or MovementFacade.CurInMoving(GhostMgr.Instance.Player) then return end
    self.owesAnswer = false
    Ask("OnDropOutOfReach")
end

-- One that the player has asked for flies into the bag; any other is simply gone.
function Item:BeforeDispose(seconds)
    local player = self:IsWaiting() and GhostMgr.Instance.Player
    Tween.KillAll(self.place, false)
    if player then
        Tween.To(self.place, "position", player.transform.position + Vector3(0, 1.2, 0), FLIGHT_SECONDS)
        Tween.To(self.place, "localScale", Vector3(0.2, 0.2, 0.2), FLIGHT_SECONDS):SetEase(Ease.InQuad)
    end
    Actor.BeforeDispose(self, player and FLIGHT_SECONDS or 0)
end

local Facade = class("Hotfix.GhostItemFacade")

-- The server has refused. The automatic pick-up must not go on waiting for it, unless the hero was only too far away.
function Facade.HandleFetch(item)
    item:SetWaiting(false)
    if Ask("IsFetchOutOfReach"):GetBool(0) then return item:TryAgain() end
    item.isRefused, item.wasBagFull = true, LuaItemMediator.CheckBagIsFull()
    EventManager.Instance:SendEvent(EVENT_PLAYER_FETCH_ITEM, item.ghost.EID)
end

function Facade.SetPickMsgState(item, state) Item.SetWaiting(item, state) end
function Facade.GetItemId(item) return item.ghost:GetStaticID() end
