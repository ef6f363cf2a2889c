#include "session/Global.h"

#include <optional>

#include "actor/Ghost.h"
#include "actor/registry/GhostMgr.h"
#include "actor/titles/HeadTitleUpdateFacade.h"
#include "control/movement/MovementFacade.h"
#include "core/frame/GameStateMgr.h"
#include "core/frame/Updater.h"
#include "core/util/Attempt.h"
#include "engine/base/Class.h"
#include "engine/scene/Layers.h"
#include "engine/scene/SceneObject.h"
#include "render/post/CameraCapture.h"
#include "render/post/FastSwitchRadialBlur.h"
#include "render/post/RadialBlur.h"
#include "resource/bundles/ResourceManager.h"
#include "script/queries/GameDataLoad.h"
#include "session/DebugTools.h"
#include "ui/framework/windows/UIRootManager.h"

namespace game {

namespace {

constexpr const char* kRigName = "Camera_Game_Root";

engine::SceneObject* FindOnce(engine::Handle<engine::SceneObject>& known, const char* name) {
    if (!known) known = engine::SceneObject::Find(name);
    return known.get();
}

}  // namespace

Global& Global::Instance() {
    if (Global* instance = ms_instance.get()) return *instance;
    engine::SceneObject* owner = engine::SceneObject::Find("GameMain");
    if (owner == nullptr) {
        owner = &engine::SceneObject::Create("GameMain");
        owner->KeepAcrossScenes();
    }
    Global& made = owner->GetOrAdd<Global>();
    made.OnCreated();  // on an inactive object it has not woken yet
    return made;
}

bool Global::IsDestroy() { return engine::SceneObject::Find("GameMain") == nullptr; }

void Global::OnCreated() {
    if (ms_instance) return;
    ms_instance = this;
    Updater::Instance().onSysUpdate.Add(engine::Action::To<&Global::OnCameraUpdate>(this));
}

void Global::OnDestroyed() {
    Updater::Instance().onSysUpdate.Remove(engine::Action::To<&Global::OnCameraUpdate>(this));
}

void Global::OnCameraUpdate() {
    GhostMgr& ghosts = GhostMgr::Instance();
    const engine::Handle player(ghosts.Player());
    if (!player) return;
    MovementFacade::UpdateMove(player.get());
    if (DebugTools::cameraHolders == 0) player->UpdateCamera();
    ghosts.ForeachGhost(&UpdateCameraFunc);
    HeadTitleUpdateFacade::SortByDistance();
}

void Global::UpdateCameraFunc(Ghost* ghost) { HeadTitleUpdateFacade::UpdateShowObjPosition(ghost); }

// ---- roots ----

engine::SceneObject& Global::PreLoadContainer() {
    if (!preLoadContainer_) {
        engine::SceneObject& made = engine::SceneObject::Create("PreLoadContainer");
        made.SetActive(false);
        made.KeepAcrossScenes();
        preLoadContainer_ = &made;
    }
    return *preLoadContainer_;
}

engine::SceneObject* Global::MapRoot() { return FindOnce(mapRoot_, "MapRoot"); }
engine::SceneObject* Global::GhostMgrObj() { return FindOnce(ghostMgr_, "GhostMgr"); }

engine::SceneObject* Global::Camera_Game_Root() {
    if (engine::SceneObject* rig = FindOnce(cameraRoot_, kRigName)) return rig;
    const auto* source = ResourceManager::Instance().LoadBundle<engine::SceneObject>(
        "ResFile/UI/UIComponent/Camera_Game_Root");
    if (source == nullptr) return nullptr;
    engine::SceneObject& made = engine::Instantiate(*source);
    made.SetName(kRigName);
    cameraRoot_ = &made;
    if (engine::Transform* camera = made.GetTransform().FindChild("Camera_Game")) {
        camera->Owner().SetActive(GameStateMgr::getState() == GameState::InGame);
        if (auto* view = camera->Owner().Get<engine::Camera>()) {
            // Hidden actors, and figures that only a showcase camera shows.
            for (const char* layer : {"DisRender", "nihao"}) {
                view->cullingMask &= ~engine::Layers::Mask(engine::Layers::Number(layer));
            }
        }
    }
    return &made;
}

engine::SceneObject* Global::Camera_Game() {
    // A rig without its camera is broken; the second one comes from the template.
    for (int attempt = 0; !camera_ && attempt < 2; ++attempt) {
        engine::SceneObject* rig = Camera_Game_Root();
        if (rig == nullptr) break;
        if (const engine::Transform* camera = rig->GetTransform().FindChild("Camera_Game")) {
            camera_ = &camera->Owner();
        } else if (attempt == 0) {
            engine::DestroyNow(rig);
        }
    }
    return camera_.get();
}

engine::Camera* Global::MainCamera() {
    if (!mainCamera_) {
        if (const engine::SceneObject* camera = Camera_Game()) {
            mainCamera_ = camera->Get<engine::Camera>();
        }
    }
    return mainCamera_.get();
}

// ---- effects ----

game::CameraCapture* Global::CameraCapture() {
    if (!cameraCapture_) {
        if (const engine::SceneObject* camera = Camera_Game()) {
            cameraCapture_ = camera->Get<game::CameraCapture>();
        }
    }
    return cameraCapture_.get();
}

template <class T>
T* Global::Blur(engine::Handle<T>& known) {
    if (!known) {
        if (engine::SceneObject* camera = Camera_Game()) {
            known = &camera->GetOrAdd<T>();
            known->SetEnabled(false);
        }
    }
    return known.get();
}

RadialBlur* Global::MotionBlur() { return Blur(motionBlur_); }
FastSwitchRadialBlur* Global::SwitchRadialBlur() { return Blur(radialBlur_); }

engine::Routine Global::ShowStillWorld(bool isShown) {
    UIRootManager& root = UIRootManager::Instance();
    // Until an image is captured the world itself stays visible.
    do {
        co_await engine::Wait::NextFrame();
    } while (isShown &&
             (root.CaptureImage() == nullptr || root.CaptureImage()->GetTexture() == nullptr));
    root.ScreenCapture().SetActive(isShown);
    if (!isShown && CameraCapture() != nullptr) CameraCapture()->ReleaseRenderTexture();
    while (isShown) {
        co_await engine::Wait::NextFrame();
        if (CameraCapture() != nullptr) CameraCapture()->RestoreImage();
    }
}

void Global::SetWorldCameraState(bool state) {
    // The scripts may refuse to hide the world, and an error counts as that.
    const auto answer = Attempt([] {
        return std::optional(GameDataLoad::Instance().GetDataForLua("CheckCanSetWorldCameraState"));
    });
    if (answer && !*answer) return;
    const bool mayHide = answer && (*answer)->GetBool(0);
    if (!mayHide && !state) return;
    engine::SceneObject* camera = Camera_Game();
    if (camera == nullptr) return;
    if (game::CameraCapture* capture = CameraCapture()) capture->SetEnabled(!state);
    if (state) camera->SetActive(true);
    stillWorld_.Stop();  // or an earlier call would release the image that this one captures
    stillWorld_ = StartRoutine(ShowStillWorld(!state));
    UIRootManager::Instance().SetTitleRootState(state);
}

}  // namespace game
