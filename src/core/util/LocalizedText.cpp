#include "core/util/LocalizedText.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstddef>
#include <optional>
#include <utility>

#include "core/util/NumberForm.h"

namespace game {

namespace {

/// Returns the value for what stands between two braces: its number, perhaps with a width behind a
/// comma and a form behind a colon. Nothing when these are braces of the translator's own.
std::optional<std::string> ValueFor(std::string_view place, const engine::ValueList& values) {
    constexpr int kWidest = 99;
    const std::size_t colon = std::min(place.find(':'), place.size());
    const std::size_t comma = std::min(place.find(','), colon);
    const auto index = engine::ParseInt(place.substr(0, comma));
    const auto width =
        comma < colon ? engine::ParseInt(place.substr(comma + 1, colon - comma - 1)) : 0;
    if (!width || !index || *index < 0 || std::cmp_greater_equal(*index, values.size())) {
        return std::nullopt;
    }
    const std::string value = FormNumber(values[static_cast<std::size_t>(*index)].Text(),
                                         place.substr(std::min(colon + 1, place.size())));
    const int least = std::clamp(*width, -kWidest, kWidest);
    return least > 0 ? fmt::format("{:>{}}", value, least) : fmt::format("{:<{}}", value, -least);
}

}  // namespace

std::string LocalizedText::Fill(std::string_view text, const engine::ValueList& values) {
    std::string filled;
    for (std::size_t open; (open = text.find('{')) != std::string_view::npos;) {
        const std::size_t close = text.find('}', open);
        const auto value = close != text.npos
                               ? ValueFor(text.substr(open + 1, close - open - 1), values)
                               : std::nullopt;
        filled.append(text.substr(0, value ? open : open + 1)).append(value.value_or(""));
        text.remove_prefix(value ? close + 1 : open + 1);
    }
    return filled.append(text);
}

}  // namespace game
