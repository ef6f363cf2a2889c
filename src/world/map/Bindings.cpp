#include "world/map/Bindings.h"

#include "engine/draw/assets/Material.h"
#include "engine/lua/Describe.h"
#include "engine/path/PathFinder.h"
#include "engine/scene/SceneObject.h"
#include "script/lua/LuaComponent.h"
#include "world/map/ClientAndServerCoordinateConverter.h"
#include "world/map/GameMapManager.h"
#include "world/map/GameSceneManager.h"
#include "world/map/InitSet.h"
#include "world/map/MapBottomCoverMgr.h"
#include "world/map/PortalPointTrigger.h"

namespace game {

namespace {

using Map = GameMapManager;
using Converter = ClientAndServerCoordinateConverter;

/// Scripts read and write the cells of a grid as `Cell`. Outside it they read 0 and write nothing.
template <class Grid, class Cell>
struct GridAccess {
    static Cell Get(const Grid& grid, int x, int y) {
        return static_cast<Cell>(grid.ValueOr(x, y, 0));
    }
    static void Set(Grid& grid, int x, int y, Cell value) {
        if (grid.Contains(x, y)) grid(x, y) = value;
    }
    static void Describe(const char* name) {
        engine::Describe<Grid>(name)
            .template Property<&Grid::Width>("Width")
            .template Property<&Grid::Height>("Height")
            .template Method<&Get>("Get")
            .template Method<&Set>("Set");
    }
};

/// Scripts get a copy of a map as a table by its keys, and replace the map by such a table.
template <auto Member>
struct TableAccess {
    using Entries = std::remove_cvref_t<decltype(std::declval<Map>().*Member)>;
    using Entry = engine::Bind<typename Entries::mapped_type>;

    static std::shared_ptr<engine::LuaTable> Get(const Map& map) {
        const auto table = LuaComponent::luaEnv().NewTable();
        for (const auto& [key, entry] : map.*Member) table->Set(key, Entry::To(entry));
        return table;
    }
    static void Set(Map& map, const std::shared_ptr<engine::LuaTable>& table) {
        Entries entries;
        for (const auto& [key, entry] : table ? table->Entries() : decltype(table->Entries())()) {
            entries[key.template Number<std::int32_t>()] = Entry::From(entry);
        }
        map.*Member = std::move(entries);
    }
};

engine::Vector3 ServerToClient(engine::Vector2 cell) { return Converter::ServerToClient(cell); }

std::pair<engine::Vector3, bool> ServerToClientWithGround(engine::Vector2 cell, bool isCollide) {
    const engine::Vector3 position = Converter::ServerToClient(cell, isCollide);
    return {position, isCollide};
}

void DescribeRecords() {
    engine::Describe<LoadStep> steps("LoadStep");
    steps.Open();
    for (int step = 0; step <= static_cast<int>(LoadStep::Count); ++step) {
        steps.Enumerator(NameOf(static_cast<LoadStep>(step)), static_cast<LoadStep>(step));
    }
    engine::Describe<SwitchSceneMode>("SwitchSceneMode")
        .Enumerator("NoSwitch", SwitchSceneMode::NoSwitch)
        .Enumerator("NormalSwitch", SwitchSceneMode::NormalSwitch)
        .Enumerator("FastSwitch", SwitchSceneMode::FastSwitch);
    GridAccess<HeightGrid, float>::Describe("HeightGrid");
    GridAccess<BlockGrid, bool>::Describe("BlockGrid");
    engine::Describe<ExBlockData>("ExBlockData")
        .Property<&ExBlockData::sid>("sid")
        .Property<&ExBlockData::x>("x")
        .Property<&ExBlockData::y>("y")
        .Property<&ExBlockData::dir>("dir")
        .Property<&ExBlockData::testList>("testList");
    engine::Describe<NetMapConn>("NetMapConn")
        .Property<&NetMapConn::mStaticID>("mStaticID")
        .Property<&NetMapConn::mMapID>("mMapID")
        .Property<&NetMapConn::mFromX>("mFromX")
        .Property<&NetMapConn::mFromY>("mFromY")
        .Property<&NetMapConn::mDesMapID>("mDesMapID")
        .Property<&NetMapConn::mDesMapName>("mDesMapName")
        .Property<&NetMapConn::mDesX>("mDesX")
        .Property<&NetMapConn::mDesY>("mDesY")
        .Property<&NetMapConn::mSize>("mSize")
        .Property<&NetMapConn::tag>("tag");
    engine::Describe<MapNode>("MapNode")
        .Constructor<>()
        .Property<&MapNode::name>("name")
        .Property<&MapNode::parent>("parent")
        .Property<&MapNode::id>("id");
}

void DescribeLoader() {
    using Blocks = TableAccess<&Map::mExBlockList>;
    using Connections = TableAccess<&Map::mMiniMapConn>;
    engine::Describe<Map>("GameMapManager")
        .StaticProperty<&Map::Instance, &Map::SetInstance>("Instance")
        .StaticProperty<&Map::fCameraDis>("fCameraDis")
        .StaticProperty<&Map::fCameraH>("fCameraH")
        .StaticProperty<&Map::vCameraAngle>("vCameraAngle")
        .StaticProperty<&Map::hasSvrData>("hasSvrData")
        .StaticProperty<&Map::compResLoad>("compResLoad")
        .StaticProperty<&Map::switchSceneMode>("switchSceneMode")
        .StaticProperty<&Map::tMapRoot>("tMapRoot")
        .StaticProperty<&Map::fMapCameraX>("fMapCameraX")
        .StaticProperty<&Map::fMapCameraY>("fMapCameraY")
        .StaticProperty<&Map::specifiedView>("specifiedView")
        .Static<&Map::checkSwitchSceneMode>("checkSwitchSceneMode")
        .Static<&Map::getSwitchSceneMode>("getSwitchSceneMode")
        .Static<&Map::ResetLoadMapStep>("ResetLoadMapStep")
        .Static<&Map::SetLoadMapStep>("SetLoadMapStep")
        .Static<&Map::GetLoadMapStep>("GetLoadMapStep")
        .Static<&Map::GetLoadMapCurStep>("GetLoadMapCurStep")
        .Static<&Map::GetLoadMapTotalStep>("GetLoadMapTotalStep")
        .Static<&Map::InitUnitNoVisibleLimit>("InitUnitNoVisibleLimit")
        .Static<&Map::getUnitNoVisibleLimit>("getUnitNoVisibleLimit")
        .Method<&Map::OnCreated>("Awake")
        .Method<&Map::OnStarted>("Start")
        .Method<&Map::LoadMap>("LoadMap")
        .Method<&Map::OnSceneLoadComplete>("OnSceneLoadComplete")
        .Method<&Map::OnSetPostProcessing>("OnSetPostProcessing")
        .Method<&Map::AddExHeight>("AddExHeight")
        .Method<&Map::RemoveExHeight>("RemoveExHeight")
        .Method<&Map::SampleHeightInterpolation>("SampleHeightInterpolation")
        .Method<&Map::SampleHeight>("SampleHeight", false)
        .Method<&Map::SampleHeightEx>("SampleHeightEx")
        .Method<&Map::SampleHeightbyGrid>("SampleHeightbyGrid", false)
        .Method<&Map::GetPortalByIdx>("GetPortalByIdx")
        .Method<&Map::getCurPortalId>("getCurPortalId")
        .Method<&Map::clear>("clear")
        .Method<&Map::DelAllPortalPoint>("DelAllPortalPoint")
        .Method<&Map::DelAllSafeAreaEft>("DelAllSafeAreaEft")
        .Method<&Map::UpdateLightmap>("UpdateLightmap")
        .Method<&Map::releaseLightmap>("releaseLightmap")
        .Method<&Map::StopUpdateMap>("StopUpdateMap")
        .Method<&Map::ContinueUpdateMap>("ContinueUpdateMap")
        .Method<&Map::UpdateMapSpecifiedPosition>("UpdateMapSpecifiedPosition")
        .Method<&Map::CheckAirWallIntersect>("CheckAirWallIntersect")
        .Method<&Map::Intersect>("Intersect")
        .Method<&Map::CreateInvisibleWallLine>("CreateInvisibleWallLine")
        .Method<&Map::CreateInvisibleWallCircle>("CreateInvisibleWallCircle")
        .Method<&Map::DestroyInvisibleWall>("DestroyInvisibleWall")
        .Method<&Map::ShowDebug>("ShowDebug")
        .Method<&Map::MoveZarezovevBackground>("MoveZarezovevBackground")
        .Property<&Map::MapNav>("MapNav")
        .Property<&Map::DisabledSceneEffectPrefab>("DisabledSceneEffectPrefab")
        .Property<&Map::DisabledSceneEffectName>("DisabledSceneEffectName")
        .Property<&Map::areaEffect>("areaEffect")
        .Property<&Map::mLogicWidth>("mLogicWidth")
        .Property<&Map::mLogicHeight>("mLogicHeight")
        .Property<&Map::mLogicSubX>("mLogicSubX")
        .Property<&Map::mLogicSubY>("mLogicSubY")
        .Property<&Map::mMapName>("mMapName")
        .Property<&Map::csMapRes>("csMapRes")
        .Property<&Map::csMapResExtension>("csMapResExtension")
        .Property<&Map::mPortalPoint>("mPortalPoint")
        .Property<&Map::mSafeAreaEft>("mSafeAreaEft")
        .Property<&Map::mLoadMapFinish>("mLoadMapFinish")
        .Property<&Map::heights>("heights")
        .Property<&Map::heightsEx>("heightsEx")
        .Property<&Map::m_HitMaterial>("m_HitMaterial")
        .Property<&Map::m_HitLayer>("m_HitLayer")
        .Property<&Map::bh>("bh")
        .Property<&Map::br>("br")
        .Property<&Map::mCityHRoot>("mCityHRoot")
        .Property<&Blocks::Get, &Blocks::Set>("mExBlockList")
        .Property<&Connections::Get, &Connections::Set>("mMiniMapConn");
}

}  // namespace

void DescribeMap() {
    DescribeRecords();
    DescribeLoader();
    engine::Describe<GameSceneManager>("GameSceneManager")
        .StaticProperty<&GameSceneManager::Instance>("Instance")
        .Property<&GameSceneManager::SceneId>("SceneId")
        .Property<&GameSceneManager::SceneType>("SceneType")
        .Property<&GameSceneManager::SearchRangeRate>("SearchRangeRate")
        .Method<&GameSceneManager::Dispose>("Dispose")
        .Method<&GameSceneManager::SetSceneId>("SetSceneId")
        .Method<&GameSceneManager::SetSearchRangeRate>("SetSearchRangeRate")
        .Method<&GameSceneManager::IsMediationMap>("IsMediationMap")
        .Method<&GameSceneManager::CheckExistSceneRes>("CheckExistSceneRes");
    engine::Describe<Converter>("ClientAndServerCoordinateConverter")
        .Static<&Converter::ClientToServer>("ClientToServer")
        .Static<&ServerToClient>("ServerToClient")
        .Static<&ServerToClientWithGround>("ServerToClient")
        .Static<&Converter::UpdateHeight>("UpdateHeight");
    engine::Describe<InitSet>("InitSet").Static<&InitSet::setMapPortal>("setMapPortal");
    engine::Describe<PortalPointTrigger>("PortalPointTrigger")
        .Property<&PortalPointTrigger::canEnterMap>("canEnterMap")
        .Property<&PortalPointTrigger::CheckDis>("CheckDis")
        .Property<&PortalPointTrigger::isMapPoint>("isMapPoint")
        .Property<&PortalPointTrigger::CurPortalId>("CurPortalId")
        .Method<&PortalPointTrigger::PlayEffect>("PlayEffect")
        .Method<&PortalPointTrigger::HandlePortalPointTrigger>("HandlePortalPointTrigger");
    engine::Describe<MapBottomCoverMgr>("MapBottomCoverMgr");
}

}  // namespace game
