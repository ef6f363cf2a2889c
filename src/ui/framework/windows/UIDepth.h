#pragma once

#include <vector>

#include "engine/draw/Renderer.h"
#include "engine/scene/Component.h"
#include "engine/ui/Canvas.h"

namespace game {

/// Gives a part of a window an order of its own, or brings a model or an effect into the order of
/// the widgets.
class UIDepth : public engine::Component {
public:
    /// Added when the object has none.
    static UIDepth& Get(engine::SceneObject& object);

    int order = 0;
    bool isUI = true;

    void SetValue(int newOrder, bool isWidget);
    /// Applies the two; each time a model's materials are drawn later by `order`.
    void SetValue();
    void RmvUIDepth();

    void OnStarted() override { SetValue(); }

private:
    void DropCanvas();

    engine::Handle<engine::Canvas> canvas_;
    engine::Handle<engine::PointerReceiver> receiver_;
    std::vector<engine::Handle<engine::Renderer>> renderers_;  // found once
};

}  // namespace game
