#pragma once

#include <cstdint>

#include "engine/base/Delegate.h"
#include "engine/base/Math.h"

namespace engine {
class RectTransform;
class SceneObject;
class Transform;
}  // namespace engine

namespace game {

/// What the scripts' tutorial needs of the client: an overlay that points at one control.
class GuideTools {
public:
    /// `skip` is false when the control's action was performed.
    using Callback = engine::Delegate<void(bool skip)>;

    /// Returns the control's centre in the space of the UI root; zero for none.
    static engine::Vector2 GetItemPos(const engine::RectTransform* targetItem);
    /// With `type` 1 the overlay blocks all else and offers to skip. With `replace` a tap leaves
    /// the control's action to the caller. Above 0, `autoExcuteTime` are the seconds after which it
    /// taps by itself. Returns the overlay, the one of that id which the parent has already, or
    /// null without a control.
    static engine::SceneObject* LoadGuidePopClickPanel(std::int32_t gid, engine::SceneObject* icon,
                                                       std::int32_t type, bool replace,
                                                       Callback call_back,
                                                       engine::Transform* parent, bool auto_top,
                                                       float autoExcuteTime);
    /// Performs the click of the nearest control at or above `icon`, unless `replace`.
    static void CallObjecEvent(engine::SceneObject* icon, bool replace, std::int32_t id);
};

}  // namespace game
