#pragma once

#include <memory>
#include <vector>

#include "core/Upcall.h"
#include "core/events/DataPacket.h"
#include "core/events/EventContainerOld.h"
#include "core/frame/Manager.h"
#include "engine/base/Value.h"

namespace game {

/// Keeps windows that are to open later: when the HUD is ready, when the player has come back, or
/// in a scene of some type. Each window waits once.
class UIAsyncManager : public Manager<UIAsyncManager> {
public:
    static inline Upcall<int()> currentSceneId{"UIAsyncManager::currentSceneId"};
    static inline Upcall<int()> currentSceneType{"UIAsyncManager::currentSceneType"};

    enum class AsyncType : int { WaitToBack = 0, WaitInGameUI = 1, WaitToSceneType = 2 };

    void Init(GameManager& manager) override;
    void Dispose() override;

    /// `data` names the scene to which the way leads first for `WaitToBack`, and the type for
    /// `WaitToSceneType`.
    void AsyncPushUI(AsyncType type, int panelId, int showMode, const DataPacket::Pointer& data,
                     const engine::Args& param);

    /// The window is no longer to open with the HUD.
    void Forget(int panelId);

private:
    friend class Singleton<UIAsyncManager>;

    struct Request {
        AsyncType type;
        int panelId;
        int showMode;
        engine::Args param;
        int oriMapId = 0;
        int target = -1;       // a scene or a type
        bool isOnWay = false;  // the first change of the scene was the right one
        bool isDue = false;    // opens with the HUD
    };
    using Requests = std::vector<std::shared_ptr<Request>>;

    UIAsyncManager() : mEvent_("UIAsyncManager") {}

    /// Whether a request goes on after the change to this scene.
    static bool Judge(Request& request, int scene, int sceneType);
    void WaitForHud();
    void ShowDue();

    void OnUILoadComp(const DataPacket::Pointer& packet);
    void OnSceneChanged(const DataPacket::Pointer&);
    void HandleOnLogOut(const DataPacket::Pointer&);

    Requests mPanelInfo_;
    EventContainerOld mEvent_;
};

}  // namespace game
