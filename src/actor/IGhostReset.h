#pragma once

namespace game {

/// Implemented by the actor kinds whose objects go back to the monster pool.
class IGhostReset {
public:
    virtual void Reset() = 0;
    /// The kind whose model the object has, by which the pool files it.
    virtual int ModelKind() const = 0;

protected:
    ~IGhostReset() = default;
};

}  // namespace game
