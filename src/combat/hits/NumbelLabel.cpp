#include "combat/hits/NumbelLabel.h"

#include <cstdlib>

#include "engine/base/Time.h"
#include "engine/scene/SceneObject.h"
#include "script/extensions/BuiltinClassExtension.h"
#include "session/GameMain.h"

namespace game {

namespace {

constexpr int kSymbolCell = 10;
constexpr float kCellWidth = 1.0f / 11;
constexpr float kGrowthPerSecond = 10;
constexpr float kLargestScale = 3.5f;
// How far a number rises. A critical one then stays for a moment.
constexpr float kRise = 160;
constexpr float kCriticalRise = 120;
constexpr float kCriticalStaySeconds = 0.7f;

}  // namespace

void NumbelLabel::setNum(int num, bool red, bool crit) {
    if (std::exchange(number_, num) == num) return;
    isCritical_ |= crit;
    std::vector<int> cells;
    for (; num != 0; num /= 10) cells.push_back(std::abs(num % 10));
    cells.push_back(kSymbolCell);

    const std::size_t used = std::min(cells.size(), arrNum.size());
    for (std::size_t i = 0; i < arrNum.size(); ++i) {
        engine::RawImage* image = arrNum[i].get();
        if (image == nullptr) continue;
        image->Owner().SetActive(i < used);
        if (i >= used) continue;
        image->SetUvRect(
            {static_cast<float>(cells[i]) * kCellWidth, red ? 0.5f : 0, kCellWidth, 0.5f});
        const float places = static_cast<float>(used - 1) * 0.5f - static_cast<float>(i);
        image->GetTransform().SetLocalPosition({places * static_cast<float>(mWidth), 0, 0});
    }
}

void NumbelLabel::setCamera(engine::Camera* camera, engine::Vector3 pos) {
    camera_ = camera;
    start_ = pos;
    OnFrame();
}

void NumbelLabel::OnFrame() {
    const float frameSeconds = engine::Time::Frame();
    engine::Transform& transform = GetTransform();
    if (const engine::Camera* camera = camera_.get()) {
        const engine::Vector3 start = BuiltinClassExtension::EX_WorldToScreenPoint(*camera, start_);
        transform.SetLocalPosition((start + engine::kUp * risen_) * GameMain::fUIScale);
    }
    risen_ += frameSeconds * movespeed;

    if (isCritical_) {
        const float growth = frameSeconds * kGrowthPerSecond;
        scale_ += growth;
        if (scale_ < kLargestScale) {
            transform.SetLocalScale(transform.LocalScale() + engine::Vector3(growth, growth, 0));
        }
        if (risen_ > kCriticalRise && movespeed != 0) {
            movespeed = 0;
            engine::Destroy(&Owner(), kCriticalStaySeconds);
        }
    }
    if (risen_ > kRise) engine::Destroy(&Owner());
}

}  // namespace game
