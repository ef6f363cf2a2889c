#include "ui/screens/panels/KeyBoardPopPanel.h"

#include <utility>

#include "core/events/EventConnLua.h"
#include "core/events/EventNameDefine.h"
#include "core/util/Debuger.h"
#include "engine/base/Class.h"
#include "engine/lua/Lua.h"

namespace game {

engine::Value KeyBoardPopPanel::Boxed(Receiver receiver) {
    return engine::SharedRecord{std::make_shared<Receiver>(std::move(receiver)),
                                &engine::Class::Of<Receiver>()};
}

void KeyBoardPopPanel::OnShow(const engine::Args& param) {
    BaseUI::OnShow(param);
    if (!param || param->empty()) {
        Debuger::Log("未传递接收函数");
        return Hide();
    }
    const engine::Value& receiver = param->front();
    if (const auto* script = receiver.If<std::shared_ptr<engine::LuaFunction>>()) {
        mTextLuaValue_ = *script;
    } else if (const auto* native = receiver.If<engine::SharedRecord>();
               native != nullptr && native->type == &engine::Class::Of<Receiver>()) {
        mTextValue_ = *static_cast<const Receiver*>(native->data.get());
    }
    if ((!mTextValue_ && !mTextLuaValue_) || param->size() < 2) return;
    const auto* place = (*param)[1].If<engine::Vector2>();
    if (engine::Transform* pad = GetTransform().Child(0); place != nullptr && pad != nullptr) {
        pad->SetLocalPosition({place->x, place->y, 0});
    }
}

void KeyBoardPopPanel::PressNum(int num) {
    if (!mTextValue_ && !mTextLuaValue_) {
        EventConnLua& bus = EventConnLua::Instance();
        bus.PopDataPacket()->SetInt(num);
        return bus.SendEvent(EventNameDefine::EVENT_KEY_BOARD_POP_ACTIVE);
    }
    mTextValue_(num);
    const engine::Value value = num;
    if (mTextLuaValue_) mTextLuaValue_->Call({&value, 1});
}

void KeyBoardPopPanel::ClosePanel() {
    EventConnLua::Instance().SendEvent(EventNameDefine::EVENT_CLOSE_KEY_BORAD_POP_PANEL);
    Hide();
}

void KeyBoardPopPanel::OnHide() {
    BaseUI::OnHide();
    mTextValue_ = nullptr;
    mTextLuaValue_ = nullptr;
}

}  // namespace game
