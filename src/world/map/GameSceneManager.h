#pragma once

#include <cstdint>

#include "core/frame/Manager.h"

namespace game {

/// Which scene the player is in, and whether an enter message may lead to another.
class GameSceneManager : public Manager<GameSceneManager> {
public:
    void Dispose() override {}

    /// 0 outside the game.
    std::int32_t SceneId() const { return sceneId_; }
    /// As the scripts classify the scene.
    std::int32_t SceneType() const { return sceneType_; }
    bool IsOpenWorld() const { return sceneType_ == 1; }
    bool IsDungeon() const { return sceneType_ == 2; }
    /// Actors look for targets within ten times this many units.
    float SearchRangeRate() const { return searchRangeRate_; }

    void SetSceneId(std::int32_t mapid);
    void SetSearchRangeRate(float rate) { searchRangeRate_ = rate; }
    void OnSceneChanged(std::int32_t newScene, std::int32_t oldScene);

    /// True for a scene that the server only passes the player through; it is never loaded.
    bool IsMediationMap(std::int32_t nSceneID);
    /// Returns false when this installation lacks the scene, and asks the server for scene 1 then.
    bool CheckExistSceneRes(std::int32_t nSceneID);

private:
    friend class Singleton<GameSceneManager>;
    GameSceneManager() = default;

    std::int32_t sceneId_ = 0;
    std::int32_t sceneType_ = 0;
    float searchRangeRate_ = 0;
};

}  // namespace game
