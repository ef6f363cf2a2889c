#pragma once

#include <memory>

#include "ui/framework/notice/NotifyMgr.h"

namespace game {

/// Creates the channel that shows a kind of notices; null for a kind that has none.
std::unique_ptr<NoticeChannel> MakeNoticeChannel(NotifyType kind);

}  // namespace game
