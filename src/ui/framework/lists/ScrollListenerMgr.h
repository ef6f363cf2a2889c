#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/ui/controls/ScrollView.h"

namespace game {

/// Shows an arrow while there is more content below the view.
class ScrollListenerMgr final : public engine::Component {
public:
    engine::Handle<engine::Transform> content;
    engine::Handle<engine::SceneObject> arrowDown;

    /// Templates bind it to the view's `onChanged`, with the view as its argument.
    void OnScrollChange(const engine::ScrollView& rect) const {
        const auto heightOf = [](engine::Handle<engine::Transform> transform) {
            return transform->Owner().GetOrAdd<engine::RectTransform>().Size().y;
        };
        arrowDown->SetActive(rect.NormalizedPosition().y >= 0.05f &&
                             heightOf(content) > heightOf(content->Parent()));
    }
};

}  // namespace game
