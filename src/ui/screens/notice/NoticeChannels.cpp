#include "ui/screens/notice/NoticeChannels.h"

#include "ui/screens/notice/NoticeFunction.h"

namespace game {

std::unique_ptr<NoticeChannel> MakeNoticeChannel(NotifyType kind) {
    switch (kind) {
        case NotifyType::Function:
            return std::make_unique<NoticeFunction>();
        default:
            return nullptr;
    }
}

}  // namespace game
