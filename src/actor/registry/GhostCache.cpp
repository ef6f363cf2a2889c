#include "actor/registry/GhostCache.h"

#include "actor/Ghost.h"

namespace game {

void GhostCache::PushCache(const std::string& name, engine::SceneObject* obj) {
    if (name.empty() || obj == nullptr) return;
    pool_[name].emplace_back(obj);
    obj->SetActive(false);
}

engine::SceneObject* GhostCache::PopCache(const std::string& name) {
    const auto found = pool_.find(name);
    if (found == pool_.end()) return nullptr;
    for (auto& objects = found->second; !objects.empty();) {
        engine::SceneObject* object = objects.front().get();
        objects.pop_front();
        if (object == nullptr) continue;
        object->SetActive(true);
        return object;
    }
    return nullptr;
}

void GhostCacheFacade::PushCache(Ghost* ghost, const std::string& name, engine::SceneObject* obj) {
    auto* cache = ghost != nullptr ? ghost->GetOrAddComp<GhostCache>() : nullptr;
    if (cache != nullptr) cache->PushCache(name, obj);
}

engine::SceneObject* GhostCacheFacade::PopCache(Ghost* ghost, const std::string& name) {
    auto* cache = ghost != nullptr ? ghost->GetOrAddComp<GhostCache>() : nullptr;
    return cache != nullptr ? cache->PopCache(name) : nullptr;
}

}  // namespace game
