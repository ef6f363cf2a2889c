#pragma once

#include <cstddef>
#include <optional>
#include <vector>

#include "engine/base/Math.h"
#include "engine/scene/Component.h"

namespace engine {

/// Something on the screen that fingers and the mouse can hit. It takes no events itself: they go
/// to the `PointerHandler` components of its object and of those above it. What lies behind it gets
/// nothing.
class PointerTarget : public Component {
public:
    /// The frontmost active one at a point, in pixels from the lower left. Null for none.
    static PointerTarget* At(Vector2 point);
    /// All of them, frontmost first.
    static std::vector<Handle<PointerTarget>> AllAt(Vector2 point);

    virtual bool Contains(Vector2 point) const = 0;
    /// Where a person would tap it; nowhere while it cannot be seen.
    virtual std::optional<Vector2> Middle() const = 0;
    /// The higher one is in front; of equals the nearer one, and of those at the same distance the
    /// one that comes later in the tree of objects.
    virtual int Order() const { return 0; }
    virtual float Distance() const { return 0; }

    void OnEnabled() override;
    void OnDisabled() override;

private:
    bool IsBefore(const PointerTarget& other) const;

    std::size_t place_ = 0;  // in the list of all active ones
};

}  // namespace engine
