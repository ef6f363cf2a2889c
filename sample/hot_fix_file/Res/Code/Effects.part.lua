-- The effects that the module plays.
local Effects = class("Hotfix.Effects")

local MAP_LOADED = 9008

function Effects.Play(spec, owner) EffectMgr.Instance:PlayEffect(spec, owner) end

-- A circle of light receives the hero when the loading window has gone.
function ListenForEffects()
    EventConnLua.Instance:RegistEvent(MAP_LOADED, "Hotfix.Effects", function()
        EffectMgr.Instance.m_MainCamera = Global.Instance.Camera_Game  -- what "Shake_" tokens move
        local hero = SceneObject.Find("Hero")
        if hero then Effects.Play("Object/ef_Passinto#250", hero) end
    end)
end
