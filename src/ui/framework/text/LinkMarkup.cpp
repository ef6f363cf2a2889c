#include "ui/framework/text/LinkMarkup.h"

#include <algorithm>
#include <vector>

#include "engine/base/Text.h"
#include "engine/base/Value.h"
#include "script/queries/ItemLuaInfo.h"

namespace game {

namespace {

constexpr std::size_t kNowhere = std::u16string_view::npos;

/// Takes `word` off the front of `rest`, if it stands there.
bool Take(std::u16string_view& rest, std::u16string_view word) {
    if (!rest.starts_with(word)) return false;
    rest.remove_prefix(word.size());
    return true;
}

/// Takes "28", "1.5", ".5" or "80%" off the front; empty when there is no such number.
std::u16string_view TakeNumber(std::u16string_view& rest) {
    const auto endOfDigits = [&](std::size_t from) {
        return std::min(rest.find_first_not_of(u"0123456789", from), rest.size());
    };
    std::size_t end = endOfDigits(0);
    if (rest.substr(end).starts_with(u'.') && endOfDigits(end + 1) > end + 1) {
        end = endOfDigits(end + 1);
    }
    if (end > 0 && rest.substr(end).starts_with(u'%')) ++end;
    const std::u16string_view number = rest.substr(0, end);
    rest.remove_prefix(end);
    return number;
}

}  // namespace

std::optional<Anchor> FindAnchor(std::u16string_view text, std::size_t from,
                                 const AnchorForm& form) {
    const char16_t kind[] = {u'h', u'r', u'e', u'f', form.kind, u'='};
    const auto endsData = [&](char16_t unit) {
        return unit == u'>' || unit == u'\n' ||
               (!form.dataMayHoldSpaces && engine::IsWhiteSpace(unit));
    };
    for (std::size_t begin; (begin = text.find(u"<a", from)) != kNowhere;) {
        from = begin + 2;
        std::u16string_view rest = text.substr(from);
        if (rest.empty() || form.separators.find(rest.front()) == kNowhere) continue;
        rest.remove_prefix(1);
        if (!Take(rest, {kind, std::size(kind)})) continue;

        const std::u16string_view data(rest.begin(), std::ranges::find_if(rest, endsData));
        rest.remove_prefix(data.size());
        if (data.empty() || !Take(rest, u">")) {
            // Heads within the data would fail alike, but for one whose separator ended it.
            from = std::max(from, text.size() - rest.size() - 2);
            continue;
        }
        const std::size_t close = rest.find(u"</a>");
        if (close == kNowhere) return std::nullopt;
        return Anchor{begin, text.size() - rest.size() + close + 4, data, rest.substr(0, close)};
    }
    return std::nullopt;
}

std::optional<ImageTag> FindImageTag(std::u16string_view text, std::size_t from) {
    constexpr std::u16string_view kHead = u"<quad name=";
    constexpr std::u16string_view kSize = u" size=";
    const std::size_t begin = text.find(kHead, from);
    if (begin == kNowhere) return std::nullopt;
    // The name is the shortest text that a complete tail follows.
    const std::size_t name = begin + kHead.size();
    for (std::size_t tail = name; (tail = text.find(kSize, tail + 1)) != kNowhere;) {
        std::u16string_view rest = text.substr(tail + kSize.size());
        const std::u16string_view size = TakeNumber(rest);
        if (size.empty() || !Take(rest, u" width=")) continue;
        const std::u16string_view width = TakeNumber(rest);
        if (width.empty() || !Take(rest, u" />")) continue;
        return ImageTag{begin, text.size() - rest.size(), text.substr(name, tail - name), size,
                        width};
    }
    return std::nullopt;
}

std::string ReplaceAnchors(
    std::string_view text, const AnchorForm& form,
    const std::function<std::optional<std::string>(const Anchor&)>& replace) {
    const std::u16string units = engine::ToUtf16(text);
    const std::u16string_view all = units;
    std::string result;
    std::size_t copied = 0;
    for (auto anchor = FindAnchor(all, 0, form); anchor;
         anchor = FindAnchor(all, anchor->end, form)) {
        const std::optional<std::string> replacement = replace(*anchor);
        if (!replacement) continue;
        result += engine::ToUtf8(all.substr(copied, anchor->begin - copied)) + *replacement;
        copied = anchor->end;
    }
    return result + engine::ToUtf8(all.substr(copied));
}

std::optional<LinkedItem> LinkedItem::From(std::u16string_view data) {
    const std::string text = engine::ToUtf8(data);
    const std::vector<std::string_view> fields = engine::Split(text, ',');
    const std::optional<std::int32_t> staticId = engine::ParseInt(fields[0]);
    if (!staticId) return std::nullopt;
    const ItemLuaInfo item(*staticId);
    if (!item.IsWing()) return LinkedItem{item.iname, item.iprop_color};
    const auto quality = fields.size() > 1 ? engine::ParseInt(fields[1]) : std::nullopt;
    if (!quality) return std::nullopt;
    return LinkedItem{item.iname, *quality};
}

}  // namespace game
