#include "ui/screens/login/LoginUIMgr.h"

#include "core/config/AppConst.h"
#include "core/config/GameLayer.h"
#include "core/util/Debuger.h"
#include "engine/asset/Asset.h"
#include "engine/draw/Camera.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/assets/Material.h"
#include "engine/draw/assets/Texture.h"
#include "engine/system/Window.h"
#include "platform/proxy/SDKWUKEventManager.h"
#include "resource/bundles/InternalResManager.h"
#include "resource/bundles/ResLoadDataManager.h"
#include "ui/framework/GlobalTools.h"

namespace game {

using engine::SceneObject;

namespace {

SceneObject* TemplateOf(const char* path, bool isCompUnload) {
    return dynamic_cast<SceneObject*>(InternalResManager::Instance().LoadBundle(
        path, /*layer=*/1, /*onlyLoadBundle=*/false, isCompUnload));
}

}  // namespace

void LoginUIMgr::LoadDLBJ() {
    InternalResManager::Instance().LoadBundle("InternalRes/Effect/DLBJ", /*layer=*/0,
                                              /*onlyLoadBundle=*/true, /*isCompUnload=*/false);
    if (!objCamera_DLBJ) objCamera_DLBJ = TemplateOf("InternalRes/Effect/UI/Camera_DLBJ", false);
    if (!objDLBJ) {
        objDLBJ = TemplateOf(
            AppConst::IS_SH ? "InternalRes/Effect/UI/DLBJ_TS" : "InternalRes/Effect/UI/DLBJ", true);
    }
}

void LoginUIMgr::InitDLBJ() {
    if (mCamera_DLBJ) return;
    LoadDLBJ();
    if (!objCamera_DLBJ || !objDLBJ) return;
    mCamera_DLBJ = &engine::Instantiate(*objCamera_DLBJ);
    mCamera_DLBJ->SetName("Camera_DLBJ");
    mDLBJ = &engine::Instantiate(*objDLBJ, &mCamera_DLBJ->GetTransform());
    engine::Transform& place = mDLBJ->GetTransform();
    place.SetLocalPosition(engine::Vector3(0));
    place.SetLocalScale(engine::Vector3(1));
    resetCameraSize(mDLBJ.get());
    for (const auto& part : mDLBJ->AllInChildren<engine::Transform>(true)) {
        part->Owner().SetLayer(GameLayer::Layer_Water);
    }
    place.SetPosition({0, 0, 30});
    mDLBJ->SetName("DLBJ");
    ResetLogoBg();
}

void LoginUIMgr::resetCameraSize(SceneObject* obj) {
    const auto camera =
        obj != nullptr ? ComponentAt<engine::Camera>(obj->GetTransform(), "camera") : nullptr;
    if (!camera) return;
    const auto aspect =
        static_cast<float>(engine::Window::Width()) / static_cast<float>(engine::Window::Height());
    camera->fieldOfView = aspect > 2.38f ? 26 : aspect > 2.16f ? 28.5f : 30;
}

void LoginUIMgr::ResetLogoBg() {
    const auto renderer =
        mCamera_DLBJ ? ComponentAt<engine::MeshRenderer>(mCamera_DLBJ->GetTransform(), "DLBJ/logo")
                     : nullptr;
    if (!renderer) return;
    const std::string image = SDKWUKEventManager::GetLogo();
    if (image.empty()) return Debuger::PrintLog("imgBytes==>is null");
    auto& texture = engine::Asset::Make<engine::Texture>("logo", 1, 1);
    if (texture.LoadImage(image)) renderer->OwnMaterial()->SetMainTexture(&texture);
}

void LoginUIMgr::SetLogoActive(bool isActive) {
    const engine::Transform* logo =
        mCamera_DLBJ ? mCamera_DLBJ->GetTransform().FindChild("DLBJ/logo") : nullptr;
    if (logo != nullptr) logo->Owner().SetActive(isActive);
}

void LoginUIMgr::DestroyDLBJ() {
    engine::DestroyNow(mDLBJ.get());
    engine::DestroyNow(mCamera_DLBJ.get());
    objDLBJ = objCamera_DLBJ = nullptr;
    InternalResManager::Instance().UnloadAllBundle();
    ResLoadDataManager::Instance().ClearBundle(false, false);
}

}  // namespace game
