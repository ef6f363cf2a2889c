#pragma once

#include <optional>
#include <span>
#include <vector>

#include "engine/base/Random.h"
#include "engine/draw/Renderer.h"
#include "engine/particles/EmitterShape.h"
#include "engine/particles/Ramp.h"

namespace engine {

/// Emits, moves and draws textured quads; docs/effects.md explains the fields. It takes its step in
/// the late frame, and allocates only while the number of its particles grows. Lengths and speeds
/// scale with the object, by its x axis.
class ParticleSystem final : public Renderer {
public:
    /// `Local` particles move with the object; `World` ones stay where they were born.
    enum class Space { Local, World };
    enum class Facing {
        Camera,
        Upright,    // turns to the camera about the vertical only
        Flat,       // lies in the object's level plane
        Stretched,  // the texture's top points where the particle flies
    };
    /// Each particle gets a value between the two.
    struct Range {
        float min = 0;
        float max = 0;
    };
    struct Burst {
        float time = 0;  // seconds into each cycle
        int count = 0;
    };
    /// A texture cut into frames, which are counted in rows from the upper left.
    struct Sheet {
        int columns = 1;
        int rows = 1;
        float cycles = 1;  // passes through all frames in a life; 0 keeps the first one
        bool randomStart = false;
    };
    struct Particle {
        Vector3 position;  // in the system's space
        float age;         // from 0 to 1
        Vector3 velocity;
        float ageRate;  // per second
        Vector4 color;
        float size;
        float angle;  // radians, clockwise
        float spin;
        float phase;  // from 0 to 1; sets it apart in the noise and the sheet
    };

    static constexpr int kMaxParticles = 10000;

    ParticleSystem() { shadowCasting = ShadowCasting::Off; }

    // When.
    float duration = 1;  // seconds of one cycle
    bool loop = false;
    bool prewarm = false;  // a loop starts as if it had long been running
    float startDelay = 0;
    bool playAutomatically = true;  // each time when it is enabled
    float simulationSpeed = 1;
    int seed = 0;  // 0: other particles at each play

    // How many, and where.
    float rate = 0;         // per second
    float ratePerUnit = 0;  // of the way that the object moves
    std::vector<Burst> bursts;
    int maxParticles = 200;
    EmitterShape shape;
    Space space = Space::Local;

    // At birth.
    Range lifetime{1, 1};
    Range speed;
    Range size{1, 1};
    Range rotation;  // degrees
    Range spin;      // degrees per second
    Color color;
    std::optional<Color> otherColor;  // each particle gets a mix of the two

    // Over life.
    Vector3 gravity{0};  // units per second squared, along the world's axes
    float drag = 0;      // the share of the speed that is lost per second
    float orbit = 0;     // degrees per second about the object's vertical axis
    float noise = 0;     // the speed of a wandering motion
    float noiseFrequency = 1;
    Ramp<float> sizeOverLife;
    ColorRamp colorOverLife;

    // Looks.
    Facing facing = Facing::Camera;
    float aspect = 1;   // height by width
    float stretch = 0;  // `Stretched` particles are longer by the way of so many seconds
    Vector2 pivot{0.5f};
    Sheet sheet;

    /// Emits from the start of a cycle, after the delay. Does nothing while it emits.
    void Play();
    /// Ends the emission; the particles live on.
    void Stop() { isEmitting_ = false; }
    void Clear() { particles_.clear(); }
    /// Stops, clears and plays.
    void Restart();
    /// So many at once, besides the rates.
    void Emit(int count);
    /// Goes on by so many seconds.
    void Simulate(float seconds);

    bool IsEmitting() const { return isEmitting_; }
    /// Whether it emits or has particles; or, with `withChildren`, any system below it.
    bool IsAlive(bool withChildren = true) const;
    /// Seconds into the cycle; negative during the delay.
    float CycleTime() const { return time_; }
    std::span<const Particle> Particles() const { return particles_; }
    int ParticleCount() const { return static_cast<int>(particles_.size()); }

    Bounds WorldBounds() const override;

    void OnEnabled() override;
    void OnLateFrame() override;
    void OnDisabled() override;

protected:
    void Draw(DrawList& list) override;

private:
    void Step(float seconds);
    void MoveParticles(float seconds);
    void EmitDue(float seconds);
    /// Spread over the last `seconds` and the `shift` that the object has moved in them.
    void EmitAlong(int count, float seconds, Vector3 shift);
    void MeasureBounds();
    float Scale() const;

    std::vector<Particle> particles_;  // the oldest first
    Random random_;
    bool isEmitting_ = false;
    bool needsPrewarm_ = false;
    float time_ = 0;
    float owed_ = 0;                       // the fraction of a particle that the rates have left
    std::optional<Vector3> lastPosition_;  // of the object, once it has taken a step
    Bounds bounds_;                        // of the particles, in the system's space
};

}  // namespace engine
