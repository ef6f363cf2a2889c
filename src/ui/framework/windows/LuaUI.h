#pragma once

#include <string>

#include "engine/ui/controls/Toggle.h"
#include "ui/framework/windows/BaseUI.h"

namespace game {

/// A window that is all script: the module gets what the template lists for it, and the controls of
/// the template call its functions through this class.
class LuaUI : public BaseUI, public LuaModuleSource {
public:
    // Templates bind these to controls.
    void OnClick(const std::string& str);
    void OnValueChanged(const std::string& str);
    /// Lets the handle of a toggle slide to its side.
    void ChangeToggleState(engine::Toggle& tog);

    void FillModule(const engine::LuaTable& module) override;
};

}  // namespace game
