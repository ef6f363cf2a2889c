#include <glm/geometric.hpp>

#include "core/events/DataPacketPool.h"
#include "engine/asset/Bundle.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/assets/Texture.h"
#include "tests/world/scene/SmallSceneTest.h"
#include "world/assets/AssetBundleLoader.h"
#include "world/assets/AssetLibrary.h"
#include "world/assets/models/MeshParser.h"
#include "world/assets/models/SkeletonAnimator.h"
#include "world/assets/models/SkinnedMeshParser.h"
#include "world/authoring/WindowDll.h"
#include "world/map/GameMapManager.h"

namespace game {
namespace {

using engine::SceneObject;
using engine::Vector3;
using AssetLibraryTest = SmallSceneTest;

constexpr const char* kModel = "ResFile/Scenery/Barrels";

Asset::LoadedListener Counter(int& calls) {
    return Asset::LoadedListener::Closure([&calls](Asset&) { ++calls; });
}

TEST_F(AssetLibraryTest, APathHasOneAssetUntilTheLibraryIsEmptied) {
    int first = 0, second = 0;
    const auto asset =
        AssetLibrary::Load(kModel, AssetType::Prefab, LoadType::Type_Resources, Counter(first));
    EXPECT_EQ(AssetLibrary::Load(kModel, AssetType::Texture2D, LoadType::Type_WWW, Counter(second)),
              asset);
    EXPECT_EQ(std::pair(first, second), std::pair(1, 0));
    const engine::Handle<SceneObject> model = asset->gameObject();

    AssetLibrary::RemoveAllAsset();
    EXPECT_EQ(AssetLibrary::getBundle().count(), 0);
    EXPECT_TRUE(model && asset->loaded() && asset->gameObject() == nullptr);
    EXPECT_FALSE(AssetLibrary::Load(kModel, AssetType::Prefab, LoadType::Type_ThirdPart)->loaded());
}

TEST_F(AssetLibraryTest, OnceTheMapHasLoadedResourcesComeInALaterFrame) {
    GameMapManager::Instance()->mLoadMapFinish = true;
    const int packets = DataPacketPool::Count();
    int calls = 0;
    const auto late =
        AssetLibrary::Load(kModel, AssetType::Prefab, LoadType::Type_Resources, Counter(calls));
    EXPECT_FALSE(late->loaded());
    EXPECT_TRUE(AssetLibrary::Load("ResFile/Scenery/Oak", AssetType::Prefab, LoadType::Type_Auto)
                    ->loaded());
    AssetLibrary::Load("ResFile/Scenery/Pine", AssetType::Prefab, LoadType::Type_Resources,
                       Counter(calls));
    AssetLibrary::RemoveAsset("ResFile/Scenery/Pine");
    RunSeconds(1);
    EXPECT_EQ(calls, 1);
    EXPECT_NE(late->gameObject(), nullptr);
    EXPECT_EQ(DataPacketPool::Count(), packets);
}

TEST_F(AssetLibraryTest, AScenesOwnBundleIsFoundFetchedAndUnloaded) {
    const auto text = [](std::string_view name) {
        return Bytes(static_cast<std::uint16_t>(name.size())) + std::string(name);
    };
    const std::string scene = SceneFile().Write();
    const std::string region = RegionFile(0, 0, {{0, 0, {{1}}}});
    const TemporaryFolder folder;
    folder.Write("old/Scenes/7.velt3d", "the downloaded one wins");
    folder.Write("old/Scenes/terrainTexture.velt3d", "");
    folder.Write("new/Scenes/7.velt3d",
                 "VELT" + Bytes(1) + text("7") + Bytes(2) +
                     text("assets/resources/resfile/scenes/7/0_0/region.bytes") + text("text") +
                     Bytes(static_cast<int>(region.size())) +
                     text("assets/resources/resfile/scenes/7/scene.bytes") + text("text") +
                     Bytes(static_cast<int>(scene.size())) + region + scene);
    const std::string data = options.engine.dataFolder;
    std::filesystem::copy(folder.Path(), data, std::filesystem::copy_options::recursive);
    AssetLibrary::downloadPath = data + "/new";
    AssetLibrary::streamAssetsPath = data + "/old";
    EXPECT_NE(AssetLibrary::FindDepends("ResFile/Textures/Terrain/Grass"), nullptr);

    int calls = 0;
    const auto asset = AssetLibrary::Load("ResFile/Scenes/7/Scene", AssetType::GameScene,
                                          LoadType::Type_AssetBundle, Counter(calls));
    EXPECT_EQ(asset->scene(), nullptr);
    ASSERT_TRUE(RunUntil([&] { return calls == 1; }));
    EXPECT_TRUE(asset->scene()->loadFromAssetBund);
    Look({});
    EXPECT_NE(Scene().FindUnitInRegions(1), nullptr);
    EXPECT_EQ(TakeErrors().size(), 16u) << "eight regions are missing, in two passes";

    const engine::Handle<engine::Bundle> bundle =
        AssetLibrary::getBundle().GetAsset(data + "/new/Scenes/7.velt3d")->assetBundle();
    Scene().OnDestroy();
    EXPECT_FALSE(bundle);
    EXPECT_EQ(AssetBundleLoader::GetResType("scenes/7/lightmap/lightmap-0"), 4);
    EXPECT_EQ(AssetBundleLoader::GetResType("terrain/0_0splats"), 2);
}

TEST_F(AssetLibraryTest, APlainFileIsReadWhenItIsAskedForAndNoHalfReadSceneIsLeft) {
    const TemporaryFolder folder;
    folder.Write("good", SceneFile().Write());
    folder.Write("bad", SceneFile().Write().substr(0, 40));
    const auto load = [&](const char* name) {
        return AssetLibrary::Load(folder / name, AssetType::GameScene, LoadType::Type_AppData)
            ->scene();
    };
    EXPECT_THROW(load("none"), engine::DataError);
    EXPECT_THROW(load("bad"), engine::DataError);
    EXPECT_EQ(GameScene::FindScene(7), nullptr);
    EXPECT_EQ(load("good")->sceneID, 7);
}

// ---- model streams ----

std::string Placement(Vector3 at) { return Bytes(at, 0.f, 0.f, 0.f, 1.f, Vector3(1)); }
std::string Node(const char* name, int children) {
    return Text(name) + Placement({0, 1, 0}) + Bytes(true, children);
}

const std::vector<Vector3> kCorners{{0, 0, 0}, {0, 1, 0}, {1, 0, 0}};
const std::string kTriangle = Text("vertexs") + Bytes(3, kCorners[0], kCorners[1], kCorners[2]) +
                              Text("uvs") + Bytes(3) + Floats(6) + Text("nomals") + Bytes(1000) +
                              Text("triangles") + Bytes(3, 0, 1, 2);
const std::string kHouse =
    Text("model") + Text("gameobject") + Text("House") + Text("1") + '\0' + Placement({});
const std::string kDoor =
    Text("gameobject") + Text("Door") + Text("2") + '\1' + Text("1") + Placement({3, 0, 0});
const std::string kPuppet = Text("skeletonModel") + Text("gos") + Text("Body") + Node("Puppet", 2) +
                            Node("Body", 0) + Node("Arm", 1) + Node("Hand", 0);

class ModelStreamTest : public SmallSceneTest {
protected:
    ModelStreamTest()
        : SmallSceneTest(
              Stage::Title,
              {{"hot_fix_file/ResFile/Model/Puppet.txt",
                kPuppet + kTriangle + Text("bones") + Bytes(1) + Text("Arm") +
                    Bytes(Vector3(2, 0, 0), /*a quarter turn about z*/ 0.f, 0.f, .70711f, .70711f) +
                    Text("material") + Text("ResFile/Textures/Water/waves") + Text("end")}}) {}
};

TEST_F(ModelStreamTest, AModelHasItsNodesWhereTheBonesSayAndItsMeshAsStored) {
    Load();
    const auto asset =
        AssetLibrary::Load("ResFile/Model/Puppet", AssetType::Model, LoadType::Type_Auto);
    EXPECT_EQ(asset->model(), nullptr);
    Look({}, 8 + 3);
    EXPECT_EQ(asset->model(), nullptr) << "a step for each section, and four for the mesh";
    Look({});
    ASSERT_NE(asset->model(), nullptr);
    EXPECT_TRUE(Scene().parsers.empty());

    const engine::Transform& root = asset->model()->GetTransform();
    EXPECT_LT(glm::distance(root.FindChild("Arm/Hand")->Position(), {1, 1, 0}), 1e-3);
    const auto& renderer = *root.FindChild("Body")->Owner().Get<engine::MeshRenderer>();
    const engine::Handle<engine::Mesh> mesh = renderer.GetMesh();
    EXPECT_EQ(mesh->vertices, kCorners);
    EXPECT_EQ(mesh->triangles[0], (std::vector<std::uint32_t>{0, 1, 2}));
    EXPECT_EQ(mesh->normals[0], Vector3(0, 0, -1));
    EXPECT_NE(renderer.SharedMaterial()->MainTexture(), nullptr);
    engine::DestroyNow(asset->model());
    RunFrames();
    EXPECT_FALSE(mesh);
}

template <class Parser>
std::shared_ptr<ParserBase> Parse(std::string bytes) {
    const auto parser = std::make_shared<Parser>();
    parser->ParseAsync(std::move(bytes), 30);
    while (!parser->parsingComplete() && !parser->parsingFailure()) parser->Update();
    return parser;
}

TEST_F(AssetLibraryTest, AStaticModelHasAMeshAndAMaterialOnEachNodeThatAsks) {
    const auto parser =
        Parse<MeshParser>(kHouse + Text("unknown") + kDoor + Text("mesh") + kTriangle +
                          Text("material") + Text("Wood") + Text("Standard") + Text("_Color") +
                          Bytes(1.f, .5f, 0.f, 1.f) + Text("") + Text("end"));
    const auto& door =
        *parser->go->GetTransform().FindChild("Door")->Owner().Get<engine::MeshRenderer>();
    EXPECT_EQ(door.WorldBounds().Max(), Vector3(4, 1, 0));
    EXPECT_EQ(door.SharedMaterial()->MainColor().g, 0.5f);
    EXPECT_EQ(Parse<MeshParser>(kPuppet)->go->Name(), "EmptyModel");
    EXPECT_EQ(Parse<SkinnedMeshParser>(kHouse)->go->Name(), "EmptyModel");
}

TEST_F(AssetLibraryTest, ADamagedStreamGivesOneErrorAndLeavesNoNode) {
    std::string deep = Text("skeletonModel") + Text("gos") + Text("Puppet");
    for (int i = 0; i < 100000; ++i) deep += Node("Puppet", 1);
    const std::string end = Text("end");
    const std::string streams[] = {
        kHouse,
        kHouse + kTriangle + end,
        kHouse + Text("mesh") + Text("vertexs") + Bytes(0x7FFFFFFF) + end,
        kHouse + Text("mesh") + Text("triangles") + Bytes(3, 0, 1, 2) + end,
        Text("model") + kDoor + end,
        kPuppet + Text("bones") + Bytes(1) + Text("Leg") + Floats(7) + end,
        kPuppet + kTriangle + Text("triangles") + Bytes(3, 0, 1, -1) + end,
        Text("skeletonModel") + kTriangle + end,
        deep};
    for (const std::string& stream : streams) {
        SCOPED_TRACE(&stream - streams);
        const auto parser = stream.starts_with(Text("model")) ? Parse<MeshParser>(stream)
                                                              : Parse<SkinnedMeshParser>(stream);
        EXPECT_FALSE(parser->parsingComplete());
        EXPECT_EQ(TakeErrors().size(), 1u);
        EXPECT_TRUE(!SceneObject::Find("House") && !SceneObject::Find("Puppet"));
    }
}

TEST(SkeletonAnimator, AJointsMatrixIsItsGlobalPoseTimesItsInverseBindPose) {
    const SkeletonJoint child{0, {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, -1}};  // bound at z = 1
    const Skeleton skeleton{{{}, child}};
    const SkeletonPose local{
        {{engine::EulerRotation({0, 90, 0}), {0, 5, 0}}, {engine::kNoRotation, {0, 0, 2}}}};
    SkeletonPose global;
    SkeletonAnimator::LocalToGlobalPose(local, global, skeleton);
    SkeletonAnimator animator(skeleton);
    animator.SetGlobalPose(global);
    EXPECT_NEAR(animator.globalPose().jointPoses[1].translation.x, 2, 1e-5);
    const float rows[] = {0, 0, 1, 1, 0, 1, 0, 5, -1, 0, 0, 0};
    for (int i = 0; i < 12; ++i) EXPECT_NEAR(animator.globalMatrices()[12 + i], rows[i], 1e-5) << i;
}

TEST(WindowDll, TheFileDialogIsTheToolsOwnChooser) {
    OpenFileName request;
    request.defExt = "bytes";
    EXPECT_THROW(WindowDll::GetOpenFileName(request), std::runtime_error);
    std::optional<std::string> answer;
    WindowDll::chooser =
        decltype(WindowDll::chooser)::Closure([&](const OpenFileName&) { return answer; });
    EXPECT_FALSE(WindowDll::GetOpenFileName(request));
    answer = "maps/height";
    EXPECT_TRUE(WindowDll::GetOpenFileName1(request));
    EXPECT_EQ(request.file, "maps/height.bytes");
    EXPECT_EQ(request.fileTitle, "height.bytes");
}

}  // namespace
}  // namespace game
