#include "ui/screens/notice/NoticeRollNum.h"

#include <utility>

#include "resource/bundles/FontManager.h"
#include "resource/bundles/ResourceManager.h"
#include "ui/framework/windows/UIRootManager.h"
#include "ui/screens/notice/NoticeItemInfo.h"
#include "ui/screens/notice/RollNumber.h"

namespace game {

namespace {

std::int64_t NumberOf(const engine::Value& value) {
    return value.IsNull() ? 0 : value.Number<std::int64_t>();
}

}  // namespace

void NoticeRollNum::Initialize() {
    container_ = FindContainer(UIRootManager::Instance().NotifyLv2(), "RollNum");
    if (container_) container_->Owner().SetActive(true);
    template_ = ResourceManager::Instance().LoadBundle<engine::SceneObject>(
        std::string(kNoticeTemplates) + "RollNumber");
}

void NoticeRollNum::AddNotify(const engine::Args& param) {
    constexpr float kCountSeconds = 1;
    if (param->size() != 3) return;
    const std::int64_t before = NumberOf((*param)[1]);
    const std::int64_t now = NumberOf((*param)[2]);
    std::int64_t gain = 0;
    if (now <= before || __builtin_sub_overflow(now, before, &gain)) return;
    if (!item_) MakeItem();
    auto* number = item_ ? item_->Get<RollNumber>() : nullptr;
    if (number == nullptr) return;
    item_->SetActive(true);
    number->SetData(param->front().Text(), 0, gain, kCountSeconds);
}

void NoticeRollNum::MakeItem() {
    if (!template_ || !container_) return;
    item_ = &engine::Instantiate(*template_);
    item_->SetName("RollNum");
    PlaceBelow(item_->GetTransform(), container_->GetTransform());
    item_->GetTransform().SetLocalPosition({32, -180, 0});
    const engine::Handle font(FontManager::Instance().GetFont("new_battlenum"));
    for (const auto& text : item_->AllInChildren<engine::Label>()) {
        text->Set<&engine::TextSettings::font>(font);
    }
}

void NoticeRollNum::RmvNotify(const engine::SceneObject* go) {
    if (go == item_.get()) RmvAllNotify();
}

void NoticeRollNum::RmvAllNotify() { engine::Destroy(std::exchange(item_, {}).get()); }

}  // namespace game
