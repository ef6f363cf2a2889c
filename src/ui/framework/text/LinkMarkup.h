#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "script/queries/LuaColorManager.h"

// Scanners for the tags of link texts. The texts come from other players, so a walk over all tags
// of a text takes linear time whatever it holds.
namespace game {

/// Which anchors a reader accepts: <a hrefK=data>inner</a>, with K the kind.
struct AnchorForm {
    char16_t kind;
    std::u16string_view separators;  // one of them stands behind "<a"
    bool dataMayHoldSpaces;
};

struct Anchor {
    std::size_t begin, end;
    std::u16string_view data, inner;
};

/// <quad name=sprite size=28 width=1 />
struct ImageTag {
    std::size_t begin, end;
    std::u16string_view name, size, width;
};

/// The first one that begins at `from` or later.
std::optional<Anchor> FindAnchor(std::u16string_view text, std::size_t from,
                                 const AnchorForm& form);
std::optional<ImageTag> FindImageTag(std::u16string_view text, std::size_t from);

/// The text with each anchor replaced by what `replace` returns; nothing leaves it as it is.
std::string ReplaceAnchors(std::string_view text, const AnchorForm& form,
                           const std::function<std::optional<std::string>(const Anchor&)>& replace);

/// The colours of item names, by quality.
using QualityColors = std::array<LuaColorEnum, 7>;

/// What an item anchor's data, "static id[,quality of a wing]", stands for.
struct LinkedItem {
    std::string name;
    std::int32_t quality;

    /// Nothing when a number that is needed is missing or none.
    static std::optional<LinkedItem> From(std::u16string_view data);
};

}  // namespace game
