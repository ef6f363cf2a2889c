#pragma once

#include <string>
#include <vector>

#include "core/Upcall.h"
#include "engine/base/Value.h"

namespace game {

class VoiceSdk;

/// The native side of a phone: its methods, called by name with texts. What needs time is answered
/// later, by a text for a method of the scene object "SDKProxyManager".
class NativeLayer {
public:
    using Arguments = std::vector<std::string>;

    virtual ~NativeLayer() = default;

    /// Returns the native side of this process; the start options choose it.
    static inline Upcall<NativeLayer&()> current{"NativeLayer::current"};

    // What a method returns is nothing, a text, bytes as a text, or a bool. Main thread only.
    virtual engine::Value CallStatic(const std::string& className, const std::string& method,
                                     const Arguments& arguments) = 0;
    /// A method of the application's host activity.
    virtual engine::Value CallActivity(const std::string& method, const Arguments& arguments) = 0;

    virtual VoiceSdk& Voice() = 0;
};

}  // namespace game
