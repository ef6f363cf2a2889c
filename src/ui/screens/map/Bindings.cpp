#include "ui/screens/map/Bindings.h"

#include "engine/lua/Describe.h"
#include "ui/screens/map/WorldMapPanelUI.h"

namespace game {

void DescribeWorldMap() {
    using engine::Describe;
    using Panel = WorldMapPanelUI;
    Describe<Panel>("WorldMapPanelUI")
        .Extends<BaseUI>()
        .Field<&Panel::MapBlockRoot_Img>("MapBlockRoot_Img")
        .Field<&Panel::MapBlockRoot_Txt>("MapBlockRoot_Txt")
        .Field<&Panel::playerTarget>("playerTarget")
        .Field<&Panel::NeenContineQuest>("NeenContineQuest")
        .Method<&Panel::InitMap>("InitMap")
        .Method<&Panel::CreateWorldBlock>("CreateWorldBlock")
        .Method<&Panel::ClearMapData>("ClearMapData")
        .Method<&Panel::MoveTarget>("MoveTarget")
        .Method<&Panel::SetTargetPosition>("SetTargetPosition")
        .Method<&Panel::GetTargetMapPosition>("GetTargetMapPosition")
        .Method<&Panel::GoMapFunc>("GoMapFunc")
        .Static<&Panel::SendServerMessage>("SendServerMessage");
}

}  // namespace game
