#pragma once

#include <string>
#include <vector>

#include "engine/ui/Image.h"
#include "engine/ui/controls/ControlEvent.h"
#include "ui/framework/text/LinkText.h"

namespace game {

/// The text of chat lines and notices. Its markup has inline images and four kinds of anchors:
///
///     <quad name=sprite size=28 width=1 />
///     <a hrefI=item id[,quality]></a>     the item's name in the colour of its quality
///     <a hrefP=data>text</a>              a position
///     <a hrefW=address,label></a>         a web page
///     <a hrefT=text##data##></a>          an invitation to a team
///
/// `UIDataMgr::SToCNormalWordsChange` makes it from the server's bracket tags.
class LinkImageText final : public LinkText {
public:
    static constexpr float ImageDefaultVoiceWight = 310;
    static constexpr float ImageDefaultHeight = 28;
    static constexpr float TextLineSpace = 20;
    static constexpr float TextSpace = 2;

    LinkImageText() : LinkText({40, 5}, /*unitSpacing=*/0) {}

    /// A link was tapped; with its name.
    engine::ControlEvent<std::string> onHrefClick;
    float imageHeightNum = 0;  // lines of a bubble that hold an image
    float totalCharCount = 0;  // bytes of the output text

    const std::vector<HrefInfo>& GetHerfinfo() const { return m_HrefInfos; }
    /// With ideographic spaces in place of the plain ones.
    static std::string ReplaceBlankSpace(std::string_view outputText);

    void OnPointerClick(const engine::PointerEvent& event) override;

private:
    void MakeOutput() override;
    /// Nothing when a size is not an integer.
    std::optional<std::u16string> GetImageOutputText(std::u16string_view outputText);
    std::u16string GetItemOutputText(std::u16string_view outputText);
    std::u16string GetPosOutputText(std::u16string_view outputText);
    std::u16string GetWebJumpOutputText(std::u16string_view outputText);
    std::u16string GetTeamOutPutText(std::u16string_view outputText);
    std::u16string TrimOutput(std::u16string_view output);
    void FitBubble(const TextPrefabChangeFlag& flag) override;

    void PrepareImages();
    engine::Image& PooledImage(std::size_t index);
    void PopulateMesh(engine::VertexBuilder& builder) override;
    void ChangeVoiceImagePos(engine::RectTransform& image) const;

    int extraLines_ = 0;  // line feeds that the output has and the markup has not
    std::vector<engine::Handle<engine::Image>> imagePool_;  // children; one for each tag, in order
    std::vector<std::size_t> imageUnits_;                   // where the tags begin in the output
};

}  // namespace game
