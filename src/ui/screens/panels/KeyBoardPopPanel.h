#pragma once

#include "engine/base/Delegate.h"
#include "ui/framework/windows/BaseUI.h"

namespace game {

/// A numeric keypad. Its parameters: the callback that gets each key's number (see `ParamCallback`)
/// and the keypad's position. Without a callback the keys are sent to the scripts as events.
class KeyBoardPopPanel : public BaseUI {
public:
    void OnShow(const engine::Args& param) override;
    void OnHide() override;
    void PressNum(int num);
    void ClosePanel();

private:
    engine::Delegate<void(int)> receiver_;
};

}  // namespace game
