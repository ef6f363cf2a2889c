#pragma once

#include "engine/base/Delegate.h"
#include "engine/scene/SceneObject.h"

namespace game {

/// An experience bar: the width of its rectangle grows to a target by a fixed step per frame. A
/// target below the current fill is reached by running full and wrapping to empty. The child
/// "ExpHigh", if there is one, is shown while the bar moves.
class ExpChange final : public engine::Component {
public:
    /// Adds it where it is missing.
    static ExpChange& Get(engine::SceneObject& obj) { return obj.GetOrAdd<ExpChange>(); }

    float F_MAX_SPEED = 0.08f;  // of the full width, per frame
    engine::Action callFunc;    // when a gradual change arrives

    /// `targetScale` is the fill from 0 to 1 and `fMaxW` the full width; a positive `cycle` forces
    /// one wrap. It multiplies `F_MAX_SPEED` by `scaleSpeed` for good.
    void SetData(float targetScale, float fMaxW, bool isGradual, int cycle, float scaleSpeed);
    /// The same, but the speed becomes `scaleSpeed` times 0.03.
    void SetProcessData(float targetScale, float fMaxW, bool isGradual, int cycle,
                        float scaleSpeed);
    /// Jumps to the target without calling back.
    void ResetData();
    bool IsPalying() const { return isPlaying_; }

    void OnFrame() override;

private:
    void Begin(float target, float fullWidth, bool isGradual, bool wraps, float speed);
    void ShowFill(float fill);
    void ShowHighlight(bool isShown);

    float target_ = 0;
    float fill_ = 0;
    float fullWidth_ = 0;
    bool wraps_ = false;
    bool isPlaying_ = false;
};

}  // namespace game
