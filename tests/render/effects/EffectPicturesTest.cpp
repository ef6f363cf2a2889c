#include "engine/anim/StateMachine.h"
#include "engine/asset/Template.h"
#include "engine/scene/Layers.h"
#include "engine/ui/Canvas.h"
#include "tests/engine/draw/DuskScene.h"

namespace engine {
namespace {

class EffectPictures : public DuskScene {
protected:
    EffectPictures() {
        Layers::SetName(kUiLayer, "UI");
        Load<Object>("Effect/Common");
    }

    /// Lets time pass without drawing.
    void Run(int frames) {
        eye->SetEnabled(false);
        while (frames-- > 0) Engine::RunFrame();
        eye->SetEnabled(true);
    }

    static constexpr int kUiLayer = 2;
};

TEST_F(EffectPictures, Fire) {
    const Vector3 place(1.3f, 0, -1.3f);
    for (const char* part : {"Effect/Scene/Fire", "Model/Scene/Hearth"}) Load<SceneObject>(part);
    Transform& camp = Add("Model/Scene/Campfire").GetTransform();
    camp.SetPosition(place);
    camp.FindChild("Fire")->Owner().SetActive(false);
    Look(*eye, {0.9f, 1.6f, -5}, {0, 1.05f, 0});
    const Vector3 flame = place + Vector3(0, 0.55f, 0);
    AddWall(flame, 0.7f, {1.6f, 1.8f});
    const auto [off, on] = ShootPair("effect-fire", [&] {
        camp.FindChild("Fire")->Owner().SetActive(true);
        Add("Effect/Scene/Fireflies").GetTransform().SetPosition({0, 0, 3});
        Run(2);
    });
    const Color before = off.At(*eye, flame), burning = on.At(*eye, flame);
    EXPECT_GT(burning.r - burning.b, before.r - before.b + 0.2f);
    EXPECT_GT(burning.r, 0.9f);
}

TEST_F(EffectPictures, SlashWithATrail) {
    SceneObject& warrior = AddHero("Warrior", {-0.3f, 0, -2.6f}, 110);
    AddActor("Monster/Monster_01", {2.5f, 0, -2.7f}, 265);
    Look(*eye, {0.2f, 3, -7}, {0.4f, 0.8f, -2.4f});
    warrior.Get<StateMachine>()->Play("attack2", 0, 0);
    Run(33);
    Engine::RunFrame();  // a figure takes its pose only once a camera has seen it
    warrior.Get<StateMachine>()->speed = 0;
    const Transform& feet = warrior.GetTransform();
    const Vector3 edge = feet.ToWorld({1.1f, 0.65f, 1.2f});
    AddWall(edge, 0.4f, {1.2f, 1.2f});
    const auto [off, on] = ShootPair("effect-slash", [&] {
        Instantiate(*Load<SceneObject>("Effect/Player/Slash"), feet.Position(), feet.Rotation());
        Run(8);
        Add("Effect/Player/Hit~0").GetTransform().SetPosition({1.45f, 0.9f, -3.2f});
        Run(5);
    });
    EXPECT_GT(on.At(*eye, edge).r, off.At(*eye, edge).r + 0.3f);
}

TEST_F(EffectPictures, WindowEffectBetweenTwoWidgets) {
    for (const char* bundle : {"UI/common", "UI/icons"}) Load<Object>(bundle);
    Load<SceneObject>("Effect/UI/Radiance");
    eye->cullingMask = ~Layers::Mask(kUiLayer);
    const Transform& root = Instantiate(*ParseTemplate(R"({"children": [
        {"name": "Camera", "components": [
            {"class": "Camera", "orthographic": true, "clearFlags": "Depth", "depth": 1, "cullingMask": 4}]},
        {"name": "Canvas", "layer": "UI", "components": [
            {"class": "Canvas", "mode": "Camera", "worldCamera": {"$object": "Camera", "$component": "Camera"}}
        ], "children": [
            {"name": "Panel", "components": [
                {"class": "RectTransform", "sizeDelta": [620, 520]},
                {"class": "Image", "sprite": {"$asset": "ResFile/UI/common/window"}, "kind": "Sliced"}]},
            {"name": "Effect", "like": {"$asset": "ResFile/Effect/UI/Radiance"}, "active": false,
             "scale": [1.6, 1.6, 1.6], "components": [{"class": "UIDepth", "order": 1, "isUI": false}]},
            {"name": "Slot", "components": [
                {"class": "RectTransform", "sizeDelta": [150, 150]},
                {"class": "Image", "sprite": {"$asset": "ResFile/UI/common/slot"}, "kind": "Sliced"},
                {"class": "UIDepth", "order": 2}
            ], "children": [{"components": [
                {"class": "RectTransform", "sizeDelta": [128, 128]},
                {"class": "Image", "sprite": {"$asset": "ResFile/UI/icons/item_oil"}}]}]}]}]})",
                                                       "reward"))
                                .GetTransform();
    Run(1);
    const auto [off, on] = ShootPair("effect-window", [&] {
        root.FindChild("Canvas/Effect")->Owner().SetActive(true);
        Run(2);
    });
    EXPECT_EQ(on.At(480, 270), off.At(480, 270)) << "the icon covers it";
    EXPECT_GT(on.At(545, 270).r, off.At(545, 270).r + 0.15f) << "it covers the panel";
}

}  // namespace
}  // namespace engine
