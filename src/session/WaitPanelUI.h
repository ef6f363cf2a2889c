#pragma once

#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "ui/framework/windows/BaseUI.h"

namespace game {

/// Turns while the client waits for the server, and keeps the player from doing anything else. It
/// is shown with the seconds after which `WaitClock` gives the connection up. The first child of
/// its template turns and fades.
class WaitPanelUI : public BaseUI {
public:
    void OnUpdate() override;
    void OnShow(const engine::Args& param) override;
    void OnHide() override;
    PanelLvlEnum GetLvl() const override { return PanelLvlEnum::NotifyLv3; }

private:
    /// Null when the template has none.
    engine::CanvasGroup* Ring() const;

    engine::Tween::Pointer fade_;
};

}  // namespace game
