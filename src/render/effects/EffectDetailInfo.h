#pragma once

#include <string>

#include "render/effects/SyntaxParser.h"

namespace game {

/// On every effect that the manager has placed: the entry that asked for it, whom it follows, and
/// at what offset.
class EffectDetailInfo final : public engine::Component, public EffectOptions {
public:
    std::string effectName;
    /// Of this play, and of no other; 0 between two of them.
    unsigned play = 0;
    // Relative to the owner or bone; now, and as first placed.
    engine::Vector3 position{0};
    engine::Quaternion rotation = engine::kNoRotation;
    engine::Vector3 scale{1};
    engine::Vector3 posBackup{0};
    engine::Quaternion rotBackup = engine::kNoRotation;
    engine::Vector3 scaBackup{1};

    /// Whose effect it is; `Owner()` is the effect's own object.
    engine::SceneObject* EffectOwner() const { return effectOwner_.get(); }
    void SetEffectOwner(engine::SceneObject* owner);
    /// The far end of a beam.
    engine::SceneObject* Target() const { return target_.get(); }
    void SetTarget(engine::SceneObject* target);

    /// Takes over an entry, without offsets. The target stays.
    void setInfo(const SyntaxParser::EffectDetails& info);
    /// Sets both the current offsets and those as first placed.
    void SetOffsets(engine::Vector3 newPosition, const engine::Quaternion& newRotation,
                    engine::Vector3 newScale);

    /// Places the effect on an owner or bone, at the current offsets.
    void PlaceOn(const engine::Transform& base) const;
    /// Goes where a bound effect belongs now. The owner must be alive.
    void Follow();

private:
    /// From the owner's "hitpos" bone to the target's, along the effect's x axis.
    void StretchBeam();

    engine::Handle<engine::SceneObject> effectOwner_;
    engine::Handle<engine::SceneObject> target_;
    engine::Handle<engine::Transform> ownerHitPos_;
    engine::Handle<engine::Transform> targetHitPos_;
};

}  // namespace game
