#include "core/util/LocalizedText.h"

#include <cstddef>

#include "engine/base/Value.h"

namespace game {

std::string LocalizedText::Fill(std::string_view text, const std::vector<std::string>& values) {
    std::string filled;
    for (std::size_t open; (open = text.find('{')) != std::string_view::npos;) {
        const std::size_t close = text.find('}', open);
        const auto index = engine::ParseInt(text.substr(open + 1, close - open - 1));
        const bool isGap = close != std::string_view::npos && index && *index >= 0 &&
                           static_cast<std::size_t>(*index) < values.size();
        filled.append(text.substr(0, isGap ? open : open + 1));
        if (isGap) filled.append(values[static_cast<std::size_t>(*index)]);
        text.remove_prefix(isGap ? close + 1 : open + 1);
    }
    return filled.append(text);
}

}  // namespace game
