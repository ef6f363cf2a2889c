#include "ui/screens/login/LogoPanelUI.h"

#include <utility>

#include "core/events/EventManager.h"
#include "core/events/EventNameDefine.h"
#include "core/frame/SenceManager.h"
#include "engine/tween/Tweens.h"
#include "resource/bundles/ResourceLoadAsync.h"
#include "ui/framework/GlobalTools.h"
#include "ui/framework/windows/UIRootManager.h"
#include "ui/screens/login/LoginUIMgr.h"
#include "update/chain/Startup.h"

namespace game {

using engine::Graphic;

namespace {

engine::Color Clear(engine::Color color) {
    color.a = 0;
    return color;
}

engine::Tween::Pointer Fade(Graphic& logo, const engine::Color& color, float seconds) {
    return engine::TweenTo(engine::PropertyOf<&Graphic::Color, &Graphic::SetColor>(&logo), color,
                           seconds);
}

engine::Routine Wait(float seconds, engine::Action action) {
    co_await engine::Wait::Seconds(seconds);
    action();
}

}  // namespace

void LogoPanelUI::ShowLogoWnd() {
    const auto* source =
        dynamic_cast<const engine::SceneObject*>(ResourceLoadAsync::LoadNow("Prefab/LogoPanelUI"));
    if (source == nullptr) return;
    engine::SceneObject& panel =
        engine::Instantiate(*source, &UIRootManager::Instance().mUIRoot().GetTransform());
    panel.SetActive(true);
    FillParent(panel);
    if (auto* logos = panel.Get<LogoPanelUI>()) logos->Show();
}

void LogoPanelUI::After(float seconds, engine::Action action) {
    StartRoutine(Wait(seconds, std::move(action)));
}

Graphic* LogoPanelUI::Logo() const {
    const engine::Transform* logo = tranBulletList ? tranBulletList->Child(nPlayIndex_) : nullptr;
    return logo != nullptr ? logo->Owner().Get<Graphic>() : nullptr;
}

void LogoPanelUI::Show() {
    nPlayIndex_ = 1;
    const engine::Transform* first = tranBulletList ? tranBulletList->Child(0) : nullptr;
    if (first != nullptr) first->Owner().SetActive(true);
    After(fWaitShowTime, engine::Action::To<&LogoPanelUI::GraduallyShow>(this));
}

void LogoPanelUI::GraduallyShow() {
    const engine::Transform* first = tranBulletList ? tranBulletList->Child(0) : nullptr;
    if (first != nullptr) first->Owner().SetActive(false);
    Graphic* logo = Logo();
    if (logo == nullptr) return CompPlay();
    oldColor_ = logo->Color();
    logo->SetColor(Clear(oldColor_));
    logo->Owner().SetActive(true);
    Fade(*logo, oldColor_, fGradShowTime)
        ->OnComplete(engine::Action::To<&LogoPanelUI::OnShown>(this));
}

void LogoPanelUI::OnShown() {
    LoginUIMgr::LoadDLBJ();  // while there is something to look at
    After(fShowStayTime, engine::Action::To<&LogoPanelUI::GraduallyHide>(this));
}

void LogoPanelUI::GraduallyHide() {
    Graphic* logo = Logo();
    if (logo == nullptr) return CompPlay();
    Fade(*logo, Clear(oldColor_), fGradHideTime)
        ->OnComplete(engine::Action::To<&LogoPanelUI::OnHidden>(this));
}

void LogoPanelUI::OnHidden() {
    if (const Graphic* logo = Logo()) logo->Owner().SetActive(false);
    ++nPlayIndex_;
    GraduallyShow();
}

void LogoPanelUI::CompPlay() {
    engine::DestroyNow(&Owner());
    LoginUIMgr::InitDLBJ();
    Startup::Instance().IsEndSplash = true;
    EventManager::Instance().SendEvent(EventNameDefine::EVENT_LOGO_COMP);
}

void LogoUI::OnFrame() {
    if (!std::exchange(m_bIsReady_, true) || !SenceManager::Instance().IsCompLogoSence) return;
    for (const auto& object : listObj) {
        if (object) object->SetActive(true);
    }
    engine::Destroy(&Owner());
}

}  // namespace game
