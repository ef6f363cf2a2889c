#pragma once

#include "engine/scene/Component.h"

namespace game {

class RainManagerBase;

/// What the boxes of rain and of splashes share: each shows a mesh of its parent's manager, and is
/// enabled only while a camera sees it.
class RainBoxBase : public engine::Component {
public:
    void OnBecameVisible() override { SetEnabled(true); }
    void OnBecameInvisible() override { SetEnabled(false); }

protected:
    /// Takes the next mesh. Logs an error when there is no manager.
    void TakeMesh(RainManagerBase* manager);
};

}  // namespace game
