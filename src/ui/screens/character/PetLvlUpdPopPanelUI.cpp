#include "ui/screens/character/PetLvlUpdPopPanelUI.h"

#include "script/queries/LanguageMnager.h"
#include "ui/framework/windows/UIMgr.h"
#include "ui/framework/windows/UINameEnum.h"
#include "ui/framework/windows/WindowParams.h"

namespace game {

namespace {

// Each is followed by the name of its first value.
constexpr int kFirstTitleText = 89864;
constexpr int kSecondTitleText = 89866;

}  // namespace

void PetLvlUpdPopPanelUI::OnShow(const engine::Args& param) {
    BaseUI::OnShow(param);
    const int title = IntAt(param, 0) == 0 ? kFirstTitleText : kSecondTitleText;
    TitleText->SetContent(LanguageMnager::Get(title));
    AttrTitle1->SetContent(LanguageMnager::Get(title + 1));
    std::size_t index = 1;
    for (const auto& label : {AttrProp1, AttrProp1_2, AttrProp2, AttrProp2_2})
        label->SetContent(TextAt(param, index++));
}

void PetLvlUpdPopPanelUI::pressCloseBtn() {
    UIMgr::Instance().PopUIEx(UINameEnum::PetLvlUpdPopPanel);
}

}  // namespace game
