#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/ui/Label.h"

namespace game {

/// Gives the text on its object the colour of the one <color=#RRGGBBAA> tag in another text.
class ColorCompare final : public engine::Component {
public:
    engine::Handle<engine::Label> targetText;

    /// Applies the colour that was read at the start.
    void getColor() const;
    /// With channels from 0 to 255; nothing when it is no hexadecimal number of 32 bits.
    static std::optional<engine::Color> convertColor(std::string_view colorString);

    void OnStarted() override;

private:
    std::string digits_;
};

}  // namespace game
