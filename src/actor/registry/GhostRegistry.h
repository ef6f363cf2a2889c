#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <unordered_map>
#include <vector>

#include "actor/Ghost.h"

namespace game {

/// Actors by kind and entity id. Kinds and actors keep the order of their arrival, so that a walk
/// is the same in every run.
class GhostRegistry {
public:
    struct Kind {
        GhostType type;
        std::unordered_map<std::int32_t, engine::Handle<Ghost>> byEid;
        std::vector<engine::Handle<Ghost>> inOrder;
    };

    /// False when a live actor of that kind has the id.
    bool Add(GhostType type, std::int32_t eid, Ghost& ghost);
    void Remove(GhostType type, std::int32_t eid);
    /// Drops the entry of this very actor, whatever its kind and id were then. False without one.
    bool Remove(const Ghost& ghost);
    void Clear() { kinds_.clear(); }

    Ghost* Find(GhostType type, std::int32_t eid) const;
    /// A monster before any other kind.
    Ghost* Find(std::int32_t eid) const;
    /// Null when no actor of that kind was added since the last `Clear`.
    const Kind* FindKind(GhostType type) const;
    const std::vector<Kind>& Kinds() const { return kinds_; }

    /// Appends the live actors of one kind, or of all.
    void Collect(std::optional<GhostType> type, std::vector<engine::Handle<Ghost>>& out) const;

    /// Walks a snapshot, so `action` may change the registry or start another walk.
    template <class F>
    void Foreach(std::optional<GhostType> type, const Ghost* skipped, const F& action) {
        struct Snapshot {
            std::vector<engine::Handle<Ghost>>& stack;
            const std::size_t begin = stack.size();
            ~Snapshot() { stack.resize(begin); }
        } const snapshot{snapshots_};
        Collect(type, snapshots_);
        for (std::size_t i = snapshot.begin, end = snapshots_.size(); i < end; ++i) {
            Ghost* ghost = snapshots_[i].get();
            if (ghost != nullptr && ghost != skipped) action(ghost);
        }
    }

private:
    std::vector<Kind> kinds_;
    std::vector<engine::Handle<Ghost>> snapshots_;  // of the running walks, the innermost last
};

}  // namespace game
