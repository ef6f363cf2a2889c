#include "ui/framework/pointer/SafeAreaHelper.h"

#include <utility>

#include "engine/system/Device.h"
#include "engine/system/Window.h"

namespace game {

using engine::Orientation;

namespace {

/// The picture does not turn with a device that lies on a table, or is held across the window.
Orientation OfPicture() {
    static Orientation last = Orientation::LandscapeLeft;
    const Orientation device = engine::Device::Turned();
    const bool isWide = engine::Window::Width() >= engine::Window::Height();
    const auto [one, other] =
        isWide ? std::pair(Orientation::LandscapeLeft, Orientation::LandscapeRight)
               : std::pair(Orientation::Portrait, Orientation::PortraitUpsideDown);
    if (device == one || device == other) return last = device;
    return last == one || last == other ? last : one;
}

}  // namespace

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
    switch (OfPicture()) {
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
