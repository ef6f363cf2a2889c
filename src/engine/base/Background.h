#pragma once

#include <functional>

namespace engine {

/// A few threads for work that is done before its result is needed, such as decoding images. It
/// must use nothing that the main thread may change meanwhile, and give the same result whenever it
/// is done: nobody waits for it but who needs that, with the fixed clock, too.
class Background {
public:
    /// Runs it soon. What it throws is dropped.
    static void Run(std::function<void()> work);
    /// Waits for what has begun, and drops the rest.
    static void Stop();
};

}  // namespace engine
