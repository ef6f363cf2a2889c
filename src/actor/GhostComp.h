#pragma once

#include "actor/GhostEnums.h"
#include "engine/base/Object.h"

namespace game {

class Ghost;

/// A feature of an actor: health, movement, combat, the head title. The actor's list owns it. Once
/// it is removed its handles are empty, and its memory lasts until the end of the frame, so it may
/// remove itself.
class GhostComp : public engine::Object {
public:
    virtual GhostCompType CompType() const = 0;
    /// Overrides call this first. `eid` is not kept: the owner's id may change.
    virtual void InitComp(int eid, game::Ghost* ghost);
    virtual void InitComplete() {}
    /// Every frame, in the order of the actor's list.
    virtual void OnUpdate() {}
    /// Lets go of everything. Not called when the actor's object is simply destroyed.
    virtual void DisComp() = 0;

    /// The owner; null before `InitComp` and once the actor is gone.
    game::Ghost* Ghost() const;
    void SetGhost(game::Ghost* ghost);
    /// The owner's entity id; 0 without an owner.
    int Eid() const;

protected:
    GhostComp() = default;

private:
    engine::Handle<game::Ghost> ghost_;
};

}  // namespace game
