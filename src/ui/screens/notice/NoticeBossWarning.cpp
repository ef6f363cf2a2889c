#include "ui/screens/notice/NoticeBossWarning.h"

#include <algorithm>

#include "actor/Ghost.h"
#include "actor/registry/GhostMgr.h"
#include "core/events/EventManager.h"
#include "core/events/EventNameDefine.h"
#include "engine/ui/Image.h"
#include "engine/ui/layout/LayoutPart.h"
#include "script/queries/LanguageMnager.h"
#include "script/queries/LuaColorManager.h"
#include "ui/framework/text/TextColorUtil.h"
#include "ui/framework/windows/UIRootManager.h"

namespace game {

namespace {

constexpr int kWarningText = 81141;
constexpr int kFontSize = 28;
constexpr float kLineHeight = 40;
constexpr float kPopSeconds = 0.5f;  // to shrink from double size, and to fade
constexpr float kSeconds = 3.5f;
constexpr engine::Vector2 kSize{460, 60};
constexpr engine::Vector2 kMargin{70, 10};

bool IsOver(int boss) {
    if (boss == 0) return false;
    const Ghost* ghost = GhostMgr::Instance().GetGhost(boss);
    return ghost == nullptr || ghost->CheckGhostState(GhostStateType::Die);
}

}  // namespace

void NoticeBossWarning::Initialize() {
    PooledNoticeChannel::Initialize();
    EventManager::Instance().RegistEvent(
        EventNameDefine::EVENT_BEGIN_CHANGE_SCENE, "NoticeBossWarning",
        EventHandler::To<&NoticeBossWarning::OnChangedInRangeNpcState>(this));
    const auto* container = FindContainer(UIRootManager::Instance().NotifyLv2(), "BossWarning");
    if (container == nullptr) return;
    container->Owner().SetActive(true);
    board_ = &MakeContainer("Board", container->GetTransform(), container->Size());
    texts_ = &MakeContainer("Text", container->GetTransform(), container->Size());
}

void NoticeBossWarning::AddNotify(const engine::Args& param) {
    const int* boss = param->size() > 2 ? param->at(2).If<int>() : nullptr;
    waiting_.push_back(
        {.text = LanguageMnager::Get(kWarningText), .boss = boss != nullptr ? *boss : 0});
}

bool NoticeBossWarning::Advance(BossWarning& item, float /*frameSeconds*/) {
    item.ShowBackground(kSize + kMargin);
    item.Rect().SetSize(kSize + kMargin);  // a reused item shows its background already
    item.SetScale(std::max(2 - item.elapse / kPopSeconds, 1.0f));
    item.SetAlpha(std::clamp((kSeconds - item.elapse) / kPopSeconds, 0.0f, 1.0f));
    return item.elapse < kSeconds && !IsOver(item.boss);
}

void NoticeBossWarning::ShowNotify() {
    std::erase_if(waiting_, [](const NoticeInfo& warning) { return IsOver(warning.boss); });
    if (waiting_.empty()) return;
    const int boss = waiting_.front().boss;
    BossWarning* item =
        NewItem(board_, TakeWaiting(), LuaColorManager::ColorX(LuaColorEnum::Cue), kFontSize);
    if (item == nullptr) return;
    item->boss = boss;
    // One from the pool still has its background, which would keep this size.
    if (auto* background = item->object->Get<engine::Image>()) background->SetEnabled(false);
    item->Rect().SetSize(kSize);
    PlaceBelow(item->text->GetTransform(), texts_->GetTransform());
    engine::LayoutPart::RebuildNow(item->Rect());
    for (const auto& graphic : item->graphics) {
        auto* text = dynamic_cast<engine::Label*>(graphic.get());
        if (text != nullptr) TextColorUtil::SetTextColor(*text, TextColorUtil::ColorStyle::Yellow);
    }
    item->SetActive(true);
    for (std::size_t i = 0; i < items_.size(); ++i) {
        items_[i].SetHeight(kLineHeight * static_cast<float>(items_.size() - 1 - i));
    }
}

}  // namespace game
