#pragma once

#include <string>

#include "engine/base/Delegate.h"
#include "engine/input/PointerHandler.h"
#include "engine/scene/SceneObject.h"
#include "engine/system/Window.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/controls/ScrollView.h"

namespace game {

/// A button that tells a tap from a drag by the distance between press and release. With an
/// `action` it passes drags on to the scroll view around it; without one it swallows them. Buttons
/// in one grid layout are a single-choice group: only the one tapped last shows its `mDownImage`.
class ActivityButton final : public engine::Component, public engine::PointerHandler {
public:
    using Tapped = engine::Delegate<void(engine::SceneObject*)>;
    using Pointed = engine::Delegate<void(engine::SceneObject*, const engine::PointerEvent&)>;

    /// Adds it where it is missing.
    static ActivityButton& Get(engine::SceneObject& obj) { return obj.GetOrAdd<ActivityButton>(); }
    /// Returns the element's parent or grandparent if that has a grid layout, else null.
    engine::Transform* GetParent(const engine::Transform& tran) const;

    Tapped action;
    Pointed onUpAction;  // each release, tap or not
    Pointed beginDragAction, dragAction, endDragAction, dropAction;
    engine::Handle<engine::Image> mDownImage;
    engine::Handle<engine::Label> mText;
    std::string rewardKey;          // free for scripts
    float clickThresholdValue = 4;  // pixels on a screen 720 high

    /// Sets an `action` that takes no object.
    void SetAction(engine::Action onTap);
    /// Performs a tap.
    void PointClick();
    /// Hides `mDownImage`.
    void ClickUp();
    engine::Label* text() const { return mText.get(); }
    /// Returns the first direct child of that name.
    engine::Transform* GetTransform(const std::string& name) const;
    using Component::GetTransform;

    void OnPointerDown(const engine::PointerEvent& event) override;
    void OnPointerUp(const engine::PointerEvent& event) override;
    /// Keeps the engine's click from the buttons above.
    void OnPointerClick(const engine::PointerEvent&) override {}
    void OnBeginDrag(const engine::PointerEvent& event) override;
    void OnDrag(const engine::PointerEvent& event) override;
    void OnEndDrag(const engine::PointerEvent& event) override;
    void OnDrop(const engine::PointerEvent& event) override { dropAction(&Owner(), event); }

private:
    static constexpr int kNoPointer = -1;

    void PassDrag(const Pointed& callback, engine::PointerHook hook,
                  const engine::PointerEvent& event);

    engine::Vector2 pressPosition_{0};
    int pressPointer_ = kNoPointer;
    engine::Handle<engine::ScrollView> scrolled_;  // the list that a drag on this button moves
    float screenScale_ = static_cast<float>(engine::Window::Height()) / 720;
};

}  // namespace game
