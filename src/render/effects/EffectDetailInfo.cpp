#include "render/effects/EffectDetailInfo.h"

#include <glm/geometric.hpp>

namespace game {

using engine::Transform;
using engine::Vector3;

namespace {

Transform* HitBone(const engine::SceneObject& actor) {
    return SyntaxParser::FindBone(actor.GetTransform(), "hitpos", /*includeInactive=*/true,
                                  /*equalName=*/true);
}

}  // namespace

void EffectDetailInfo::SetEffectOwner(engine::SceneObject* owner) {
    if (owner != effectOwner_.get()) ownerHitPos_ = nullptr;
    effectOwner_ = owner;
}

void EffectDetailInfo::SetTarget(engine::SceneObject* target) {
    if (target != target_.get()) targetHitPos_ = nullptr;
    target_ = target;
}

void EffectDetailInfo::setInfo(const SyntaxParser::EffectDetails& info) {
    effectName = info.name;
    SetEffectOwner(info.owner.get());
    static_cast<EffectOptions&>(*this) = info;
    SetOffsets(Vector3(0), engine::kNoRotation, Vector3(1));
}

void EffectDetailInfo::SetOffsets(Vector3 newPosition, const engine::Quaternion& newRotation,
                                  Vector3 newScale) {
    position = posBackup = newPosition;
    rotation = rotBackup = newRotation;
    scale = scaBackup = newScale;
}

void EffectDetailInfo::PlaceOn(const Transform& base) const {
    Transform& own = GetTransform();
    own.SetLocalPosition(isMove ? base.Position() + position : position);
    own.SetLocalRotation(isRot ? base.Rotation() * rotation : rotation);
    own.SetLocalScale(isScale ? base.LocalScale() * scale : scale);
}

void EffectDetailInfo::Follow() {
    if (bone) return PlaceOn(bone->GetTransform());
    if (!isBounding) return;
    if (target_) return StretchBeam();
    PlaceOn(effectOwner_->GetTransform());
}

void EffectDetailInfo::StretchBeam() {
    if (!targetHitPos_) targetHitPos_ = HitBone(*target_);
    if (!ownerHitPos_) ownerHitPos_ = HitBone(*effectOwner_);
    if (!targetHitPos_ || !ownerHitPos_) return;

    const Vector3 feet = effectOwner_->GetTransform().Position();
    const Vector3 back = ownerHitPos_->Position() - targetHitPos_->Position();
    const bool isApart = feet != target_->GetTransform().Position();
    const float length = glm::length(back);
    position = ownerHitPos_->Position() - feet;

    Transform& own = GetTransform();
    own.SetLocalRotation((isApart ? engine::LookRotation(back) : engine::kNoRotation) *
                         engine::EulerRotation({0, 90, 0}));
    own.SetLocalScale(scale * Vector3(length, 1, length / 2));
    own.SetLocalPosition(isMove ? feet + position : position);
}

}  // namespace game
