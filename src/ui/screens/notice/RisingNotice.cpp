#include "ui/screens/notice/RisingNotice.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/layout/LayoutPart.h"
#include "resource/bundles/FontManager.h"
#include "script/queries/LuaColorManager.h"
#include "ui/framework/windows/UIRootManager.h"

namespace game {

namespace {

constexpr float kRiseSpeed = 70;
constexpr float kOpaqueSeconds = 1;
constexpr float kFadeSeconds = 0.5f;

}  // namespace

void RisingNotice::Initialize() {
    PooledNoticeChannel::Initialize();
    container_ = FindContainer(UIRootManager::Instance().NotifyLv1(), look_.container);
    if (container_) container_->Owner().SetActive(true);
}

void RisingNotice::AddNotify(const engine::Args& param) {
    waiting_.push_back({param->front().Text()});
}

bool RisingNotice::Advance(NoticeItemInfo& item, float frameSeconds) {
    engine::Transform& place = item.object->GetTransform();
    place.SetLocalPosition(place.LocalPosition() + engine::kUp * (kRiseSpeed * frameSeconds));
    const float faded = std::max(item.elapse - kOpaqueSeconds, 0.0f) / kFadeSeconds;
    item.object->GetOrAdd<engine::CanvasGroup>().alpha = 1 - faded;
    return faded < 1;
}

void RisingNotice::ShowNotify() {
    if (waiting_.empty()) return;
    NoticeItemInfo* item =
        NewItem(container_, TakeWaiting(), LuaColorManager::ColorX(LuaColorEnum::White));
    if (item == nullptr) return;
    item->text->Set<&engine::TextSettings::font>(
        engine::Handle(FontManager::Instance().GetFont(look_.font)));
    if (look_.alignment) item->text->Set<&engine::TextSettings::anchor>(*look_.alignment);
    item->object->GetOrAdd<engine::CanvasGroup>().alpha = 1;
    engine::LayoutPart::RebuildNow(item->Rect());
    item->SetActive(true);
}

}  // namespace game
