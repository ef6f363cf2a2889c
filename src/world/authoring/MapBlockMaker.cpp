#include "world/authoring/MapBlockMaker.h"

#include <fmt/format.h>

#include <cmath>
#include <utility>

#include "core/util/Debuger.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/RenderSettings.h"
#include "engine/draw/assets/Material.h"
#include "engine/system/Input.h"
#include "engine/system/Preferences.h"
#include "resource/bundles/ResourceManager.h"
#include "resource/pools/CacheObjects.h"
#include "ui/framework/pointer/EventTriggerListener.h"
#include "world/assets/Asset.h"
#include "world/assets/AssetLibrary.h"
#include "world/map/GameMapManager.h"
#include "world/scene/GameScene.h"

namespace game {

namespace {

using engine::Input;
using engine::Preferences;
using engine::SceneObject;
using engine::Vector2;
using engine::Vector3;

constexpr float kBrushHeight = 201;  // above the markers
constexpr float kUnitsPerPixel = 0.2f;

}  // namespace

void MapBlockMaker::OnStarted() {
    Instance = this;
    for (const auto& [input, key] : {std::pair(mCityName, "makeMapCityName"),
                                     {mMapW, "makeMapW"},
                                     {mMapH, "makeMapH"},
                                     {mMapSubX, "makeMapSubX"},
                                     {mMapSubY, "makeMapSubY"}}) {
        input->SetContent(Preferences::GetString(key));
    }
    heightsAsGrid->SetOn(m_bIsOutputUncompressedHeight);
    heightsAsGrid->onChanged.Add(
        engine::ControlEvent<bool>::Listener::Closure([self = engine::Handle(this)](bool isOn) {
            if (self) self->m_bIsOutputUncompressedHeight = isOn;
        }));
    mBlockDown->SetActive(false);
    camera_ = tranformCamera->Owner().Get<engine::Camera>();
    firstCameraSize_ = camera_->orthographicSize;

    engine::Mesh& square = square_.Make("cell");
    square.vertices = {{-0.5f, 0, -0.5f}, {0.5f, 0, -0.5f}, {-0.5f, 0, 0.5f}, {0.5f, 0, 0.5f}};
    square.uv = {{0, 0}, {1, 0}, {0, 1}, {1, 1}};
    square.triangles = {{2, 1, 0, 3, 1, 2}};
    square.Apply();
    for (const auto& filter : Owner().AllInChildren<engine::MeshFilter>(/*includeInactive=*/true)) {
        if (!filter->mesh) filter->mesh = &square;
    }

    using Listener = EventTriggerListener;
    Listener& listener = *Listener::Get(mDragPanel.get());
    listener.onDown = Listener::VectorDelegate::To<&MapBlockMaker::OnTouchDown>(this);
    listener.onDrag = Listener::VectorDelegateEx::To<&MapBlockMaker::OnTouchDrag>(this);
    listener.onDragOut = listener.onUp =
        Listener::VoidDelegate::To<&MapBlockMaker::OnTouchOut>(this);
}

void MapBlockMaker::OnFrame() {
    const float zoom = mAllScale->Value();
    camera_->orthographicSize = firstCameraSize_ * zoom;
    mAllScaleText->SetContent(fmt::format("x{:.3g}", zoom));
    mBrushScaleText->SetContent(fmt::format("x{:.3g}", mBrushScale->Value()));
    for (const auto& axis : {tX, tY}) axis->SetLocalScale({1000, 0.1f, 0.1f * zoom});
    if (city_) city_->SetActive(m_pIsShowCity->IsOn());
    m_pMapBlockRoot->SetActive(m_pIsShowUpBlock->IsOn());

    const bool paints = Input::KeyHeld("Left Ctrl");
    const bool erases = !paints && Input::KeyHeld("Left Shift");
    mBrush->SetActive(paints);
    mClearBrush->SetActive(erases);
    mPosInfo->Owner().SetActive(paints || erases);
    if (paints) ShowBrush(*mBrush, *mBrushRender);
    if (erases) ShowBrush(*mClearBrush, *mClearBrushRender);
}

void MapBlockMaker::OnLateFrame() {
    if (!scene_) return;
    scene_->UpdateView(tranformCamera->Position());
    engine::RenderSettings::Current().fog = false;
}

// ---- the pointer ----

Vector2 MapBlockMaker::MouseCell() const {
    const Vector3 point = camera_->ScreenRay(Input::MousePosition()).origin / kCell;
    return {point.x - static_cast<float>(offsetX_), static_cast<float>(offsetY_) - point.z};
}

void MapBlockMaker::ShowBrush(const SceneObject& brush, engine::Renderer& renderer) const {
    const Vector3 point = camera_->ScreenRay(Input::MousePosition()).origin;
    const float size = mBrushScale->Value();
    brush.GetTransform().SetPosition({point.x, kBrushHeight, point.z});
    brush.GetTransform().SetLocalScale(Vector3(size, 1, size) * kCell);
    renderer.OwnMaterial()->SetTextureScale("_MainTex", Vector2(size));
    const glm::ivec2 cell(MouseCell());
    mPosInfo->SetContent(fmt::format("{},{}", cell.x, cell.y));
}

void MapBlockMaker::OnTouchDown(SceneObject* go, Vector2, int id) {
    if (pointer_ != kNoPointer) return;
    pointer_ = id;
    OnTouchDrag(go, Vector2(0), id, Vector2(0));
}

void MapBlockMaker::OnTouchDrag(SceneObject*, Vector2, int id, Vector2 delta) {
    if (id != pointer_) return;
    if (!mBrush->ActiveSelf() && !mClearBrush->ActiveSelf()) {
        return tranformCamera->Translate(
            Vector3(delta.x, 0, delta.y) * (-kUnitsPerPixel * mAllScale->Value()),
            /*alongOwnAxes=*/false);
    }
    const auto size = static_cast<int>(mBrushScale->Value());
    const glm::ivec2 corner(glm::floor(MouseCell() - static_cast<float>(size) / 2 + 0.5f));
    for (int x = corner.x; x < corner.x + size; ++x) {
        for (int y = corner.y; y < corner.y + size; ++y)
            mBrush->ActiveSelf() ? AddBlock(x, y) : ClearBlock(x, y);
    }
}

void MapBlockMaker::OnTouchOut(SceneObject*, int id) {
    if (id == pointer_) pointer_ = kNoPointer;
}

// ---- the map ----

void MapBlockMaker::LoadCity() {
    const std::string name = mCityName->Content();
    if (name.empty()) return;
    Preferences::SetString("makeMapCityName", name);
    if (!city_) city_ = SceneObject::Find("MapRoot");
    if (!city_) return Debuger::LogError("严重错误！找不到MapRoot节点！");
    GameMapManager::tMapRoot = &city_->GetTransform();
    unLoadScene();

    const std::string folder = "ResFile/Scenes/" + name;
    scene_ =
        AssetLibrary::Load(folder + "/Scene", AssetType::GameScene, LoadType::Type_Auto)->scene();
    if (scene_)
        scene_->sceneLoadCompleListener =
            engine::Action::Closure([] { Debuger::Log("load ok!!!!!"); });
    const auto* floor = ResourceManager::Instance().LoadBundle<SceneObject>(folder + "/hit");
    if (floor != nullptr) engine::Instantiate(*floor, &city_->GetTransform());
}

void MapBlockMaker::UnloadCity() {
    unLoadScene();
    if (city_) std::exchange(city_, {})->SetActive(true);  // or it would not be found again
}

void MapBlockMaker::unLoadScene() {
    if (GameScene* scene = std::exchange(scene_, {}).get()) {
        scene->OnDestroy();
        CacheObjects::ClearAllCache();
    }
    for (std::size_t i = city_ ? city_->GetTransform().ChildCount() : 0; i-- > 0;) {
        // At once: the old floor must not answer the next probe.
        SceneObject& child = city_->GetTransform().Child(i)->Owner();
        if (child.Name() != "MapBottomCover") engine::DestroyNow(&child);
    }
    engine::Destroy(SceneObject::Find("_CacheObjects"));
    AssetLibrary::RemoveAllAsset();
}

}  // namespace game
