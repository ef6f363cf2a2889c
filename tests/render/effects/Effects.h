#pragma once

#include <glm/geometric.hpp>

#include "actor/Ghost.h"
#include "engine/asset/Template.h"
#include "render/effects/EffectMgr.h"
#include "render/materials/SwitchBodyMaterial.h"
#include "tests/support/ClientTest.h"

namespace game {

#define EXPECT_AT(a, ...) EXPECT_LT(glm::distance(a, engine::Vector3 __VA_ARGS__), 0.001f)

/// The client at its title screen, with the sample's effects.
class EffectsTest : public ClientTest {
protected:
    using Object = engine::Handle<engine::SceneObject>;

    static EffectMgr& Manager() { return *EffectMgr::Instance; }
    static EffectPool& Pool() { return Manager().GetEffectPool(); }

    static Object Make(std::string_view json) {
        return &engine::Instantiate(*engine::ParseTemplate(json, "made"));
    }
    /// An actor whose bone "hitpos" is one unit above its feet.
    static Object MakeActor(engine::Vector3 position) {
        const Object actor = Make(R"({
            "components": [
                {"class": "GhostBase"},
                {"class": "SwitchBodyMaterial", "BoundNodeList": [
                    {"NodeName": "hitpos", "NodeTran": {"$object": "Chest", "$component": "Transform"}}]}],
            "children": [{"name": "Chest", "position": [0, 1, 0]}]})");
        actor->Get<Ghost>()->SetSwitchBodyMaterial(actor->Get<SwitchBodyMaterial>());
        actor->GetTransform().SetPosition(position);
        return actor;
    }
    /// Returns once the last entry is placed.
    EffectObjects Keep(std::string_view spec, Object owner, float castTime = 0) {
        const auto placed = std::make_shared<EffectObjects>();
        Manager().PlayEffect(
            spec, owner.get(), false, castTime, {}, 0,
            EffectListCallback::Closure([placed](const EffectList& list) { *placed = *list; }));
        for (int i = 0; i < 200 && placed->empty(); ++i) RunFrames(1);
        return *placed;
    }
    /// The objects, whatever they are lent for later.
    std::vector<Object> Play(std::string_view spec, Object owner, float castTime = 0) {
        std::vector<Object> objects;
        for (const EffectPlay& play : Keep(spec, owner, castTime)) objects.emplace_back(play.get());
        return objects;
    }
};

}  // namespace game
