#include "ui/screens/items/Bindings.h"

#include "engine/lua/Describe.h"
#include "ui/screens/items/BagItemSplitPanel.h"
#include "ui/screens/items/DailyActivityInfoPanel.h"
#include "ui/screens/items/GetItemPopWindowUI.h"
#include "ui/screens/items/JewelPanel.h"

namespace game {

void DescribeItemPanels() {
    using engine::Describe;
    Describe<GetItemPopWindowUI>("GetItemPopWindowUI")
        .Extends<BaseUI>()
        .Field<&GetItemPopWindowUI::mTitleText>("mTitleText")
        .Field<&GetItemPopWindowUI::mNameText>("mNameText")
        .Field<&GetItemPopWindowUI::mDescText>("mDescText")
        .Property<&GetItemPopWindowUI::mGO>("mGO")
        .Property<&GetItemPopWindowUI::mGOfunc>("mGOfunc")
        .Method<&GetItemPopWindowUI::pressOKBtn>("pressOKBtn");
    using Daily = DailyActivityInfoPanel;
    Describe<Daily>("DailyActivityInfoPanel")
        .Extends<BaseUI>()
        .Field<&Daily::m_nActivityID>("m_nActivityID")
        .Field<&Daily::m_nStarTime>("m_nStarTime")
        .Field<&Daily::objBagItem>("objBagItem")
        .Field<&Daily::txtName>("txtName")
        .Field<&Daily::txtLimitLevel>("txtLimitLevel")
        .Field<&Daily::txtType>("txtType")
        .Field<&Daily::txtDesc>("txtDesc")
        .Field<&Daily::txtTime>("txtTime")
        .Field<&Daily::tranItemList>("tranItemList")
        .Field<&Daily::ImgDianFeng>("ImgDianFeng")
        .Method<&Daily::Init>("Init")
        .Method<&Daily::pressCloseItemPropWnd>("pressCloseItemPropWnd");
    using Split = BagItemSplitPanel;
    Describe<Split>("BagItemSplitPanel")
        .Extends<BaseUI>()
        .Field<&Split::mBagItemPrefab>("mBagItemPrefab")
        .Field<&Split::mItemPar>("mItemPar")
        .Field<&Split::mKeyBoardPos>("mKeyBoardPos")
        .Field<&Split::mItemName>("mItemName")
        .Field<&Split::CurCountText>("CurCountText")
        .Method<&Split::SetOperate>("SetOperate")
        .Method<&Split::HandleCount>("HandleCount")
        .Method<&Split::OnPressKeyBoardPanel>("OnPressKeyBoardPanel")
        .Method<&Split::mKeyBoardFunc>("mKeyBoardFunc")
        .Method<&Split::PressSplitBtn>("PressSplitBtn")
        .Method<&Split::ClosePanel>("ClosePanel");
    Describe<JewelPanel>("JewelPanel").Field<&JewelPanel::mScrollView>("mScrollView");
}

}  // namespace game
