#include "ui/screens/notice/NoticeChannels.h"

#include "ui/screens/notice/NoticeBUFF.h"
#include "ui/screens/notice/NoticeBarrage.h"
#include "ui/screens/notice/NoticeBossWarning.h"
#include "ui/screens/notice/NoticeFunction.h"
#include "ui/screens/notice/NoticeMapName.h"
#include "ui/screens/notice/NoticeRollNum.h"
#include "ui/screens/notice/NoticeSystem.h"
#include "ui/screens/notice/NoticeSystemSecond.h"
#include "ui/screens/notice/RisingNotice.h"

namespace game {

std::unique_ptr<NoticeChannel> MakeNoticeChannel(NotifyType kind) {
    switch (kind) {
        case NotifyType::RollNum:
            return std::make_unique<NoticeRollNum>();
        case NotifyType::System:
            return std::make_unique<NoticeSystem>();
        case NotifyType::MapName:
            return std::make_unique<NoticeMapName>();
        case NotifyType::BossWarning:
            return std::make_unique<NoticeBossWarning>();
        case NotifyType::Function:
            return std::make_unique<NoticeFunction>();
        case NotifyType::Exp:
            return std::make_unique<NoticeExp>();
        case NotifyType::SP:
            return std::make_unique<NoticeSP>();
        case NotifyType::BUFF:
            return std::make_unique<NoticeBUFF>();
        case NotifyType::System_Second:
            return std::make_unique<NoticeSystemSecond>();
        case NotifyType::Barrage:
            return std::make_unique<NoticeBarrage>();
        case NotifyType::TempPropChanged:
        case NotifyType::ActivityTip:
        case NotifyType::NotifyType_End:
            break;
    }
    return nullptr;
}

}  // namespace game
