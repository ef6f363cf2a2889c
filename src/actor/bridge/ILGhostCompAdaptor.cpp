#include "actor/bridge/ILGhostCompAdaptor.h"

#include "actor/Ghost.h"
#include "core/util/Attempt.h"
#include "script/hotfix/HotfixDomain.h"

namespace game {

void ILGhostCompAdaptor::Register() {
    HotfixDomain::RegisterAdaptor("ILGhostComp", [](const HotfixObject& instance) {
        return std::make_unique<ILGhostCompAdaptor>(instance);
    });
}

std::shared_ptr<engine::LuaTable> ILGhostCompAdaptor::InstanceOf(const ILGhostComp& comp) {
    const auto* adaptor = dynamic_cast<const ILGhostCompAdaptor*>(&comp);
    return adaptor != nullptr ? adaptor->instance_.Instance() : nullptr;
}

ILGhostCompAdaptor::ILGhostCompAdaptor(HotfixObject instance) : instance_(std::move(instance)) {
    if (!instance_.FindMethod("ToString", 0)) className_ = instance_.Text();
}

GhostCompType ILGhostCompAdaptor::CompType() const {
    const std::optional<int> type = Attempt([this] { return compType_(instance_); });
    return type ? static_cast<GhostCompType>(*type) : GhostCompType::Invalid;
}

void ILGhostCompAdaptor::InitComp(int eid, game::Ghost* ghost) {
    ILGhostComp::InitComp(eid, ghost);
    Attempt([&] { initComp_.Once(instance_, eid, ghost); });
}

void ILGhostCompAdaptor::DisComp() {
    Attempt([this] { disComp_.Once(instance_); });
}

bool ILGhostCompAdaptor::IsNamed(const std::string& name) const {
    return className_ ? *className_ == name : Text() == name;
}

}  // namespace game
