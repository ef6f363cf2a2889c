#include "ui/screens/login/LoginPanel.h"

#include <memory>
#include <utility>

#include "engine/system/Input.h"
#include "engine/ui/Label.h"
#include "resource/bundles/InternalResManager.h"
#include "ui/framework/GlobalTools.h"
#include "ui/framework/windows/UIMgr.h"
#include "ui/framework/windows/UIRootManager.h"
#include "ui/screens/LoginLanguageTableManager.h"
#include "ui/screens/login/LoginUIMgr.h"

namespace game {

using engine::SceneObject;

SceneObject* LoginPanel::Open(engine::Handle<SceneObject>& panel, const std::string& name) {
    engine::Transform& layer = UIRootManager::Instance().FirstUI().GetTransform();
    // With its template, a bundle also takes the clips and pictures of the copy.
    const LoginPanel* known = panel && !panel->ActiveSelf() ? panel->Get<LoginPanel>() : nullptr;
    if (known != nullptr && !known->template_) engine::DestroyNow(panel.get());
    if (panel) {
        panel->SetActive(true);
        panel->GetTransform().SetSiblingIndex(layer.ChildCount());  // over the login's windows
        return panel.get();
    }
    auto* source = dynamic_cast<SceneObject*>(InternalResManager::Instance().LoadBundle(
        "InternalRes/Prefab/" + name, /*layer=*/1, /*onlyLoadBundle=*/false,
        /*isCompUnload=*/false));
    if (source == nullptr) return nullptr;
    panel = &engine::Instantiate(*source, &layer);
    if (auto* script = panel->Get<LoginPanel>()) script->template_ = source;
    panel->SetActive(true);
    FillParent(*panel);
    return panel.get();
}

void LoginPanel::SetText(const std::string& path, int loginText) const {
    if (const auto label = ComponentAt<engine::Label>(GetTransform(), path))
        label->SetContent(LoginText(loginText));
}

void LoginPanel::GoOnWith(const engine::Value& step) {
    if (const auto* boxed = step.If<engine::EnumValue>()) {
        panelIdx_ = static_cast<LoginShowStep>(boxed->number);
    } else if (const auto number = engine::ParseInt(step.IsNull() ? "" : step.Text())) {
        panelIdx_ = static_cast<LoginShowStep>(*number);
    }
}

void LoginPanel::ClosePanel(bool needEarse) {
    const LoginShowStep step = std::exchange(panelIdx_, LoginShowStep::Null);
    Owner().SetActive(false);
    LoginUIMgr* login = LoginUIMgr::Instance();
    if (login != nullptr && !needEarse && step != LoginShowStep::Null) {
        login->runStep(step, std::make_shared<engine::ValueList>());
    }
}

void LoginPanel::OnLateFrame() {
    const bool isCovered = UIMgr::Instance().IsMessageOpen();
    // The key that has just closed a box is not meant for this panel.
    if (std::exchange(wasCovered_, isCovered) || isCovered) return;
    if (engine::Input::KeyDown("Escape") || engine::Input::KeyDown("Return")) ClosePanel(false);
}

}  // namespace game
