#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <set>
#include <string>

#include "core/events/DataPacket.h"
#include "core/frame/Manager.h"
#include "engine/base/Object.h"

namespace game {

class BaseUI;

/// What `EVENT_HANDLE_UI_WINDOW_MESSAGE` says about a window: cell 0 is one of these, cell 1 the
/// window's id.
struct WindowMessage {
    static constexpr int kKill = 0;  // it is to be closed and destroyed
    static constexpr int kDestroyed = 1;
};

enum class UIPanelActiveType : std::int32_t {
    WaitToEvent = 0,  // stays until somebody destroys it
    CountDown = 1     // goes after some seconds
};

/// What becomes of a window.
struct UIControllerData {
    engine::Handle<game::BaseUI> BaseUI;
    UIPanelActiveType UIType = UIPanelActiveType::WaitToEvent;
    /// For a countdown its seconds, and by how many it grows when it starts anew.
    DataPacket::Pointer UIData;
};

/// Destroys windows some seconds after they were shown; the scripts' tables say which.
class UIController : public Manager<UIController> {
public:
    void Init(GameManager& manager) override;
    void Dispose() override;

    /// Starts the countdown of a window, if it has one. Asked again, a countdown that still runs
    /// starts anew and takes longer each time.
    void SetControllerData(BaseUI& baseui);
    /// The same for a window that the tables do not know. Null is ignored.
    void AddControllerData(std::shared_ptr<UIControllerData> control);
    /// Applies what is known of a window once more.
    void HandleUI(int idx);
    void SendKillWindowEvent(int idx);

    static std::string GetUIKillCountDownName(int idx);

private:
    friend class Singleton<UIController>;

    UIController() = default;

    void OnHandleWindow(const DataPacket::Pointer& packet);
    void OnKillReponse(int idx);
    void Forget(int idx);
    void HandleWaitKill(int idx, UIControllerData& control);
    void KillCountDownCallBack(const std::string& name, float);

    std::map<int, std::shared_ptr<UIControllerData>> mAllControllData_;
    std::set<int> waitToKill_;  // their countdowns run
};

}  // namespace game
