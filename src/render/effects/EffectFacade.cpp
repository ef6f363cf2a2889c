#include "render/effects/EffectFacade.h"

#include <fmt/format.h>

#include <utility>

#include "actor/Ghost.h"
#include "actor/anim/AnimatorExtension.h"
#include "core/time/TimeMgr.h"
#include "render/materials/SwitchBodyMaterial.h"

namespace game {

void EffectFacade::SetEffectDestroyCallBack(const engine::SceneObject* eff,
                                            DestroyForTime::OnDestroyEffect callback) {
    auto* lifetime = eff != nullptr ? eff->Get<DestroyForTime>() : nullptr;
    if (lifetime != nullptr) lifetime->SetDestroyEffectCallBack(std::move(callback));
}

void EffectFacade::Solidify(Ghost* ghost, float duration) {
    if (ghost == nullptr) return;
    const std::string on = fmt::format("Solidify{0}", ghost->EID);
    const std::string off = fmt::format("Unsolidify{0}", ghost->EID);
    const auto refresh = [actor = engine::Handle(ghost)](const std::string& name, float left) {
        // One without an end would outlive its actor.
        if (!actor) TimeMgr::Instance().RmvTimeInterval(name);
        refreshSolidification(actor.get(), name, left);
    };
    TimeMgr& timers = TimeMgr::Instance();
    timers.RmvTimeInterval(on);
    timers.RmvTimeInterval(off);
    timers.AddTimeInterval(
        duration > 0 ? on : off,
        std::make_shared<TimerStruct>(duration, /*b=*/true, TimeInterval::Closure(refresh), -1));
}

void EffectFacade::refreshSolidification(const Ghost* ghost, const std::string& keyName,
                                         float /*time*/) {
    SolidifyImmediate(ghost, !keyName.starts_with("Unsolidify"));
}

void EffectFacade::SolidifyImmediate(const Ghost* ghost, bool state) {
    if (ghost == nullptr) return;
    static const engine::ShaderName kIsGrey("_IsGrey");
    for (const auto& renderer : ghost->Owner().AllInChildren<engine::Renderer>()) {
        const engine::Material* shared = renderer->SharedMaterial();
        if (shared == nullptr || !shared->Has(kIsGrey)) continue;
        renderer->OwnMaterial()->SetFloat(kIsGrey, state ? 1 : 0);
        if (state) {
            AnimatorExtension::StopClip(ghost);
        } else {
            AnimatorExtension::ContinuePlayClip(ghost);
        }
    }
}

}  // namespace game
