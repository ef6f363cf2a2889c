#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "actor/GhostBase.h"

namespace game {

class DataPacket;

/// Another player in view. The local player is a `PlayerMoveControl`.
class GhostPlayer : public GhostBase {
public:
    /// While it is not zero, the server's turns are ignored.
    engine::Vector3 mDesPos{0};
    /// Written by the pet's hot-update class; 0 for none. The pet goes with its owner.
    int PetEid = 0;
    int PetStaticid = 0;

    void initialize(int id, int staticid, int gender, const std::string& name, int lvl,
                    engine::Vector3 curpos, int curdir, std::int64_t hpmax, std::int64_t hp,
                    std::int64_t mpmax, std::int64_t mp, std::int64_t npmax, std::int64_t np,
                    RemoveFromList fun);
    void OnModelLoaded(engine::SceneObject* model) override;
    /// If the settings say so for others; each new pair has to be asked about.
    void HideWings();
    using GhostBase::OnUpdate;
    void OnUpdate(float deltaTime) override;
    void OnGhostDestroy() override;

    void SetEntityProp(int key, std::int64_t val) override;
    void playAction(GhostActionType type) override;
    bool CheckCanBeAttack() override;
    /// The name stays.
    void delHead() override;
    /// Always at once.
    void setDir(int dir, bool isStartup) override;
    /// Puts the player on that cell, with the clip of the current skill.
    void setTeleportPos(engine::Vector3 pos);
    /// Marks a player whom the server plays while the owner is offline. The packet is not read.
    void ShowOfflineName(const std::shared_ptr<DataPacket>&);

private:
    void LieDead();
};

}  // namespace game
