/*
 * Checks several small helpers: layer masks, greying of objects, a periodic pulse, two ways of
 * making copies, and an object that ends itself. The layer names and the clock are shared by the
 * whole process. Tests that use the clock therefore start it with their own frame length, and the
 * layer test empties the names it has set.
 */
#include <gtest/gtest.h>

#include <array>

#include "core/config/GameDefine.h"
#include "core/config/GameLayer.h"
#include "core/frame/DummyPlayerSuicide.h"
#include "core/time/TimedPulser.h"
#include "core/util/Duplicator.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/scene/SceneObject.h"
#include "tests/engine/Frame.h"

namespace game {
namespace {

TEST(GameLayer, FollowsTheTableOfLayers) {
    engine::Layers::SetName(4, "Water");
    engine::Layers::SetName(9, "Ground");
    // The value follows the table at the time of reading, as the change after the renaming shows.
    EXPECT_EQ(GameLayer::Layer_Ground, 9);
    EXPECT_EQ(GameLayer::Mask_Ground, 1 << 9);
    engine::Layers::SetName(9, "");
    EXPECT_EQ(GameLayer::Layer_Ground, -1);
    EXPECT_EQ(GameLayer::Mask_Ground, std::numeric_limits<int>::min());  // bit 31
    const std::array<std::string, 2> names = {"Water", "Nowhere"};
    // An unknown name does not drop out of the mask but adds bit 31, while Water adds bit 4.
    EXPECT_EQ(GameLayer::GetCombineMask(names), 1 << 4 | std::numeric_limits<int>::min());
    engine::Layers::SetName(4, "");
}

TEST(GameDefine, GreysOnlyWhatCanBeGrey) {
    engine::SceneObject& object = engine::SceneObject::Create("actor");
    engine::SceneObject& part = engine::SceneObject::Create("part", &object.GetTransform());
    auto& able = engine::Asset::Make<engine::Material>("able", nullptr);
    // Having this property is what makes a material able to turn grey; the other one must not gain
    // it.
    able.SetFloat("_IsGrey", 0);
    auto& unable = engine::Asset::Make<engine::Material>("unable", nullptr);
    auto& renderer = part.Add<engine::MeshRenderer>();
    renderer.SetSharedMaterials({&able, &unable});
    // Children are greyed too, even while they are inactive.
    part.SetActive(false);

    GameDefine::SetTargetGrey(&object, true);
    // The change goes to the renderer's own copies, so other users of the shared material keep
    // their colour.
    EXPECT_EQ(renderer.OwnMaterials()[0]->GetFloat("_IsGrey"), 1);
    EXPECT_FALSE(renderer.OwnMaterials()[1]->Has("_IsGrey"));
    EXPECT_EQ(able.GetFloat("_IsGrey"), 0) << "others share it";
    GameDefine::SetTargetGrey(&object, false);
    EXPECT_EQ(renderer.OwnMaterials()[0]->GetFloat("_IsGrey"), 0);
    GameDefine::SetTargetGrey(nullptr, true);

    engine::DestroyNow(&object);
    engine::DestroyNow(&able);
    engine::DestroyNow(&unable);
    engine::DeletePending();
}

TEST(TimedPulser, PulsesOncePerPeriod) {
    engine::Time::Start(0.25f);
    TimedPulser pulser(1);
    EXPECT_FALSE(pulser.pulse());
    int pulses = 0;
    for (int i = 0; i < 20; ++i) {  // five seconds
        engine::RunFrames();
        pulses += pulser.pulse();
    }
    // With frames of 0.25 s a pulse takes five frames, which fits four times into twenty. Pulsing
    // on the exact second would give five.
    EXPECT_EQ(pulses, 4);  // each one comes a frame after the full second
}

TEST(Duplicator, MakesAllAtOnceOrOnePerCall) {
    int made = 0;
    const auto make = [&]() -> std::unique_ptr<int> {
        // The counter runs on after the failure, so just the third call fails and a later attempt
        // can succeed.
        return ++made == 3 ? nullptr : std::make_unique<int>(made);
    };
    using Base = DuplicatorBase<std::unique_ptr<int>>;

    const auto instant = Base::create(DuplicationStrategyType::InstantGeneration, 4, make);
    EXPECT_FALSE(instant->operation());  // the third one failed
    EXPECT_EQ(instant->Instances().size(), 2u);
    EXPECT_FALSE(instant->IsFinished());
    // Goes on from the two that exist and makes the remaining two; starting over would leave more
    // than four or throw the first ones away.
    EXPECT_TRUE(instant->operation());
    EXPECT_TRUE(instant->IsFinished());
    EXPECT_TRUE(instant->operation());
    EXPECT_EQ(instant->Instances().size(), 4u);

    const auto smooth = Base::create(DuplicationStrategyType::SmoothGeneration, 2, make);
    EXPECT_TRUE(smooth->operation());
    EXPECT_FALSE(smooth->IsFinished());
    EXPECT_TRUE(smooth->operation());
    EXPECT_TRUE(smooth->IsFinished());
    // A finished smooth duplicator answers false, whereas the instant one above still answers
    // true. Clearing lets it start again.
    EXPECT_FALSE(smooth->operation());
    smooth->clear();
    EXPECT_TRUE(smooth->operation());

    EXPECT_EQ(Base::create(static_cast<DuplicationStrategyType>(2), 1, make), nullptr);
}

TEST(DummyPlayerSuicide, TakesItsObjectAlong) {
    engine::Time::Start(0.25f);
    engine::SceneObject& object = engine::SceneObject::Create("dummy");
    object.Add<DummyPlayerSuicide>().m_fLife = 1;
    const engine::Handle<engine::SceneObject> handle = &object;
    engine::RunFrames(4);  // one second, but the first frame does not count
    EXPECT_TRUE(handle);
    // The fifth frame completes the second of life, and the handle then reads as empty because the
    // object is gone.
    engine::RunFrames();
    EXPECT_FALSE(handle);
}

}  // namespace
}  // namespace game
