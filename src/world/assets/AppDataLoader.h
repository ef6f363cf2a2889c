#pragma once

#include "engine/base/SharedBytes.h"
#include "world/assets/LoaderBase.h"

namespace game {

/// Reads the plain file at the asset's path when a result is first asked for. A missing or damaged
/// file throws `engine::DataError` then.
class AppDataLoader final : public LoaderBase {
public:
    using LoaderBase::LoaderBase;

    bool loaded() const override { return true; }
    void Load() override;

    GameScene* scene() override;
    std::shared_ptr<Region> region() override;
    LODTerrain* terrain() override;
    /// The caller owns it.
    engine::Texture* texture() override;

private:
    engine::SharedBytes ReadFile() const;
};

}  // namespace game
