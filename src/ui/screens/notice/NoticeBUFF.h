#pragma once

#include "ui/framework/notice/NoticeChannel.h"

namespace game {

/// Notices of buffs have no display: the channel takes them and drops them.
class NoticeBUFF final : public NoticeChannel {
public:
    void Initialize() override {}
    void AddNotify(const engine::Args& /*param*/) override {}
    void RmvNotify(const engine::SceneObject* /*go*/) override {}
    void RmvAllNotify() override {}
};

}  // namespace game
