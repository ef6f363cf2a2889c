#include "world/authoring/Bindings.h"

#include "engine/lua/Describe.h"
#include "world/authoring/MapBlockMaker.h"
#include "world/authoring/MeshCombin.h"

namespace game {

void DescribeAuthoring() {
    using engine::Describe;
    Describe<MeshCombin>("MeshCombin")
        .Field<&MeshCombin::rootChanged>("rootChanged")
        .Method<&MeshCombin::Combin>("Combin");
    // Scripts reach no operation that takes a path.
    using Tool = MapBlockMaker;
    Describe<Tool>("MapBlockMaker")
        .Field<&Tool::b1>("b1")
        .Field<&Tool::bh>("bh")
        .Field<&Tool::mCityName>("mCityName")
        .Field<&Tool::mMapW>("mMapW")
        .Field<&Tool::mMapH>("mMapH")
        .Field<&Tool::mMapSubX>("mMapSubX")
        .Field<&Tool::mMapSubY>("mMapSubY")
        .Field<&Tool::tranformCamera>("tranformCamera")
        .Field<&Tool::mCityHRoot>("mCityHRoot")
        .Field<&Tool::mBlockDown>("mBlockDown")
        .Field<&Tool::mBlockDownRender>("mBlockDownRender")
        .Field<&Tool::mDragPanel>("mDragPanel")
        .Field<&Tool::mAllScale>("mAllScale")
        .Field<&Tool::mAllScaleText>("mAllScaleText")
        .Field<&Tool::m_pIsShowCity>("m_pIsShowCity")
        .Field<&Tool::m_pIsShowUpBlock>("m_pIsShowUpBlock")
        .Field<&Tool::heightsAsGrid>("heightsAsGrid")
        .Field<&Tool::m_pMapBlockRoot>("m_pMapBlockRoot")
        .Field<&Tool::mBrushScale>("mBrushScale")
        .Field<&Tool::mBrushScaleText>("mBrushScaleText")
        .Field<&Tool::mBrush>("mBrush")
        .Field<&Tool::mBrushRender>("mBrushRender")
        .Field<&Tool::mClearBrush>("mClearBrush")
        .Field<&Tool::mClearBrushRender>("mClearBrushRender")
        .Field<&Tool::mPosInfo>("mPosInfo")
        .Field<&Tool::message>("message")
        .Field<&Tool::tX>("tX")
        .Field<&Tool::tY>("tY")
        .Field<&Tool::m_bIsOutputUncompressedHeight>("m_bIsOutputUncompressedHeight")
        .Method<&Tool::LoadBlockDown>("LoadBlockDown")
        .Method<&Tool::LoadCity>("LoadCity")
        .Method<&Tool::UnloadCity>("UnloadCity")
        .Method<&Tool::BuildAllBlock>("BuildAllBlock")
        .Method<&Tool::BuildAllBlock2>("BuildAllBlock2")
        .Method<&Tool::AddExtraHitBlock>("AddExtraHitBlock")
        .Method<&Tool::BuildHMask>("BuildHMask")
        .Method<&Tool::ClearHMask>("ClearHMask")
        .Method<&Tool::TestAAAAAAAA>("TestAAAAAAAA")
        .Method<&Tool::LoadProjectFile>("LoadProjectFile")
        .Method<&Tool::SaveProjectFile>("SaveProjectFile")
        .Method<&Tool::SaveLuaFile>("SaveLuaFile")
        .Method<static_cast<void (Tool::*)() const>(&Tool::SaveHeightFile)>("SaveHeightFile");
}

}  // namespace game
