#include <cstdint>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <string>
#include <string_view>

#include "engine/base/ByteReader.h"
#include "engine/base/Compression.h"
#include "engine/base/SharedBytes.h"
#include "resource/tables/HotFixFileTableManager.h"
#include "tests/world/map/MapTest.h"
#include "tests/world/scene/SceneFiles.h"
#include "world/scene/GameScene.h"
#include "world/terrain/LODTerrain.h"
#include "world/terrain/Tile.h"

namespace game {
namespace {

enum class Harm { Missing, Empty, CutShort, AbsurdCount };

struct Damage {
    const char* file;  // of the marsh
    Harm harm;
    bool isPlayable;
    std::string absurd = {};
};

void PrintTo(const Damage& damage, std::ostream* out) {
    *out << damage.file << " " << static_cast<int>(damage.harm);
}

class DamagedSceneTest : public MapTest, public testing::WithParamInterface<Damage> {
protected:
    // With a file of its own the test has a copy of the package.
    DamagedSceneTest() : MapTest({{"hot_fix_file/Res/Table/unused.txt", "1"}}) {}

    /// Changes the one file in its bundle, as if it had been packed that way.
    void Apply(const Damage& damage) const {
        const std::string name = fmt::format("ResFile/Scenes/1002/{}.velt3d", damage.file);
        const std::string path = options.engine.packageFolder + "/hot_fix_file/" + name;
        std::ifstream in(path, std::ios::binary);
        std::string bundle(std::istreambuf_iterator<char>(in), {});
        ASSERT_TRUE(std::filesystem::remove(path));
        if (damage.harm == Harm::Missing) return;

        // The entry's kind is the last text of the head; its two sizes and its bytes follow.
        const std::size_t kindAt = bundle.find("text");
        const std::size_t sizeAt = kindAt + bundle[kindAt - 2];
        engine::ByteReader reader(std::string_view(bundle).substr(sizeAt));
        const auto size = reader.Read<std::uint32_t>();
        const std::string_view stored = reader.Take(reader.Read<std::uint32_t>());
        const engine::SharedBytes whole =
            stored.size() < size ? engine::Decompress(stored, size) : std::string(stored);
        const std::string content(damage.harm == Harm::CutShort ? whole.View().substr(0, size / 2)
                                                                : damage.absurd);
        const int newSize = static_cast<int>(content.size());
        bundle = bundle.substr(0, sizeAt) + Bytes(newSize, newSize) + content;
        std::ofstream(path, std::ios::binary) << bundle;
        const auto* listed = HotFixFileTableManager::Instance().LocalInfo()->Find(name);
        const_cast<std::string&>(listed->hash) = BundleHash(bundle);
    }
};

TEST_P(DamagedSceneTest, AnErrorNamesTheFileAndThePlayerIsNotStuck) {
    Apply(GetParam());
    SetOut(kMarsh);
    if (GetParam().isPlayable) {
        ASSERT_TRUE(Arrive());
        RunSeconds(1);
        const auto grounds = std::ranges::count_if(Map().mScene->tiles, [](const auto& tile) {
            return tile->terrain && tile->terrain->terrainRenderer->IsActive();
        });
        EXPECT_GE(grounds, 4);
    } else {
        EXPECT_TRUE(RunUntil([] { return GameStateMgr::getState() == GameState::Login; }, 20));
    }
    std::string errors;
    for (const std::string& line : TakeErrors()) errors += line + "\n";
    EXPECT_NE(errors.find(std::string("Scenes/1002/") + GetParam().file), std::string::npos)
        << errors;
    EXPECT_EQ(errors.find("resource table"), std::string::npos) << "the reader must get to see it";
}

constexpr int kHuge = 0x7FFFFFFF;
constexpr const char* kRegion = "0_0/Region";
constexpr const char* kTerrain = "0_0/-1_-1_terrainData";
constexpr const char* kLightmap = "Lightmap/Lightmap-0_comp_light";

const Damage kDamages[] = {
    {"Scene", Harm::Missing, false},
    {"Scene", Harm::Empty, false},
    {"Scene", Harm::CutShort, false},
    {"Scene", Harm::AbsurdCount, false, SceneFile{.grids = Bytes(55555, kHuge, kHuge, 1)}.Write()},
    {kRegion, Harm::Missing, false},
    {"1_1/Region", Harm::Empty, true},
    {kRegion, Harm::CutShort, true},
    {"1_1/Region", Harm::AbsurdCount, true,
     RegionFile(1, 1, {{0, 0, {{.id = 1, .lightmaps = Bytes(kHuge)}}}})},
    {"1_1/Region", Harm::AbsurdCount, true, RegionFile(kHuge, 0)},
    {kTerrain, Harm::Missing, true},
    {kTerrain, Harm::Empty, true},
    {kTerrain, Harm::CutShort, true},
    {kTerrain, Harm::AbsurdCount, true, Bytes(10016, 0, kHuge)},
    {kLightmap, Harm::Missing, true},
    {kLightmap, Harm::Empty, true},
    {kLightmap, Harm::CutShort, true},
    {"0_0/-1_-1Props", Harm::Missing, true},
    {"0_0/-1_-1Depth", Harm::Missing, true},
    {"0_0/-1_-1Depth", Harm::CutShort, true}};
INSTANTIATE_TEST_SUITE_P(Marsh, DamagedSceneTest, testing::ValuesIn(kDamages));

}  // namespace
}  // namespace game
