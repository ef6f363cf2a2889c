/*
 * Turns file bytes into a scene, region or terrain for the loaders, storing the result in the
 * shared fields that their getters return.
 */
#include "world/assets/LoaderBase.h"

#include <exception>
#include <utility>

#include "world/scene/GameScene.h"
#include "world/scene/Region.h"
#include "world/terrain/LODTerrain.h"
#include "world/terrain/LODTerrainData.h"

namespace game {

void LoaderBase::DecodeScene(std::string_view bytes, bool loadFromAssetBund) {
    GameScene& made = GameScene::Create(/*createNew=*/false);
    made.loadFromAssetBund = loadFromAssetBund;
    try {
        // Assigned once the whole file is read, so a failure leaves scene_ as it was.
        scene_ = &made.Read(bytes);
    } catch (const std::exception&) {
        made.OnDestroy();
        throw;
    }
}

void LoaderBase::DecodeRegion(std::string_view bytes) {
    region_ = std::make_shared<Region>();
    region_->Read(bytes);
}

void LoaderBase::DecodeTerrain(std::string_view bytes) {
    auto data = std::make_shared<LODTerrainData>();
    // Read before the terrain object is made, so damaged data leaves no object behind.
    data->Read(bytes);
    terrain_ = &LODTerrain::CreateTerrainGameObject(std::move(data));
}

void LoaderBase::DropResults() {
    region_ = nullptr;
    scene_ = nullptr;
    terrain_ = nullptr;
    texture_ = nullptr;
    model_ = nullptr;
    assetBundle_ = nullptr;
    byteArray_ = nullptr;
}

}  // namespace game
