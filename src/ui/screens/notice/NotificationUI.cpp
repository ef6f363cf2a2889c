#include "ui/screens/notice/NotificationUI.h"

#include "ui/screens/notice/NoticeItemInfo.h"

namespace game {

void NotificationUI::AddNotification(const std::string& text, const engine::Color& textColor) {
    constexpr float kLineHeight = 33;
    if (!mNotificationItem) return;
    engine::SceneObject& item = engine::Instantiate(*mNotificationItem);
    PlaceBelow(item.GetTransform(), GetTransform());
    if (auto* label = item.Get<engine::Label>()) {
        label->SetContent(text);
        label->SetColor(textColor);
    }
    std::erase(mNotificationList, nullptr);
    mNotificationList.emplace_back(&item);
    float height = kLineHeight * static_cast<float>(mNotificationList.size());
    for (const auto& line : mNotificationList) {
        line->GetTransform().SetLocalPosition({0, height -= kLineHeight, 0});
    }
}

void NotificationUI::RemoveNotification(engine::SceneObject* obj) {
    std::erase(mNotificationList, engine::Handle(obj));
    engine::Destroy(obj);
}

engine::Routine NotityIconItem::HideLater() {
    co_await engine::Wait::Seconds(1);
    Owner().SetActive(false);
}

}  // namespace game
