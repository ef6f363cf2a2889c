#include "render/environment/PlayerLightControl.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/RenderSettings.h"

namespace game {

using engine::Color;
using engine::Vector3;
using engine::Vector4;

namespace {

/// The same hue and value, opaque.
Color WithSaturation(const Color& color, float saturation) {
    const Vector4 hsv = PlayerLightControl::ConvertRGBToHSV(color);
    const auto channel = [&](float sector) {
        const float k = std::fmod(sector + hsv.x * 6, 6.0f);
        return hsv.z * (1 - saturation * std::clamp(std::min(k, 4 - k), 0.0f, 1.0f));
    };
    return {channel(5), channel(3), channel(1), 1};
}

}  // namespace

Vector4 PlayerLightControl::ConvertRGBToHSV(const Color& color) {
    const auto [low, value] = std::minmax({color.r, color.g, color.b});
    const float range = value - low;
    if (range <= 0 || value <= 0) return {0, 0, value, color.a};
    const float sector = value == color.r   ? (color.g - color.b) / range
                         : value == color.g ? (color.b - color.r) / range + 2
                                            : (color.r - color.g) / range + 4;
    return {(sector < 0 ? sector + 6 : sector) / 6, range / value, value, color.a};
}

void PlayerLightControl::OnEnabled() {
    if (Owner().Get<engine::Camera>() != nullptr) {
        plcb = Owner().Get<PlayerLightCommandBuffer>();
        if (!plcb) plcb = &Owner().Add<PlayerLightCommandBuffer>();
    }
    if (!plcb) return;
    plcb->SetEnabled(true);
    if (!plcb->commandBuffer) {
        plcb->commandBuffer = &engine::Asset::Make<engine::CommandBuffer>("TmpPlayerLight");
    }
}

void PlayerLightControl::OnFrame() {
    if (!mIsUpdate && mUpdateCount > 0) return;
    if (!plcb || !plcb->commandBuffer || !sunLight) return;
    playerLightColor = WithSaturation(sunLight->color, sunLightS);
    playerAmbientLightColor =
        WithSaturation(engine::RenderSettings::Current().ambientLight, ambientLightS);

    engine::CommandBuffer& buffer = *plcb->commandBuffer;
    buffer.Clear();
    buffer.SetGlobalColor("_mLightColor", playerLightColor);
    buffer.SetGlobalColor("_mAmbientLightColor", playerAmbientLightColor);
    buffer.SetGlobalVector("_WorldSpaceLightColorForCharacter",
                           Vector4(color.r, color.g, color.b, color.a) * intensity);
    buffer.SetGlobalVector("_MainLightAdjust", Vector4(-Aim(newLight, mainLightDir), 0));
    buffer.SetGlobalVector("_SecLightAdjust", Vector4(Aim(newSecLight, secLightDir), 0));
    ++mUpdateCount;
}

Vector3 PlayerLightControl::Aim(engine::Handle<engine::SceneObject>& node,
                                Vector3 offsetDegrees) const {
    if (!node) node = &engine::SceneObject::Create("");
    engine::Transform& transform = node->GetTransform();
    transform.SetEulerDegrees(sunLight->GetTransform().EulerDegrees() + offsetDegrees);
    return transform.Forward();
}

void PlayerLightControl::OnDestroyed() {
    engine::Destroy(newLight.get());
    engine::Destroy(newSecLight.get());
    plcb = nullptr;
}

}  // namespace game
