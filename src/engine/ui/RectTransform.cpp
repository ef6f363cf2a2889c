#include "engine/ui/RectTransform.h"

#include <glm/geometric.hpp>

#include "engine/base/Log.h"
#include "engine/draw/Camera.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Graphic.h"

namespace engine {

void RectTransform::Dispose() {
    Log::Error("a rectangle can only be destroyed together with its object", this);
}

void RectTransform::SetAnchorMin(Vector2 anchor) {
    anchorMin_ = anchor;
    Settle();
}

void RectTransform::SetAnchorMax(Vector2 anchor) {
    anchorMax_ = anchor;
    Settle();
}

void RectTransform::SetPivot(Vector2 pivot) {
    pivot_ = pivot;
    Settle();
}

void RectTransform::SetSizeDelta(Vector2 size) {
    sizeDelta_ = size;
    Settle();
}

Vector2 RectTransform::AnchoredPosition() const {
    return Vector2(GetTransform().LocalPosition()) - reference_;
}

void RectTransform::SetAnchoredPosition(Vector2 position) {
    Settle();
    Transform& transform = GetTransform();
    transform.SetLocalPosition(Vector3(reference_ + position, transform.LocalPosition().z));
}

Vector2 RectTransform::OffsetMin() const { return AnchoredPosition() - sizeDelta_ * pivot_; }

void RectTransform::SetOffsetMin(Vector2 offset) {
    const Vector2 added = OffsetMin() - offset;
    const Vector2 position = AnchoredPosition() - added * (1.0f - pivot_);
    SetSizeDelta(sizeDelta_ + added);
    SetAnchoredPosition(position);
}

Vector2 RectTransform::OffsetMax() const {
    return AnchoredPosition() + sizeDelta_ * (1.0f - pivot_);
}

void RectTransform::SetOffsetMax(Vector2 offset) {
    const Vector2 added = offset - OffsetMax();
    const Vector2 position = AnchoredPosition() + added * pivot_;
    SetSizeDelta(sizeDelta_ + added);
    SetAnchoredPosition(position);
}

const RectTransform* RectTransform::Above() const {
    const Transform* parent = GetTransform().Parent();
    return parent != nullptr ? parent->Owner().Get<RectTransform>() : nullptr;
}

Vector2 RectTransform::Size() const {
    if (anchorMin_ == anchorMax_) return sizeDelta_;
    const RectTransform* above = Above();
    return above != nullptr ? sizeDelta_ + above->Size() * (anchorMax_ - anchorMin_) : sizeDelta_;
}

void RectTransform::SetSize(Vector2 size) { SetSizeDelta(sizeDelta_ + size - Size()); }

Rect RectTransform::Rect() const {
    const Vector2 size = Size();
    const Vector2 corner = -size * pivot_;
    return {corner.x, corner.y, size.x, size.y};
}

Vector2 RectTransform::Reference() const {
    const RectTransform* above = Above();
    if (above == nullptr) return Vector2(0);
    const Vector2 anchor = anchorMin_ + (anchorMax_ - anchorMin_) * pivot_;
    return above->Size() * (anchor - above->pivot_);
}

void RectTransform::Settle() {
    const Vector2 reference = Reference();
    if (reference != reference_) {
        Transform& transform = GetTransform();
        transform.SetLocalPosition(transform.LocalPosition() + Vector3(reference - reference_, 0));
        reference_ = reference;
    }
    const engine::Rect rect = Rect();
    if (rect == settled_) return;
    if (rect.width != settled_.width || rect.height != settled_.height) {
        ++sizeVersion_;
        MarkLayout();
    }
    settled_ = rect;
    if (graphic_ != nullptr) graphic_->SetVerticesDirty();
    const Transform& transform = GetTransform();
    for (std::size_t i = 0; i < transform.ChildCount(); ++i) {
        if (auto* below = transform.Child(i)->Owner().Get<RectTransform>()) below->Settle();
    }
}

void RectTransform::OnCreated() { Settle(); }
void RectTransform::OnEnabled() { MarkLayout(); }
void RectTransform::OnDisabled() { MarkLayout(); }

void RectTransform::OnParentChanged(bool keptWorld) {
    if (keptWorld) reference_ = Reference();
    Settle();
}

bool ScreenToLocal(const RectTransform& rect, Vector2 screen, Camera* camera, Vector2& local) {
    Ray ray{.origin = Vector3(screen, 0), .direction = kForward};
    if (camera != nullptr) ray = camera->ScreenRay(screen);
    const Matrix4& toWorld = rect.GetTransform().LocalToWorld();
    const Vector3 right(toWorld[0]);
    const Vector3 up(toWorld[1]);
    const Vector3 normal = glm::cross(right, up);
    const float depth = glm::dot(ray.direction, normal);
    const float area = glm::dot(normal, normal);
    if (depth == 0 || area == 0) return false;
    const Vector3 corner(toWorld[3]);
    const float distance = glm::dot(corner - ray.origin, normal) / depth;
    if (camera != nullptr && distance < 0) return false;
    const Vector3 offset = ray.At(distance) - corner;
    local = {glm::dot(glm::cross(offset, up), normal) / area,
             glm::dot(glm::cross(right, offset), normal) / area};
    return true;
}

}  // namespace engine
