#include "data/Notices.h"

#include <memory>
#include <utility>

#include "data/ErrorString.h"

namespace game {

void ShowNotice(NotifyType kind, engine::ValueList parameters) {
    NotifyMgr::Instance().AddNotify(kind,
                                    std::make_shared<engine::ValueList>(std::move(parameters)));
}

void ShowErrorNotice(std::int32_t errcode) {
    if (errcode == 0) return;
    ShowNotice(NotifyType::Function, {ErrorString::getMsgByID(errcode).msg, kServerNoticeColor});
}

}  // namespace game
