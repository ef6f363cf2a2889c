-- What a camera flight takes from the player, and gives back: local flight = include("lib/flight.lua")
local player = include("lib/player.lua")
local flight = {}

-- isFlying, isOnRig, showsActors, playsMusic, state
function flight.state()
    return lua([[
        local ACTORS = 1 << 17  -- the layer "CharacterModle"
        local global = Core.Global.Instance
        local parent = global.Camera_Game.transform.parent
        return {isFlying = Core.FbxCameraAnimation.Instance:IsAnimating(),
            isOnRig = parent ~= nil and parent.gameObject.name == global.Camera_Game_Root.name,
            showsActors = global.MainCamera.cullingMask & ACTORS ~= 0,
            playsMusic = Core.SoundManager.Instance.CanPlayBGM, state = Core.GameStateMgr.getStateInt()}]])
end

function flight.waitForStart() waitfor(function() return not flight.state().isOnRig end, 20) end

-- Waits until the HUD is back, and fails unless all the rest is.
function flight.waitForEnd(seconds)
    waitfor(function() return not flight.state().isFlying and player.isShown("InGameUI") end, seconds or 2)
    local now = flight.state()
    assert(now.isOnRig and now.showsActors and now.playsMusic and player.isInGame(),
        ("rig %s, actors %s, music %s, state %d"):format(now.isOnRig, now.showsActors, now.playsMusic, now.state))
    assert(not player.isShown("EmptyWindowUI"), "the black bars stay")
end

-- Fails if a flight begins within a second.
function flight.checkNone()
    for _ = 1, 10 do
        assert(not flight.state().isFlying, "a flight begins")
        wait(0.1)
    end
end

return flight
