#include "ui/screens/dungeon/Bindings.h"

#include "engine/lua/Describe.h"
#include "ui/screens/dungeon/DuplicateUI.h"
#include "ui/screens/dungeon/GuildDuplicatePreTime.h"

namespace game {

void DescribeDungeonPanels() {
    using engine::Describe;
    Describe<DuplicateUI>("DuplicateUI")
        .Extends<BaseUI>()
        .Field<&DuplicateUI::mBtnList>("mBtnList")
        .Field<&DuplicateUI::mPanelList>("mPanelList")
        .Field<&DuplicateUI::mGoldText>("mGoldText")
        .Field<&DuplicateUI::mVcoinText>("mVcoinText")
        .Field<&DuplicateUI::mLockcoinText>("mLockcoinText")
        .Property<&DuplicateUI::mCurBtn>("mCurBtn")
        .Method<&DuplicateUI::pressBtn>("pressBtn")
        .Method<&DuplicateUI::pressCloseMenuBtn>("pressCloseMenuBtn")
        .Method<&DuplicateUI::changePanel>("changePanel", nullptr);
    using Countdown = GuildDuplicatePreTime;
    Describe<Countdown>("GuildDuplicatePreTime")
        .Extends<BaseUI>()
        .Field<&Countdown::imageBg>("imageBg")
        .Field<&Countdown::timeImage>("timeImage")
        .Field<&Countdown::effectRoot>("effectRoot")
        .Method<&Countdown::FadeImageNumber>("FadeImageNumber")
        .Method<&Countdown::OnCountDownCompelte>("OnCountDownCompelte")
        .Static<&Countdown::SetPlayerCanMove>("SetPlayerCanMove")
        .Static<&Countdown::CountDownCompelteRequest>("CountDownCompelteRequest");
}

}  // namespace game
