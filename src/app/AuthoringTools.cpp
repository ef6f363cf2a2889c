#include "app/AuthoringTools.h"

#include <fmt/format.h>

#include <filesystem>

#include "app/Options.h"
#include "engine/scene/SceneObject.h"
#include "engine/system/Device.h"
#include "resource/bundles/ResourceManager.h"
#include "session/Global.h"
#include "ui/framework/windows/UIMgr.h"
#include "ui/framework/windows/UINameEnum.h"
#include "ui/screens/login/LoginUIMgr.h"
#include "world/authoring/MapBlockMaker.h"
#include "world/authoring/SceneZip.h"
#include "world/authoring/WindowDll.h"

namespace game {

namespace {

/// `project` is opened if there is such a file.
engine::Routine ReplaceTitle(std::string project) {
    while (LoginUIMgr::Instance() == nullptr) co_await engine::Wait::NextFrame();
    co_await engine::Wait::NextFrame();
    for (const auto& [index, window] : UIMgr::Instance().GetAllShow())
        UIMgr::Instance().KillWindow(index);
    LoginUIMgr::DestroyDLBJ();
    const auto* scene = ResourceManager::Instance().LoadBundle<engine::SceneObject>(
        "ResFile/Tools/MapBlockMaker", /*isHotRes=*/true, /*isCompUnload=*/false);
    if (scene == nullptr) co_return;
    engine::Instantiate(*scene);
    while (!MapBlockMaker::Instance) co_await engine::Wait::NextFrame();
    if (std::filesystem::exists(project)) MapBlockMaker::Instance->Load(project);
}

}  // namespace

bool RunScenePacker(const Options& options) {
    if (!options.sceneToPack.empty()) {
        SceneZip::Zip(options.sceneToPack, options.file);
        return true;
    }
    if (options.sceneToUnpack == 0) return false;
    engine::Device::SetPaths(options.engine.dataFolder, options.engine.packageFolder);
    SceneZip::UnZip(options.file, options.sceneToUnpack);
    return true;
}

void StartBlockTool(const std::string& file) {
    std::filesystem::path name(file);
    for (const char* extension : {".ps", ".lua", ".bytes"}) {  // not that of `map.1003`
        if (name.extension() == extension) name.replace_extension();
    }
    const auto named = [name](const std::string& extension) {
        return fmt::format("{}.{}", name.string(), extension);
    };
    WindowDll::chooser = decltype(WindowDll::chooser)::Closure(
        [named](const OpenFileName& request) { return std::optional(named(request.defExt)); });
    Global::Instance().StartRoutine(ReplaceTitle(named("ps")));
}

}  // namespace game
