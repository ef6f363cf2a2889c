#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "actor/GhostEnums.h"
#include "engine/scene/SceneObject.h"

namespace game {

class AnimatorHelper;
class Ghost;

/// The mount of one player. A ride goes through these steps: wait until the rider is free, load the
/// model, let it run in from behind while the rider jumps, seat the rider's body on it.
class HorseInfo : public engine::Object {
public:
    /// World units behind the rider at which the mount starts to run in.
    static constexpr float BackLength = 3;
    static constexpr const char* OnRide_Owner_Anim = "ridejump";
    static constexpr const char* Ride_Owner_Anim = "ride";
    static constexpr const char* Run_Horse_Anim = "run";
    static constexpr const char* Idle_Horse_Anim = "idle";

    explicit HorseInfo(Ghost& rider);
    ~HorseInfo() override;

    /// Null once the actor is gone.
    Ghost* Rider() const;

    /// Reads the rider's properties, and seats its new body.
    void InitData();
    /// Above 0 rides, below 0 does not; 0 reads the rider's property.
    void SetRideState(std::int64_t state);
    /// -1 reads the rider's property.
    void SetUseModelIdx(std::int64_t index);

    /// Seats the rider.
    void SetRideModelShow();
    /// Takes the model away.
    void OffHorse();
    void HorsePlayAnim(GhostActionType type);

    bool RideState() const { return rides_; }
    std::int64_t UseModelIdx() const { return modelIndex_; }
    engine::SceneObject* HorseModel() const { return model_.get(); }
    bool RideShowState() const { return rides_ && isSeated_; }
    bool InGhostRideChange() const { return isRunningIn_; }
    /// Of the saddle above the mount's feet; 0 without a mount.
    float RidePosLocalHeight();

private:
    void OnHorseIdxChanged();
    void OnCheckHorseState();
    bool CheckCanExecuteRideAct() const;
    static engine::Routine WaitToRide(engine::Handle<HorseInfo> self);
    void ExecuteRideHorse();
    void OnHorseModelLoaded(engine::Object* asset, int dpIdx);
    /// Returns the seconds that the jump takes.
    float StartRideJump(Ghost& rider) const;
    void PlaceModel(Ghost& rider, float runInSeconds);
    void OnRunInEnded();

    engine::Handle<Ghost> rider_;
    engine::Handle<engine::SceneObject> model_;
    std::unique_ptr<AnimatorHelper> animator_;
    GhostActionType lastAction_ = GhostActionType::Other;
    std::int64_t modelIndex_ = 0;
    std::string modelPath_;    // below "ResFile/"
    std::string loadingPath_;  // empty while no load is pending
    engine::RoutineHandle wait_;
    float saddleHeight_ = 0;  // 0 until it is measured
    bool rides_ = false;
    bool isRunningIn_ = false;
    bool isSeated_ = false;
};

}  // namespace game
