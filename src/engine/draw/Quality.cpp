#include "engine/draw/Quality.h"

#include <algorithm>
#include <utility>

#include "engine/base/Time.h"
#include "engine/system/Window.h"

namespace engine {

namespace {

int level = Quality::kHigh;
float crowding = 1;  // factor of the allowed error of meshes

constexpr float kMostCrowding = 2.5f;
constexpr float kCrowdingStep = 1.02f;  // a frame
constexpr int kManyTriangles = 400'000;
constexpr int kFewTriangles = 300'000;  // below that meshes grow finer again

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
                    .meshError = crowding / 120};
        case kMiddle:
            return {.shadows = false,
                    .vertexLight = false,
                    .trilinear = true,
                    .samples = Window::Samples(),
                    .worldHeight = std::max(Window::Height() * 3 / 4, 540),
                    .meshError = crowding / 450};
        default:
            return {.shadows = true,
                    .vertexLight = false,
                    .trilinear = true,
                    .samples = 4,
                    .worldHeight = 0,
                    .meshError = crowding / 1000};
    }
}

void Quality::Follow(int triangles) {
    if (triangles > kManyTriangles) crowding = std::min(crowding * kCrowdingStep, kMostCrowding);
    if (triangles < kFewTriangles) crowding = std::max(crowding / kCrowdingStep, 1.0f);
}

int Quality::Recommended() {
    if (Time::IsFixed()) return kHigh;
    return Window::IsSoftwareRenderer() ? kLow : kMiddle;
}

}  // namespace engine
