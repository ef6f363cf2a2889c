#include "script/extensions/VeltExtend.h"

#include <algorithm>

#include "engine/draw/Renderer.h"
#include "engine/scene/Layers.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace game::VeltExtend {

using engine::Component;
using engine::SceneObject;
using engine::Transform;

std::string EX_GetGameObjectPath(const Component* conp) {
    if (conp == nullptr) return {};
    const Transform* at = &conp->GetTransform();
    std::string path = at->Owner().Name();
    while ((at = at->Parent()) != nullptr) path = at->Owner().Name() + "/" + path;
    return path;
}

bool IsNull(const engine::Object* o) { return o == nullptr; }

void EX_ClearChild(Transform& trans, int count) {
    constexpr int kMax = 1001;
    const auto kept = static_cast<std::size_t>(std::max(count, 0));
    for (int i = 0; i < kMax && trans.ChildCount() > kept; ++i) {
        DestroyNow(&trans.Child(trans.ChildCount() - 1)->Owner());
    }
}

void EX_HideChild(Transform& trans, int count) {
    for (auto i = static_cast<std::size_t>(std::max(count, 0)); i < trans.ChildCount(); ++i) {
        trans.Child(i)->Owner().SetActive(false);
    }
}

void Ex_SetObjsActive(const Objects& items, bool state) {
    for (const auto& item : items) {
        if (item) item->SetActive(state);
    }
}

void Ex_ChangeChildStateByComp(SceneObject& obj, const std::string& type, bool state,
                               engine::GivenText fillter) {
    for (const auto& each : obj.AllInChildren<Transform>()) {
        if (!each || each->Owner().Name().starts_with(fillter)) continue;
        if (each->Owner().Get(type) != nullptr) each->Owner().SetActive(state);
    }
}

void SetGameObjectShowState(SceneObject& obj, bool state) {
    for (const auto& renderer : obj.AllInChildren<engine::Renderer>()) {
        if (renderer) renderer->SetEnabled(state);
    }
}

void Ex_SetAsChildObj(SceneObject& go, Transform* root, bool isKeep) {
    Transform& place = go.GetTransform();
    place.SetParent(root, isKeep);
    place.SetLocalScale(engine::Vector3(1));
    place.SetLocalPosition(engine::Vector3(0));
}

void SetLayer(Transform* root, int layer) {
    if (root == nullptr) return;
    for (std::size_t i = 0; i < root->ChildCount(); ++i) SetLayer(root->Child(i), layer);
    root->Owner().SetLayer(layer);
}

void EX_SetLayer(SceneObject* obj, int layer, bool bSetAllChild, bool bComplete) {
    if (obj == nullptr || (obj->Layer() == layer && !bComplete)) return;
    if (bSetAllChild) {
        SetLayer(&obj->GetTransform(), layer);
    } else {
        obj->SetLayer(layer);
    }
}

void EX_SetLayer(SceneObject* obj, const std::string& layerName, bool bSetAllChild,
                 bool bComplete) {
    EX_SetLayer(obj, engine::Layers::Number(layerName), bSetAllChild, bComplete);
}

void Ex_SetObjLayer(SceneObject& obj, int layer) { SetLayer(&obj.GetTransform(), layer); }

void Ex_SetObjLayer(SceneObject& obj, const std::string& layer) {
    Ex_SetObjLayer(obj, engine::Layers::Number(layer));
}

Component& GetOrAddComponent(SceneObject& obj, const std::string& comp) {
    Component* found = obj.Get(comp);
    return found != nullptr ? *found : Ex_AddComponent(obj, comp);
}

Component& Ex_AddComponent(SceneObject& obj, const std::string& comp) {
    if (Component* added = obj.Add(comp)) return *added;
    throw engine::BadValue("there is no component class " + comp);
}

void Ex_RmvComponent(SceneObject& obj, const std::string& comp) { DestroyNow(obj.Get(comp)); }

SceneObject& Ex_CreateGameObject(const SceneObject* /*obj*/, const std::string& strName,
                                 const std::vector<std::string>& types) {
    SceneObject& made = SceneObject::Create(strName);
    for (const std::string& type : types) {
        if (type == "RectTransform") made.GetOrAdd<engine::RectTransform>();
        if (type == "Image") made.Add<engine::Image>();
        if (type == "Text") made.Add<engine::Label>();
    }
    return made;
}

}  // namespace game::VeltExtend
