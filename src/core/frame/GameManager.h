#pragma once

#include <map>
#include <string>
#include <vector>

#include "core/frame/Singleton.h"

namespace game {

class IManager;

/// Owns the order of the managers: `Init`, the update of each frame and `Dispose` go through them
/// as they were given to `Init`. What one of them throws skips the later ones and reaches the
/// caller.
class GameManager : public Singleton<GameManager> {
public:
    /// Once; a second call does nothing.
    void Init(std::vector<IManager*> managers);
    void OnUpdate();
    void OnDestroy();

    /// Windows that the player told not to ask again, by the name of what opened them.
    std::map<std::string, bool> funcDic;

private:
    friend class Singleton<GameManager>;
    GameManager() = default;

    std::vector<IManager*> allManagers_;
    bool isInit_ = false;
};

}  // namespace game
