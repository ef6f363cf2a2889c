#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <set>
#include <string>

#include "core/events/DataPacket.h"
#include "engine/base/Delegate.h"
#include "engine/base/Value.h"
#include "session/PlatformConfig.h"

namespace game {

/// The windows and notices, by the numbers that the scripts know them by: `UIMgr`, `NotifyMgr` and
/// `UIRootManager`. Here no window ever opens.
class Windows {
public:
    virtual ~Windows() = default;
    virtual void Show(int /*window*/, int /*mode*/, const engine::ValueList& /*parameters*/) {}
    virtual void Close(int /*window*/) {}
    /// Destroys the window and frees its resources.
    virtual void Kill(int /*window*/) {}
    virtual bool IsShown(int /*window*/) const { return false; }
    /// Closes the windows that one would come back to, down to one of `keep`.
    virtual void ClearStack(const std::set<int>& /*keep*/) {}
    /// Closes the topmost of them. False when there is none that may be closed.
    virtual bool CloseLast() { return false; }

    virtual void AddNotice(float /*delaySeconds*/, int /*type*/, const std::string& /*text*/) {}
    virtual void ClearNotices() {}

    /// A still picture of the world, while a window covers it.
    virtual void ShowStillWorld(bool /*isShown*/) {}
    virtual void ShowHeadTitles(bool /*isShown*/) {}

    virtual bool HasLogin() const { return false; }
    /// Destroys the scene behind the login window and frees its resources:
    /// `LoginUIMgr.DestroyDLBJ`.
    virtual void EndLoginScene() {}

    /// The line that was typed into the console of the game masters; nothing while it is closed.
    virtual std::optional<std::string> ConsoleLine() const { return {}; }
    virtual void RunConsoleLine() {}
    virtual bool IsGmPanelOpen() const { return false; }
};

/// The scene that is shown, who is in it and what is known of the player: `GhostMgr`,
/// `ActionFacade`, `GameMapManager`, `PlayerInfoMgr` and others. Here it is empty.
class Surroundings {
public:
    virtual ~Surroundings() = default;

    // ---- actors ----
    virtual bool HasPlayer() const { return false; }
    virtual void MovePlayer() {}       // `MovementFacade.UpdateMove`
    virtual void FollowPlayer() {}     // `Ghost.UpdateCamera` of the player
    virtual void PlaceHeadTitles() {}  // `HeadTitleUpdateFacade.UpdateShowObjPosition` of everybody
    virtual void ClearActors() {}
    virtual void ClearMounts() {}
    virtual void FreeHeadTitles() {}  // `CacheObjects.PushHeadTitleObjs`

    // ---- automation ----
    virtual bool IsFightingAlone() const { return false; }
    /// After a time-out: at once, without a notice, and with it all that was commanded.
    virtual void StopFightingAlone() {}
    /// On the way to another account: ends the running commands, then the fight.
    virtual void StopCommands() {}

    // ---- map ----
    virtual int SceneId() const { return 0; }
    virtual int SceneType() const { return 0; }
    virtual void SetSceneId(int) {}
    virtual void ClearMap() {}
    /// The next scene is loaded from the first step on: `GameMapManager.ResetLoadMapStep`.
    virtual void RestartLoading() {}
    /// The server has let the character in: `GameMapManager.hasSvrData`, then
    /// `SkillPreLoadStep.AddPreSkill`.
    virtual void OnEntered() {}

    // ---- data ----
    virtual void ClearPlayerData() {}
    virtual void ClearWorldData() {}
    virtual void ClearArtifacts() {}
    /// Takes over which stories the character has seen: `StoryManager.s_iSaveStatus`, from the
    /// attribute "EntityProp.player_animation_lib".
    virtual void ReadSeenStories() {}

    // ---- sound ----
    virtual void UnloadSounds() {}
    virtual void MuteScene(bool) {}
};

/// The platform that the game was sold on: `SdkManager` and what checks for a newer package. This
/// one is a plain machine.
class Platform {
public:
    virtual ~Platform() = default;
    virtual int Number() const { return 0; }
    /// Leads to `GameMain::OnAccoutSwitch`.
    virtual void SwitchAccount();
    /// The player wants to leave the game; leads to `GameMain::ExitPopPanel`.
    virtual void AskToExit();
    /// The player has said yes.
    virtual void Exit();
    virtual void Report(PlatformConfig) {}

    virtual bool CheckNewApk() const { return false; }
    virtual std::string GetUpApkDesc() const { return {}; }
    virtual void OpenURL() {}
    virtual std::string GetRewards() const { return {}; }
    virtual std::int32_t GetDowningState() const { return 0; }
    virtual void SetDowningState(bool) {}

    /// Sends the log of what takes how long, and starts it anew.
    virtual void SendTimes() {}
};

/// What the session needs of others. `app` fills it before the first frame.
struct SessionDoors {
    static inline std::unique_ptr<Windows> windows = std::make_unique<Windows>();
    static inline std::unique_ptr<Surroundings> surroundings = std::make_unique<Surroundings>();
    static inline std::unique_ptr<Platform> platform = std::make_unique<Platform>();

    /// `GameDataLoad::GetDataForLua`
    static inline engine::Delegate<DataPacket::Pointer(const std::string& query)> scriptData;
    /// `ExtFacade::onGameMapLoadComp`
    static inline engine::Action mapLoaded;
    /// `HotfixBase::OnApplicationQuit`
    static inline engine::Action quit;
    /// `ResourceManager::LoadBundle`
    static inline engine::Delegate<engine::Object*(const std::string& path, bool isHotRes,
                                                   bool isCompUnload)>
        loadBundle;
};

}  // namespace game
