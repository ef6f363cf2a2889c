#include "ui/framework/windows/UIServer.h"

#include <cstddef>
#include <memory>

#include "core/events/EventMgr.h"
#include "core/events/EventNameDefine.h"

namespace game {

void UIServer::OnStarted() {
    EventMgr::Instance().RegistEventListener(EventNameDefine::EVENT_GET_UI_SERVER_DATA, &Owner());
}

void UIServer::OnDestroyed() {
    EventMgr::Instance().RemoveEventListener(EventNameDefine::EVENT_GET_UI_SERVER_DATA, &Owner());
}

void UIServer::onEvent(const engine::Args& param) {
    if (EventMgr::IdOf(param) == EventNameDefine::EVENT_GET_UI_SERVER_DATA) PutUIData(param);
}

void UIServer::PutUIData(const engine::Args& objs) {
    constexpr std::size_t kHead = 2;
    if (!objs || objs->size() < kHead) throw engine::BadValue("window data without a key");
    const engine::Value& given = (*objs)[1];
    const auto* key = given.If<engine::EnumValue>();
    const auto number = key != nullptr ? key->number : given.Number<std::int32_t>();
    mUIDataDic_[static_cast<UIDataKey>(number)] =
        std::make_shared<engine::ValueList>(objs->begin() + kHead, objs->end());
}

engine::Args UIServer::GetUIData(UIDataKey key) const {
    const auto found = mUIDataDic_.find(key);
    return found != mUIDataDic_.end() ? found->second : nullptr;
}

}  // namespace game
