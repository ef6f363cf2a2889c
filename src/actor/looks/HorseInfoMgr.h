#pragma once

#include <cstdint>
#include <map>
#include <memory>

#include "core/frame/Singleton.h"

namespace engine {
class SceneObject;
}

namespace game {

class HorseInfo;
enum class GhostActionType : std::int32_t;

/// Shows the mounts of players. The server says who rides and on what, by two entity properties.
/// For an id that is no player's, every operation does nothing and returns the neutral value.
class HorseInfoMgr : public Singleton<HorseInfoMgr> {
public:
    void Init() { HandleEvent(true); }
    void HandleEvent(bool state);
    /// Forgets all records and leaves their models alone.
    void clear();
    void ClearHorseInfo(int eid);
    /// Reads the rider's two properties again; called when its body has loaded.
    void InitHorseInfo(int eid);

    bool GetRideState(int eid);
    std::int64_t GetUseHorseId(int eid);
    engine::SceneObject* GetRiseHorseModel(int eid);
    /// True while the rider is seated on a mount model.
    bool GetRiseModelShowState(int eid);
    float GetRidePosLocalHeight(int eid);
    /// True while the rider jumps onto the mount. -1 is the local player.
    bool CheckRiderInChangeState(int eid);

    /// Seats the rider, again if it is seated already.
    void CheckHorseModelShow(int eid);
    void PlayerHorseAnim(int eid, GhostActionType act);
    /// Dismounts without waiting for the server.
    void OffHorseImmediate(int eid);

    void OnEntityPAttrChange(std::int64_t eid, std::int64_t attribute, std::int64_t value);

private:
    friend class Singleton<HorseInfoMgr>;
    HorseInfoMgr();
    ~HorseInfoMgr();

    /// Makes the record on first use.
    HorseInfo* Find(int eid);

    std::map<int, std::unique_ptr<HorseInfo>> riders_;
};

}  // namespace game
