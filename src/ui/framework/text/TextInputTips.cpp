/*
 * Sets the limit of an input field at start and listens to its changes to update a countdown
 * label.
 */
#include "ui/framework/text/TextInputTips.h"

#include <fmt/format.h>

#include "engine/base/Text.h"

namespace game {

void TextInputTips::OnStarted() {
    if (!mInputField) return;
    mInputField->onChanged.Add(
        engine::Delegate<void(std::string)>::To<&TextInputTips::InputChange>(this));
    mInputField->characterLimit = maxCount;
}

// Counts UTF-16 units, so an emoji outside the basic plane uses two.
void TextInputTips::InputChange(std::string str) {
    // The "/50" is fixed, whatever the limit.
    if (tipText)
        tipText->SetContent(fmt::format("{}/50", maxCount - std::ssize(engine::ToUtf16(str))));
}

}  // namespace game
