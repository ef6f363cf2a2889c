#pragma once

#include "engine/scene/Component.h"
#include "render/materials/SwitchBodyMaterial.h"

namespace game {

/// The root of the actor classes: what every actor holds, and the operations that it answers.
class GhostBehavior : public engine::Component {
public:
    /// The body of the model that is shown; effects find the actor's bones through it.
    virtual SwitchBodyMaterial* m_SwitchBodyMaterial() const { return body_.get(); }
    virtual void SetSwitchBodyMaterial(SwitchBodyMaterial* sbm) { body_ = sbm; }

    // TODO(actors): the other properties and the operations of an actor

protected:
    GhostBehavior() = default;

private:
    engine::Handle<SwitchBodyMaterial> body_;
};

}  // namespace game
