#include "update/version/ConnectAMS.h"

#include <utility>

#include "engine/Engine.h"
#include "engine/scene/SceneObject.h"
#include "ui/framework/pointer/ActivityButton.h"
#include "ui/screens/LoginLanguageTableManager.h"
#include "update/chain/StartWindow.h"
#include "update/chain/StartupMsgBox.h"

namespace game {

void ConnectAMS::ShowWnd(bool isLoading, engine::Action action) {
    if (StartupMsgBox::IsShow()) StartupMsgBox::HideWnd();
    if (!goPrefab_) goPrefab_ = StartWindow::Make("ConnectAMS");
    if (!goPrefab_) return;
    goPrefab_->SetActive(true);
    if (auto* window = goPrefab_->Get<ConnectAMS>()) window->Show(isLoading, std::move(action));
}

bool ConnectAMS::IsShow() { return goPrefab_ && goPrefab_->ActiveSelf(); }

void ConnectAMS::HideWnd() {
    if (goPrefab_) goPrefab_->SetActive(false);
}

void ConnectAMS::DestroyWnd() { engine::Destroy(goPrefab_.get()); }

void ConnectAMS::OnCreated() {
    StartWindow::SetText(Owner(), "msgBox/descPlease", LoginText(2));
    StartWindow::SetText(Owner(), "msgBox/CancelText", LoginText(3));
    StartWindow::SetText(Owner(), "msgBox/OkText", LoginText(4));
    if (objBtnGoOn) {
        ActivityButton::Get(*objBtnGoOn)
            .SetAction(engine::Action::To<&ConnectAMS::OnClickGoOn>(this));
    }
    if (objBtnQuit) {
        ActivityButton::Get(*objBtnQuit)
            .SetAction(engine::Action::To<&ConnectAMS::OnClickQuit>(this));
    }
}

void ConnectAMS::Show(bool isLoading, engine::Action action) {
    action_ = std::move(action);
    StartWindow::ToFront(Owner());
    if (objLoading) objLoading->SetActive(isLoading);
    if (objMsgBox) objMsgBox->SetActive(!isLoading);
}

void ConnectAMS::OnClickGoOn() { action_(); }
void ConnectAMS::OnClickQuit() { engine::Engine::Quit(); }

}  // namespace game
