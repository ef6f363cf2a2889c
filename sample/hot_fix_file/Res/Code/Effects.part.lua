-- The effects that the module plays.
local Effects = class("Hotfix.Effects")

local MAP_LOADED = 9008

function Effects.Play(spec, owner) EffectMgr.Instance:PlayEffect(spec, owner) end

function ListenForEffects()
    EventConnLua.Instance:RegistEvent(MAP_LOADED, "Hotfix.Effects", function()
        EffectMgr.Instance.m_MainCamera = Global.Instance.Camera_Game  -- what "Shake_" tokens move
    end)
end

-- In the Mist Veil an assassin leaves images of himself behind.
local MIST_VEIL = 1313

local Veil = class("Hotfix.MistVeil", "HotfixImpl.FuncWithGhostInt2")
Veil.HotfixImpl = HotfixImplAttribute("onGhostUseSkillFunc")

function Veil:Invoke(ghost, skill, target)
    if skill ~= MIST_VEIL or not ghost.mModelPrefab then return end
    ghost.mModelPrefab:GetOrAddComponent("CanYing"):Run(0.3, 8, 0.12, 0.5, "")
end
