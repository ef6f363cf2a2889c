/*
 * Starts the native crash-report agent and hands it scene values, with one helper making the
 * native calls. In the editor and on Windows the helper returns first, so callers need no platform
 * check.
 */
#include "platform/services/InitPralix.h"

#include "core/config/BuildSettings.h"
#include "core/config/GameConfig.h"
#include "core/config/SystemDefine.h"
#include "platform/SdkManager.h"
#include "platform/proxy/NativeLayer.h"

namespace game {

namespace {

void Call(const char* method, const NativeLayer::Arguments& arguments) {
    if (SystemDefine::IS_VELT_EDITOR || SystemDefine::IS_VELT_STANDALONE_WIN) return;
    NativeLayer::current().CallStatic(InitPralix::kNativeClass, method, arguments);
}

/// Which product of the service this is.
std::string AppId() {
    // A configured id wins on every platform; the build settings, with their own ids for Pyx and
    // Rosk, are asked only when it is empty.
    const std::string id = GameConfig::Instance().GetStringValue("pralixappid");
    if (!id.empty()) return id;
    switch (SdkManager::Platform()) {
        case PlatformExt::Pyx:
            return BuildSettings::Get("pralix_appid_pyx");
        case PlatformExt::Rosk:
            return BuildSettings::Get("pralix_appid_rosk");
        default:
            return BuildSettings::Get("pralix_appid");
    }
}

}  // namespace

void InitPralix::InitPralixSDK() {
    Call("SetDebugMode", {"true"});
    Call("Start", {AppId()});
    Call("HandleExceptions", {"true"});
}

void InitPralix::AddSceneValue(const std::string& name, const std::string& value) {
    Call("AddSceneValue", {name, value});
}

}  // namespace game
