#include "ui/screens/character/Bindings.h"

#include "engine/lua/Describe.h"
#include "ui/screens/character/BufferRootUI.h"
#include "ui/screens/character/CharSysUI.h"
#include "ui/screens/character/PetItemUI.h"
#include "ui/screens/character/PetLvlUpdPopPanelUI.h"

namespace game {

void DescribeCharacterPanels() {
    using engine::Describe;
    Describe<CharSysUI>("CharSysUI")
        .Extends<BaseUI>()
        .Field<&CharSysUI::mPanelList>("mPanelList")
        .Field<&CharSysUI::mGoldText>("mGoldText")
        .Field<&CharSysUI::mVcoinText>("mVcoinText")
        .Field<&CharSysUI::mLockVcoinText>("mLockVcoinText")
        .Property<&CharSysUI::mCurBtn>("mCurBtn")
        .Method<&CharSysUI::pressBtn>("pressBtn")
        .Method<&CharSysUI::pressCloseMenuBtn>("pressCloseMenuBtn")
        .Method<&CharSysUI::changePanel>("changePanel");
    Describe<PetItemUI>("PetItemUI")
        .Field<&PetItemUI::coolTime>("coolTime")
        .Property<&PetItemUI::curTime>("curTime")
        .Method<&PetItemUI::beginTimer>("beginTimer")
        .Method<&PetItemUI::showTime>("showTime");
    using Level = PetLvlUpdPopPanelUI;
    Describe<Level>("PetLvlUpdPopPanelUI")
        .Extends<BaseUI>()
        .Field<&Level::TitleText>("TitleText")
        .Field<&Level::AttrTitle1>("AttrTitle1")
        .Field<&Level::AttrTitle2>("AttrTitle2")
        .Field<&Level::AttrProp1>("AttrProp1")
        .Field<&Level::AttrProp1_2>("AttrProp1_2")
        .Field<&Level::AttrProp2>("AttrProp2")
        .Field<&Level::AttrProp2_2>("AttrProp2_2")
        .Method<&Level::pressCloseBtn>("pressCloseBtn");
    Describe<BufferRootUI>("BufferRootUI")
        .Extends<BaseUI>()
        .Field<&BufferRootUI::m_lEffSprite>("m_lEffSprite")
        .Field<&BufferRootUI::curSprite>("curSprite")
        .Property<&BufferRootUI::m_lEffect>("m_lEffect")
        .Method<&BufferRootUI::addEffect>("addEffect")
        .Method<&BufferRootUI::clearEffect>("clearEffect");
    Describe<BuildPanelUI>("BuildPanelUI").Extends<BaseUI>();
}

}  // namespace game
