-- The boot module: the client runs it first, and then asks for one module after the other until
-- there is none left. The shared modules run first, then the logic of the features.
local Features = require("LuaLogic/Define/Features")
local modules = {
    "LuaLogic/Define/FuncIds",
    "LuaLogic/Define/Base",
    "LuaLogic/Manager/Language",
    "LuaLogic/Manager/Colors",
    "LuaLogic/Manager/Messages",
}
for _, path in ipairs(Features.Modules("logic", "LuaLogic/Manager")) do
    modules[#modules + 1] = path
end
local asked = 0

function get_num_wait_require()
    asked = asked + 1
    return modules[asked] or ""
end

function execute_require(path) require(path) end

-- All of them have run.
function require_all() AllScriptsRun = true end

-- For developers: reads the tables and texts again while the game runs. Windows get their new code when
-- they are opened anew; the managers go on, for the client holds their functions.
function overloaded()
    -- All are forgotten first, since tables and texts are merged from other modules of these folders.
    local tables = {}
    for path, content in pairs(package.loaded) do
        if path:find("^LuaLogic/Data/") or path:find("^LuaLogic/Language/") then
            tables[path], package.loaded[path] = content, nil
        end
    end
    for path, old in pairs(tables) do
        -- One with a mistake stays as it is until the next reload.
        Features.Try(function()
            local new = require(path)
            -- Others hold the old table, so it takes over what the new one has.
            for key in pairs(old) do old[key] = new[key] end
            for key, value in pairs(new) do old[key] = value end
        end)
        package.loaded[path] = old
    end

    -- The login window opens that of a step, which is no longer the first one.
    local windows = Core.UIMgr and Core.UIMgr.Instance
    local login = windows and windows:GetUI(Core.UINameEnum.LoginUI)
    if not login then return end
    -- The news and the terms lead on to the step that they cover.
    for _, panel in ipairs {5015, 5016} do Core.EventManager.Instance:SendEvent(panel, 0, 0) end
    local step = "LoginInterim"
    for window, its in pairs {Login = "Login", Prepare = "Prepare", ServerList = "ServerList",
                              CharacterSelect = "CharacterList", CreateCharacter = "CreateCharacter"} do
        if windows:GetUIStateEx(Core.UINameEnum[window]) then step = its end
    end
    Core.OverloadedLua.Instance:AddParam(login.gameObject, {Core.LoginShowStep[step]})
end
