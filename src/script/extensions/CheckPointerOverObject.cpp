/*
 * Tests what lies under the pointer and calls back when it is pressed. A Set method stores the
 * actions and the kind of test; OnFrame then runs that test at each press, against the widgets
 * under the pointer or by a ray into the world. The VeltExtend functions at the end are the short
 * way in: they fetch or add the component and set it up.
 */
#include "script/extensions/CheckPointerOverObject.h"

#include <algorithm>
#include <utility>

#include "engine/draw/Camera.h"
#include "engine/input/PointerTarget.h"
#include "engine/physics/Physics.h"
#include "engine/system/Input.h"
#include "engine/ui/Image.h"

namespace game {

using engine::SceneObject;

// An object has one such component, so a later setup replaces the kind of test and actionOver_ of
// an earlier one.
CheckPointerOverObject& CheckPointerOverObject::Get(SceneObject& obj) {
    return obj.GetOrAdd<CheckPointerOverObject>();
}

bool CheckPointerOverObject::CheckPointUI() { return CheckPointUI(engine::Input::MousePosition()); }

// Targets other than images are passed over, and so is an image whose alpha is 0, even if it takes
// presses.
bool CheckPointerOverObject::CheckPointUI(engine::Vector2 pixel) {
    return std::ranges::any_of(engine::PointerTarget::AllAt(pixel), [](const auto& hit) {
        const auto* image = dynamic_cast<const engine::Image*>(hit.get());
        return image != nullptr && image->Color().a > 0;
    });
}

void CheckPointerOverObject::SetUICheckData(engine::Action actionOver, engine::Action actionSide,
                                            VeltExtend::Objects include) {
    actionOver_ = std::move(actionOver);
    actionSide_ = std::move(actionSide);
    include_ = std::move(include);
    checkType_ = eCheckPointType::UI;
}

void CheckPointerOverObject::SetObjCheckData(engine::Action actionOver, bool bNoPointUI) {
    actionOver_ = std::move(actionOver);
    isNoPointUI_ = bNoPointUI;
    checkType_ = eCheckPointType::Obj;
}

// Does nothing until one of the Set methods has chosen a test. A miss in the world calls nothing,
// as only the UI test has a second action.
void CheckPointerOverObject::OnFrame() {
    if (!engine::Input::MouseDown(0)) return;
    if (checkType_ == eCheckPointType::UI) {
        (VeltExtend::EX_IsPointerOverUIObject(Owner(), include_) ? actionOver_ : actionSide_)();
    } else if (checkType_ == eCheckPointType::Obj && IsHitInWorld()) {
        actionOver_();
    }
}

bool CheckPointerOverObject::IsHitInWorld() const {
    const engine::Camera* camera = mainCamera();
    // Without a camera there is no ray, so the press counts as a miss.
    if (camera == nullptr || (isNoPointUI_ && CheckPointUI())) return false;
    const auto hit = engine::Physics::RayCast(camera->ScreenRay(engine::Input::MousePosition()));
    // Compared by identity: a hit reported for a child object does not count.
    return hit && hit->object.get() == &Owner();
}

namespace VeltExtend {

// Unlike CheckPointUI, this goes by the owner of each target and ignores its kind and colour.
bool EX_IsPointerOverUIObject(SceneObject& obj, const Objects& include) {
    return std::ranges::any_of(
        engine::PointerTarget::AllAt(engine::Input::MousePosition()), [&](const auto& hit) {
            SceneObject& owner = hit->Owner();
            return &owner == &obj ||
                   std::ranges::find(include, engine::Handle<SceneObject>(&owner)) != include.end();
        });
}

void EX_CheckPointerUI(SceneObject& obj, engine::Action actionOver, engine::Action actionSide,
                       const Objects& include) {
    CheckPointerOverObject::Get(obj).SetUICheckData(std::move(actionOver), std::move(actionSide),
                                                    include);
}

void EX_CheckPointObj(SceneObject& obj, engine::Action actionOver, bool bNoPointUI) {
    CheckPointerOverObject::Get(obj).SetObjCheckData(std::move(actionOver), bNoPointUI);
}

}  // namespace VeltExtend

}  // namespace game
