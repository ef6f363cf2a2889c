#pragma once

namespace game {

/// A background job. A worker calls `Begin` until it has come through once, then `OnUpdate` over
/// and over, and `End` once when the job is stopped. All of it runs on the worker's thread; what a
/// pass throws is logged on the main thread, and the job goes on after `Reset`.
class BaseThreadEvent {
public:
    virtual ~BaseThreadEvent() = default;

    virtual void Begin() {}
    /// One short pass. Says whether there was anything to do, so that a run with the fixed clock
    /// knows when the job has come to rest.
    virtual bool OnUpdate() = 0;
    virtual void End() {}
    virtual void Reset() {}
};

}  // namespace game
