#pragma once

#include "engine/scene/SceneObject.h"

namespace game {

/// Turns another object about its vertical axis, a degree for each pixel of a horizontal drag on
/// this one. The first pointer down owns the drag.
class DragItem final : public engine::Component {
public:
    engine::Handle<engine::SceneObject> mItem;

    void OnTouchDown(engine::SceneObject* go, engine::Vector2 pos, int id);
    void OnTouchDrag(engine::SceneObject* go, engine::Vector2 pos, int id, engine::Vector2 delta);
    void OnTouchOut(engine::SceneObject* go, int id);

    void OnCreated() override;

private:
    static constexpr int kNoPointer = -1;
    int pointer_ = kNoPointer;
};

}  // namespace game
