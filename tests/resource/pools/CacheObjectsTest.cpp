#include <gtest/gtest.h>

#include "engine/asset/Asset.h"
#include "engine/lua/Lua.h"
#include "resource/bundles/FontManager.h"
#include "resource/pools/CacheObjects.h"
#include "resource/pools/RenderTextureManager.h"
#include "tests/engine/text/SampleFont.h"
#include "tests/resource/Package.h"

namespace game {
namespace {

using engine::SceneObject;

engine::Object& MakeAsset(const char* name) {
    return engine::Asset::Make<engine::TextAsset>(name, engine::SharedBytes());
}

TEST(CacheObjects, ANameKeepsItsFirstAssetAsLongAsItIsUsed) {
    std::vector<std::string> removed;
    CacheObjects::onremoveObject = CacheObjects::OnRemoveObjectsDepends::Closure(
        [&](engine::Object* asset) { removed.push_back(asset->Text()); });
    engine::Object& first = MakeAsset("first");
    engine::Object& second = MakeAsset("second");
    EXPECT_FALSE(CacheObjects::PushCache("", &first));
    EXPECT_FALSE(CacheObjects::PushCache("a", nullptr));
    EXPECT_TRUE(CacheObjects::PushCache("a", &first));
    EXPECT_TRUE(CacheObjects::PushCache("a", &second));
    EXPECT_TRUE(CacheObjects::PushCache("other name", &first));
    EXPECT_EQ(CacheObjects::GetCacheObject("a")->iUseTimes, 3);
    EXPECT_EQ(CacheObjects::GetCacheObject("a")->oAsset, &first);

    CacheObjects::PopCache(&second, false);
    CacheObjects::DestoryPoolObject(&first, false);  // no scene object: one use less
    CacheObjects::PopCache(&first, false);
    EXPECT_TRUE(removed.empty());
    CacheObjects::PopCache(&first, false);
    EXPECT_EQ(removed, std::vector<std::string>{"first"});
    EXPECT_EQ(CacheObjects::GetCacheObject("a"), nullptr);
    EXPECT_EQ(CacheObjects::GetCacheObject("other name"), nullptr);

    // An asset that was destroyed makes room for the next one.
    CacheObjects::PushCache("a", &first);
    CacheObjects::PushForeverCache("b", &first);
    engine::DestroyNow(&first);
    CacheObjects::PushCache("a", &second);
    CacheObjects::PushForeverCache("b", &second);
    const auto held = CacheObjects::GetCacheObject("a");
    EXPECT_EQ(held->oAsset, &second);
    CacheObjects::ClearAllCache();
    EXPECT_FALSE(held->oAsset);
    EXPECT_EQ(CacheObjects::GetCacheObject("a"), nullptr);
    EXPECT_EQ(CacheObjects::GetCacheObject("b")->oAsset, &second);
    CacheObjects::onremoveObject = nullptr;
    engine::DestroyNow(&second);
}

TEST(CacheObjects, CopiesAreUsedAgainAndGoWhenNobodyNeedsThem) {
    SceneObject& prefab = SceneObject::CreateTemplate("Spark");
    prefab.GetTransform().SetLocalScale({2, 2, 2});
    prefab.SetLayer(3);
    prefab.SetTag("Effect");
    SceneObject* copy = CacheObjects::InstantiatePool(&prefab);
    SceneObject* other = CacheObjects::InstantiatePool(&prefab);
    const int inUse = engine::World::ObjectCount();
    EXPECT_NE(copy, other);

    // One hangs on the other, and comes back to its own place with it.
    other->GetTransform().SetParent(&copy->GetTransform());
    copy->GetTransform().SetLocalScale({9, 9, 9});
    CacheObjects::DestoryPoolObject(copy, false);
    EXPECT_FALSE(copy->ActiveInHierarchy());
    EXPECT_EQ(copy->GetTransform().ChildCount(), 0u);
    EXPECT_EQ(CacheObjects::GetObjectPrefab(copy), nullptr);
    CacheObjects::DestoryPoolObject(copy, false);  // once more does nothing

    const auto again = CacheObjects::InstantiatePoolAt(&prefab, {1, 2, 3}, engine::kNoRotation);
    EXPECT_TRUE(again == copy || again == other);
    EXPECT_TRUE(again->ActiveInHierarchy());
    EXPECT_EQ(again->GetTransform().Position(), engine::Vector3(1, 2, 3));
    EXPECT_EQ(again->GetTransform().LocalScale(), engine::Vector3(2, 2, 2));
    EXPECT_EQ(CacheObjects::GetObjectPrefab(again), &prefab);
    EXPECT_EQ(engine::World::ObjectCount(), inUse);

    RunFrames(64 * 70);  // a minute and a bit
    EXPECT_EQ(engine::World::ObjectCount(), inUse - 1);
    CacheObjects::DestoryPoolObjectImmediate(again);
    RunFrames(64 * 6);
    EXPECT_EQ(engine::World::ObjectCount(), inUse - 2);
    EXPECT_FALSE(CacheObjects::spawnPool().IsPrefabUsing(prefab.GetTransform()));

    SceneObject& scene = SceneObject::Create("Hero");
    SceneObject* clone = CacheObjects::InstantiateClone(&scene);
    CacheObjects::DestroyClone(&clone->GetTransform());
    EXPECT_EQ(CacheObjects::InstantiateClone(&scene), clone);
    engine::DestroyNow(clone);  // by somebody who does not know the pool
    EXPECT_NE(CacheObjects::InstantiateClone(&scene), nullptr);
    engine::DestroyNow(&scene);
    engine::DestroyNow(&prefab);
    engine::DestroyNow(&CacheObjects::spawnPool().Owner());
    EXPECT_EQ(engine::World::ObjectCount(), inUse - 5);
}

TEST(CachePool, IdleObjectsAreUsedAgainOldestFirst) {
    struct Fader : CacheObject {
        void OnSpawn() override { ++spawned; }
        int spawned = 0;
    };
    SpawnPool& pool = CacheObjects::spawnPool();
    Fader* first = &pool.SpawnCache<Fader>();
    Fader* second = &pool.SpawnCache<Fader>();
    pool.DespawnCache(*first);
    pool.DespawnCache(*second);
    EXPECT_EQ(&pool.SpawnCache<Fader>(), first);
    EXPECT_EQ(first->spawned, 2);
    engine::DestroyNow(&pool.Owner());
}

TEST(RenderTextureManager, WindowsShowWhatACameraSees) {
    auto& textures = RenderTextureManager::Instance();
    SceneObject& object = SceneObject::Create();
    auto& image = object.Add<engine::RawImage>();
    auto& camera = SceneObject::Create().Add<engine::Camera>();
    textures.SetRenderTextrue(&image, nullptr, "hero");
    EXPECT_EQ(image.GetTexture(), nullptr);
    textures.SetRenderTextrue(&image, &camera, "hero");
    EXPECT_EQ(image.GetTexture(), &textures.GetRenderTexture("hero"));
    EXPECT_EQ(camera.targetTexture, &textures.GetRenderTexture("hero"));
    textures.Clear();
    EXPECT_EQ(image.GetTexture(), nullptr);
    engine::DestroyNow(&object);
    engine::DestroyNow(&camera.Owner());
}

TEST(FontManager, AFontThatWasUnloadedComesAgain) {
    engine::RegisterFontKind();
    const Package package(
        {{"hot_fix_file/ResFile/Font/hand.otf", engine::FontFile(engine::kSampleFont)}});
    engine::Font* font = FontManager::Instance().GetFont("hand");
    ASSERT_NE(font, nullptr);
    EXPECT_EQ(FontManager::Instance().GetFont("hand"), font);
    ResLoadDataManager::Instance().Unload(BundlePath("ResFile/Font/hand.velt3d"), true);
    EXPECT_NE(FontManager::Instance().GetFont("hand"), nullptr);
    ResLoadDataManager::Instance().Unload(BundlePath("ResFile/Font/hand.velt3d"), true);
}

TEST(Scripts, LoadAndCacheResources) {
    const Package package({{"hot_fix_file/Res/A.json", "{}"}, {"hot_fix_file/Res/B.txt", "b"}});
    engine::Lua lua;
    lua.ExposeClasses("Core");
    lua.Run(R"(
        local ui = Core
        local resources, registry = ui.ResourceManager.Instance, ui.ResLoadDataManager.Instance
        local template = resources:LoadBundle("Res/A", true, false)
        assert(registry:HasBundle("Res/A.velt3d"))
        assert(registry:GetAllBundle()["Res/A.velt3d"])
        assert(registry:GetAllObject()["Res/A.velt3d"].A == template)
        assert(ui.CacheObjects.PushCache("A", template))
        assert(ui.CacheObjects.GetCacheObject("A").oAsset == template)
        ui.CacheObjects.onremoveObject = function(asset) removed = asset end
        ui.CacheObjects.PopCache(template, false)
        assert(removed == template)
        ui.CacheObjects.onremoveObject = nil
        local copy = ui.CacheObjects.InstantiatePool(template)
        assert(ui.CacheObjects.GetObjectPrefab(copy.transform) == template.transform)
        ui.CacheObjects.DestoryPoolObject(copy, true)
        registry:Unload("Res/A.velt3d", true)
        assert(ui.HotFixFileTableManager.Instance.LocalInfo:IsContainBundle("Res/B.velt3d"))
        assert(resources:StepLoadBundle("Res/B", function(asset, packet)
            loaded, given = asset.bytes, packet
        end, 7, true, true))
    )",
            "test");
    RunFrames(5);
    lua.Run("assert(loaded == 'b' and given == 7)", "test");
    ResLoadDataManager::Instance().Unload(BundlePath("Res/B.velt3d"), true);
    engine::DestroyNow(&CacheObjects::spawnPool().Owner());
}

}  // namespace
}  // namespace game
