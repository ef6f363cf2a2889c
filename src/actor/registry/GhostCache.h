#pragma once

#include <deque>
#include <map>
#include <string>

#include "actor/GhostComp.h"
#include "engine/scene/SceneObject.h"

namespace game {

/// An actor's own pool of scene objects, by names that the scripts choose. It destroys none.
class GhostCache : public GhostComp {
public:
    GhostCompType CompType() const override { return GhostCompType::GhostCache; }
    void DisComp() override { pool_.clear(); }

    /// Deactivates the object.
    void PushCache(const std::string& name, engine::SceneObject* obj);
    /// The oldest live object of that name, activated; null when there is none.
    engine::SceneObject* PopCache(const std::string& name);

private:
    std::map<std::string, std::deque<engine::Handle<engine::SceneObject>>> pool_;
};

/// For the scripts. Both add the component when the actor lacks it.
class GhostCacheFacade {
public:
    static void PushCache(Ghost* ghost, const std::string& name, engine::SceneObject* obj);
    static engine::SceneObject* PopCache(Ghost* ghost, const std::string& name);
};

}  // namespace game
