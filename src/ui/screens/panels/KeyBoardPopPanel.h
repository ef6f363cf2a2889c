#pragma once

#include <memory>

#include "engine/base/Delegate.h"
#include "ui/framework/windows/BaseUI.h"

namespace game {

/// A pad of number keys. Its parameters: who gets each key's number, a `Receiver` or a script
/// function, and where the pad stands. Without a receiver the scripts hear of the keys by event.
class KeyBoardPopPanel : public BaseUI {
public:
    using Receiver = engine::Delegate<void(int)>;
    /// As a parameter.
    static engine::Value Boxed(Receiver receiver);

    void OnShow(const engine::Args& param) override;
    void OnHide() override;
    void PressNum(int num);
    void ClosePanel();

private:
    Receiver mTextValue_;
    std::shared_ptr<engine::LuaFunction> mTextLuaValue_;
};

}  // namespace game
