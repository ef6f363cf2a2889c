#include "ui/framework/windows/WindowIdBindings.h"

#include "engine/lua/Describe.h"
#include "ui/framework/windows/PanelLvlEnum.h"
#include "ui/framework/windows/UINameEnum.h"

namespace game {

void DescribeWindowIds() {
#define WINDOW(name, number) .Enumerator(#name, UINameEnum::name)
    engine::Describe<UINameEnum::Name>("UINameEnum") GAME_WINDOWS(WINDOW);
#undef WINDOW
    engine::Describe<PanelLvlEnum>("PanelLvlEnum")
        .Enumerator("FirstUI", PanelLvlEnum::FirstUI)
        .Enumerator("NotifyLv1", PanelLvlEnum::NotifyLv1)
        .Enumerator("SecondUI", PanelLvlEnum::SecondUI)
        .Enumerator("NotifyLv2", PanelLvlEnum::NotifyLv2)
        .Enumerator("PopWindowUI", PanelLvlEnum::PopWindowUI)
        .Enumerator("NotifyLv3", PanelLvlEnum::NotifyLv3)
        .Enumerator("LoadUI", PanelLvlEnum::LoadUI);
}

}  // namespace game
