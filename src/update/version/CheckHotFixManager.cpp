#include "update/version/CheckHotFixManager.h"

#include "core/config/AppConst.h"
#include "core/events/EventManager.h"
#include "core/events/EventNameDefine.h"
#include "core/frame/Updater.h"
#include "update/chain/StartupProgressPanel.h"
#include "update/version/HotFixVerCheck.h"

namespace game {

void CheckHotFixManager::Check() {
    if (HotFixVerCheck::Instance().isCompCompare || AppConst::IS_SH) {
        EventManager::Instance().SendEvent(EventNameDefine::EVENT_CHECK_HOT_COMP);
        return;
    }
    StartupProgressPanel::ShowWnd(eStartupPanelType::CheckHotFix);
    Updater::Instance().AddUpdate("CheckHotFixManager",
                                  engine::Action::To<&CheckHotFixManager::OnUpdate>(this));
}

void CheckHotFixManager::OnUpdate() {
    HotFixVerCheck& check = HotFixVerCheck::Instance();
    EventManager& bus = EventManager::Instance();
    if (!check.isCompCompare) {
        bus.SendEvent(EventNameDefine::EVENT_STARTUP_PROGRESS_CHANGE, check.CurStep(),
                      check.TotalStep());
        return;
    }
    Updater::Instance().RemoveUpdate("CheckHotFixManager",
                                     engine::Action::To<&CheckHotFixManager::OnUpdate>(this));
    bus.SendEvent(EventNameDefine::EVENT_CHECK_HOT_COMP);
}

}  // namespace game
