#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "render/effects/EffectStatus.h"

namespace game {

class EffectMgr;

/// The instances of world effects by name. One that has ended waits, inactive, below the manager's
/// node, until it is played again or has waited too long. Window effects are loaded here, too, but
/// not kept. It is an object so that a load which outlives it calls nobody.
class EffectPool final : public engine::Object {
public:
    using Records = std::vector<std::shared_ptr<EffectStatus>>;

    static constexpr float m_RresidentLife = 99999;

    EffectPool(EffectMgr& manager, float lifetime) : manager_(manager), slotMaxLife_(lifetime) {}

    /// Serves the manager's request `idx`: with a free instance inside the call, else after a load.
    void CreateEffect(bool isUIEffect, const std::string& name, int idx);
    /// Takes an instance back; destroys an object that is none of its own.
    void DestroyEffect(engine::SceneObject* go);
    /// Ages the free instances, and destroys at most one.
    void UpdatePool();
    /// Restarts the animations and the lifetime of an instance that is played again.
    static void ResetEffect(const engine::SceneObject& go);

    std::shared_ptr<EffectStatus> FindThisEff(const engine::SceneObject* go) const;
    /// In the order of their creation; empty for a name that is not held.
    const Records& GetEffectList(std::string_view name) const;
    std::shared_ptr<EffectStatus> GetEffectStatus(std::string_view name, int idx) const;
    bool isEffectExistInTheDictionary(std::string_view name) const;
    /// Instances of all names, free or playing.
    int GetEffectCount() const { return static_cast<int>(all_.size()); }
    const Records& GetAllEffect() const { return all_; }

    /// The instances of one name.
    struct Slot {
        std::string name;
        std::string bundlePath;  // that they were loaded from
        Records records;
    };
    /// In the order in which the names came.
    const std::vector<Slot>& GetEffectDictionary() const { return slots_; }

    void AddEffect(const std::string& name, std::shared_ptr<EffectStatus> status);
    /// Forgets a name with all its records, and closes its bundle.
    void RemoveEffect(std::string_view name);
    void RemoveEffectByIdx(std::string_view name, int idx);

private:
    /// The first free instance, restarted and active; or null.
    engine::SceneObject* getEffectFromList(const std::string& name);
    void newEffect(bool isUIEffect, const std::string& name, int idx);
    void onEffectLoaded(engine::Object* obj, int dataPacketIdx);
    void ReportMissing(const std::string& name, int idx, bool isUIEffect);
    Slot* Find(std::string_view name);

    EffectMgr& manager_;  // owns the pool
    float slotMaxLife_;
    std::vector<Slot> slots_;
    Records all_;
};

}  // namespace game
