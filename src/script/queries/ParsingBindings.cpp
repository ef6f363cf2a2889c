#include "script/queries/ParsingBindings.h"

#include "engine/lua/Describe.h"
#include "script/lua/LuaComponent.h"
#include "script/queries/GeneDataFunc.h"
#include "script/queries/MapWindowFunc.h"
#include "script/queries/UIParsing.h"

namespace game {

namespace {

using engine::Bind;
using engine::Describe;
using engine::Value;

Value GenesOf(const engine::LuaTable& table) {
    GeneDataFunc::Genes genes;
    for (const auto& [id, place] : table.Entries()) {
        genes[id.Number<std::int32_t>()] = Bind<engine::Vector2>::From(place);
    }
    return GeneDataFunc::Boxed(std::move(genes));
}

Value MapDataAsTable(const Value& request, const Value& data) {
    if (request == Value("GetMonsterData")) {
        return Bind<MapWindowFunc::Spots>::To(MapWindowFunc::SpotsOf(data));
    }
    const LuaTable blocks = LuaComponent::luaEnv().NewTable();
    for (const auto& [mapId, block] : MapWindowFunc::WorldOf(data)) {
        blocks->Set(mapId, Bind<WorldMapDataInfo>::To(block));
    }
    return blocks;
}

/// The parsers take and return C++ containers; for scripts these are tables.
engine::Args GetParsingData(UIParsing& parsing, UIParsingKey key, const engine::Args& param) {
    if (key == UIParsingKey::GeneDataFunc && param && param->size() > 1) {
        (*param)[1] = GenesOf(Bind<engine::LuaTable>::From((*param)[1]));
    }
    engine::Args result = parsing.GetParsingData(key, param);
    if (key != UIParsingKey::MapWindow || !result) return result;
    return std::make_shared<engine::ValueList>(1, MapDataAsTable(param->front(), result->front()));
}

}  // namespace

void DescribeParsing() {
    Describe<UIParsingKey>("UIParsingKey")
        .Open()
        .Enumerator("SkillSPShow", UIParsingKey::SkillSPShow)
        .Enumerator("DuplicateModule", UIParsingKey::DuplicateModule)
        .Enumerator("PlayerAddProp", UIParsingKey::PlayerAddProp)
        .Enumerator("SoulTrailInfo", UIParsingKey::SoulTrailInfo)
        .Enumerator("HeadTitleFunc", UIParsingKey::HeadTitleFunc)
        .Enumerator("GeneDataFunc", UIParsingKey::GeneDataFunc)
        .Enumerator("HorseWindow", UIParsingKey::HorseWindow)
        .Enumerator("MapWindow", UIParsingKey::MapWindow)
        .Enumerator("GodPopWindow", UIParsingKey::GodPopWindow)
        .Enumerator("TreasureHunter", UIParsingKey::TreasureHunter);
    Describe<GuajiInfo>("GuajiInfo")
        .Property<&GuajiInfo::Name>("Name")
        .Property<&GuajiInfo::reward1>("reward1")
        .Property<&GuajiInfo::reward2>("reward2")
        .Property<&GuajiInfo::rewardExp>("rewardExp")
        .Property<&GuajiInfo::dir>("dir")
        .Property<&GuajiInfo::def>("def")
        .Property<&GuajiInfo::minLv>("minLv")
        .Property<&GuajiInfo::maxLv>("maxLv")
        .Property<&GuajiInfo::Pos>("Pos")
        .Property<&GuajiInfo::monsterid>("monsterid");
    Describe<WorldMapDataInfo>("WorldMapDataInfo")
        .Property<&WorldMapDataInfo::mapId>("mapId")
        .Property<&WorldMapDataInfo::mapName>("mapName")
        .Property<&WorldMapDataInfo::mapImage>("mapImage")
        .Property<&WorldMapDataInfo::posx>("posx")
        .Property<&WorldMapDataInfo::posy>("posy")
        .Property<&WorldMapDataInfo::sortIdx>("sortIdx")
        .Property<&WorldMapDataInfo::isFake>("isFake")
        .Property<&WorldMapDataInfo::questId>("questId")
        .Property<&WorldMapDataInfo::playerX>("playerX")
        .Property<&WorldMapDataInfo::playerY>("playerY")
        .Property<&WorldMapDataInfo::sqName>("sqName")
        .Property<&WorldMapDataInfo::touch_width>("touch_width")
        .Property<&WorldMapDataInfo::touch_heigth>("touch_heigth")
        .Property<&WorldMapDataInfo::touch_posx>("touch_posx")
        .Property<&WorldMapDataInfo::touch_posy>("touch_posy")
        .Property<&WorldMapDataInfo::bgImg_posx>("bgImg_posx")
        .Property<&WorldMapDataInfo::bgImg_posy>("bgImg_posy")
        .Property<&WorldMapDataInfo::img_lock>("img_lock")
        .Property<&WorldMapDataInfo::img_open>("img_open")
        .Property<&WorldMapDataInfo::needLvl>("needLvl");
    Describe<UIParsing>("UIParsing")
        .StaticProperty<&UIParsing::Instance>("Instance")
        .Method<&GetParsingData>("GetParsingData");
}

}  // namespace game
