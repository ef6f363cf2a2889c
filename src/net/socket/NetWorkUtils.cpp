#include "net/socket/NetWorkUtils.h"

#include <map>
#include <utility>

#include "engine/base/Class.h"
#include "net/messages/MsgPacketMgr.h"

namespace game {

namespace {

using engine::Value;

/// What two parts of the original share, the same parts of the copy share too.
class DeepCopy {
public:
    Value Of(const Value& value) {
        if (const auto* record = value.If<engine::SharedRecord>()) return Of(*record);
        if (const auto* list = value.If<engine::Args>()) return Of(*list);
        if (value.Is<engine::Handle<engine::Object>>() || value.Is<engine::Action>() ||
            value.Is<std::shared_ptr<engine::LuaFunction>>() ||
            value.Is<std::shared_ptr<engine::LuaTable>>()) {
            throw engine::BadValue(std::string(value.KindName()) + " cannot be copied");
        }
        return value;
    }

private:
    Value Of(const engine::Args& list) {
        if (!list) return {};
        const auto [known, isNew] = copies_.try_emplace(list.get());
        if (!isNew) return known->second;
        const auto copy = std::make_shared<engine::ValueList>();
        known->second = copy;
        for (const Value& each : *list) copy->push_back(Of(each));
        return copy;
    }

    Value Of(const engine::SharedRecord& record) {
        if (!record.data) return {};
        const auto [known, isNew] = copies_.try_emplace(record.data.get());
        if (!isNew) return known->second;
        const engine::Member* make =
            record.type->FindMember("new", engine::Member::Kind::Constructor, 0);
        if (make != nullptr) known->second = make->invoke(nullptr, {});
        const Value copy = known->second;
        const auto* made = copy.If<engine::SharedRecord>();
        if (made == nullptr) throw engine::BadValue(record.type->Name() + " cannot be copied");
        for (const engine::Class* type = record.type; type != nullptr; type = type->Base()) {
            for (const engine::Member& field : type->Members()) {
                if (field.copy == nullptr) continue;
                const Value content =
                    Of(field.invoke(record.type->Cast(record.data.get(), *type), {}));
                field.assign(record.type->Cast(made->data.get(), *type), {&content, 1});
            }
        }
        return copy;
    }

    std::map<const void*, Value> copies_;  // by the original
};

}  // namespace

void NetWorkUtils::CreateMsg(std::int32_t msgId) {
    msgSend = MsgPacketMgr::Instance().GetMsgPacket(MsgDef::Default);
    msgSend->PushBegin(static_cast<std::uint8_t>(msgId >> 16), static_cast<std::int16_t>(msgId));
}

void NetWorkUtils::Push_int8(std::uint8_t value) {
    if (msgSend) msgSend->PushByte(value);
}
void NetWorkUtils::Push_int16(std::int16_t value) {
    if (msgSend) msgSend->PushShort(value);
}
void NetWorkUtils::Push_uint16(std::uint16_t value) {
    if (msgSend) msgSend->PushUShort(value);
}
void NetWorkUtils::Push_int32(std::int32_t value) {
    if (msgSend) msgSend->PushInt(value);
}
void NetWorkUtils::Push_int64(std::int64_t value) {
    if (msgSend) msgSend->PushInt64(value);
}
void NetWorkUtils::Push_string(const std::string& value) {
    if (msgSend) msgSend->PushString(value);
}

void NetWorkUtils::SendMsg() {
    if (const auto message = std::exchange(msgSend, nullptr)) message->SendMessage();
}

Value NetWorkUtils::DeepCopyByBin(const Value& obj) { return DeepCopy().Of(obj); }

}  // namespace game
