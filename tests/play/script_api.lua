-- What a game's own scripts can reach of the client, beyond what the sample's scripts use. Each case
-- is a chunk for the game's scripts and the text that it returns, at once or in `outcome`.
waitfor(function() return lua("return Core.LoginUIMgr.Instance ~= nil") end, 30)
lua([[
    function newObject(name) return Core.SceneObject.Find("UIRoot"):Ex_CreateGameObject(name) end
    function refusal(...) return select(2, pcall(...)):match("^[^\n]*") end
    function parse(key, ...) return Core.UIParsing.Instance:GetParsingData(key, {...})[1] end
]])

local cases = {
    {[[local bus = Core.EventManager.Instance
       return refusal(bus.SendEvent, bus, 9001, 1, 2.5)]],
     "no overload of EventManager.SendEvent takes (number, number, number)"},
    {[[return refusal(require, Core.AppConst.LocalActivityDir .. "../../Outside"):match("leaves.*")]],
     "leaves the script folders"},
    {[[return refusal(Core.ILMethodHelper.GetILStaticMethod, "Hotfix.HotfixEntry", "Entry", -1)]],
     "a negative parameter count for Hotfix.HotfixEntry.Entry"},
    {[[local seen, count = {}, 0
       for _ = 1, 20 do seen[Core.MathManager.Random(1, 1000000)] = true end
       for _ in pairs(seen) do count = count + 1 end
       return count > 1]], "true"},

    {[[return Core.UINameEnum.BagSysWindowUI]], "25"},
    {[[return parse(17, "GetWorldMapData")[1001].mapName]], "Lanternfall"},
    {[[return type(parse(17, "GetMonsterData", 1001))]], "table"},
    {[[local shops = Core.LuaShopMediator
       return shops.GetShopTypeData(1)[2].shopdata.price .. " " .. tostring(shops.GetShopTypeDataIid(1, 9).shopdata)]],
     "6 nil"},
    {[[return #parse(15, "GetClearData", {[4] = Core.Vector2(1, 2)})]], "0"},
    {[[local sounds = Core.SoundManager.Instance
       sounds:OnReleaseSound("Sounds/Bell", 5, 1)
       return sounds:CanCDRelease("Sounds/Bell", 1, 0)]], "false"},
    {[[return select("#", Core.SoundManager.Instance:CaculateVol(1, 0.5))]], "2"},
    {[[local slot = Core.ResourceManager.Instance:LoadBundle("ResFile/UI/Part/Slot", true, false)
       local cell = Core.SceneObject.Instantiate(slot).transform
       Core.LuaItemPrefab.Config(cell, 0, nil, nil)
       return cell:FindChild("Icon").gameObject.activeSelf]], "false"},
    {[[local object = newObject("Watched")
       return Core.CheckPointerOverObject.Get(object) == object:Get("CheckPointerOverObject")]], "true"},
    {[[local runner, steps = Core.Coroutine_Runner.Instance, ""
       local function step(name) return function() steps = steps .. name end end
       local host = Core.StartDelayAction.Get(newObject("Host"))
       local running = host:StartRoutine(Core.VeltExtend.EX_WaitFrame(step("a"), step("b"), 3))
       runner:YieldAndCallback(running, step("c"))
       runner:YieldAndCallback(Core.Wait.Until(function() return #steps == 3 end), step("d"))
       runner:YieldAndCallback(Core.Wait.Seconds(0.5), function() outcome = steps end)]], "abcd"},

    {[[local store = Core.VarStore.CreateVarStore()
       store:PushParams("carried")
       Core.ResourceLoadAsync.Instance:Load("Text/xieyi", function(name, asset, done, values)
           done(asset, name, values)
       end, function(asset, name, values) outcome = asset.name .. " " .. values:PopParams() end, store)]],
     "xieyi carried"},
    {[[local pool, template = Core.CachePoolManager.Pools:Create("Pool"), newObject("Spark")
       template.tag = "Item"
       local outer, inner = pool:Spawn(template.transform), pool:Spawn(template.transform)
       inner:SetParent(outer)
       local before = tostring(pool:IsSpawned(inner)) .. " " .. pool.prefabPools.Spark.prefabGO.name
       pool:DestroyPool()
       pool:ClearSystem()
       return before .. " " .. tostring(inner:IsNull()) .. " " .. pool.Count]], "true Spark true 0"},
    {[[local source, copy = newObject("Source").transform, newObject("Copy").transform
       newObject("Arm").transform:SetParent(source)
       newObject("Arm").transform:SetParent(copy)
       source:Child(0).localPosition = Core.Vector3(0, 3, 0)
       Core.ClonePool.CopyTransform(source, source, copy)
       return copy:Child(0).localPosition.y == 3]], "true"},
    {[[local effect = newObject("Sparks")
       effect:Ex_SetObjLayer("Effect")
       local particles = effect:Add("ParticleSystem")
       particles:Stop()
       Core.SpawnPool.ResetEffect(effect)
       return particles.isEmitting and effect:Get("EffectWatcher") == nil]], "true"},
    {[[local version = Core.AllVerTableManager.Instance
       version:Parse()
       return version.Version >= 0 and #version.HotFixFileMD5 > 0]], "true"},
    {[[local manager = Core.ResEditorLoadManager.Instance
       return manager:SuffixName("ResFile/Scenes/1001/height") .. manager:SuffixName("game_config")]],
     ".bytes.txt"},
    {[[return Core.FileDecrypt.DecryptForBytes("wuk\1\1\1\1`cbeg", "\2")]], "abcde"},
}

local failures = {}
for _, case in ipairs(cases) do
    lua("outcome = select(2, pcall(function() " .. case[1] .. " end))")
    for _ = 1, 60 do
        if lua("return outcome == nil") then wait() end
    end
    local outcome = lua("return tostring(outcome)")
    if outcome ~= case[2] then failures[#failures + 1] = case[1] .. "\n    gives " .. outcome end
end
assert(#failures == 0, "\n" .. table.concat(failures, "\n"))
