#include "combat/hits/HPFlyNumMgr.h"

#include "combat/hits/HPFlyNumCommon.h"
#include "combat/hits/HPFlyNumUtils.h"
#include "core/frame/GameStateMgr.h"
#include "ui/framework/windows/UIMgr.h"

namespace game {

HPFlyNumMgr::HPFlyNumMgr() = default;
HPFlyNumMgr::~HPFlyNumMgr() = default;

void HPFlyNumMgr::Initialize() {
    panel_ = std::make_unique<HPFlyNumCommon>();
    panel_->Initialize();
    HPFlyNumUtils::LoadAnim();
    HPFlyNumUtils::LoadFontTextDictionary();
    HPFlyNumUtils::LoadOffsetDictionary();
}

void HPFlyNumMgr::Dispose() { panel_.reset(); }

bool HPFlyNumMgr::IsSomeNoFlyPanelAlive() const {
    return UIMgr::Instance().GetUIStateEx(UINameEnum::FittingRoomPanel);
}

bool HPFlyNumMgr::IsFull() const { return panel_ && panel_->IsFull(); }

void HPFlyNumMgr::showHPFlyNum(FontType type, std::string_view text, int target, float dir) {
    if (!panel_ || IsSomeNoFlyPanelAlive() || GameStateMgr::getState() == GameState::Loading) {
        return;
    }
    panel_->showHPFlyNum(type, text, target, dir);
}

}  // namespace game
