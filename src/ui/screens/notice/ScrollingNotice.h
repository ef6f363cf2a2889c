#pragma once

#include <string>
#include <string_view>

#include "ui/screens/notice/PooledNoticeChannel.h"

namespace game {

/// Lines with chat markup that cross a bar from right to left. A line is laid out first, and starts
/// at a later turn; the bar is seen while there are lines.
class ScrollingNotice : public PooledNoticeChannel<> {
public:
    void Initialize() override;

protected:
    struct Look {
        const char* templateName;
        const char* textPath;
        const char* bar;   // below "NotifyLv2"
        const char* mask;  // below that; the lines' parent
    };

    explicit ScrollingNotice(const Look& look)
        : PooledNoticeChannel(look.templateName, look.textPath, /*intervalSeconds=*/0.5f),
          look_(look) {}

    /// The server's markup as rich text, with item links as the items' coloured names.
    static std::string StoCMsgChange(std::string_view msg);
    /// Lays a line out to the right of the bar.
    NoticeItemInfo* AddLine(const std::string& text, const engine::Color& color, float height);
    void ShowNotify() override;

private:
    bool Advance(NoticeItemInfo& line, float frameSeconds) override;

    Look look_;
    engine::Handle<engine::RectTransform> bar_, mask_;
};

/// The width of what a link text shows, measured by its plain child "ModelText".
float MeasureWithModelText(const engine::Label& text);

}  // namespace game
