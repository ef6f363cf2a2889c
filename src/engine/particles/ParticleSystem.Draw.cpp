/*
 * Writes one textured quad for each particle into the draw list. Draw first works out what the
 * particles share: the matrix, the scale and the sides of an unrotated quad. The loop then derives
 * each particle's size, sides, tint and part of the texture. Local particles pass through the
 * object's matrix, while those in world space keep their stored positions.
 */
#include "engine/particles/ParticleSystem.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

#include "engine/draw/frame/DrawList.h"
#include "engine/scene/Transform.h"

namespace engine {

namespace {

using Facing = ParticleSystem::Facing;

/// The sides of a quad in the world.
struct Axes {
    Vector3 right;
    Vector3 up;
};

/// Of a particle that is one unit wide and not rotated.
Axes AxesFor(Facing facing, const DrawList::View& view, const Transform& transform) {
    if (facing == Facing::Flat) {
        // What lies on the ground may be longer than it is wide.
        const Vector3 scale = transform.WorldScale();
        // With a scale of 2 in x and 6 in z, the forward side is multiplied by 3.
        return {transform.Right(), transform.Forward() * (scale.z / scale.x)};
    }
    // The first row of the projection points to the view's right.
    const Matrix4& clip = view.worldToClip;
    const Vector3 across(clip[0].x, clip[1].x, clip[2].x);
    // Without the part along the view direction, the side lies flat in the view.
    const Vector3 right = Normalized(across - view.forward * glm::dot(across, view.forward));
    return {right, facing == Facing::Upright ? kUp : glm::cross(view.forward, right)};
}

// A quarter turn takes up to right and right to down, so positive angles turn clockwise.
Axes Rotated(const Axes& axes, float radians) {
    if (radians == 0) return axes;
    const float cos = std::cos(radians);
    const float sin = std::sin(radians);
    return {axes.right * cos - axes.up * sin, axes.right * sin + axes.up * cos};
}

/// The part of the texture that a particle shows.
Rect FrameOf(const ParticleSystem::Sheet& sheet, const ParticleSystem::Particle& particle) {
    const int columns = std::clamp(sheet.columns, 1, 256);
    const int rows = std::clamp(sheet.rows, 1, 256);
    const int frames = columns * rows;
    if (frames == 1) return {0, 0, 1, 1};
    const float passed = particle.age * sheet.cycles + (sheet.randomStart ? particle.phase : 0);
    // Wraps round after the last frame; negative values are raised to 0 first, as % would keep
    // their sign. In a sheet of 4 by 2, a `passed` of 0.5 gives frame 4, the first of the lower
    // row.
    const int frame = std::max(ToInt(passed * static_cast<float>(frames)), 0) % frames;
    const int rowFromBelow = rows - 1 - frame / columns;
    const Vector2 cell(1 / static_cast<float>(columns), 1 / static_cast<float>(rows));
    return {static_cast<float>(frame % columns) * cell.x, static_cast<float>(rowFromBelow) * cell.y,
            cell.x, cell.y};
}

}  // namespace

void ParticleSystem::Draw(DrawList& list) {
    const float objectScale = Scale();
    if (particles_.empty() || objectScale == 0) return;  // a window is hidden by a scale of 0
    auto writer = list.AddDynamic(SharedMaterial());
    if (!writer) return;

    const bool isLocal = space == Space::Local;
    const Matrix4 toWorld = isLocal ? GetTransform().LocalToWorld() : Matrix4(1);
    const float scale = isLocal ? objectScale : 1;
    const Vector3 forward = list.GetView().forward;
    const Axes plain = AxesFor(facing, list.GetView(), GetTransform());
    // The loop has to write four vertices for every particle, so it must not skip one.
    PackedVertex* vertex = writer->Quads(particles_.size()).data();
    for (const Particle& particle : particles_) {
        const float width = particle.size * sizeOverLife.At(particle.age) * scale;
        float height = width * aspect;
        Axes axes = plain;
        if (facing == Facing::Stretched) {
            // The 0 as fourth component keeps the object's position out of the velocity.
            const Vector3 velocity = toWorld * Vector4(particle.velocity, 0);
            const Vector3 seen = velocity - forward * glm::dot(velocity, forward);
            // A particle that rests, or flies straight along the view, has no visible direction
            // and keeps the plain sides.
            if (const float length = glm::length(seen); length > 0) {
                axes = {glm::cross(seen / length, forward), seen / length};
                height += length * stretch;
            }
        } else {
            axes = Rotated(plain, particle.angle);
        }
        const Vector3 right = axes.right * width;
        const Vector3 up = axes.up * height;
        // A pivot of 0.5 in both directions centres the quad on the particle; 0 puts its lower
        // left corner there.
        const Vector3 corner =
            Vector3(toWorld * Vector4(particle.position, 1)) - right * pivot.x - up * pivot.y;
        const Color32 tint = PackColor(particle.color * colorOverLife.At(particle.age));
        const Rect frame = FrameOf(sheet, particle);
        *vertex++ = {corner, tint, {frame.x, frame.y}};
        *vertex++ = {corner + up, tint, {frame.x, frame.y + frame.height}};
        *vertex++ = {corner + up + right, tint, {frame.x + frame.width, frame.y + frame.height}};
        *vertex++ = {corner + right, tint, {frame.x + frame.width, frame.y}};
    }
}

}  // namespace engine
