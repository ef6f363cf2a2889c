#pragma once

#include <cstdint>
#include <map>
#include <string>

#include "core/DataPacket.h"
#include "core/Manager.h"

namespace game {

class BaseUI;

enum class UIPanelActiveType : std::int32_t {
    WaitToEvent = 0,  // stays until somebody destroys it
    CountDown = 1     // goes after some seconds
};

/// Destroys windows some seconds after they were shown; the scripts' tables say which.
class UIController : public Manager<UIController> {
public:
    void Init(GameManager& manager) override;
    void Dispose() override;

    /// Starts the countdown of a window, if it has one. Asked again, a countdown that still runs
    /// starts anew and takes longer each time.
    void SetControllerData(BaseUI& baseui);
    /// Applies what is known of a window once more.
    void HandleUI(int idx);
    void SendKillWindowEvent(int idx);

    static std::string GetUIKillCountDownName(int idx);

private:
    friend class Singleton<UIController>;

    struct Control {
        UIPanelActiveType type;
        float seconds;
        float longer;  // with each start
        bool isRunning = false;
    };

    UIController() = default;

    void OnHandleWindow(const DataPacket::Pointer& packet);
    void OnKillReponse(int idx);
    void KillCountDownCallBack(const std::string& name, float);

    std::map<int, Control> mAllControllData_;
};

}  // namespace game
