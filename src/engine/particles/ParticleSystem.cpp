/*
 * Runs a particle effect in the late frame. `OnLateFrame` hands the frame's time to `Simulate`,
 * which cuts it into steps; each step first ages and moves the living particles and then adds the
 * ones that have come due. Those are placed as if they had been born along the step, so that
 * neither their paths nor their ages show the frame rate. `time_`, `owed_` and `lastPosition_`
 * carry the emission from one step to the next, and `Play` resets them. The bounds are measured
 * again once the steps are done.
 */
#include "engine/particles/ParticleSystem.h"

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>
#include <glm/ext/quaternion_trigonometric.hpp>
#include <glm/geometric.hpp>
#include <glm/gtc/quaternion.hpp>
#include <glm/trigonometric.hpp>
#include <utility>

#include "engine/base/Time.h"
#include "engine/scene/SceneObject.h"

namespace engine {

namespace {

// `EmitDue` takes whole cycles off `time_` until less than one is left, so a cycle of zero would
// never let it finish.
constexpr float kShortestCycle = 0.01f;
// Keeps `ageRate` finite: at most 1000 per second.
constexpr float kShortestLife = 0.001f;
constexpr float kLongestStep = 0.05f;  // a longer frame is taken in several
// Up to 10 seconds go in steps of 0.05. Beyond that the steps grow, to one second at most.
constexpr int kMaxSteps = 200;

float Pick(const ParticleSystem::Range& range, Random& random) {
    return random.Range(range.min, range.max);
}

/// A smooth wave between -1 and 1 with the period 1; cheaper than a sine.
float Wave(float at) {
    // Two parabolas: 0 gives x = -1 and the wave 0, 0.25 gives x = -0.5 and -1, 0.75 gives x = 0.5
    // and 1.
    const float x = (at - std::floor(at)) * 2 - 1;
    return 4 * x * (1 - std::abs(x));
}

/// Waves that do not repeat together, so that the path does not close.
Vector3 Wander(float at, float phase) {
    return {Wave(at + phase * 7), Wave(at * 0.71f + phase * 23), Wave(at * 0.83f + phase * 41)};
}

bool IsAnyAliveBelow(const Transform& parent) {
    for (std::size_t i = 0; i < parent.ChildCount(); ++i) {
        const Transform& child = *parent.Child(i);
        // Asks for the child alone, since the recursion visits what is below it.
        const auto* system = child.Owner().Get<ParticleSystem>();
        if ((system != nullptr && system->IsAlive(false)) || IsAnyAliveBelow(child)) return true;
    }
    return false;
}

}  // namespace

void ParticleSystem::Play() {
    if (isEmitting_) return;
    isEmitting_ = true;
    needsPrewarm_ = prewarm && loop;
    // A time below zero is the delay still to wait. A prewarmed loop skips it.
    time_ = needsPrewarm_ ? 0 : -std::max(startDelay, 0.0f);
    owed_ = 0;
    // Otherwise the way moved since the last play would count for `ratePerUnit`.
    lastPosition_.reset();
    random_ = Random(seed != 0 ? static_cast<std::uint32_t>(seed) : Random::Shared().Next());
}

void ParticleSystem::Restart() {
    // `Play` returns at once while the system emits, so it has to be stopped first.
    Stop();
    Clear();
    Play();
}

void ParticleSystem::Emit(int count) {
    // With no time and no shift, all are born now, at age 0 and where the object is.
    EmitAlong(count, 0, Vector3(0));
    MeasureBounds();
}

bool ParticleSystem::IsAlive(bool withChildren) const {
    if (isEmitting_ || !particles_.empty()) return true;
    return withChildren && IsAnyAliveBelow(GetTransform());
}

void ParticleSystem::OnEnabled() {
    Renderer::OnEnabled();
    if (playAutomatically) Play();
}

void ParticleSystem::OnDisabled() {
    Renderer::OnDisabled();
    Stop();
    Clear();
}

// Prewarming runs once per `Play`, for the longest lifetime and regardless of `simulationSpeed`.
void ParticleSystem::OnLateFrame() {
    // Not in `Play`: an effect is enabled before it is placed.
    if (std::exchange(needsPrewarm_, false)) Simulate(lifetime.max);
    Simulate(Time::Frame() * simulationSpeed);
}

void ParticleSystem::Simulate(float seconds) {
    // Written so that NaN is turned away too.
    if (!(seconds > 0) || !IsAlive(false)) return;
    // 0.12 seconds make 2.4, hence 3 steps of 0.04.
    const int steps = std::clamp(ToInt(std::ceil(seconds / kLongestStep)), 1, kMaxSteps);
    for (int i = 0; i < steps; ++i) Step(std::min(seconds / static_cast<float>(steps), 1.0f));
    MeasureBounds();
}

void ParticleSystem::Step(float seconds) {
    // The new particles already stand where the step's end finds them; moving after the emission
    // would advance them twice.
    MoveParticles(seconds);
    if (isEmitting_) EmitDue(seconds);
}

void ParticleSystem::MoveParticles(float seconds) {
    for (Particle& particle : particles_) particle.age += particle.ageRate * seconds;
    // Keeps the order, oldest first, and also drops an age that is NaN.
    std::erase_if(particles_, [](const Particle& particle) { return !(particle.age < 1); });
    if (particles_.empty()) return;

    const Transform& transform = GetTransform();
    const bool isLocal = space == Space::Local;
    const float scale = isLocal ? 1 : Scale();
    Vector3 pull = gravity * (scale * seconds);
    // Gravity is given along the world's axes, so local particles need it turned back into the
    // object's.
    if (isLocal && pull != Vector3(0)) pull = glm::conjugate(transform.Rotation()) * pull;
    // Exponential, so that the loss does not depend on the steps: a drag of 1 leaves about 37%
    // after a second, however it is cut.
    const float kept = std::exp(-drag * seconds);
    for (Particle& particle : particles_) {
        particle.velocity = particle.velocity * kept + pull;
        particle.position += particle.velocity * seconds;
        particle.angle += particle.spin * seconds;
    }
    if (noise != 0) {
        for (Particle& particle : particles_) {
            // Age over rate is the seconds lived: 0.5 at 0.25 per second makes 2.
            const float at = particle.age / particle.ageRate * noiseFrequency;
            particle.position += Wander(at, particle.phase) * (noise * scale * seconds);
        }
    }
    if (orbit != 0) {
        const Vector3 center = isLocal ? Vector3(0) : transform.Position();
        const glm::mat3 turn = glm::mat3_cast(
            glm::angleAxis(glm::radians(orbit * seconds), isLocal ? kUp : transform.Up()));
        for (Particle& particle : particles_) {
            // The velocity turns along with the place, so the path bends around the axis.
            particle.position = center + turn * (particle.position - center);
            particle.velocity = turn * particle.velocity;
        }
    }
}

void ParticleSystem::EmitDue(float seconds) {
    const Vector3 position = GetTransform().Position();
    const Vector3 shift = position - lastPosition_.value_or(position);
    // Kept up during the delay as well, so that the way moved in it emits nothing afterwards.
    lastPosition_ = position;

    const float cycle = std::max(duration, kShortestCycle);
    // Of a step that ends the delay, the part after zero counts: from -0.02 to 0.03 emits for 0.03
    // seconds.
    float from = std::max(time_, 0.0f);
    time_ += seconds;
    if (time_ <= 0) return;
    const float emitting = (loop ? time_ : std::min(time_, cycle)) - from;

    owed_ += rate * emitting;
    if (const float scale = Scale(); scale > 0) owed_ += ratePerUnit * glm::length(shift) / scale;
    // A rate of 30 owes 1.5 after 0.05 seconds: one is born now, and the half makes the next step
    // emit two.
    const float whole = std::floor(owed_);
    owed_ -= whole;
    EmitAlong(ToInt(whole), emitting, shift);

    // One turn for each cycle touched. With a cycle of 1, a step from 0.95 to 1.05 looks for
    // bursts in that span, then wraps to 0 to 0.05 and finds those at the next start. The spans
    // leave out their end, which is the next step's beginning, so a burst on the border does not
    // fire twice.
    for (;; from = 0, time_ -= cycle) {
        for (const Burst& burst : bursts) {
            if (burst.time >= from && burst.time < time_) EmitAlong(burst.count, 0, Vector3(0));
        }
        if (time_ < cycle) return;
        if (!loop) return Stop();
    }
}

void ParticleSystem::EmitAlong(int count, float seconds, Vector3 shift) {
    // When the system is full the surplus is dropped, not postponed, as `EmitDue` has already
    // taken it off `owed_`.
    count = std::min(count, std::clamp(maxParticles, 0, kMaxParticles) - ParticleCount());
    if (count <= 0) return;
    const bool isLocal = space == Space::Local;
    const Matrix4 toSpace = isLocal ? Matrix4(1) : GetTransform().LocalToWorld();
    const float scale = isLocal ? 1 : Scale();
    if (isLocal) shift = Vector3(0);
    // Counts down to add the oldest first: of four, they were born 0.75, 0.5, 0.25 and 0 of the
    // step ago.
    for (int i = count; i-- > 0;) {
        const float ago = static_cast<float>(i) / static_cast<float>(count);
        const EmitterShape::Birth birth = shape.Sample(random_);
        Particle& particle = particles_.emplace_back();
        // The 0 as fourth component leaves out the object's position, while its rotation and scale
        // still apply.
        particle.velocity = toSpace * Vector4(birth.direction * Pick(speed, random_), 0);
        // Goes back to where the object was at the birth, then forward by the flight since.
        particle.position = Vector3(toSpace * Vector4(birth.position, 1)) +
                            (particle.velocity * seconds - shift) * ago;
        particle.ageRate = 1 / std::max(kShortestLife, Pick(lifetime, random_));
        // A life shorter than the step may be over already; the next step then removes the
        // particle.
        particle.age = std::min(particle.ageRate * seconds * ago, 1.0f);
        particle.color =
            glm::mix(ToVector(color), ToVector(otherColor.value_or(color)), random_.Unit());
        particle.size = Pick(size, random_) * scale;
        particle.angle = glm::radians(Pick(rotation, random_));
        particle.spin = glm::radians(Pick(spin, random_));
        particle.phase = random_.Unit();
    }
}

void ParticleSystem::MeasureBounds() {
    if (particles_.empty()) return;
    Vector3 min = particles_.front().position;
    Vector3 max = min;
    float largest = 0;
    float fastest = 0;  // squared
    for (const Particle& particle : particles_) {
        min = glm::min(min, particle.position);
        max = glm::max(max, particle.position);
        largest = std::max(largest, particle.size);
        fastest = std::max(fastest, glm::dot(particle.velocity, particle.velocity));
    }
    float growth = 1;
    // The ramp is straight between its keys, so it never exceeds the largest of them.
    for (const auto& key : sizeOverLife.Keys()) growth = std::max(growth, key.value);
    // The whole diagonal, since the pivot may lie in a corner.
    const float reach = largest * growth * std::hypot(1.0f, aspect) + std::sqrt(fastest) * stretch;
    bounds_ = Bounds::Around(min - reach, max + reach);
}

Bounds ParticleSystem::WorldBounds() const {
    if (particles_.empty()) return {GetTransform().Position(), Vector3(0)};
    return space == Space::Local ? bounds_.Transformed(GetTransform().LocalToWorld()) : bounds_;
}

float ParticleSystem::Scale() const {
    // The first column is the object's x axis in the world, so its length is the scale whatever
    // the rotation.
    return glm::length(Vector3(GetTransform().LocalToWorld()[0]));
}

}  // namespace engine
