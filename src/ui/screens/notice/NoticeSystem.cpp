#include "ui/screens/notice/NoticeSystem.h"

#include <algorithm>
#include <utility>

#include "script/queries/LuaColorManager.h"

namespace game {

namespace {

std::int16_t PriorityOf(const engine::ValueList& param) {
    const std::int32_t number =
        param.size() > 2 ? engine::ParseInt(param[2].Text()).value_or(0) : 0;
    return std::in_range<std::int16_t>(number) ? static_cast<std::int16_t>(number) : 0;
}

}  // namespace

void NoticeSystem::AddNotify(const engine::Args& param) {
    NoticeInfo notice{StoCMsgChange(param->front().Text()), PriorityOf(*param)};
    if (items_.empty()) return ShowItem(notice.text);
    const auto isOvertaken = [&](const NoticeInfo& queued) {
        return notice.priority != 0 && queued.priority != 0 && queued.priority > notice.priority;
    };
    waiting_.insert(std::ranges::find_if(waiting_, isOvertaken), std::move(notice));
}

void NoticeSystem::ShowNotify() {
    if (items_.empty() && !waiting_.empty()) return ShowItem(TakeWaiting());
    ScrollingNotice::ShowNotify();
}

void NoticeSystem::ShowItem(const std::string& text) {
    constexpr float kHeight = 15;
    AddLine(text, LuaColorManager::ColorX(LuaColorEnum::Yellow), kHeight);
}

}  // namespace game
