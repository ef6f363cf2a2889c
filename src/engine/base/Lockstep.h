#pragma once

namespace engine {

/// Something that goes on beside the frames: workers, open web requests, a connection. With the
/// fixed clock the engine settles all of them before each frame, so that a run gives the same
/// result every time, however fast the machine is. With the real clock nobody asks them.
class Lockstep {
public:
    Lockstep();
    virtual ~Lockstep();
    Lockstep(const Lockstep&) = delete;
    Lockstep& operator=(const Lockstep&) = delete;

    /// Waits until what is due now is done. True when there was nothing to do. Main thread.
    virtual bool Settle() = 0;

    /// Settles all, again and again, until nobody had anything to do. One that never comes to rest
    /// is reported and left behind after two real minutes.
    static void SettleAll();
};

}  // namespace engine
