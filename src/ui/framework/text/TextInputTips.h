#pragma once

#include <string>

#include "engine/ui/controls/InputField.h"

namespace game {

/// Limits an input field, and shows how many characters it still takes.
class TextInputTips final : public engine::Component {
public:
    int maxCount = 0;
    engine::Handle<engine::InputField> mInputField;
    engine::Handle<engine::Label> tipText;

    void InputChange(std::string str);

    void OnStarted() override;
};

}  // namespace game
