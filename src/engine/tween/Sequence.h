#pragma once

#include <vector>

#include "engine/tween/Tween.h"

namespace engine {

/// Tweens and calls one after the other or side by side, as one tween. Each part reads its start
/// value when its turn comes for the first time. Parts keep their own eases, delays and loops, have
/// to be complete when they are added, and cannot be steered any more; one without an end runs
/// once. A call may pause or end the sequence, and nothing behind it happens then. A part whose
/// object is gone is left out; when all are, the sequence is over.
class Sequence final : public Tween {
public:
    static std::shared_ptr<Sequence> Create();

    /// At the end; beside the part that was added last; at a time of its own.
    std::shared_ptr<Sequence> Append(const Pointer& tween);
    std::shared_ptr<Sequence> Join(const Pointer& tween);
    std::shared_ptr<Sequence> Insert(float seconds, const Pointer& tween);
    std::shared_ptr<Sequence> AppendInterval(float seconds);
    /// Called whenever the sequence passes that place on its way forward.
    std::shared_ptr<Sequence> AppendCall(Action action);
    std::shared_ptr<Sequence> InsertCall(float seconds, Action action);

    Sequence();

private:
    struct Part {
        float begin;
        float end;
        Pointer tween;
        Action action;  // in place of a tween
        float at;       // where the sequence stood when this one last had its turn
    };

    void Apply(float position) override;
    bool EndPass(float position, bool restarts) override;
    bool IsOrphan() const override;
    void Release() override;

    void Add(Part part);
    /// False when a call on the way has paused or ended the sequence: what comes behind that call
    /// then waits for the next time.
    bool Go(float time);
    void Move(Part& part, float to);

    std::vector<Part> parts_;  // by their beginning
    float lastBegin_ = 0;
    static constexpr float kBeforeAll = -1;  // also before what begins at 0
    float at_ = kBeforeAll;
};

}  // namespace engine
