#include "engine/draw/Quality.h"

#include <algorithm>
#include <utility>

#include "engine/base/Time.h"
#include "engine/system/Window.h"

namespace engine {

namespace {

int level = Quality::kHigh;

}  // namespace

int Quality::Level() { return level; }

void Quality::SetLevel(int newLevel) {
    if (const int before = std::exchange(level, std::clamp(newLevel, kLow, kHigh)); before != level)
        Changed()();
}

Multicast<void()>& Quality::Changed() {
    static auto& listeners = *new Multicast<void()>;
    return listeners;
}

Quality::Settings Quality::Current() {
    switch (level) {
        case kLow:
            return {.shadows = false,
                    .vertexLight = true,
                    .trilinear = false,
                    .samples = 0,
                    .worldHeight = 480,
                    .meshError = 1.0f / 120};
        case kMiddle:
            return {.shadows = false,
                    .vertexLight = false,
                    .trilinear = true,
                    .samples = Window::Samples(),
                    .worldHeight = std::max(Window::Height() * 3 / 4, 540),
                    .meshError = 1.0f / 450};
        default:
            return {.shadows = true,
                    .vertexLight = false,
                    .trilinear = true,
                    .samples = 4,
                    .worldHeight = 0,
                    .meshError = 1.0f / 1000};
    }
}

int Quality::Recommended() {
    if (Time::IsFixed()) return kHigh;
    return Window::IsSoftwareRenderer() ? kLow : kMiddle;
}

}  // namespace engine
