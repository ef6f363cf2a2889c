#include "actor/bridge/ILGhostBaseBridge.h"

#include <type_traits>

#include "core/events/DataPacketPool.h"
#include "core/util/Attempt.h"
#include "engine/lua/LuaStack.h"
#include "script/hotfix/HotfixBase.h"
#include "script/hotfix/HotfixDomain.h"
#include "script/hotfix/ILDefine.h"

namespace game {

namespace {

using Removal = std::shared_ptr<GhostBase::RemoveFromList>;

/// Anything else in the cell counts as no callback.
GhostBase::RemoveFromList RemovalIn(const engine::Value& cell) {
    if (auto function = engine::LuaFunction::In(cell)) {
        return engine::Bind<GhostBase::RemoveFromList>::FromFunction(std::move(function));
    }
    const auto* record = cell.If<engine::SharedRecord>();
    if (record == nullptr || record->type != &engine::Class::Of<GhostBase::RemoveFromList>()) {
        return nullptr;
    }
    return *engine::Bind<Removal>::From(cell);
}

}  // namespace

std::int32_t ILGhostBaseBridge::Creation::ToPacket() const {
    const std::int32_t packet = DataPacketPool::newDataPacket();
    DataPacketPool::SetInt(packet, eid);
    DataPacketPool::SetInt(packet, staticId);
    DataPacketPool::SetString(packet, name);
    for (int axis = 0; axis < 3; ++axis) DataPacketPool::SetFloat(packet, position[axis]);
    DataPacketPool::SetInt(packet, dir);
    DataPacketPool::SetObject(packet, engine::Bind<RemoveFromList>::To(remove));
    DataPacketPool::SetBool(packet, /*noComp=*/false);
    return packet;
}

void ILGhostBaseBridge::InitializeBase(std::int32_t dataPacketIdx) {
    using Pool = DataPacketPool;
    const std::int32_t packet = dataPacketIdx;
    const engine::Vector3 position(Pool::GetFloat(packet, 3), Pool::GetFloat(packet, 4),
                                   Pool::GetFloat(packet, 5));
    initialize(Pool::GetInt(packet, 0), Pool::GetInt(packet, 1),
               Pool::GetString(packet, 2).value_or(""), position, Pool::GetInt(packet, 6),
               RemovalIn(Pool::GetObject(packet, 7)), Pool::GetBool(packet, 8));
}

void ILGhostBaseBridge::InitializeDerive(const std::string& className, std::int32_t dataPacketIdx) {
    const auto domain = HotfixBase::Instance().appDomain();
    if (!domain) return;
    instance_ = domain->Create(className);
    const Function setBase =
        instance_.FindMethod(ILDefine::ILFuncName_ILGhostBaseBridge_SetGhostBase, 4);
    const Function init =
        instance_.FindMethod(ILDefine::ILFuncName_ILGhostBaseBridge_Initialize, 1);
    beforeDispose_.method =
        instance_.FindMethod(ILDefine::ILFuncName_ILGhostBaseBridge_BeforeDispose, 1);
    dispose_ = instance_.FindMethod(ILDefine::ILFuncName_ILGhostBaseBridge_Dispose, 0);
    destroy_ = instance_.FindMethod(ILDefine::ILFuncName_ILGhostBaseBridge_Destroy, 0);
    if (!setBase) throw engine::LuaError("fatal error! can't find func: 'SetGhostBase'");

    const auto self = instance_.Instance();
    engine::Invoke<void>(
        *setBase, self, this,
        engine::Delegate<void(std::int32_t)>::To<&ILGhostBaseBridge::InitializeBase>(this),
        engine::Delegate<void(float)>::To<&ILGhostBaseBridge::BaseDestroyWithTime>(this),
        engine::Action::To<&ILGhostBaseBridge::BaseOnGhostDestroy>(this));
    if (init) engine::Invoke<void>(*init, self, dataPacketIdx);
}

template <auto Base, class R, class... A>
R ILGhostBaseBridge::Forward(Override& slot, const char* name, A... arguments) {
    if (!instance_) return R();
    if (!slot.method) slot.method = instance_.FindMethod(name, sizeof...(A) + 1);
    if (!slot.method) return (this->*Base)(arguments...);
    if (!slot.base) {
        // One script function for all calls: `playAction` comes in every frame.
        lua_State* state = slot.method->State();
        if (state == nullptr) return R();
        using Callback = engine::Delegate<R(A...)>;
        engine::Bind<Callback>::Push(state, Callback::template To<Base>(this));
        slot.base = engine::LuaFunction::Read(state, -1);
        lua_pop(state, 1);
    }
    // Actions come in every frame, in which the other actors have their turn, too.
    const int baseCalls = slot.baseCalls;
    try {
        if constexpr (std::is_void_v<R>) {
            return engine::Invoke<void>(*slot.method, instance_.Instance(), arguments...,
                                        slot.base);
        } else {
            return engine::Bind<R>::From(engine::Invoke<engine::Value>(
                *slot.method, instance_.Instance(), arguments..., slot.base));
        }
    } catch (const std::exception& e) {
        Debuger::LogError(e);
    }
    return slot.baseCalls == baseCalls ? (this->*Base)(arguments...) : R();
}

std::string ILGhostBaseBridge::ShowName() {
    if (!instance_) return {};
    if (!showName_) {
        showName_ = instance_.FindMethod(ILDefine::ILFuncName_ILGhostBaseBridge_ShowName, 0);
    }
    const engine::Value name = Attempt([&] {
        return showName_ ? engine::Invoke<engine::Value>(*showName_, instance_.Instance())
                         : engine::Value();
    });
    const auto* text = name.If<std::string>();
    return text != nullptr ? *text : GhostBase::ShowName();
}

void ILGhostBaseBridge::playAction(GhostActionType type) {
    Forward<&ILGhostBaseBridge::BasePlayAction, void>(
        playAction_, ILDefine::ILFuncName_ILGhostBaseBridge_playAction, type);
}

bool ILGhostBaseBridge::IgnoreClick() {
    return Forward<&ILGhostBaseBridge::BaseIgnoreClick, bool>(
        ignoreClick_, ILDefine::ILFuncName_ILGhostBaseBridge_IgnoreClick);
}

void ILGhostBaseBridge::OnModelLoaded(engine::SceneObject* model) {
    Forward<&ILGhostBaseBridge::BaseOnModelLoaded, void>(
        onModelLoaded_, ILDefine::ILFuncName_ILGhostBaseBridge_OnModelLoaded, model);
}

bool ILGhostBaseBridge::AddHeadTitle() {
    return Forward<&ILGhostBaseBridge::BaseAddHeadTitle, bool>(
        addHeadTitle_, ILDefine::ILFuncName_ILGhostBaseBridge_AddHeadTitle);
}

void ILGhostBaseBridge::OnClickMe() {
    Forward<&ILGhostBaseBridge::BaseOnClickMe, void>(
        onClickMe_, ILDefine::ILFuncName_ILGhostBaseBridge_OnClickMe);
}

void ILGhostBaseBridge::DestroyWithTime(float i) {
    // Without the module's method the object would never be destroyed.
    const int baseCalls = beforeDispose_.baseCalls;
    const bool isTaken = beforeDispose_.method && Attempt([&] {
                             engine::Invoke<void>(*beforeDispose_.method, instance_.Instance(), i);
                             return true;
                         });
    if (!isTaken && beforeDispose_.baseCalls == baseCalls) GhostBase::DestroyWithTime(i);
}

void ILGhostBaseBridge::OnGhostDestroy() {
    for (const Function& method : {dispose_, destroy_}) {
        if (method) Attempt([&] { engine::Invoke<void>(*method, instance_.Instance()); });
    }
}

}  // namespace game
