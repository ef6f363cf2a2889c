#pragma once

#include <cstdint>
#include <memory>

#include "engine/base/Delegate.h"
#include "engine/base/Object.h"
#include "engine/tween/Ease.h"

namespace engine {

enum class LoopKind {
    Restart = 0,
    Yoyo = 1,         // back and forth
    Incremental = 2,  // each pass goes on where the last one ended
};

/// Something that changes over time. It is made playing, begins with the next frame and reads its
/// start value then. At its end it calls `OnComplete` and is over: it stays where it is, and
/// whatever is called on it does nothing. When the object that it moves is gone, it ends silently.
///
/// A frame moves all tweens in the order of their making, after the frame callbacks of components
/// and before routines. What a callback throws is logged, and that callback is not called again.
/// Tweens.h makes the usual ones.
class Tween : public std::enable_shared_from_this<Tween> {
public:
    using Pointer = std::shared_ptr<Tween>;

    Tween(const Tween&) = delete;
    Tween& operator=(const Tween&) = delete;
    virtual ~Tween() = default;

    Pointer SetEase(Ease ease);
    Pointer SetLoops(int count, LoopKind kind = LoopKind::Restart);  // -1: without end
    Pointer SetDelay(float seconds);                                 // before the first pass
    /// By a clock that does not slow down with the game.
    Pointer SetUnscaled(bool unscaled);
    /// The object whose `...All` operations reach it, in place of the one that it moves. It ends
    /// with that object, too.
    Pointer SetTarget(const Object* target);
    /// After each change, and after the last one. Each replaces the one before.
    Pointer OnUpdate(Action action);
    Pointer OnComplete(Action action);

    void Play();
    void Pause();
    void TogglePause();
    void PlayForward();
    /// At the start it waits there.
    void PlayBackwards();
    void Flip();
    /// From the start again; with `withDelay` it waits as it did the first time.
    void Restart(bool withDelay = true);
    /// To the start, and waits there.
    void Rewind(bool withDelay = true);
    /// Plays back to the start from where it is in its pass.
    void SmoothRewind();
    void GoTo(float seconds, bool play = false);
    /// Jumps to the end and calls `OnComplete`. A tween without an end goes on. A sequence calls
    /// what lies on its way only with `withCallbacks`.
    void Complete(bool withCallbacks = true);
    /// Over at once, where it is or, with `complete`, at its end.
    void Kill(bool complete = false);

    bool IsActive() const { return isActive_; }
    bool IsPlaying() const { return isActive_ && isPlaying_; }
    /// Of one pass, and since the start, without the delay.
    float Duration() const { return duration_; }
    float Elapsed() const { return static_cast<float>(elapsed_); }

    // For all tweens of a target; they return how many there were.
    static int KillAll(const Object* target, bool complete = false);
    static int CompleteAll(const Object* target, bool withCallbacks = true);
    static int PauseAll(const Object* target);
    static int PlayAll(const Object* target);
    static int TogglePauseAll(const Object* target);
    static int PlayForwardAll(const Object* target);
    static int PlayBackwardsAll(const Object* target);
    static int FlipAll(const Object* target);
    static int RestartAll(const Object* target, bool withDelay = true);
    static int RewindAll(const Object* target, bool withDelay = true);
    static int SmoothRewindAll(const Object* target);
    static int GoToAll(const Object* target, float seconds, bool play = false);

    static void RunFrame();
    /// The engine stops: all are dropped where they are.
    static void DropAll();

protected:
    friend class Sequence;

    /// `moved` may be null: then nothing but its target ends it.
    Tween(const Object* moved, float seconds, Ease defaultEase = Ease::OutQuad);
    /// Lets the frame run it.
    static void Start(const Pointer& tween);

    /// Reads where it starts.
    virtual void Begin() {}
    /// Ends the other ones of its target with the same role, without completing them.
    void TakeRole(const char* role);
    /// `position` is 0 at the start and 1 at the end, after easing. Some eases go beyond both, and
    /// each incremental pass adds 1.
    virtual void Apply(float position) = 0;
    /// While it plays, a pass is over, at that position. The next one goes on from there or, with
    /// `restarts`, from the start. False when nobody would notice the passes in between.
    virtual bool EndPass([[maybe_unused]] float position, [[maybe_unused]] bool restarts) {
        return false;
    }
    /// What it moves is gone.
    virtual bool IsOrphan() const;
    /// The object that it moves, or its target, is gone.
    bool HasLostObject() const;
    /// Whether something that was called has paused, ended or moved the tween that moves right now,
    /// or a sequence of which it is a part.
    static bool IsInterrupted();
    /// It is over: lets go of all functions, since scripts may hold the tween in them.
    virtual void Release();

    float duration_;
    bool isTelling_ = true;     // whether `Apply` may call back
    bool isReturning_ = false;  // whether `Apply` is on the way towards the start

private:
    struct Runner;
    /// A `MoveTo` under way. Those of parts lie in those of their sequences.
    struct Motion {
        Motion(const Tween& moved, bool tell);
        ~Motion();
        Motion(const Motion&) = delete;
        Motion& operator=(const Motion&) = delete;

        const Tween& tween;
        Motion* const outer;
        const bool mayPause;
        bool isReplaced = false;  // by another one of the same tween, inside this
    };
    static inline Motion* innermost_ = nullptr;

    /// Not when it is over; and one whose object is gone is over then.
    bool CanMove();
    double Total() const;
    void Step();
    /// Stands at that time since the start of the first pass; below 0 is the start of a tween that
    /// takes no time.
    void MoveTo(double elapsed, bool tell);
    void Finish();
    void Tell(Action& action);

    Handle<Object> moved_;
    Handle<Object> target_;
    const char* role_ = nullptr;
    Action onUpdate_;
    Action onComplete_;
    double elapsed_ = 0;
    float delay_ = 0;
    float delayLeft_ = 0;
    int loops_ = 1;
    std::int64_t pass_ = 0;  // from 0
    int bornInFrame_;
    LoopKind loopKind_ = LoopKind::Restart;
    Ease ease_ = Ease::Unset;
    Ease defaultEase_;
    bool isActive_ = true;
    bool isPlaying_ = true;
    bool isBackwards_ = false;
    bool isUnscaled_ = false;
    bool hasBegun_ = false;
    bool isPart_ = false;  // of a sequence, which moves it
};

}  // namespace engine
