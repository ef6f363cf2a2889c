-- How to get an object of a class, for the receivers and arguments of calls.lua. A class needs an
-- entry only if it has methods and none of these: a static `Instance`, a constructor, a static
-- function that returns one, a derived class that has one, or being a component. An entry also
-- helps where a bare component is too empty to reach its real code.
--
-- `make(name)` returns an object of another class; `add(name)` returns a bare component on a new
-- widget with two children. Both are destroyed after the member's calls.
--
-- An entry returns false for a class of which scripts cannot get an object.
local bundle

local objects = {
    SceneObject = function(make, add) return add("Image").gameObject end,
    Object = function(make) return make("Image") end,
    Component = function(make, add)
        local image = add("Image")
        image:EX_DOFade(0, 1):SetLoops(3)
        return image
    end,
    DateTime = function() return Core.GameMain.Instance.mLastLuaGCTime end,
    ErrStruct = function() return Core.ErrorString.getMsgByID(1) end,
    Transform = function(make) return make("SceneObject").transform end,
    RectTransform = function(make) return make("SceneObject"):Get("RectTransform") end,
    Image = function(make, add)
        local image = add("Image")
        image.sprite, image.kind = make("Sprite"), Core.ImageKind.Filled
        image.fillMethod, image.fillAmount = Core.ImageFill.Radial360, 0.6
        return image
    end,
    VarData = function(make, add) return add("Bloom").varData end,
    Label = function(make, add)
        local label = add("Label")
        label.font, label.text = make("Font"), "two words"
        return label
    end,
    Shader = function() return Core.Shader.Find("Standard") end,
    Bundle = function()  -- a bundle can be open only once
        if bundle then pcall(bundle.Unload, bundle) end
        bundle = Core.Bundle.OpenFile(Core.Device.DataPath() .. "/InternalRes/Text.velt3d")
        return bundle
    end,
    GhostBase = function(make, add)
        local actor = add("GhostBase")
        actor:InitCommonComp(9000)
        actor:OnModelLoaded(make("StateMachine").gameObject)
        return actor
    end,
    GhostComp = function(make) return make("AnimComponent") end,
    AnimComponent = function(make) return make("GhostBase").m_animComponent end,
    BasicInfo = function(make) return make("GhostBase"):GetCompByStr("BasicInfo") end,
    EffectPool = function() return Core.EffectMgr.Instance:GetEffectPool() end,
    CombatSystem = function(make, add) return add("GhostMonster"):AddCompByStr("CombatSystem") end,
    GameScene = function() return Core.GameScene.mainScene or Core.GameScene.Create(true) end,
    DynamicUnit = function(make)
        return make("GameScene"):CreateDynamicUnit(Core.Vector3(0, 0, 0), "Scenery/Barrels", 1, 0, 0)
    end,
    Curve = function() return false end,
    Behaviours = function() return false end,  -- only a hot-update command sees one: itself
    AutoSelectTarget = function(make, add) return add("GhostMonster"):AddCompByStr("AutoSelectTarget") end,
    HeightGrid = function() return false end,  -- these two exist only in a map
    BlockGrid = function() return false end,
    Tween = function(make) return make("Transform"):EX_DOScale(2, 1) end,
    Routine = function() return Core.VeltExtend.EX_WaitFrame(nil, nil, 1) end,
    RoutineHandle = function(make) return make("Component"):StartRoutine(make("Routine")) end,
    SpawnPoolsDict = function() return Core.CachePoolManager.Pools end,
    MsgPacket = function() return Core.MsgPacketMgr.Instance:GetMsgPacket(16) end,
    StateRecord = function(make) return make("StateMachine"):Current() end,
    GhostCache = function(make, add) return add("GhostMonster"):AddCompByStr("GhostCache") end,
    GhostModelHide = function(make, add) return add("GhostMonster"):AddCompByStr("GhostModelHide") end,
    HeadTitleBase = function(make, add) return add("GhostMonster"):AddCompByStr("HeadTitleContainer") end,
    HotFixFileTableInfo = function() return Core.HotFixFileTableManager.Instance.LocalInfo end,
    ILMethod = function()
        return Core.ILMethodHelper.GetILStaticMethod("Hotfix.HotfixEntry", "Report", 0)
    end,
}

-- Good arguments by position, for members that would refuse the usual 1 and "a b" before they look
-- at the others.
local arguments = {
    ["ILMethodHelper.GetILStaticMethod"] = {"Hotfix.HotfixEntry", "ApplicationInitialize"},
    ["LuaComponent.DoLuaContext"] = {[2] = "LuaLogic/Data/Sounds.lua"},
    ["NetManager.StartConnect"] = {"127.0.0.1"},
    ["UIParsing.GetParsingData"] = {Core.UIParsingKey.GeneDataFunc},
}
for _, name in ipairs {"To", "By", "Punch", "Shake", "Jump"} do
    arguments["Tween." .. name] = {[2] = "fillAmount"}
end

for _, name in ipairs {"Has", "GetFloat", "GetColor", "GetVector", "GetTexture", "SetFloat", "SetColor", "SetVector",
                      "SetTexture", "TextureScale", "SetTextureScale", "TextureOffset", "SetTextureOffset"} do
    arguments["Material." .. name] = {"_Color"}
end

return {objects = objects, arguments = arguments}
