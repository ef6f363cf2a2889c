#pragma once

#include <string>

#include "core/frame/Singleton.h"

namespace game {

struct IntVector2 {
    int x = 0;
    int y = 0;

    friend bool operator==(const IntVector2&, const IntVector2&) = default;
};

/// A place for a tool's notes on how a scene was loaded. The game writes none.
class UserValueMgr : public Singleton<UserValueMgr> {
public:
    std::string mSceneHeighLoadInfo;
    std::string mSceneReadInfo;
    std::string mSceneAstarLoadInfo;
    std::string mSceneDestoryAstarPath;
    std::string mSceneLoadMap;
};

}  // namespace game
