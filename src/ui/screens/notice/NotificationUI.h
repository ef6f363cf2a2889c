#pragma once

#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace game {

/// A stack of texts below its object, the newest at the bottom. Each is a copy of a template.
class NotificationUI final : public engine::Component {
public:
    /// The one that started last.
    static inline engine::Handle<NotificationUI> Instance;

    engine::Handle<engine::SceneObject> mNotificationItem;
    std::vector<engine::Handle<engine::SceneObject>> mNotificationList;  // the oldest first

    void AddNotification(const std::string& text, const engine::Color& textColor);
    /// The others stay where they are until the next one comes.
    void RemoveNotification(engine::SceneObject* obj);

    void OnStarted() override { Instance = this; }
};

/// Hides its object a second after `PopIconObj`.
class NotityIconItem final : public engine::Component {
public:
    void PopIconObj() { StartRoutine(HideLater()); }

private:
    engine::Routine HideLater();
};

/// A marker without behaviour, which templates may carry.
class Root final : public engine::Component {};

}  // namespace game
