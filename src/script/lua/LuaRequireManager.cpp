/*
 * Finds the text behind a module path and feeds it to Lua's `require`. `Init` hooks
 * `CustomLoaderMethod` into the environment and requires the boot module; from then on each path
 * that Lua asks the loader for is noted in `readyRequirePath_` and looked up in the preloaded
 * texts, on the disk or in a bundle. `Overloaded` uses those notes to make Lua forget the modules
 * and boots anew. The static helpers turn module paths into file paths.
 */
#include "script/lua/LuaRequireManager.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "core/config/AppConst.h"
#include "core/util/QFileUtils.h"
#include "engine/base/Text.h"
#include "engine/system/Address.h"
#include "engine/system/Device.h"
#include "script/lua/LuaComponent.h"
#include "script/lua/LuaPreLoadStep.h"
#include "script/lua/PackageText.h"

namespace game {

namespace {

constexpr const char* kBootModule = "LuaLogic/EngineMain/RequireFile.lua";

void RemoveAll(std::string& text, std::string_view part) {
    // The search goes on at the place of the cut, not before it: taking "ab" out of "aabb" leaves
    // "ab".
    for (std::size_t at = 0; (at = text.find(part, at)) != std::string::npos;) {
        text.erase(at, part.size());
    }
}

}  // namespace

void LuaRequireManager::Init() {
    engine::Lua& lua = LuaComponent::luaEnv();
    // The environment outlives a reload, and `Overloaded` comes through here again; without the
    // flag the loader would be added twice.
    if (!std::exchange(isRegistered_, true)) {
        lua.AddLoader([this](const std::string& path) { return CustomLoaderMethod(path); });
    }
    RequireFire(kBootModule);
}

void LuaRequireManager::Overloaded() {
    const engine::Value loaded = LuaComponent::luaEnv().Run("return package.loaded", "chunk")[0];
    // Lua answers a repeated `require` from `package.loaded`; only a cleared entry makes it ask
    // the loader again. The set is swapped out first, so that `Init` fills a fresh one.
    for (const std::string& path : std::exchange(readyRequirePath_, {})) {
        (*loaded.If<LuaTable>())->Set(path, nullptr);
    }
    Init();
}

void LuaRequireManager::RequireFire(const std::string& fileName) {
    LuaComponent::CallGlobalLuaFunction("require", {fileName});
}

std::optional<std::string> LuaRequireManager::CustomLoaderMethod(const std::string& path) {
    // Noted before the lookup, so paths without a text are in the set too.
    readyRequirePath_.insert(path);
    return GetLuaContextByte(path);
}

std::optional<std::string> LuaRequireManager::GetLuaContextByte(const std::string& path) const {
    if (const std::string* text = LuaPreLoadStep::Instance().GetContent(path)) return *text;
    const std::string file = WithEnding(path);
    if (IsActivityScript(file)) return GetFileTextStr(file);
    return PackageText::Load(AppConst::LuaDir + file);
}

std::optional<std::string> LuaRequireManager::GetLuaContext(std::string path) {
    path = WithEnding(std::move(path));
    // Comes after the ending is added: "a/b.txt" becomes "a/b.txt.lua" and then "a/b.lua", and
    // "a/b.lua.txt" gives the same.
    RemoveAll(path, ".txt");
    if (IsActivityScript(path)) return GetFileTextStr(path);
    if (path.find('/') == std::string::npos) {
        throw std::invalid_argument("the script path " + path + " contains no folder");
    }
    return PackageText::Load(AppConst::LuaDir + path);
}

std::string LuaRequireManager::GetFileTextStr(const std::string& path) {
    return std::string(engine::WithoutMark(QFileUtils::GetByteFromPath(HandlePath(path)).View()));
}

std::string LuaRequireManager::HandlePath(const std::string& ori) {
    std::string path = ori;
    std::ranges::replace(path, '\\', '/');
    std::string folder = AppConst::LocalActivityDir();
    // Each branch makes the path relative to the folder it picks.
    // "LuaLogic/EngineMain/RequireFile.lua" becomes "EngineMain/RequireFile.lua" below
    // `LuaLogicPath`.
    if (path.starts_with(folder)) {
        path.erase(0, folder.size());
    } else if (path.find("LuaLogic") != std::string::npos) {
        RemoveAll(path, "LuaLogic/");
        if (path.find(".txt") != std::string::npos) path.resize(path.size() - 4);
        folder = LuaLogicPath() + "/";
    } else {
        RemoveAll(path, "Lua/");
        folder = engine::Device::DataPath() + "/ResFile/Lua/";
    }
    // Last, since removing parts of a path can join two dots.
    if (!engine::IsPathInside(path)) {
        throw std::invalid_argument("the script path " + ori + " leaves the script folders");
    }
    return folder + path;
}

std::string LuaRequireManager::LuaLogicPath() {
    std::string folder = engine::Device::DataPath();
    const std::size_t project = folder.find("/Client/Assets");
    if (project == std::string::npos) {
        throw std::runtime_error("only a project folder has scripts on the disk, not " + folder);
    }
    // "/work/Client/Assets" is cut to "/work" and gives "/work/Client_lua_logic".
    folder.resize(project);
    return folder + "/Client_lua_logic";
}

std::string LuaRequireManager::GetPathFileName(const std::string& path) {
    const std::size_t slash = path.rfind('/');
    // Without a folder the name keeps its ending: "b.lua" stays as it is, while "a/b.lua" gives
    // "b".
    if (slash == std::string::npos) return path;
    const std::string name = path.substr(slash + 1);
    return name.substr(0, name.rfind('.'));
}

std::string LuaRequireManager::WithEnding(std::string path) {
    return path.find(".lua") == std::string::npos ? path + ".lua" : path;
}

bool LuaRequireManager::IsActivityScript(const std::string& path) {
    return path.find(AppConst::LocalActivityDir()) != std::string::npos;
}

}  // namespace game
