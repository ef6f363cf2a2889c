#pragma once

#include "core/Upcall.h"
#include "engine/base/Delegate.h"
#include "engine/scene/SceneObject.h"
#include "script/extensions/VeltExtend.h"

namespace engine {
class Camera;
}  // namespace engine

namespace game {

enum class eCheckPointType { None = 0, UI = 1, Obj = 2 };

/// Calls back at each press of the pointer, by whether it hits this widget, or only when it hits
/// this object in the world.
class CheckPointerOverObject final : public engine::Component {
public:
    /// Returns the camera that shows the world, or null.
    static inline Upcall<engine::Camera*()> mainCamera{"CheckPointerOverObject::mainCamera"};

    /// Adds it where it is missing.
    static CheckPointerOverObject& Get(engine::SceneObject& obj);
    /// Whether an image that can be seen lies under the pointer.
    static bool CheckPointUI();
    static bool CheckPointUI(engine::Vector2 pixel);

    void SetUICheckData(engine::Action actionOver, engine::Action actionSide,
                        VeltExtend::Objects include);
    void SetObjCheckData(engine::Action actionOver, bool bNoPointUI);

    void OnFrame() override;

private:
    bool IsHitInWorld() const;

    engine::Action actionOver_;
    engine::Action actionSide_;
    VeltExtend::Objects include_;  // whose hits count as well
    eCheckPointType checkType_ = eCheckPointType::None;
    bool isNoPointUI_ = false;  // an image in front keeps presses away
};

}  // namespace game
