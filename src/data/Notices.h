#pragma once

#include <cstdint>

#include "engine/base/Value.h"
#include "ui/framework/notice/NotifyMgr.h"

namespace game {

/// The colour of the notices whose text comes from the server.
inline const engine::Color kServerNoticeColor{0.996f, 0.384f, 0.321f, 1};

void ShowNotice(NotifyType kind, engine::ValueList parameters);
/// Shows the text of one of the server's error codes; nothing for 0.
void ShowErrorNotice(std::int32_t errcode);

}  // namespace game
