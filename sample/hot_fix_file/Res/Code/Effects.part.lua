-- The effects that the module plays.
local Effects = class("Hotfix.Effects")

local MAP_LOADED = 9008

function Effects.Play(spec, owner) EffectMgr.Instance:PlayEffect(spec, owner) end

function ListenForEffects()
    EventConnLua.Instance:RegistEvent(MAP_LOADED, "Hotfix.Effects", function()
        EffectMgr.Instance.m_MainCamera = Global.Instance.Camera_Game  -- what "Shake_" tokens move
    end)
end
