#include "app/FirstScene.h"

#include <cstddef>
#include <string_view>

#include "engine/asset/Template.h"
#include "engine/draw/Camera.h"
#include "engine/draw/assets/Material.h"
#include "engine/scene/Layers.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"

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
                                        "DisRender",
                                        "Floor",
                                        "nihao"};

// What comes later below "UIRoot" is drawn over what comes before. "Canvas" draws nothing: it is as
// large as the screen, and `GlobalListenTouch` measures by it. Announcements ("SystemBg") scroll
// along the lower edge, which windows and dialogues leave free.
constexpr std::string_view kScene = R"({
    "active": false,
    "children": [
        {"name": "MapRoot", "components": [{"class": "GameMapManager", "enabled": false}]},
        {"name": "GhostMgr", "components": [{"class": "GhostMgr", "enabled": false}]},
        {"name": "UICamera", "layer": "UI", "components": [
            {"class": "Camera", "orthographic": true, "clearFlags": 3, "depth": 100}
        ]},
        {"name": "UIRoot", "layer": "UI", "components": [
            {"class": "RectTransform"},
            {"class": "Canvas", "mode": "Camera", "referenceSize": [1024, 576],
             "worldCamera": {"$object": "UICamera", "$component": "Camera"}},
            {"class": "FpsUpdate"}
        ], "children": [
            {"name": "Canvas", "layer": "UI"},
            {"name": "ScreenCapture", "layer": "UI", "active": false, "components": [
                {"class": "RectTransform"}, {"class": "RawImage", "takesPointer": false}
            ]},
            {"name": "DarkFrame", "layer": "UI", "components": [
                {"class": "RectTransform"}, {"class": "Image", "takesPointer": false}
            ]},
            {"name": "titleRoot", "layer": "UI",
             "components": [{"class": "RectTransform", "pivot": [0, 0]}]},
            {"name": "FirstUI", "layer": "UI"},
            {"name": "MapName", "layer": "UI"},
            {"name": "NotifyLv1", "layer": "UI", "children": [
                {"name": "Exp", "layer": "UI",
                 "components": [{"class": "RectTransform", "anchoredPosition": [-250, -30]}]},
                {"name": "SP", "layer": "UI",
                 "components": [{"class": "RectTransform", "anchoredPosition": [170, -30]}]}
            ]},
            {"name": "SecondUI", "layer": "UI"},
            {"name": "NotifyLv2", "layer": "UI", "children": [
                {"name": "BarrageBg", "layer": "UI", "active": false, "components": [
                    {"class": "RectTransform", "anchorMin": [0, 1], "anchorMax": [1, 1],
                     "anchoredPosition": [0, -190], "sizeDelta": [0, 260]}
                ], "children": [
                    {"name": "Barrage", "layer": "UI", "components": [
                        {"class": "RectTransform", "anchorMin": [0, 0], "anchorMax": [1, 1],
                         "anchoredPosition": [0, 0], "sizeDelta": [0, 0]}, {"class": "Mask"}
                    ]}
                ]},
                {"name": "SystemBg", "layer": "UI", "active": false, "components": [
                    {"class": "RectTransform", "anchorMin": [0.5, 0], "anchorMax": [0.5, 0],
                     "anchoredPosition": [0, 14], "sizeDelta": [700, 26]},
                    {"class": "Image", "color": [0.03, 0.05, 0.1, 0.95], "takesPointer": false}
                ], "children": [
                    {"name": "System", "layer": "UI", "components": [
                        {"class": "RectTransform", "anchorMin": [0, 0], "anchorMax": [1, 1],
                         "anchoredPosition": [0, 0], "sizeDelta": [-16, 0]}, {"class": "Mask"}
                    ]}
                ]},
                {"name": "SystemSecondBg", "layer": "UI", "active": false, "components": [
                    {"class": "RectTransform", "anchorMin": [0.5, 0], "anchorMax": [0.5, 0],
                     "anchoredPosition": [-42, 128], "sizeDelta": [400, 36]},
                    {"class": "Image", "color": [0.03, 0.05, 0.1, 0.7], "takesPointer": false}
                ]},
                {"name": "BossWarning", "layer": "UI", "scale": [0.7, 0.7, 1],
                 "components": [{"class": "RectTransform", "anchorMin": [0.5, 0],
                                 "anchorMax": [0.5, 0], "anchoredPosition": [-42, 70]}]},
                {"name": "RollNum", "layer": "UI",
                 "components": [{"class": "RectTransform", "anchoredPosition": [0, 152]}]},
                {"name": "BUFF", "layer": "UI",
                 "components": [{"class": "RectTransform", "anchoredPosition": [0, 0]}]}
            ]},
            {"name": "PopWindowUI", "layer": "UI"},
            {"name": "NotifyLv3", "layer": "UI"},
            {"name": "UIEffectMgr", "layer": "UI"},
            {"name": "LoadUI", "layer": "UI"},
            {"name": "CoverPanel", "layer": "UI", "active": false, "components": [
                {"class": "RectTransform"}, {"class": "Image", "color": [0, 0, 0, 0]}
            ]},
            {"name": "EmptyMask", "layer": "UI", "active": false, "components": [
                {"class": "RectTransform"}, {"class": "Image", "color": [0, 0, 0, 0]},
                {"class": "Control", "interactable": false}, {"class": "EmptyMaskAutoSet"}
            ]},
            {"name": "Text", "layer": "UI", "children": [
                {"name": "Text", "layer": "UI", "components": [
                    {"class": "RectTransform", "anchorMin": [0.3, 0.2], "anchorMax": [0.7, 0.2],
                     "pivot": [0, 0], "anchoredPosition": [0, 0], "sizeDelta": [0, 0]},
                    {"class": "Label", "fontSize": 20, "takesPointer": false}
                ]}
            ]},
            {"name": "fps", "layer": "UI", "active": false, "components": [
                {"class": "RectTransform", "anchorMin": [0, 1], "anchorMax": [0, 1],
                 "pivot": [0, 1], "anchoredPosition": [96, -236], "sizeDelta": [400, 200]},
                {"class": "Label", "fontSize": 18, "color": [0.7, 1, 0.6, 1],
                 "takesPointer": false},
                {"class": "Outline", "color": [0, 0, 0, 1]},
                {"class": "FpsUpdate"}
            ]}
        ]},
        {"name": "GameMain"}
    ]
})";

/// Every root below it fills the whole screen, unless the scene anchors it elsewhere.
void StretchLayers(const engine::Transform& canvas) {
    for (std::size_t i = 0; i < canvas.ChildCount(); ++i) {
        auto& rect = canvas.Child(i)->Owner().GetOrAdd<engine::RectTransform>();
        if (rect.AnchorMin() != engine::Vector2(0.5f)) continue;
        rect.SetAnchorMin(engine::Vector2(0));
        rect.SetAnchorMax(engine::Vector2(1));
        rect.SetSizeDelta(engine::Vector2(0));
        rect.SetAnchoredPosition(engine::Vector2(0));
    }
}

/// The camera of the user interface sees nothing of the world, and draws over it.
void LimitCamera(engine::Camera& camera) {
    camera.cullingMask = 0;
    for (const std::string_view layer : {"UI", "UIEffect", "UIModle"}) {
        camera.cullingMask |= engine::Layers::Mask(engine::Layers::Number(layer));
    }
}

}  // namespace

void NameLayers() {
    int number = 0;
    for (const std::string_view name : kLayers)
        engine::Layers::SetName(number++, std::string(name));
}

void MakeFirstScene() {
    NameLayers();

    // The objects wake one by one, as they leave the inactive root that they come with.
    engine::SceneObject* scene = engine::ParseTemplate(kScene, "first scene");
    engine::SceneObject& made = engine::Instantiate(*scene);
    StretchLayers(*made.GetTransform().FindChild("UIRoot"));
    made.GetTransform()
        .FindChild("UIRoot/DarkFrame")
        ->Owner()
        .Get<engine::Image>()
        ->SetMaterial(&engine::Asset::Make<engine::Material>("screen frame",
                                                             engine::Shader::Find("ScreenFrame")));
    LimitCamera(*made.GetTransform().FindChild("UICamera")->Owner().Get<engine::Camera>());
    while (engine::Transform* root = made.GetTransform().Child(0)) {
        root->Owner().KeepAcrossScenes();
        root->SetParent(nullptr, false);
    }
    engine::DestroyNow(&made);
    engine::DestroyNow(scene);
}

}  // namespace game
