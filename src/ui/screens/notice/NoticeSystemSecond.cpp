#include "ui/screens/notice/NoticeSystemSecond.h"

#include "engine/base/Text.h"
#include "engine/tween/Tweens.h"
#include "script/queries/LuaColorManager.h"
#include "ui/framework/windows/UIRootManager.h"
#include "ui/screens/notice/ScrollingNotice.h"

namespace game {

namespace {

void PopIn(engine::SceneObject& object) {
    object.SetActive(true);
    object.GetTransform().SetLocalScale(engine::Vector3(0.8f));
    engine::ScaleTo(object.GetTransform(), engine::Vector3(1), 0.2f);
}

}  // namespace

void NoticeSystemSecond::Initialize() {
    PooledNoticeChannel::Initialize();
    container_ = FindContainer(UIRootManager::Instance().NotifyLv2(), "SystemSecondBg");
}

void NoticeSystemSecond::AddNotify(const engine::Args& param) {
    std::string text(engine::Trimmed(param->front().Text()));
    if (items_.empty()) return ShowItem(text);
    waiting_.push_back({std::move(text)});
}

bool NoticeSystemSecond::Advance(NoticeItemInfo& line, float frameSeconds) {
    // It goes with the next turn at the latest, which may fall a frame short of its time.
    return line.elapse + frameSeconds < kSeconds;
}

void NoticeSystemSecond::ShowNotify() {
    if (!container_) return;
    engine::SceneObject& container = container_->Owner();
    if (items_.empty() && !waiting_.empty()) return ShowItem(TakeWaiting());
    if (items_.empty()) return container.SetActive(false);
    if (!container.ActiveSelf()) PopIn(container);
    if (const NoticeItemInfo* line = FirstInactive()) PopIn(*line->object);
}

void NoticeSystemSecond::ShowItem(const std::string& text) {
    const NoticeItemInfo* line =
        NewItem(container_, text, LuaColorManager::ColorX(LuaColorEnum::White));
    if (line == nullptr) return;
    line->Rect().SetSize({MeasureWithModelText(*line->text), line->Rect().Size().y});
}

}  // namespace game
