#include "ui/screens/notice/ScrollingNotice.h"

#include "engine/base/Text.h"
#include "ui/framework/GlobalTools.h"
#include "ui/framework/text/LinkText.h"
#include "ui/framework/text/UIDataMgr.h"
#include "ui/framework/windows/UIRootManager.h"

namespace game {

namespace {

constexpr float kSpeed = 70;
constexpr float kStartGap = 50;  // between the bar and a line that has not started

constexpr QualityColors kItemColors = {
    LuaColorEnum::White, LuaColorEnum::Green, LuaColorEnum::Purple,  LuaColorEnum::Orange,
    LuaColorEnum::Red,   LuaColorEnum::Pink,  LuaColorEnum::GoodPink};

/// Nothing for a link that makes no sense: it comes from outside.
std::optional<std::string> ColoredItemName(const Anchor& anchor) {
    const std::optional<LinkedItem> item = LinkedItem::From(anchor.data);
    if (!item || item->quality < 0 || item->quality >= std::ssize(kItemColors)) return std::nullopt;
    return LuaColorManager::StringAddColor(item->name,
                                           kItemColors[static_cast<std::size_t>(item->quality)]);
}

}  // namespace

void ScrollingNotice::Initialize() {
    PooledNoticeChannel::Initialize();
    bar_ = FindContainer(UIRootManager::Instance().NotifyLv2(), look_.bar);
    if (bar_) mask_ = FindContainer(bar_->Owner(), look_.mask);
}

std::string ScrollingNotice::StoCMsgChange(std::string_view msg) {
    // Only links that arrive written out. Those made from tags have a no-break space and stay.
    constexpr AnchorForm kItemLink{u'I', u" ", /*dataMayHoldSpaces=*/false};
    const std::string text = UIDataMgr::SToCNormalWordsChange(msg);
    return std::string(engine::Trimmed(ReplaceAnchors(text, kItemLink, &ColoredItemName)));
}

NoticeItemInfo* ScrollingNotice::AddLine(const std::string& text, const engine::Color& color,
                                         float height) {
    NoticeItemInfo* line = NewItem(mask_, text, color);
    if (line == nullptr) return nullptr;
    const engine::Vector2 size(MeasureWithModelText(*line->text), line->text->Rectangle().Size().y);
    line->Rect().SetSize(size);
    line->text->Rectangle().SetSize(size);
    line->Rect().SetAnchoredPosition({bar_->Size().x + kStartGap + size.x / 2, height});
    return line;
}

void ScrollingNotice::ShowNotify() {
    if (bar_) bar_->Owner().SetActive(!items_.empty());
    if (const NoticeItemInfo* line = FirstInactive()) line->SetActive(true);
}

bool ScrollingNotice::Advance(NoticeItemInfo& line, float frameSeconds) {
    engine::RectTransform& rect = line.Rect();
    rect.SetAnchoredPosition(rect.AnchoredPosition() - engine::Vector2(kSpeed * frameSeconds, 0));
    return rect.AnchoredPosition().x >= -rect.Size().x / 2;
}

float MeasureWithModelText(const engine::Label& text) {
    const auto model = ComponentAt<engine::Label>(text.GetTransform(), "ModelText");
    const auto* links = dynamic_cast<const LinkText*>(&text);
    if (!model || links == nullptr) return text.PreferredWidth();
    model->SetContent(links->GetPutOutText());
    return model->PreferredWidth();
}

}  // namespace game
