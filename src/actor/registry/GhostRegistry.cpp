#include "actor/registry/GhostRegistry.h"

#include <algorithm>

namespace game {

namespace {

void Erase(GhostRegistry::Kind& kind, std::int32_t eid) {
    const auto entry = kind.byEid.extract(eid);
    if (!entry) return;
    const auto at =
        std::ranges::find(kind.inOrder, entry.mapped().id(), &engine::Handle<Ghost>::id);
    kind.inOrder.erase(at);
}

Ghost* FindIn(const GhostRegistry::Kind& kind, std::int32_t eid) {
    const auto found = kind.byEid.find(eid);
    return found != kind.byEid.end() ? found->second.get() : nullptr;
}

}  // namespace

bool GhostRegistry::Add(GhostType type, std::int32_t eid, Ghost& ghost) {
    auto kind = std::ranges::find(kinds_, type, &Kind::type);
    if (kind == kinds_.end()) kind = kinds_.insert(kind, Kind{type, {}, {}});
    if (FindIn(*kind, eid) != nullptr) return false;
    Erase(*kind, eid);  // an actor that was destroyed without being removed
    kind->byEid.emplace(eid, &ghost);
    kind->inOrder.emplace_back(&ghost);
    return true;
}

void GhostRegistry::Remove(GhostType type, std::int32_t eid) {
    const auto kind = std::ranges::find(kinds_, type, &Kind::type);
    if (kind != kinds_.end()) Erase(*kind, eid);
}

bool GhostRegistry::Remove(const Ghost& ghost) {
    for (Kind& kind : kinds_) {
        for (const auto& [eid, entry] : kind.byEid) {
            if (entry.get() != &ghost) continue;
            Erase(kind, eid);
            return true;
        }
    }
    return false;
}

const GhostRegistry::Kind* GhostRegistry::FindKind(GhostType type) const {
    const auto kind = std::ranges::find(kinds_, type, &Kind::type);
    return kind != kinds_.end() ? &*kind : nullptr;
}

Ghost* GhostRegistry::Find(GhostType type, std::int32_t eid) const {
    const Kind* kind = FindKind(type);
    return kind != nullptr ? FindIn(*kind, eid) : nullptr;
}

Ghost* GhostRegistry::Find(std::int32_t eid) const {
    if (Ghost* monster = Find(GhostType::GHOST_TYPE_MONSTER, eid)) return monster;
    for (const Kind& kind : kinds_) {
        if (Ghost* ghost = FindIn(kind, eid)) return ghost;
    }
    return nullptr;
}

void GhostRegistry::Collect(std::optional<GhostType> type,
                            std::vector<engine::Handle<Ghost>>& out) const {
    for (const Kind& kind : kinds_) {
        if (type && kind.type != *type) continue;
        for (const engine::Handle<Ghost>& ghost : kind.inOrder) {
            if (ghost) out.push_back(ghost);
        }
    }
}

}  // namespace game
