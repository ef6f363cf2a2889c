#pragma once

#include <map>
#include <string>

#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "render/effects/EffectPlay.h"

namespace game {

class Ghost;

/// While the local player lives, shows a pointer at his feet for each other player who is online,
/// turned towards that one.
class LookAtOtherPlayer final : public engine::Component {
public:
    /// `effect` is the pointer's effect string; with an empty one nothing is shown.
    void Init(const std::string& effect);
    void OnFrame() override;
    void OnDestroyed() override { ClearEffectInfo(); }

private:
    struct Pointer {
        EffectPlay effect;      // empty while it loads
        bool isWanted = false;  // in this frame
    };

    void PointAt(const Ghost& player, const Ghost& other);
    void OnEffectLoaded(engine::SceneObject* effect, int eid);
    void ClearEffectInfo();

    std::string effectName_;
    std::map<int, Pointer> pointers_;  // by entity id
};

}  // namespace game
