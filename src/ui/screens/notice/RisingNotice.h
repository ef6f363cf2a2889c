#pragma once

#include <optional>
#include <string>

#include "ui/screens/notice/PooledNoticeChannel.h"

namespace game {

/// Gains in a bitmap font, which rise and fade one after another.
class RisingNotice : public PooledNoticeChannel<> {
public:
    void Initialize() override;
    void AddNotify(const engine::Args& param) override;

protected:
    struct Look {
        const char* templateName;
        const char* container;  // below "NotifyLv1"
        const char* font;
        std::optional<engine::TextAnchor> alignment;  // else the template's
    };

    explicit RisingNotice(const Look& look)
        : PooledNoticeChannel(look.templateName, "*", /*intervalSeconds=*/0.3f), look_(look) {}

private:
    bool Advance(NoticeItemInfo& item, float frameSeconds) override;
    void ShowNotify() override;

    Look look_;
    engine::Handle<engine::RectTransform> container_;
};

/// Experience: "+ ! 120", where the font draws "!" as a word.
class NoticeExp final : public RisingNotice {
public:
    NoticeExp() : RisingNotice({"NoticeExp", "Exp", "exp_01", engine::TextAnchor::MiddleRight}) {}
};

/// Skill points: "+ : 3".
class NoticeSP final : public RisingNotice {
public:
    NoticeSP() : RisingNotice({"NoticeSp", "SP", "main_sp", std::nullopt}) {}
};

}  // namespace game
