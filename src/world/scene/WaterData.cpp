#include "world/scene/WaterData.h"

#include "world/assets/AssetLibrary.h"
#include "world/assets/BinaryReader.h"

namespace game {

void WaterData::Read(BinaryReader& br) {
    constexpr std::int32_t kAlphaTag = 10015;
    ambienceSamplerID = br.ReadInt32();
    height = br.ReadSingle();
    waveSpeed = br.ReadVector4();
    waveScale = br.ReadSingle();
    horizonColor = br.ReadRgba();
    waterVisibleDepth = br.ReadSingle();
    waterDiffValue = br.ReadSingle();
    if (br.ReadTag(kAlphaTag)) alpha = br.ReadSingle();
    depthMapPath = br.ReadString();
    colorControlPath = br.ReadString();
    waterBumpMapPath = br.ReadString();

    colorControlMap = AssetLibrary::LoadTexture(colorControlPath, LoadType::Type_Resources);
    bumpMap = AssetLibrary::LoadTexture(waterBumpMapPath, LoadType::Type_Resources);
    depthMap = AssetLibrary::LoadTexture(depthMapPath, LoadType::Type_Auto);
    if (depthMap) depthMap->SetWrap(engine::TextureWrap::Clamp);  // it ends with its tile
}

}  // namespace game
