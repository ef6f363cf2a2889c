#pragma once

#include <memory>
#include <string>

namespace game {

/// The scene that loads behind the loading window, and who enters it: `GameMapManager`,
/// `ActionFacade`, `PlayerDeriveFacade`, `FbxCameraAnimation`. Here nothing has to be loaded.
class LoadedScene {
public:
    static constexpr int kFlags = 13;

    virtual ~LoadedScene() = default;
    /// `GameMapManager.GetLoadMapTotalStep`, `GetLoadMapCurStep` and `GetLoadMapStep`.
    virtual int TotalFlags() const { return kFlags; }
    virtual int DoneFlags() const { return TotalFlags(); }
    virtual bool IsDone(int /*flag*/) const { return true; }
    virtual std::string FlagName(int flag) const { return std::to_string(flag); }

    /// `GameMapManager.getSwitchSceneMode`: the old scene stays in view until the new one is there.
    virtual bool IsFastSwitch() const { return false; }
    virtual void SetNormalSwitch() {}
    /// `GameMapManager.hasSvrData`
    virtual bool HasServerData() const { return true; }
    /// `GameMapManager.mLoadMapFinish`
    virtual void Finish() {}

    /// From now on the player fights alone, whatever was commanded before.
    virtual void FightAlone() {}
    virtual void PlayEnterSceneEffect() {}
    virtual void PlayEnterInstanceEffect() {}
    virtual bool HasCameraAnimation(int /*scene*/) const { return false; }
};

/// `SoundManager`, as far as the screens need it. This one is silent.
class Music {
public:
    virtual ~Music() = default;
    virtual void Play(const std::string& /*path*/) {}
    virtual void Play(int /*sound*/) {}
    virtual void Stop(int /*sound*/) {}
    /// Sounds of scenes and skills: `CanPlayScene`.
    virtual bool IsSceneHeard() const { return true; }
    virtual void SetSceneHeard(bool) {}
};

/// What the screens need of parts of the game that others bring along. `app` fills it before the
/// first frame.
struct ScreenDoors {
    static inline std::unique_ptr<LoadedScene> scene = std::make_unique<LoadedScene>();
    static inline std::unique_ptr<Music> music = std::make_unique<Music>();
};

}  // namespace game
