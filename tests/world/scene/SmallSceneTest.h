#pragma once

#include "tests/support/ClientTest.h"
#include "tests/world/scene/SceneFiles.h"
#include "world/scene/GameScene.h"
#include "world/scene/Region.h"
#include "world/terrain/Tile.h"
#include "world/units/DynamicUnit.h"

namespace game {

/// A scene of the test's own making behind the title. The test moves the eye.
class SmallSceneTest : public ClientTest {
protected:
    using ClientTest::ClientTest;

    static constexpr const char* kBarrels = "Scenery/Barrels";

    static GameScene& Scene() { return *GameScene::mainScene; }

    /// The tiles are those of the middle region; the other eight are empty.
    static void Load(const SceneFile& file = {}, const std::vector<TileEntry>& tiles = {}) {
        GameScene::Create(/*createNew=*/false).Read(file.Write());
        for (int i = 0; i < 9; ++i) {
            const auto region = std::make_shared<Region>();
            region->Read(i == 4 ? RegionFile(0, 0, tiles) : RegionFile(i % 3 - 1, i / 3 - 1));
            Scene().addRegion(region);
        }
    }
    static void Look(engine::Vector3 eye, int updates = 1) {
        for (int i = 0; i < updates; ++i) Scene().UpdateView(eye);
    }
};

}  // namespace game
