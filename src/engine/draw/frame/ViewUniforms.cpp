/*
 * Fills the uniform block that the shaders of a view read, and sends it. Gather starts from an
 * empty block, writes the camera and then, except for a shadow pass, the shadow, sun, ambient
 * light, fog and local lights. LightsOn answers from the lights gathered last, so both it and Send
 * need Gather first. The bits it returns follow the order of the lights in the block.
 */
#include "engine/draw/frame/ViewUniforms.h"

#include <GLES3/gl32.h>

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/matrix.hpp>
#include <glm/trigonometric.hpp>
#include <numbers>
#include <vector>

#include "engine/base/Time.h"
#include "engine/draw/Light.h"
#include "engine/draw/RenderSettings.h"
#include "engine/draw/assets/GlName.h"
#include "engine/draw/assets/Mesh.h"
#include "engine/draw/frame/DrawView.h"
#include "engine/draw/frame/Frustum.h"
#include "engine/draw/frame/ShadowMap.h"
#include "engine/draw/shader/ShaderProgram.h"
#include "engine/scene/Transform.h"

namespace engine {

namespace {

/// A light fades out over the last units before a fifth one takes its place.
constexpr float kFadeDistance = 2;
/// The settings of a scene with a baked sun are made for its lightmaps. What has none gets this
/// part of both the sun and the ambient light.
constexpr float kBakedShare = 0.55f;

/// How much light there is where an image shows this colour.
Vector4 LightOf(const Color& color, float intensity) {
    // Squaring stands in for the decoding of display colours: 0.5 becomes 0.25. A negative
    // intensity counts as none.
    return Vector4(color.r * color.r, color.g * color.g, color.b * color.b, 0) *
           std::max(intensity, 0.0f);
}

}  // namespace

void ViewUniforms::Gather(const DrawView& view) {
    // Clearing it all keeps the fog, lights and shadow of the view before out of this one; the
    // steps below write only what applies.
    block_ = {};
    lightCount_ = 0;
    block_.worldToClip = view.worldToClip;
    block_.clipToWorld = glm::inverse(view.worldToClip);
    block_.eye = view.eye;
    block_.time = Time::Game();
    // The light count is 0 by now, so LightsOn returns no bits during a shadow pass.
    if (view.isShadowPass) return;
    if (view.shadows != nullptr) {
        block_.worldToShadow = view.shadows->WorldToMap();
        block_.shadow = view.shadows->Parameters();
    }
    GatherSun(view.layers);
    GatherFog();
    GatherLocalLights(view);
}

void ViewUniforms::GatherSun(unsigned layers) {
    const RenderSettings& settings = RenderSettings::Current();
    const Light* sun = Light::Sun(layers);
    // A sun that is found but not active counts as baked. With no sun at all the ambient light
    // keeps its full strength.
    const float share = sun != nullptr && !sun->IsActive() ? kBakedShare : 1;
    const bool isFlat = settings.ambientMode != AmbientMode::Trilight;
    // Outside the trilight mode the colour passed in is ignored, and all three directions get the
    // same light.
    const auto ambient = [&](const Color& color) {
        return LightOf(isFlat ? settings.ambientLight : color, settings.ambientIntensity * share);
    };
    block_.skyLight = ambient(settings.ambientLight);
    block_.sideLight = ambient(settings.ambientEquator);
    block_.groundLight = ambient(settings.ambientGround);
    if (sun == nullptr) return;
    // Turned round, so that it points from a surface towards the sun.
    block_.sunWay = Vector4(-sun->GetTransform().Forward(), 0);
    block_.sunLight = LightOf(sun->color, sun->intensity * share);
}

void ViewUniforms::GatherFog() {
    const RenderSettings& settings = RenderSettings::Current();
    // No fog: both densities are 0, and z - distance * w is 1 at any distance.
    block_.fogShape = {0, 0, 1, 0};
    if (!settings.fog) return;
    const Color& color = settings.fogColor;
    block_.fogColor = {color.r, color.g, color.b, 0};
    constexpr float kBase = std::numbers::log2e_v<float>;  // the shaders use powers of 2
    const FogRange range = settings.CurrentFogRange();
    switch (settings.fogMode) {
        case FogMode::Linear: {
            // The least length avoids a division by zero when start and end are equal. (end -
            // distance) / length is split into z and w: from 10 to 30, z is 1.5 and w is 0.05,
            // which gives 1 at 10 and 0 at 30.
            const float length = std::max(range.end - range.start, 0.001f);
            block_.fogShape = {0, 0, range.end / length, 1 / length};
            break;
        }
        case FogMode::Exponential:
            // e to the power -d is 2 to the power -d * log2(e), so the factor goes into the
            // density once.
            block_.fogShape.x = range.density * kBase;
            break;
        case FogMode::ExponentialSquared:
            block_.fogShape.y = range.density * range.density * kBase;
            break;
    }
}

void ViewUniforms::GatherLocalLights(const DrawView& view) {
    struct Candidate {
        float distance;
        const Light* light;
    };
    static auto& nearest = *new std::vector<Candidate>;  // keeps its memory
    nearest.clear();
    const Frustum frustum(view.worldToClip);
    const Vector3 focus = view.Focus();
    for (const Light* light : Light::All()) {
        const bool isLocal = light->kind == LightKind::Point || light->kind == LightKind::Spot;
        if (!isLocal || light->intensity <= 0 || light->range <= 0) continue;
        const Vector3 position = light->GetTransform().Position();
        // The light stands for a cube with its range as half the side. This may keep a light whose
        // sphere misses the view, but drops none that reaches into it.
        if ((light->cullingMask & view.layers) != 0 &&
            frustum.Touches({position, Vector3(light->range)})) {
            nearest.push_back({glm::distance(position, focus), light});
        }
    }
    std::ranges::sort(nearest, {}, &Candidate::distance);
    for (std::size_t i = 0; i < std::min<std::size_t>(nearest.size(), kMaxLights); ++i) {
        // How much nearer this light is than the first one left out. If that one is at 10, a light
        // at 9 has a lead of 1 and half its strength, and a light at 8 or nearer has all of it. As
        // the two come level the strength reaches 0, so they swap without a jump.
        const float lead = nearest.size() > kMaxLights
                               ? nearest[kMaxLights].distance - nearest[i].distance
                               : kFadeDistance;
        AddLocalLight(*nearest[i].light, std::min(lead / kFadeDistance, 1.0f));
    }
}

void ViewUniforms::AddLocalLight(const Light& light, float fade) {
    const auto index = static_cast<std::size_t>(lightCount_++);
    lightLayers_[index] = light.cullingMask;
    LocalLight& sent = block_.lights[index];
    // The inverse square of the range lets LightsOn compare squared distances. Gather has left out
    // ranges of 0 or less.
    sent.place = Vector4(light.GetTransform().Position(), 1 / (light.range * light.range));
    sent.light = LightOf(light.color, light.intensity * fade);
    // A point light keeps its cone at 0, so the sum made for spots, a dot product plus w, is 1 in
    // every direction.
    sent.light.w = 1;
    if (light.kind != LightKind::Spot) return;
    // Full light in the inner two thirds of the cone.
    const float half = glm::radians(std::clamp(light.spotAngle, 1.0f, 179.0f)) / 2;
    // Scale and offset map the cosine to 0 at the edge and 1 at the inner cone. At 90 degrees
    // these lie at 45 and 30, so the scale is about 6.29 and the offset -4.45: 0.866 * 6.29 - 4.45
    // is 1. The clamp above keeps the two cosines apart.
    const float scale = 1 / (std::cos(half * 2 / 3) - std::cos(half));
    sent.cone = Vector4(light.GetTransform().Forward() * scale, 0);
    sent.light.w = -std::cos(half) * scale;
}

unsigned ViewUniforms::LightsOn(int layer, const Bounds& bounds) const {
    unsigned bits = 0;
    for (int i = 0; i < lightCount_; ++i) {
        const auto index = static_cast<std::size_t>(i);
        const Vector4& place = block_.lights[index].place;
        // The gap between the light and the box on each axis, 0 where the light lies within it.
        const Vector3 between =
            glm::max(glm::abs(Vector3(place) - bounds.center) - bounds.extents, 0.0f);
        // With a range of 5, w is 0.04: a gap of 4 gives 0.64 and is reached, a gap of 5 gives 1
        // and is not.
        const bool isInRange = glm::dot(between, between) * place.w < 1;
        // The shift binds tighter than the &: the layer's bit comes down to bit 0 and then moves
        // to the light's place.
        if (isInRange) bits |= (lightLayers_[index] >> layer & 1) << i;
    }
    return bits;
}

void ViewUniforms::Send() const {
    static GlName& buffer = *new GlName(GlName::Kind::Buffer);
    glBindBufferBase(GL_UNIFORM_BUFFER, ShaderProgram::kViewBlock, buffer.Make());
    // Replaces the whole store, so draw calls issued earlier still see the values of their own
    // view.
    glBufferData(GL_UNIFORM_BUFFER, sizeof(block_), &block_, GL_STREAM_DRAW);
}

}  // namespace engine
