#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Delegate.h"
#include "engine/base/Math.h"
#include "engine/base/Object.h"

namespace engine {

/// The numbers are those that scripts and templates use.
enum class Ease {
    Unset,
    Linear,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InQuart,
    OutQuart,
    InOutQuart,
    InQuint,
    OutQuint,
    InOutQuint,
    InExpo,
    OutExpo,
    InOutExpo,
    InCirc,
    OutCirc,
    InOutCirc,
    InElastic,
    OutElastic,
    InOutElastic,
    InBack,
    OutBack,
    InOutBack,
    InBounce,
    OutBounce,
    InOutBounce,
    Flash,
    InFlash,
    OutFlash,
    InOutFlash
};

enum class LoopKind { Restart = 0, Yoyo = 1, Incremental = 2 };

/// A value that moves over time. It starts by itself with the next frame, reads its start value
/// then, and ends silently when its target is gone. Create them with the functions below or in a
/// sequence.
class Tween : public std::enable_shared_from_this<Tween> {
public:
    using Pointer = std::shared_ptr<Tween>;

    Pointer SetEase(Ease ease);
    Pointer SetLoops(int count, LoopKind kind = LoopKind::Restart);  // -1: without end
    Pointer SetDelay(float seconds);
    Pointer SetUnscaled(bool unscaled);
    /// Groups it under an object for the `...All` operations; what it moves is its target already.
    Pointer SetTarget(Object* target);
    Pointer OnComplete(Action action);  // replaces the one before
    Pointer OnUpdate(Action action);

    void Play();
    void Pause();
    void PlayBackwards();
    void Flip();
    void Restart();
    void Rewind();
    void SmoothRewind();
    void GoTo(float seconds, bool play = false);
    /// Jumps to the end with its callbacks.
    void Complete();
    void Kill(bool complete = false);
    bool IsActive() const;
    bool IsPlaying() const;
    float Duration() const;
    float Elapsed() const;

    // For all tweens of a target; they return how many there were.
    static int KillAll(const Object* target, bool complete = false);
    static int CompleteAll(const Object* target);
    static int PauseAll(const Object* target);
    static int PlayAll(const Object* target);
    static int RestartAll(const Object* target);
    static int RewindAll(const Object* target);
    static int FlipAll(const Object* target);

    static float Evaluate(Ease ease, float t, float overshoot = 1.70158f, float period = 0);
    /// The frame calls it, with the frame callbacks.
    static void RunFrame();

    virtual ~Tween() = default;

protected:
    friend class Sequence;
    /// From 0 to 1 along the way, after easing.
    virtual void Begin() {}
    virtual void Apply(float position) = 0;

    struct State;
    std::shared_ptr<State> state_;
};

/// Moves any value between two of its kind: float, vectors, colours, rotations.
template <class T>
Tween::Pointer TweenValue(Object* target, std::function<T()> read, std::function<void(T)> write,
                          T to, float seconds, bool relative = false);

}  // namespace engine
