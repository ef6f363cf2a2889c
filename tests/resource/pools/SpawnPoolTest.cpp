#include <gtest/gtest.h>

#include "engine/lua/Lua.h"
#include "engine/scene/Layers.h"
#include "resource/bundles/ResourceManager.h"
#include "resource/pools/CacheObjects.h"
#include "resource/pools/SpawnPool.h"
#include "resource/pools/SpawnPoolsDict.h"
#include "tests/engine/Allocations.h"
#include "tests/resource/Package.h"
#include "tests/support/ScopedUpcall.h"

namespace game {
namespace {

using engine::SceneObject;
using engine::Transform;

constexpr int kFramesPerSecond = 64;

class SpawnPoolTest : public testing::Test {
protected:
    SpawnPoolTest() { engine::Time::Start(1.0f / kFramesPerSecond); }
    ~SpawnPoolTest() override {
        engine::DestroyNow(&pool.Owner());
        RunFrames();
    }

    static Transform& Template(const char* name, const char* tag = "Untagged") {
        SceneObject& object = SceneObject::CreateTemplate(name);
        object.SetTag(tag);
        return object.GetTransform();
    }
    static void Wait(int seconds) { RunFrames(seconds * kFramesPerSecond); }

    SpawnPool& pool = CacheObjects::spawnPool();
};

TEST_F(SpawnPoolTest, AScriptThatSpawnsAllTheTimeLevelsOffAndFallsAgain) {
    engine::Lua lua;
    lua.ExposeClasses("Core");
    lua.Globals()->Set("spark", &Template("Spark").Owner());
    lua.Run(R"(
        local cache = Core.CacheObjects
        function burst()
            local all = {}
            for i = 1, 200 do all[i] = cache.InstantiatePool(spark) end
            for i = 1, 200 do cache.DestoryPoolObject(all[i], false) end
        end
    )",
            "test");
    const int before = engine::World::ObjectCount();
    for (int second = 0; second < 100; ++second) {
        lua.Run("burst()", "test");
        Wait(1);
        ASSERT_EQ(engine::World::ObjectCount(), before + 200);
    }
    Wait(58);
    EXPECT_EQ(engine::World::ObjectCount(), before + 200);
    Wait(8);  // it looks every five seconds
    EXPECT_EQ(engine::World::ObjectCount(), before);
}

TEST_F(SpawnPoolTest, TakingAndGivingBackNeedsNoMemory) {
    Transform& prefab = Template("Spark");
    SceneObject& model = SceneObject::Create("Model");
    const auto useAll = [&] {
        Transform* used[50];
        for (Transform*& copy : used) {
            copy = &pool.Spawn(prefab);
            copy->SetParent(nullptr);
        }
        engine::World::RunStarts();
        for (Transform* copy : used) pool.Despawn(copy);
        pool.DespawnClone(&pool.Clone(model.GetTransform()));
    };
    for (int i = 0; i < 2; ++i) useAll();  // until every list has its capacity
    const int before = Allocations();
    for (int i = 0; i < 100; ++i) useAll();
    EXPECT_EQ(Allocations(), before);
    engine::DestroyNow(&model);
}

TEST_F(SpawnPoolTest, WhatHangsOnACopyComesBackToItsOwnPool) {
    const struct {
        const char* tag;
        bool isHostClone;
        bool isLentAfterwards;
        bool isMoved;
    } cases[] = {
        {"Effect", false, false, true},
        {"Untagged", false, true, false},  // belongs to the copy, and stays on it
        {"Effect", true, true, true},
    };
    SceneObject& model = SceneObject::Create("Model");
    for (const auto& c : cases) {
        SCOPED_TRACE(testing::Message() << c.tag << " on a " << (c.isHostClone ? "clone" : "copy"));
        Transform& host =
            c.isHostClone ? pool.Clone(model.GetTransform()) : pool.Spawn(Template("Host"));
        Transform& between = SceneObject::Create("Hand", &host).GetTransform();
        Transform& part = pool.Spawn(Template("Part", c.tag));
        part.SetParent(&between);

        c.isHostClone ? pool.DespawnClone(&host) : pool.Despawn(&host);
        EXPECT_EQ(host.Parent(), c.isHostClone ? pool.cloneGroup() : pool.group());
        EXPECT_FALSE(host.Owner().ActiveInHierarchy());
        EXPECT_EQ(pool.IsSpawnObject(&part), c.isLentAfterwards);
        EXPECT_EQ(part.Parent(), c.isMoved ? pool.group() : &between);
    }
    engine::DestroyNow(&model);
}

TEST_F(SpawnPoolTest, AnEffectStartsAnewWhenItIsUsedAgain) {
    engine::Layers::SetName(20, "Effect");
    std::vector<std::string> restarted;
    const ScopedUpcall restart(SpawnPool::restartEffect,
                               [&](SceneObject& effect) { restarted.push_back(effect.Name()); });
    for (const int layer : {0, 20}) {
        Transform& prefab = Template(layer == 0 ? "Stone" : "Spark");
        prefab.Owner().SetLayer(layer);
        for (int i = 0; i < 2; ++i) pool.Despawn(&pool.Spawn(prefab));
    }
    EXPECT_EQ(restarted, std::vector<std::string>{"Spark(Clone)"});
}

TEST_F(SpawnPoolTest, ALateReturnLeavesTheNextUserAlone) {
    Transform& prefab = Template("Spark");
    Transform& copy = pool.Spawn(prefab);
    pool.DespawnLater(copy, 2);
    Wait(1);
    EXPECT_TRUE(pool.IsSpawnObject(&copy));
    pool.Despawn(&copy);
    ASSERT_EQ(&pool.Spawn(prefab), &copy);
    pool.DespawnLater(copy, 3);
    Wait(2);
    EXPECT_TRUE(pool.IsSpawnObject(&copy));
    Wait(2);
    EXPECT_FALSE(pool.IsSpawnObject(&copy));
}

TEST_F(SpawnPoolTest, CopiesThatOthersDestroyAreToldOrForgotten) {
    Transform& prefab = Template("Spark");
    Transform& first = pool.Spawn(prefab);
    Transform& second = pool.Spawn(prefab);
    pool.Despawn(&first);
    pool.Despawn(&second);
    engine::DestroyNow(&first.Owner());
    EXPECT_THROW(pool.Spawn(prefab), std::runtime_error);
    EXPECT_EQ(&pool.Spawn(prefab), &second);

    engine::DestroyNow(&second.Owner());
    Wait(6);
    EXPECT_FALSE(pool.IsPrefabUsing(prefab));
    EXPECT_EQ(pool.Count(), 0);
}

TEST_F(SpawnPoolTest, DestroyPoolEndsCopiesThatHangBelowCopiesOfTheSameTemplate) {
    Transform& spark = Template("Spark", "Item");
    const int before = engine::World::ObjectCount();
    Transform& outer = pool.Spawn(spark);
    const engine::Handle inner(&pool.Spawn(spark));
    inner->SetParent(&outer);
    pool.DestroyPool();
    EXPECT_FALSE(inner);
    EXPECT_EQ(pool.Count(), 0);
    EXPECT_EQ(engine::World::ObjectCount(), before);
}

struct Farewell : engine::Component {
    void OnDestroyed() override { CacheObjects::ClearSpawnPool(); }
};

TEST_F(SpawnPoolTest, ACopyMayDestroyThePoolWhileHousekeepingDestroysIt) {
    for (const char* name : {"First", "Second"}) {
        Transform& copy = pool.Spawn(Template(name));
        copy.SetParent(nullptr);
        copy.Owner().Add<Farewell>();
        pool.Despawn(&copy, /*bOnlyClear=*/true);
    }
    Wait(6);
    EXPECT_EQ(pool.group()->ChildCount(), 0u);
    EXPECT_TRUE(pool.prefabPools().empty());
}

TEST_F(SpawnPoolTest, ClearingAPoolAlsoDropsTheCacheEntriesOfDestroyedAssets) {
    SceneObject& asset = Template("Lost").Owner();
    CacheObjects::PushCache("lost", &asset);
    engine::DestroyNow(&asset);
    for (const bool onlyClear : {false, true}) {
        pool.Despawn(&pool.Spawn(Template("Spark")), onlyClear);
        Wait(66);
        EXPECT_EQ(CacheObjects::GetCacheObject("lost") == nullptr, onlyClear);
    }
}

TEST_F(SpawnPoolTest, APoolOfATemplateHasItsConfiguredPoolsAndItsOwnPlace) {
    const Package package({{"hot_fix_file/Res/Pond.json", R"({"position": [1, 2, 3],
        "components": [{"class": "SpawnPool", "poolName": "Pond", "_perPrefabPoolOptions": [
            {"prefab": {"$object": "Fish", "$component": "Transform"}}, {}]}],
        "children": [{"name": "Fish"}]})"}});
    SceneObject& pond = engine::Instantiate(
        *ResourceManager::Instance().LoadBundle<SceneObject>("Res/Pond", true, false));
    SpawnPool* made = CachePoolManager::Pools.Find("Pond");
    ASSERT_NE(made, nullptr);
    Transform* fish = pond.GetTransform().FindChild("Fish");
    EXPECT_EQ(made->GetPrefab(fish), fish);

    Transform& copy = made->Spawn(*fish);
    EXPECT_EQ(copy.Position(), engine::Vector3(1, 2, 3));
    made->Despawn(&copy);
    EXPECT_EQ(made->Spawn(*fish, {5, 0, 0}).Position(), engine::Vector3(5, 0, 0));
    engine::DestroyNow(&pond);
}

TEST_F(SpawnPoolTest, TheFirstPoolOfANameKeepsIt) {
    EXPECT_EQ(pool.Owner().Name(), "_CacheObjects");
    EXPECT_EQ(CachePoolManager::Pools.Find("Objects"), &pool);
    SpawnPool& other = CachePoolManager::Pools.Create("Other");
    engine::DestroyNow(&other.Owner());
    EXPECT_EQ(CachePoolManager::Pools.Find("Objects"), &pool);
}

TEST_F(SpawnPoolTest, ForeignCopiesCanBeTakenOver) {
    Transform& prefab = Template("Spark");
    pool.Spawn(prefab);
    Transform& made = SceneObject::Create("Mine").GetTransform();
    pool.Add(made, "Unknown", true, true);
    EXPECT_FALSE(pool.IsPoolObject(&made));
    pool.Add(made, "Spark", true, true);
    EXPECT_EQ(made.Owner().Name(), "Mine#002");
    EXPECT_EQ(&pool.Spawn(prefab), &made);
}

}  // namespace
}  // namespace game
