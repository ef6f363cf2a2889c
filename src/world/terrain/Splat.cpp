/*
 * Looks up a layer's normal map lazily; a load that gave null is tried again.
 */
#include "world/terrain/Splat.h"

#include "engine/draw/assets/Texture.h"
#include "world/assets/AssetLibrary.h"

namespace game {

engine::Texture* Splat::normalMap() {
    if (!normalMap_) normalMap_ = AssetLibrary::LoadTexture(key + "_nmp", LoadType::Type_Auto);
    return normalMap_.get();
}

}  // namespace game
