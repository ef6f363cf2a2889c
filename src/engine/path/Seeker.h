#pragma once

#include <memory>
#include <vector>

#include "engine/base/Delegate.h"
#include "engine/base/Math.h"
#include "engine/scene/Component.h"

namespace engine {

/// The answer to a path request. It belongs to whoever asked.
struct Path {
    /// No mesh is loaded, or there is none near the start or the end.
    bool error = false;
    /// From the start on, at most one unit apart. Where the end cannot be reached they stop at the
    /// nearest point that can. Empty with an error, else never.
    std::vector<Vector3> vectorPath;
};

using PathCallback = Delegate<void(const std::shared_ptr<Path>&)>;

/// An actor's path requester.
class Seeker final : public Component {
public:
    /// `done` is called exactly once, in a later frame: also when another request follows, the map
    /// changes or this object is deactivated. Requests are answered in their order.
    void StartPath(Vector3 start, Vector3 end, PathCallback done);
};

}  // namespace engine
