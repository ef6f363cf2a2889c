#pragma once

#include <string>

#include "engine/scene/SceneObject.h"
#include "engine/ui/Label.h"
#include "ui/framework/windows/BaseUI.h"

namespace game {

/// Tells of something that the player has got. Its parameters: title, name, description, a scene
/// object and the name of the method that the OK button sends to it.
class GetItemPopWindowUI final : public BaseUI {
public:
    void OnShow(const engine::Args& param) override;
    void OnHide() override;
    PanelLvlEnum GetLvl() const override { return PanelLvlEnum::PopWindowUI; }
    void pressOKBtn() const;

    engine::Handle<engine::Label> mTitleText, mNameText, mDescText;
    engine::Handle<engine::SceneObject> mGO;
    std::string mGOfunc;

private:
    void OnShrunk();
};

}  // namespace game
