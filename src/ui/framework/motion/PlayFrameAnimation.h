#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"

namespace game {

enum class PLAYMODE { DEFAULT = 1, INVERSE = 2, RANDOM = 3 };

/// A flip-book: shows the sprites "xulie_ID_0", "xulie_ID_1" and so on in its object's image. It
/// counts from the client's start, so all animations of one speed change frames together.
class PlayFrameAnimation final : public engine::Component {
public:
    /// Adds it where it is missing.
    static PlayFrameAnimation& Get(engine::SceneObject& go);
    /// Real seconds since the start; never 0.
    static float GetEngineTime();

    PLAYMODE PlayMode = PLAYMODE::DEFAULT;

    /// Activates the object and starts; `speed` is frames per second. Without any frame the
    /// component removes itself.
    void InitAnim(int id, int maxIdx, float speed, PLAYMODE mode);
    /// Shows one frame, and returns the image's transform.
    engine::Transform& Play(int id, int curIdx, int maxIdx);
    /// Returns the sprite shown now for a frame that has none.
    engine::Sprite* GetSprite(int id, int curIdx, int maxIdx) const;
    /// Seconds for one run through the frames.
    float GetDurationTime() const { return static_cast<float>(frameCount_) / speed_; }
    void HideAnim() { Owner().SetActive(false); }

    void OnFrame() override;

private:
    engine::Image& Image() const { return *engine::Handle(Owner().Get<engine::Image>()); }
    void Show(int index);

    int id_ = 0;
    int frameCount_ = 10;
    float speed_ = 0;
    int shown_ = -1;
    int lastTick_ = 0;       // in which a random frame was chosen
    bool canChange_ = true;  // a random frame stays for two frames at least
};

}  // namespace game
