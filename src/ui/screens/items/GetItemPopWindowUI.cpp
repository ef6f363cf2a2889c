#include "ui/screens/items/GetItemPopWindowUI.h"

#include <string>

#include "engine/tween/Tweens.h"
#include "ui/framework/windows/WindowParams.h"

namespace game {

using engine::Vector3;

void GetItemPopWindowUI::OnShow(const engine::Args& param) {
    BaseUI::OnShow(param);
    mTitleText->SetContent(TextAt(param, 0));
    mNameText->SetContent(TextAt(param, 1));
    mDescText->SetContent(TextAt(param, 2));
    mGO = ObjectAt<engine::SceneObject>(param, 3);
    mGOfunc = TextAt(param, 4);
    if (engine::Transform* frame = GetTransform().Child(0)) {
        frame->SetLocalScale(Vector3(0));
        engine::ScaleTo(*frame, Vector3(1), 0.25f)->SetEase(engine::Ease::OutBack);
    }
}

void GetItemPopWindowUI::pressOKBtn() const {
    // A copy: the receiver may show this window anew.
    if (mGO && !mGOfunc.empty()) mGO->SendMessage(std::string(mGOfunc));
}

void GetItemPopWindowUI::OnHide() {
    engine::Transform* frame = GetTransform().Child(0);
    if (frame == nullptr) return OnShrunk();
    engine::ScaleTo(*frame, Vector3(0), 0.1f)
        ->OnComplete(engine::Action::To<&GetItemPopWindowUI::OnShrunk>(this));
}

void GetItemPopWindowUI::OnShrunk() {
    mGO = {};
    mGOfunc.clear();
    BaseUI::OnHide();
}

}  // namespace game
