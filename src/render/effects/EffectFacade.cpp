#include "render/effects/EffectFacade.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "actor/Ghost.h"
#include "core/time/TimeMgr.h"
#include "engine/anim/StateMachine.h"
#include "render/materials/SwitchBodyMaterial.h"

namespace game {

namespace {

const engine::ShaderName kIsGrey("_IsGrey");

std::string SolidifyTimer(const Ghost& ghost) { return fmt::format("Solidify{0}", ghost.EID); }
std::string UnsolidifyTimer(const Ghost& ghost) { return fmt::format("Unsolidify{0}", ghost.EID); }

}  // namespace

void EffectFacade::SetEffectDestroyCallBack(const engine::SceneObject* eff,
                                            DestroyForTime::OnDestroyEffect callback) {
    auto* lifetime = eff != nullptr ? eff->Get<DestroyForTime>() : nullptr;
    if (lifetime != nullptr) lifetime->SetDestroyEffectCallBack(std::move(callback));
}

void EffectFacade::Solidify(Ghost* ghost, float duration) {
    if (ghost == nullptr) return;
    const std::string on = SolidifyTimer(*ghost);
    const std::string off = UnsolidifyTimer(*ghost);
    const auto refresh = [actor = engine::Handle(ghost)](const std::string& name, float left) {
        refreshSolidification(actor.get(), name, left);
    };
    TimeMgr& timers = TimeMgr::Instance();
    timers.RmvTimeInterval(on);
    timers.RmvTimeInterval(off);
    timers.AddTimeInterval(
        duration > 0 ? on : off,
        TimerStruct::Countdown(std::max(duration, 0.0f), TimeInterval::Closure(refresh)));
}

void EffectFacade::EndSolidification(Ghost& ghost) {
    TimeMgr::Instance().RmvTimeInterval(SolidifyTimer(ghost));
    TimeMgr::Instance().RmvTimeInterval(UnsolidifyTimer(ghost));
    const auto parts = ghost.Owner().AllInChildren<engine::Renderer>();
    const bool isGrey = std::ranges::any_of(parts, [](const auto& part) {
        const engine::Material* shown = part->SharedMaterial();
        return shown != nullptr && shown->Has(kIsGrey) && shown->GetFloat(kIsGrey) != 0;
    });
    if (isGrey) SolidifyImmediate(&ghost, false);
}

void EffectFacade::refreshSolidification(Ghost* ghost, const std::string& keyName, float /*time*/) {
    SolidifyImmediate(ghost, !keyName.starts_with("Unsolidify"));
}

void EffectFacade::SolidifyImmediate(Ghost* ghost, bool state) {
    if (ghost == nullptr) return;
    bool isStone = false;
    for (const auto& renderer : ghost->Owner().AllInChildren<engine::Renderer>()) {
        const engine::Material* shared = renderer->SharedMaterial();
        if (shared == nullptr || !shared->Has(kIsGrey)) continue;
        renderer->OwnMaterial()->SetFloat(kIsGrey, state ? 1 : 0);
        isStone = state;
    }
    // Of every kind of actor, with mount and wings. Their speeds stay as they are.
    for (const auto& machine : ghost->Owner().AllInChildren<engine::StateMachine>()) {
        machine->isFrozen = isStone;
    }
    ghost->SetGhostCanMove(GhostCantMoveReason::Dizziness, !isStone);
}

}  // namespace game
