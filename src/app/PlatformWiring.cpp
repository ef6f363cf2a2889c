#include "app/PlatformWiring.h"

#include <memory>
#include <stdexcept>
#include <string>

#include "core/util/QFileUtils.h"
#include "net/WebDoors.h"
#include "platform/BuryingPointMgr.h"
#include "platform/InitPralix.h"
#include "platform/PlatformDoors.h"
#include "platform/SDKEventManager.h"
#include "platform/SdkManager.h"
#include "platform/proxy/ScriptedNativeLayer.h"
#include "session/SessionDoors.h"
#include "update/version/AllVerCheck.h"
#include "update/version/VerCheck.h"

namespace game {

namespace {

class Host : public WebHost {
public:
    std::int32_t DataVersion() const override {
        return VerCheck::Instance().GetVersion(eAllVer::local);
    }
    std::string ClientVersion() const override { return AllVerCheck::Instance().CurGameVersion(); }
    void KeepTrackingPoint(std::int32_t type) override {
        BuryingPointMgr::Instance().AddCacheBuryingPointCacheInfo(type);
    }
    std::string FullChannelId() const override { return SdkManager::Instance().GetFullChannelID(); }
    std::int32_t PlatformNumber() const override {
        return static_cast<std::int32_t>(SdkManager::Platform());
    }
    void CheckDomain(const std::string& info) override {
        SDKEventManager::CheckDomain(JsonObject(info));
    }
    void SetSceneValue(const std::string& name, const std::string& value) override {
        InitPralix::AddSceneValue(name, value);
    }
};

class SessionPlatform : public Platform {
public:
    int Number() const override { return static_cast<int>(SdkManager::Platform()); }
    void SwitchAccount() override { SdkManager::Instance().SwitchReq(); }
    void AskToExit() override { SdkManager::Instance().ExitReq(); }
    void Exit() override { SdkManager::Leave(); }
    void Report(PlatformConfig moment) override {
        SdkManager& platform = SdkManager::Instance();
        switch (moment) {
            case PlatformConfig::OP_SELEC_SERVICE:
                return platform.OnReportSelectSetvice();
            case PlatformConfig::OP_CREATE_ROLE:
                return platform.OnReportCreateRole();
            case PlatformConfig::OP_ENTER_GAME:
                return platform.OnReportEnterGame();
            case PlatformConfig::OP_ROLE_LEVEL_CHANGE:
                return platform.OnReportLevelChange();
            case PlatformConfig::OP_EXIT_GAME:
                return platform.OnReportExitGame();
        }
    }
};

std::unique_ptr<NativeLayer> StandIn(const Options& options) {
    if (options.profile == Profile::Desktop) {
        return std::make_unique<ScriptedNativeLayer>(ScriptedNativeLayer::kDesktop);
    }
    std::string script = ScriptedNativeLayer::kPhone;
    if (!options.nativeFile.empty()) {
        const auto text = QFileUtils::ReadBinary(options.nativeFile);
        if (!text) throw std::runtime_error("cannot read " + options.nativeFile);
        script = text->View();
    }
    return std::make_unique<ScriptedNativeLayer>(script,
                                                 options.engine.dataFolder + "/native_calls.txt");
}

}  // namespace

void OpenPlatformDoors(const Options& options) {
    PlatformDoors::native = StandIn(options);
    WebDoors::host = std::make_unique<Host>();
    SessionDoors::platform = std::make_unique<SessionPlatform>();
}

}  // namespace game
