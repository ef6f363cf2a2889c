#include "update/package/ForceChangePackageManager.h"

#include "core/config/AppConst.h"
#include "core/config/GameConfig.h"
#include "core/events/EventManager.h"
#include "core/events/EventNameDefine.h"
#include "update/chain/StartupProgressPanel.h"
#include "update/version/AllVerCheck.h"

namespace game {

void ForceChangePackageManager::Check() {
    const bool mayPlay =
        AllVerCheck::Instance().ForceGameVer < GameConfig::Instance().GetIntValue("game_ver");
    if (mayPlay || AppConst::ApkURL.empty()) return CompCheck();
    StartupProgressPanel::ShowWnd(eStartupPanelType::ForceChangePackage);
}

void ForceChangePackageManager::CompCheck() {
    EventManager::Instance().SendEvent(EventNameDefine::EVENT_FORCE_CHANGE_PACKAGE);
}

}  // namespace game
