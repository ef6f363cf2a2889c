#include "engine/base/Time.h"
#include "render/effects/UIEffectMgr.h"
#include "tests/render/effects/Effects.h"

namespace game {
namespace {

class UIEffectMgrTest : public EffectsTest {
protected:
    /// Up to and with the next frame that destroys released nodes.
    void RunReleasePass() {
        do RunFrames(1);
        while (engine::Time::FrameCount() % 3 != 0);
    }

    UIEffectMgr& effects = UIEffectMgr::Instance();
    Object widget = Make("{}");
    Object effect;
    UIEffectMgr::Callback keep =
        UIEffectMgr::Callback::Closure([this](engine::SceneObject* go) { effect = go; });
};

TEST_F(UIEffectMgrTest, ANodeFollowsItsWidgetAndGoesWithItButNotWhileHidden) {
    const Object node = effects.StepCreateEffect("UI/Radiance", widget.get(), keep, false, true);
    widget->GetTransform().SetPosition({1, 2, 100});
    RunSeconds(0.5f);
    EXPECT_AT(effect->GetTransform().Position(), (1, 2, 100));
    effects.HideEffect(node.get());
    engine::DestroyNow(widget.get());
    RunReleasePass();
    EXPECT_FALSE(effect->ActiveInHierarchy());
    effects.ShowEffect(node.get());
    RunReleasePass();
    EXPECT_FALSE(node);
}

TEST_F(UIEffectMgrTest, NodesWithoutAnEffectGoByThemselves) {
    const Object ended = effects.CreateEffect("UI/daojishi_shan", widget.get());
    const Object missing = effects.StepCreateEffect("UI/Missing", widget.get());
    EXPECT_EQ(TakeErrors().size(), 1u);
    RunSeconds(0.5f);
    EXPECT_TRUE(ended && !missing);
    RunSeconds(0.6f);
    EXPECT_FALSE(ended);
}

TEST_F(UIEffectMgrTest, AReleasedEffectIsReusedInItsNewNodesPlace) {
    const Object old = effects.CreateEffect("UI/Radiance", widget.get(), keep);
    const Object first = std::exchange(effect, nullptr);
    old->GetTransform().SetPosition({3, 3, 100});
    effects.AddDeleteList(old.get());
    effects.CreateEffect("UI/Radiance", widget.get(), keep, /*bCoerceCreateNew=*/true);
    EXPECT_NE(effect, first);
    effects.StepCreateEffect("UI/Radiance", widget.get(), keep);
    EXPECT_EQ(effect, first);
    RunReleasePass();
    EXPECT_FALSE(old);
    EXPECT_TRUE(first->ActiveInHierarchy());
    EXPECT_AT(first->GetTransform().Position(), (0));
}

TEST_F(UIEffectMgrTest, APassDestroysFiveNodesAndOneOfEachFurtherName) {
    std::vector<Object> nodes;
    for (int i = 0; i < 9; ++i) {
        nodes.emplace_back(
            effects.CreateEffect(i < 7 ? "UI/Radiance" : "UI/Sparkle", widget.get()));
    }
    for (const Object& node : nodes) effects.AddDeleteList(node.get());
    RunReleasePass();
    EXPECT_EQ(std::ranges::count(nodes, Object()), 6);
    RunReleasePass();
    EXPECT_EQ(std::ranges::count(nodes, Object()), 9);
}

}  // namespace
}  // namespace game
