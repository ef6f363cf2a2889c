#pragma once

#include <vector>

#include "engine/input/PointerHandler.h"
#include "engine/scene/Transform.h"

namespace game {

/// Press feedback for the texts and images below its object: they go to one scale on a press, to
/// the other on the release, and then back to 1.
class ItemClickChangeScale final : public engine::Component, public engine::PointerHandler {
public:
    float MinScale = 0;
    float MaxScale = 1;
    float ToMinScaleTime = 1;  // seconds
    float ToMaxScaleTime = 1;
    float RecoverTime = 1;
    bool beginSmaller = true;  // the press shrinks and the release grows
    bool isPress = false;      // free for templates and scripts

    void OnDown() { ScaleTargets(beginSmaller, /*recovers=*/false); }
    void OnUp() { ScaleTargets(!beginSmaller, /*recovers=*/true); }

    void OnStarted() override;
    void OnPointerDown(const engine::PointerEvent&) override { OnDown(); }
    void OnPointerUp(const engine::PointerEvent&) override { OnUp(); }

private:
    std::vector<engine::Handle<engine::Transform>> Targets() const;
    void ScaleTargets(bool shrinks, bool recovers);
};

}  // namespace game
