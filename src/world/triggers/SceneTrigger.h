#pragma once

#include "engine/base/Delegate.h"
#include "engine/base/Value.h"
#include "engine/scene/Component.h"

namespace game {

enum class TriggerType { AirFlow = 0, Culling = 1 };
enum class TriggerMode { ENTER = 0, EXIT = 1 };

using OnSceneTrigger = engine::Delegate<void(TriggerType type, const engine::ValueList& args)>;

/// Notices when the role, one transform that all triggers watch, enters or leaves an upright
/// cylinder. The role leaves only through the side: above and below, nothing changes.
class SceneTrigger : public engine::Component {
public:
    static void SetRole(engine::Transform* tran, OnSceneTrigger callback);
    static void ClearRole() { SetRole(nullptr, nullptr); }
    static float Distance2D(engine::Vector3 a, engine::Vector3 b);

    void OnCreated() override { OnInit(); }
    void OnFrame() override;
    void Destroy() { OnDestory(); }

    static inline engine::Handle<engine::Transform> mRole;
    static inline OnSceneTrigger onTrigger;

    float radius = 3;
    float height = 2;  // above and below its own
    TriggerType type = TriggerType::AirFlow;
    TriggerMode mode = TriggerMode::ENTER;
    bool enter = false;  // the role counts as inside

protected:
    virtual void OnInit() { enter = false; }
    virtual void OnDestory() {}
    /// Once per frame while there is a role.
    virtual void OnUpdate();
    /// True when it has entered, false when it has left.
    virtual void OnTrigger(bool) {}
};

/// Reports to `onTrigger`.
class SceneCullingTrigger final : public SceneTrigger {
protected:
    void OnTrigger(bool result) override { onTrigger(type, {engine::Value(result)}); }
};

/// A link in a chain of air currents, which scripts read. The last one does not watch.
class AirFlowTrigger final : public SceneTrigger {
public:
    engine::Handle<AirFlowTrigger> next;
    std::string effect;
    float time = 2;
    float centerHeight = 5;

protected:
    void OnUpdate() override;
};

}  // namespace game
