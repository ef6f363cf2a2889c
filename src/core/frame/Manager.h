#pragma once

#include "core/frame/Singleton.h"

namespace game {

class GameManager;

/// A manager as its owner sees it.
class IManager {
public:
    virtual ~IManager() = default;

    virtual void Init(GameManager& manager) = 0;
    /// Once per frame.
    virtual void Update() = 0;
    virtual void Dispose() = 0;
};

/// The base of the managers that `GameManager` starts, updates and disposes of in one fixed order.
template <class T>
class Manager : public Singleton<T>, public IManager {
public:
    void Init(GameManager&) override {}
    void Update() override {}
};

/// Holds a place in that order and has no work of its own: what the server says of the player is
/// kept by the managers that listen to its messages.
class DataManager : public Manager<DataManager> {
public:
    void Dispose() override {}
};

}  // namespace game
