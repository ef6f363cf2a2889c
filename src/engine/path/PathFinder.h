#pragma once

#include <deque>
#include <memory>

#include "engine/path/Seeker.h"

namespace engine {

class NavMesh;

/// Holds the navigation mesh of the current map, and answers the requests of all seekers. The one
/// that was added last is the active one; it takes over what its predecessor left unanswered.
class PathFinder final : public Component {
public:
    static bool IsActive() { return static_cast<bool>(active_); }
    /// Whether a request waits for its answer.
    static bool IsSearching() { return !requests_.empty(); }

    void OnCreated() override { active_ = this; }
    void OnFrame() override;

    std::shared_ptr<NavMesh> data;
    /// Set by whoever loads the map, once `data` is that map's mesh.
    bool AstarDataLoadComp = false;

private:
    friend class Seeker;

    struct Request {
        Vector3 start;
        Vector3 end;
        PathCallback done;
        int frame;  // of asking
    };

    static inline Handle<PathFinder> active_;
    static inline std::deque<Request>& requests_ = *new std::deque<Request>;
};

}  // namespace engine
