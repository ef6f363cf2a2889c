#include "app/FirstScene.h"

#include <string_view>

#include "engine/asset/Template.h"
#include "engine/scene/Layers.h"
#include "engine/scene/SceneObject.h"

namespace game {

namespace {

// In the order of their numbers. Content names layers, never numbers.
constexpr std::string_view kLayers[] = {"Default",
                                        "TransparentFX",
                                        "UI",
                                        "UIEffect",
                                        "UIModle",
                                        "Ground",
                                        "Builder",
                                        "Builder_NO_Occlusion",
                                        "Occlusion_Object",
                                        "NO_Occlusion_Object",
                                        "Plant",
                                        "Water",
                                        "OcclusionWater",
                                        "FloorNoProject",
                                        "Player",
                                        "NPC",
                                        "Monster",
                                        "CharacterModle",
                                        "Effect",
                                        "SkillEffect",
                                        "Light",
                                        "Camera",
                                        "AmbienceSphere",
                                        "Invisible",
                                        "DisRender"};

// What comes later below "UIRoot" is drawn over what comes before.
constexpr std::string_view kScene = R"({
    "active": false,
    "children": [
        {"name": "MapRoot"},
        {"name": "GhostMgr"},
        {"name": "UIRoot", "layer": "UI", "children": [
            {"name": "ScreenCapture", "layer": "UI", "active": false},
            {"name": "titleRoot", "layer": "UI"},
            {"name": "FirstUI", "layer": "UI"},
            {"name": "NotifyLv1", "layer": "UI"},
            {"name": "SecondUI", "layer": "UI"},
            {"name": "NotifyLv2", "layer": "UI"},
            {"name": "PopWindowUI", "layer": "UI"},
            {"name": "NotifyLv3", "layer": "UI"},
            {"name": "UIEffectMgr", "layer": "UI"},
            {"name": "MapName", "layer": "UI"},
            {"name": "LoadUI", "layer": "UI"},
            {"name": "DarkFrame", "layer": "UI"},
            {"name": "CoverPanel", "layer": "UI", "active": false},
            {"name": "EmptyMask", "layer": "UI", "active": false},
            {"name": "fps", "layer": "UI", "active": false}
        ]},
        {"name": "GameMain"}
    ]
})";

}  // namespace

void MakeFirstScene() {
    int number = 0;
    for (const std::string_view name : kLayers)
        engine::Layers::SetName(number++, std::string(name));

    // The objects wake one by one, as they leave the inactive root that they come with.
    engine::SceneObject* scene = engine::ParseTemplate(kScene, "first scene");
    engine::SceneObject& made = engine::Instantiate(*scene);
    while (engine::Transform* root = made.GetTransform().Child(0)) {
        root->Owner().KeepAcrossScenes();
        root->SetParent(nullptr, false);
    }
    engine::DestroyNow(&made);
    engine::DestroyNow(scene);
}

}  // namespace game
