#include "ui/framework/pointer/DrawSafeArea.h"

#include <fmt/format.h>

#include <array>
#include <utility>

#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "engine/system/Window.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "script/queries/Query.h"
#include "ui/framework/pointer/SafeAreaHelper.h"

namespace game {

using engine::RectTransform;
using engine::Window;

namespace {

int Shown(int pixels) { return pixels; }
const char* Shown(engine::Orientation orientation) {
    constexpr std::array kNames = {"Unknown",       "Portrait",       "PortraitUpsideDown",
                                   "LandscapeLeft", "LandscapeRight", "FaceUp",
                                   "FaceDown"};
    return kNames.at(static_cast<std::size_t>(orientation));
}

}  // namespace

template <class T>
void DrawSafeArea::Watch(const char* name, T& seen, T now) {
    if (std::exchange(seen, now) == now) return;
    isDirty_ = true;
    engine::Log::Info(fmt::format("getCutoutSize_Google : {} = {}", name, Shown(now)));
}

void DrawSafeArea::OnFrame() {
    Watch("screenOrientation", orientation_, engine::Device::Turned());
    Watch("lastScreenWidth", screenWidth_, Window::Width());
    Watch("lastScreenHeight", screenHeight_, Window::Height());
}

void DrawSafeArea::OnLateFrame() {
    const unsigned version = Owner().GetOrAdd<RectTransform>().SizeVersion();
    const bool isResized = std::exchange(sizeVersion_, version) != version;
    if (std::exchange(isDirty_, false) || isResized) UpdateSafeAreaRange();
}

void DrawSafeArea::UpdateSafeAreaRange() {
    engine::Rect area = SafeAreaHelper::rectInPercent();
    if (const auto answer = Query("CheckSafeArea", area.x, area.width)) {
        area.x = answer->GetFloat(0);
        area.width = answer->GetFloat(1);
    }
    engine::Log::Info(fmt::format("Screen: {}x{} {}\nSafeArea: ({},{},{},{})", Window::Width(),
                                  Window::Height(), Shown(engine::Device::Turned()), area.x, area.y,
                                  area.width, area.height));

    // Offsets count in the canvas's units, which are not pixels.
    const auto* canvas = Owner().GetInParents<engine::Canvas>();
    const float width =
        static_cast<float>(Window::Width()) / (canvas != nullptr ? canvas->ScaleFactor() : 1);
    auto& rect = Owner().GetOrAdd<RectTransform>();
    rect.SetOffsetMin({area.x * width, 0});
    rect.SetOffsetMax({-(1 - area.width - area.x) * width, 0});
    sizeVersion_ = rect.SizeVersion();
}

}  // namespace game
