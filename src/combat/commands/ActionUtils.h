#pragma once

#include <memory>
#include <string>

namespace game {

class Behaviours;

/// Creates commands by name.
class ActionUtils {
public:
    /// One of the client's own commands, or an object of the hot-update class of that name. An
    /// empty name stands for the name of the key. Null when there is no such class.
    static std::unique_ptr<Behaviours> CreateBehaviours(int key, int dpIdx,
                                                        const std::string& actionName);
    static int CreateActionNum() { return ++lastNumber_; }

private:
    static inline int lastNumber_ = 1;
};

}  // namespace game
