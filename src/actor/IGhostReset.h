#pragma once

namespace game {

/// Implemented by the actor kinds whose objects go back to the monster pool.
class IGhostReset {
public:
    virtual void Reset() = 0;

protected:
    ~IGhostReset() = default;
};

}  // namespace game
