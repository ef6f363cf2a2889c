#pragma once

#include <string>

#include "core/Upcall.h"
#include "engine/base/Value.h"

namespace game {

/// Asks the native side for the display's cutout.
class SafeAreaHelper {
public:
    static constexpr const char* kNativeClass = "com.zentavo.core.SafeAreaHelper";

    /// Returns the usable part of the screen in its current orientation, as fractions from the
    /// lower left.
    static engine::Rect rectInPercent();

    /// `NativeLayer::CallStatic`, without arguments.
    static inline Upcall<engine::Value(const std::string& className, const std::string& method)>
        callNative{"SafeAreaHelper::callNative"};
};

}  // namespace game
