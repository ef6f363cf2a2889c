/*
 * Turns web anchors into coloured labels, sizes the bubble around them, underlines them and opens
 * their address on a click. MakeOutput builds the shown text and collects the total length, which
 * FitBubble then turns into a number of lines. PopulateMesh draws the underlines over the boxes of
 * the links, and OnPointerClick finds the link that was hit.
 */
#include "ui/framework/text/WebLinkText.h"

#include <algorithm>
#include <cmath>

#include "core/util/Debuger.h"
#include "engine/base/Text.h"
#include "engine/system/Device.h"
#include "ui/framework/text/TextPrefabChangeFlag.h"

namespace game {

void WebLinkText::MakeOutput() {
    // Must come first, since GetWebJumpOutputText adds the length of each label to it.
    totalLength = Width(text_);
    output_ = GetWebJumpOutputText(text_);
}

void WebLinkText::FitBubble(const TextPrefabChangeFlag& flag) {
    // A length of 900 at a width of 400 gives 2 + 1 = 3 lines, and with a line height of 30 a
    // bubble of 3 * 33 + 10 = 109.
    const float lines = static_cast<float>(engine::ToInt(totalLength / flag.MinWidth)) + 1;
    const float height = lines * (flag.MinHeight + 3) + (lines > 1 ? 10 : 0);
    const float width = lines > 1 ? flag.MinWidth : std::min(LineWidth(), flag.MinWidth);
    SetBubbleSize({width, height}, /*padding=*/0, GivenSize().y);
}

std::u16string WebLinkText::GetWebJumpOutputText(std::u16string_view outputText) {
    constexpr AnchorForm kForm{u'W', u"\u00A0", /*dataMayHoldSpaces=*/false};
    return ReplaceLinks(outputText, kForm, [&](const Anchor& anchor) {
        const std::string data = engine::ToUtf8(anchor.data);
        const std::vector<std::string_view> fields = engine::Split(data, ',');
        const std::string address = fmt::format("http://{}", fields[0]);
        // An anchor without a label shows its full address.
        const std::string shown = fmt::format("[{}]", fields.size() > 1 ? fields[1] : address);
        totalLength += getTextLength(shown);
        return Replacement{engine::ToUtf16(fmt::format("<color=#6BFFAEFF>{0}</color>", shown)),
                           HrefInfo{.name = address, .color = {0, 1, 0, 1}, .boxes = {}}};
    });
}

void WebLinkText::PopulateMesh(engine::VertexBuilder& builder) {
    // First, since a new glyph may move the others in the font's texture.
    if (!m_HrefInfos.empty()) underscore_.Populate(u"_", CurrentSettings());
    LinkText::PopulateMesh(builder);
    if (m_HrefInfos.empty()) return;
    // Laying out the text may have moved the underscore in its turn, so its texture coordinates
    // are fetched again before use.
    underscore_.Populate(u"_", CurrentSettings());

    const float thickness = 0.2f * static_cast<float>(settings_.size);
    for (const HrefInfo& link : m_HrefInfos) {
        for (const auto& [x, y, width, height] : link.boxes) {
            const engine::Vector2 places[] = {
                {x, y + thickness}, {x + width, y + thickness}, {x + width, y}, {x, y}};
            engine::UiVertex corners[4];
            for (std::size_t i = 0; i < 4; ++i) {
                // The copy keeps the texture coordinates of the underscore; position and colour
                // are replaced, with the places in the same corner order as its vertices.
                corners[i] = underscore_.Vertices()[i];
                corners[i].position = {places[i], 0};
                corners[i].color = engine::PackColor(link.color);
            }
            builder.AddQuad(corners);
        }
    }
}

void WebLinkText::OnPointerClick(const engine::PointerEvent& event) {
    const HrefInfo* link = LinkAt(event);
    if (link == nullptr) return;
    Debuger::LogError(link->name);
    engine::Device::OpenUrl(link->name);
}

}  // namespace game
