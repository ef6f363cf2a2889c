#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Sprite.h"
#include "ui/screens/frames/PanelFrame.h"

namespace game {

/// A frame with two views and one button that flips between them. The first show parameter is the
/// view to flip away from; without one, view 0 opens.
class BaseUI_MapFrame : public PanelFrame {
public:
    void pressBtn();

    void OnShow(const engine::Args& param) override;
    void OnHide() override;

    /// Names the view that the button leads to: `worldName` in view 0, `nowName` in view 1.
    engine::Handle<engine::Image> viewnameText;
    engine::Handle<engine::Sprite> worldName, nowName;
    /// Flips even when the new view is locked, so it may differ from `CurPressBtn`.
    int viewType = 0;

private:
    void OpenView(int view);
};

}  // namespace game
