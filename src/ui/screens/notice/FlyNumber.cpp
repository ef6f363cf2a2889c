#include "ui/screens/notice/FlyNumber.h"

#include <cmath>
#include <utility>

#include "engine/base/Random.h"
#include "engine/base/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "script/extensions/BuiltinClassExtension.h"
#include "session/GameMain.h"
#include "session/Global.h"

namespace game {

using engine::Handle;
using engine::Vector2;
using engine::Vector3;

void FlyNumber::initFlyNumber(FontType type, std::string text, const engine::Transform& target,
                              float dir) {
    const FontAnimInfo& style =
        Handle(GameMain::Instance())->GetFontAnimInfoByType(static_cast<int>(type));
    target_ = &target;
    velocity_ = Vector2(std::cos(dir), std::sin(dir)) *
                engine::Random::Shared().Range(style.minVec, style.maxVec);
    waitSeconds_ = style.delayTime;
    FollowTarget();
    StartRoutine(ShowText(type, std::move(text)));
}

engine::Routine FlyNumber::ShowText(FontType type, std::string text) {
    co_await engine::Wait::NextFrame();
    const engine::SceneObject* source =
        Handle(GameMain::Instance())->getFontPrefabByType(static_cast<int>(type));
    if (source == nullptr) co_return;
    font_ = &Instantiate(*source, &GetTransform());
    engine::Transform& font = font_->GetTransform();
    font.SetLocalPosition(Vector3(0));
    font.SetLocalScale(Vector3(1));
    Handle(Handle(font.Child(0))->Owner().Get<engine::Label>())->SetContent(text);
}

void FlyNumber::FollowTarget() {
    const engine::Camera* camera = target_ ? Global::Instance().MainCamera() : nullptr;
    if (camera != nullptr) {
        anchor_ = BuiltinClassExtension::EX_WorldToScreenPoint(*camera, target_->Position()) *
                  GameMain::fUIScale;
    }
    GetTransform().SetLocalPosition(Vector3(anchor_ + drift_, 0));
}

void FlyNumber::OnFrame() {
    waitSeconds_ -= engine::Time::Frame();
    if (!font_) return;
    if (waitSeconds_ <= 0) drift_ += velocity_ * engine::Time::Frame();
    FollowTarget();
    const auto* fade = Owner().GetInChildren<engine::CanvasGroup>();
    if (fade != nullptr && fade->alpha <= 0.01f && !std::exchange(isLeaving_, true)) {
        Destroy(&Owner(), 0.1f);
    }
}

}  // namespace game
