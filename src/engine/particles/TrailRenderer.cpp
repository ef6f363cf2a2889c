/*
 * Keeps the recent positions of an object and draws a rounded ribbon through them. In each late
 * frame the points age, the current position is recorded, and those too old are dropped before the
 * bounds are measured. `Draw` walks from the newest point to the oldest, fills the bends with
 * curve pieces and passes the sections to `AddRibbon`. Ages fall from the front of `points_` to
 * its back, which the search for the first young point relies on.
 */
#include "engine/particles/TrailRenderer.h"

#include <algorithm>
#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "engine/base/Time.h"
#include "engine/scene/Transform.h"

namespace engine {

namespace {

constexpr int kMaxSteps = 6;  // between two points
constexpr float kRadiansPerStep = 0.12f;

/// How many straight pieces it takes to round the bend from `from` to `to`.
int StepsFor(Vector3 before, Vector3 from, Vector3 to, Vector3 after) {
    // Half the change between the neighbouring pieces, over this one's length, approximates the
    // bend. Three pieces of length 1 with a right angle give 0.71, hence 6 steps; a straight line
    // gives 1.
    const float radians =
        glm::length((after - to) - (from - before)) / (2 * glm::distance(from, to));
    return std::clamp(ToInt(radians / kRadiansPerStep), 0, kMaxSteps - 1) + 1;
}

/// The Catmull-Rom curve from `from` to `to`.
Vector3 Spline(Vector3 before, Vector3 from, Vector3 to, Vector3 after, float t) {
    // Neighbouring pieces share the tangent at their common point, so no corner shows there.
    const Vector3 out = (to - before) / 2.0f;
    const Vector3 in = (after - from) / 2.0f;
    const Vector3 delta = to - from;
    return from + t * (out + t * (3.0f * delta - 2.0f * out - in + t * (out + in - 2.0f * delta)));
}

}  // namespace

void TrailRenderer::Clear() { points_.clear(); }

void TrailRenderer::OnDisabled() {
    Renderer::OnDisabled();
    Clear();
}

void TrailRenderer::OnLateFrame() {
    // Before recording, so that the new point starts at age 0.
    for (Point& point : points_) point.age += Time::Frame();
    if (emitting) Record();
    // One point beyond the end stays, for the ribbon to shrink towards its neighbour smoothly.
    const auto young = std::ranges::find_if(points_, [&](auto& point) { return point.age < time; });
    if (young == points_.end()) return Clear();
    // With a `time` of 0.5 and ages of 0.9, 0.7 and 0.4, just the first goes.
    if (young != points_.begin()) points_.erase(points_.begin(), young - 1);

    bounds_ = {points_.front().position, Vector3(0)};
    for (const Point& point : points_) bounds_.Include({point.position, Vector3(0)});
}

void TrailRenderer::Record() {
    const Transform& transform = GetTransform();
    const Point now{transform.Position(),
                    alignment == Alignment::Blade ? transform.Up() : Vector3(0), 0};
    // The newest point stays with the object until it is far enough from the one before.
    const std::size_t count = points_.size();
    if (count >= 2 && glm::distance(points_[count - 2].position, points_.back().position) <=
                          std::max(minVertexDistance, 0.0f)) {
        points_.pop_back();
    }
    // `StepsFor` divides by the distance between neighbours, so no two may coincide. At rest this
    // renews the newest point while the others age away.
    if (!points_.empty() && points_.back().position == now.position) points_.pop_back();
    points_.push_back(now);
}

void TrailRenderer::Draw(DrawList& list) {
    if (points_.size() < 2 || !(time > 0)) return;
    sections_.clear();
    const std::size_t last = points_.size() - 1;
    for (std::size_t i = last; i > 0; --i) {
        const Point& before = points_[std::min(i + 1, last)];
        const Point& from = points_[i];
        const Point& to = points_[i - 1];
        const Point& after = points_[i > 1 ? i - 2 : 0];
        // Cuts the last piece where the age reaches `time`: between 0.4 and 0.7 with a limit of
        // 0.5, after a third.
        const float end = to.age > time ? (time - from.age) / (to.age - from.age) : 1;
        const int steps = StepsFor(before.position, from.position, to.position, after.position);
        // Later pieces skip step 0, which is the previous piece's last section.
        for (int step = i == last ? 0 : 1; step <= steps; ++step) {
            const float t = end * static_cast<float>(step) / static_cast<float>(steps);
            sections_.push_back(
                {Spline(before.position, from.position, to.position, after.position, t),
                 Normalized(glm::mix(from.across, to.across, t)),
                 std::clamp(Lerp(from.age, to.age, t) / time, 0.0f, 1.0f)});
        }
    }
    AddRibbon(list, sections_);
}

}  // namespace engine
