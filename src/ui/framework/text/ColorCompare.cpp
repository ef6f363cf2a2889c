#include "ui/framework/text/ColorCompare.h"

#include <charconv>

#include "engine/base/Text.h"
#include "engine/scene/SceneObject.h"

namespace game {

void ColorCompare::OnStarted() {
    if (!targetText) return;
    bool isInValue = false;
    for (const char letter : targetText->Content()) {
        if (letter == '#' || letter == '>') {
            isInValue = letter == '#';
        } else if (isInValue) {
            digits_ += letter;
        }
    }
    getColor();
}

void ColorCompare::getColor() const {
    const std::optional<engine::Color> bytes = convertColor(digits_);
    auto* text = Owner().Get<engine::Label>();
    if (!bytes || text == nullptr) return;
    text->SetColor({bytes->r / 255, bytes->g / 255, bytes->b / 255, bytes->a / 255});
}

std::optional<engine::Color> ColorCompare::convertColor(std::string_view colorString) {
    const std::string_view digits = engine::Trimmed(colorString);
    std::uint32_t bits = 0;
    const auto [end, error] = std::from_chars(digits.begin(), digits.end(), bits, 16);
    if (error != std::errc() || end != digits.end()) return std::nullopt;
    const auto channel = [&](int shift) { return static_cast<float>(bits >> shift & 0xFF); };
    return engine::Color{channel(24), channel(16), channel(8), channel(0)};
}

}  // namespace game
