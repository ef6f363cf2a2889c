#include "update/chain/PreFlowManager.h"

#include "core/events/EventManager.h"
#include "core/events/EventNameDefine.h"
#include "core/frame/Updater.h"
#include "update/chain/StartupProgressPanel.h"
#include "update/version/AllVerCheck.h"

namespace game {

void PreFlowManager::Check() {
    if (AllVerCheck::Instance().downsuccess) return BeginEnterPreFlow();
    Updater::Instance().AddUpdate("PreFlowManager",
                                  engine::Action::To<&PreFlowManager::OnUpdate>(this));
}

void PreFlowManager::OnUpdate() {
    if (!AllVerCheck::Instance().downsuccess) return;
    Updater::Instance().RemoveUpdate("PreFlowManager",
                                     engine::Action::To<&PreFlowManager::OnUpdate>(this));
    BeginEnterPreFlow();
}

void PreFlowManager::BeginEnterPreFlow() {
    StartupProgressPanel::HideWnd();
    EventManager::Instance().SendEvent(EventNameDefine::EVENT_ENTER_PRE_FLOW);
}

}  // namespace game
