#pragma once

#include "engine/ui/Label.h"
#include "ui/framework/windows/BaseUI.h"

namespace game {

/// What a pet has gained with a level. Its parameters: the kind of title, 0 or any other, and two
/// values, each as the texts before and after.
class PetLvlUpdPopPanelUI final : public BaseUI {
public:
    void OnShow(const engine::Args& param) override;
    void pressCloseBtn();

    // Of the template.
    engine::Handle<engine::Label> TitleText, AttrTitle1, AttrTitle2;
    engine::Handle<engine::Label> AttrProp1, AttrProp1_2, AttrProp2, AttrProp2_2;
};

}  // namespace game
