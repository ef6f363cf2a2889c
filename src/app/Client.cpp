#include "app/Client.h"

#include <fmt/format.h>

#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "app/AuthoringTools.h"
#include "app/Classes.h"
#include "app/FirstScene.h"
#include "app/Upcalls.h"
#include "control/input/FullScreenOption.h"
#include "core/Upcall.h"
#include "core/config/BuildSettings.h"
#include "core/config/SystemDefine.h"
#include "core/frame/Main.h"
#include "core/frame/Updater.h"
#include "core/util/QFileUtils.h"
#include "debug/gm/GMManager.h"
#include "engine/Engine.h"
#include "engine/base/Json.h"
#include "engine/lua/SlowScripts.h"
#include "engine/play/PlayScript.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Font.h"
#include "platform/standin/ScriptedNativeLayer.h"
#include "resource/bundles/InternalResManager.h"
#include "script/hotfix/HotfixBase.h"
#include "script/lua/LuaComponent.h"
#include "update/chain/Startup.h"
#include "update/repair/RepairClientManager.h"

namespace game {

namespace {

std::unique_ptr<NativeLayer> MakeNativeLayer(const Options& options) {
    if (options.profile == Profile::Desktop) {
        return std::make_unique<ScriptedNativeLayer>(ScriptedNativeLayer::kDesktop);
    }
    std::string script = ScriptedNativeLayer::kPhone;
    if (!options.nativeFile.empty()) {
        const auto text = QFileUtils::ReadBinary(options.nativeFile);
        if (!text) throw std::runtime_error("cannot read " + options.nativeFile);
        script = text->View();
        try {
            engine::ParseJson(script);
        } catch (const engine::BadValue& fault) {
            throw std::runtime_error(options.nativeFile + ": " + fault.what());
        }
    }
    return std::make_unique<ScriptedNativeLayer>(script,
                                                 options.engine.dataFolder + "/native_calls.txt");
}

void RequireAllUpcalls() {
    const std::vector<std::string_view> unset = UpcallBase::Unset();
    if (unset.empty()) return;
    throw std::runtime_error(fmt::format("The client cannot start: these upcalls are not set: {}",
                                         fmt::join(unset, ", ")));
}

void HostPlayScripts(LocalServer* server) {
    engine::PlayScript::Host host;
    host.lua = [](const std::string& code) {
        const engine::ValueList results = LuaComponent::luaEnv().Run(code, "play script");
        return results.empty() ? engine::Value() : results.front();
    };
    if (server != nullptr)
        host.server = [server](const std::string& order) { return server->Ask(order); };
    engine::PlayScript::SetHost(std::move(host));
}

/// Texts are shown before any update can bring a font.
void LoadDefaultFont() {
    auto& resources = InternalResManager::Instance();
    engine::Object* font = resources.LoadBundle("InternalRes/Font/Text", /*layer=*/1,
                                                /*onlyLoadBundle=*/false, /*isCompUnload=*/false);
    resources.SetDontUnload("InternalRes/Font");
    engine::Font::SetDefault(dynamic_cast<engine::Font*>(font));
}

}  // namespace

Client::Client(const Options& options) : native_(MakeNativeLayer(options)) {
    DescribeClasses();
    SetUpcalls();
    NativeLayer::current.Set([this]() -> NativeLayer& { return *native_; });
    RequireAllUpcalls();

    BuildSettings::Read(options.engine.packageFolder + "/build_settings.txt");
    if (options.profile == Profile::Phone) SystemDefine::SetPhone();
    if (options.repair) RepairClientManager::Instance().Force();
    SystemDefine::isDeveloper = options.developer;
    if (!options.serverFile.empty()) server_ = std::make_unique<LocalServer>(options.serverFile);
    HostPlayScripts(server_.get());
    if (options.developer) {
        engine::SlowScripts::Watch(LuaComponent::luaEnv());
        engine::Engine::AddStep(engine::Engine::Step::Input,
                                engine::Action::To<&engine::SlowScripts::NextFrame>());
    }
    // For developers: F4 reloads the hot-update module. Scripts ask for F5 themselves.
    Updater::Instance().AddUpdate(
        "HotfixBase.UpdateScr",
        engine::Action::To<&HotfixBase::UpdateScr>(&HotfixBase::Instance()));
    Updater::Instance().AddUpdate("GMManager.OnUpdate",
                                  engine::Action::To<&GMManager::OnUpdate>(&GMManager::Instance()));

    MakeFirstScene();
    LoadDefaultFont();
    Main::Instance().Owner().Add<FullScreenOption>();
    Startup::Instance().Start();
    if (options.blockTool) StartBlockTool(options.file);
}

}  // namespace game
