#include "render/effects/components/NcBillboard.h"

#include "engine/base/Random.h"
#include "engine/base/Time.h"
#include "session/Global.h"

namespace game {

using engine::Vector3;

namespace {

/// Brings that axis to where the forward axis points.
void TurnToFront(engine::Transform& transform, NcBillboard::AXIS_TYPE front) {
    using enum NcBillboard::AXIS_TYPE;
    switch (front) {
        case AXIS_FORWARD:
            return;
        case AXIS_BACK:
            return transform.Rotate(engine::kUp, 180);
        case AXIS_RIGHT:
            return transform.Rotate(engine::kUp, 270);
        case AXIS_LEFT:
            return transform.Rotate(engine::kUp, 90);
        case AXIS_UP:
            return transform.Rotate(engine::kRight, 90);
        case AXIS_DOWN:
            return transform.Rotate(engine::kRight, 270);
    }
}

}  // namespace

void NcBillboard::OnCreated() {
    if (const auto* camera = Global::Instance().MainCamera()) camera_ = &camera->GetTransform();
}

void NcBillboard::UpdateBillboard() {
    randomDegrees_ = engine::Random::Shared().Range(0.0f, 360.0f);
    if (Enabled()) OnFrame();
}

void NcBillboard::OnFrame() {
    if (!camera_) return;
    engine::Transform& own = GetTransform();
    own.LookAt(m_bCameraLookAt ? camera_->Position() : own.Position() - camera_->Forward(),
               m_bFixedObjectUp ? own.Up() : camera_->Up());
    TurnToFront(own, m_FrontAxis);
    if (m_bFixedStand) own.SetEulerDegrees(own.EulerDegrees() * Vector3(0, 1, 1));

    const Vector3 axis = m_RatationAxis == AXIS::X   ? engine::kRight
                         : m_RatationAxis == AXIS::Y ? engine::kUp
                                                     : engine::kForward;
    if (m_RatationMode == ROTATION::RND) {
        own.Rotate(axis, randomDegrees_);
    } else if (m_RatationMode == ROTATION::ROTATE) {
        spunDegrees_ += engine::Time::Frame() * m_fRotationValue;
        own.Rotate(axis, spunDegrees_);
    }
}

}  // namespace game
