#include "update/version/CheckHotFixManager.h"

#include <utility>

#include "core/events/EventManager.h"
#include "core/events/EventNameDefine.h"
#include "core/frame/Updater.h"
#include "engine/base/Time.h"
#include "resource/bundles/SandBoxResManager.h"
#include "update/chain/StartupMsgBox.h"
#include "update/chain/StartupProgressPanel.h"
#include "update/version/ConnectAMS.h"
#include "update/version/HotFixVerCheck.h"

namespace game {

using engine::Action;

namespace {

constexpr char kUpdate[] = "CheckHotFixManager";
// Longer than a stalled try and the pause after it: the next one may well succeed.
constexpr float kPatienceSeconds = 15;

/// It is known what is to be downloaded, and what was.
bool IsOver() {
    return HotFixVerCheck::Instance().isCompCompare && SandBoxResManager::Instance().IsCompParse();
}

}  // namespace

void CheckHotFixManager::Check() {
    Await(Action::Closure(
        [] { EventManager::Instance().SendEvent(EventNameDefine::EVENT_CHECK_HOT_COMP); }));
}

void CheckHotFixManager::Await(Action whenOver) {
    if (IsOver()) return whenOver();
    whenOver_ = std::move(whenOver);
    stuckSeconds_ = 0;
    StartupProgressPanel::ShowWnd(eStartupPanelType::CheckHotFix);
    Updater::Instance().AddUpdate(kUpdate, Action::To<&CheckHotFixManager::OnUpdate>(this));
}

void CheckHotFixManager::OnUpdate() {
    if (!IsOver()) {
        HotFixVerCheck& check = HotFixVerCheck::Instance();
        EventManager::Instance().SendEvent(EventNameDefine::EVENT_STARTUP_PROGRESS_CHANGE,
                                           check.CurStep(), check.TotalStep());
        return TellPlayer();
    }
    Updater::Instance().RemoveUpdate(kUpdate, Action::To<&CheckHotFixManager::OnUpdate>(this));
    if (std::exchange(wasTold_, false)) ConnectAMS::HideWnd();
    std::exchange(whenOver_, nullptr)();
}

void CheckHotFixManager::TellPlayer() {
    const std::int32_t step = HotFixVerCheck::Instance().CurStep();
    // Another window may have informed the player already.
    const bool isTold = ConnectAMS::IsShow() || StartupMsgBox::IsShow();
    if (isTold || std::exchange(lastStep_, step) != step) stuckSeconds_ = 0;
    stuckSeconds_ += engine::Time::Frame();
    if (stuckSeconds_ < kPatienceSeconds) return;
    stuckSeconds_ = 0;
    if (HotFixVerCheck::Instance().ShowFailure()) return;
    wasTold_ = true;
    ConnectAMS::ShowWnd(/*isLoading=*/false, Action::To<&ConnectAMS::HideWnd>());
}

}  // namespace game
