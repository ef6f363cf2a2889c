#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"

namespace game {

enum class PLAYMODE { DEFAULT = 1, INVERSE = 2, RANDOM = 3 };

/// A flip-book: shows the sprites "xulie_ID_0", "xulie_ID_1" and so on in its object's image. All
/// of one speed turn their pages together.
class PlayFrameAnimation final : public engine::Component {
public:
    /// Adds it where it is missing.
    static PlayFrameAnimation& Get(engine::SceneObject& go);

    /// Switches the object on and starts; `speed` is frames per second. Without any frame the
    /// component removes itself.
    void InitAnim(int id, int maxIdx, float speed, PLAYMODE mode);
    void HideAnim() { Owner().SetActive(false); }

    void OnFrame() override;

private:
    /// A sprite that is missing leaves the one before.
    void Show(int index);

    std::vector<engine::Handle<engine::Sprite>> frames_;
    engine::Handle<engine::Image> image_;
    float speed_ = 0;
    PLAYMODE mode_ = PLAYMODE::DEFAULT;
    int lastTick_ = 0;       // in which a random frame was chosen
    bool canChange_ = true;  // a random frame stays for two frames at least
};

}  // namespace game
