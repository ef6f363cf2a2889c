#pragma once

#include <cstdint>
#include <vector>

#include "core/frame/Singleton.h"
#include "engine/base/Math.h"
#include "engine/scene/SceneObject.h"

namespace game {

/// The pool of monster objects, by static id. A removed monster stays visible for its delay, is
/// then hidden with its model still attached, and serves the next monster of its kind. Objects
/// that are far away or long idle are destroyed, one in a frame at most. Times are real seconds.
class GhostCacheMgr : public Singleton<GhostCacheMgr> {
public:
    void Init();
    void GhostPush(std::int32_t staticID, engine::SceneObject* obj, float time);
    /// An idle object, activated; null when there is none.
    engine::SceneObject* GhostPop(std::int32_t staticID);
    void OnUpdate();
    std::int32_t Count() const;
    /// Destroys every pooled object.
    void Clear();

    static bool Distance2DLessEqual(engine::Vector3 a, engine::Vector3 b, float distance);
    /// Takes back what a death or a showcase did to the materials below the object.
    static void UseGameMaterials(const engine::SceneObject& obj);

private:
    friend class Singleton<GhostCacheMgr>;
    GhostCacheMgr() = default;

    struct Entry {
        engine::Handle<engine::SceneObject> object;
        float seconds = 0;  // left to be shown; negative: idle for so long
    };
    struct Shelf {
        std::int32_t staticId = 0;
        std::vector<Entry> entries;
    };

    static void PushToCache(engine::SceneObject& obj);
    void ReleaseCache();

    std::vector<Shelf> shelves_;                            // in the order of first use
    std::vector<engine::Handle<engine::SceneObject>> due_;  // to be hidden in this frame
    bool isInit_ = false;
};

}  // namespace game
