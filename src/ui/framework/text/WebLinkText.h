#pragma once

#include "ui/framework/text/LinkText.h"

namespace game {

/// A text whose web anchors, <a hrefW=address,label></a> with a no-break space behind "<a", become
/// green, underlined labels that open the system's browser. The announcements use it.
class WebLinkText final : public LinkText {
public:
    WebLinkText() : LinkText({52, 13}, /*unitSpacing=*/0.5f) {}

    void OnPointerClick(const engine::PointerEvent& event) override;

private:
    void MakeOutput() override;
    void FitBubble(const TextPrefabChangeFlag& flag) override;
    std::u16string GetWebJumpOutputText(std::u16string_view outputText);
    void PopulateMesh(engine::VertexBuilder& builder) override;

    engine::TextGenerator underscore_;  // lends the underlines its place in the font's texture
};

}  // namespace game
