#include "ui/framework/pointer/SafeAreaHelper.h"

#include "engine/system/Device.h"

namespace game {

using engine::Orientation;

engine::Rect SafeAreaHelper::rectInPercent() {
    if (callNative(kNativeClass, "updateCutoutRect") != engine::Value(true)) return {0, 0, 1, 1};
    // Of the device held upright.
    const auto padding = [](const char* method) {
        return engine::ParseFloat(callNative(kNativeClass, method).Text()).value_or(0);
    };
    const float left = padding("getPaddingLeft");
    const float top = padding("getPaddingTop");
    const float right = padding("getPaddingRight");
    const float bottom = padding("getPaddingButtom");
    const float width = 1 - left - right;
    const float height = 1 - top - bottom;
    switch (engine::Device::Turned()) {
        case Orientation::PortraitUpsideDown:
            return {right, top, width, height};
        case Orientation::LandscapeLeft:
            return {top, left, height, width};
        case Orientation::LandscapeRight:
            return {bottom, right, height, width};
        default:
            return {left, bottom, width, height};
    }
}

}  // namespace game
