#include "combat/hits/HPFlyNumCommon.h"

#include <algorithm>

#include "actor/GhostFacade.h"
#include "combat/hits/HPFlyNumUtils.h"
#include "core/frame/GameStateMgr.h"
#include "core/frame/Updater.h"
#include "engine/anim/ClipPlayer.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectTransform.h"
#include "resource/bundles/ResourceManager.h"
#include "script/extensions/BuiltinClassExtension.h"
#include "session/GameMain.h"
#include "session/Global.h"
#include "ui/framework/windows/UIRootManager.h"

namespace game {

namespace {

constexpr float kFadedAlpha = 0.01f;
constexpr std::size_t kMaxShown = 300;

void ResetPlacement(engine::Transform& transform) {
    transform.SetLocalPosition(engine::Vector3(0));
    transform.SetLocalScale(engine::Vector3(1));
}

/// Returns the parent of all numbers, whose origin is the lower left corner of the screen.
engine::Transform& Container() {
    constexpr const char* kName = "HPFlyNumRoot";
    engine::Transform& layer = UIRootManager::Instance().titleRoot().GetTransform();
    if (engine::Transform* found = layer.FindChild(kName)) return *found;
    auto& rect = engine::SceneObject::Create(kName, &layer).Add<engine::RectTransform>();
    rect.Owner().SetLayer(layer.Owner().Layer());
    rect.SetAnchorMin(engine::Vector2(0));
    rect.SetAnchorMax(engine::Vector2(0));
    rect.SetAnchoredPosition(engine::Vector2(0));
    rect.SetSizeDelta(engine::Vector2(0));
    rect.Owner().Add<engine::Canvas>();  // numbers move in every frame, and get a mesh of their own
    return rect.GetTransform();
}

}  // namespace

void HPFlyNumCommon::Initialize() {
    container_ = &Container();
    Updater::Instance().onHPFlyNumUpdate.Add(engine::Action::To<&HPFlyNumCommon::OnTimer>(this));
    if (!template_) {
        template_ = ResourceManager::Instance().LoadBundle<engine::SceneObject>(
            "ResFile/UI/UIComponentPrefab/FlyNumber_Common");
    }
}

void HPFlyNumCommon::OnLoadNumbelLabelComp(engine::Object* obj, const DataPacket::Pointer&) {
    template_ = dynamic_cast<engine::SceneObject*>(obj);
}

void HPFlyNumCommon::showHPFlyNum(FontType type, std::string_view src, int target, float dir) {
    const engine::Camera* camera = Global::Instance().MainCamera();
    if (!template_ || !container_ || camera == nullptr || IsFull()) return;
    // Over the name plates, whose layers come later than this one.
    const std::size_t last = container_->Parent()->ChildCount() - 1;
    if (container_->SiblingIndex() != last) container_->SetSiblingIndex(last);
    HPFlyNumInfo item = newItem();
    item.target = target;
    item.dir = dir;
    item.go->SetActive(true);
    if (item.canvas) item.canvas->alpha = 1;
    if (item.text) item.text->SetUnits(HPFlyNumUtils::changeFontTextByType(type, src));
    if (item.font) ResetPlacement(item.font->GetTransform());
    if (item.anim) item.anim->Play(HPFlyNumUtils::getAnim(type, HPFlyNumUtils::dirToArrow(dir)));

    engine::Vector3 place =
        GameMain::fUIScale * BuiltinClassExtension::EX_WorldToScreenPoint(
                                 *camera, GhostFacade::GetGhostPosition(target));
    place.z = 0;
    item.go->GetTransform().SetLocalPosition(place + HPFlyNumUtils::GetOffset(type));
    shown_.push_back(item);
}

bool HPFlyNumCommon::IsFull() const { return shown_.size() >= kMaxShown; }

HPFlyNumCommon::HPFlyNumInfo HPFlyNumCommon::newItem() {
    while (!free_.empty()) {
        const HPFlyNumInfo item = free_.front();
        free_.pop_front();
        if (item.go) return item;
    }
    HPFlyNumInfo item;
    item.go = &engine::Instantiate(*template_, container_.get());
    ResetPlacement(item.go->GetTransform());
    if (const engine::Transform* font = item.go->GetTransform().FindChild("BattleFont_Common")) {
        item.font = &font->Owner();
        item.canvas = item.font->Get<engine::CanvasGroup>();
        item.anim = item.font->Get<engine::ClipPlayer>();
        if (const engine::Transform* text = font->Child(0)) {
            item.text = text->Owner().Get<engine::Label>();
        }
    }
    return item;
}

void HPFlyNumCommon::OnTimer() {
    const bool isInGame = GameStateMgr::getState() == GameState::InGame;
    std::erase_if(shown_, [](const HPFlyNumInfo& item) { return !item.go; });
    for (std::size_t i = shown_.size(); i-- > 0;) {
        const HPFlyNumInfo& item = shown_[i];
        const bool hasFaded = !item.canvas || item.canvas->alpha <= kFadedAlpha;
        if (item.go->ActiveSelf() && (!isInGame || hasFaded)) Destroy(item.go.get());
    }
}

void HPFlyNumCommon::Destroy(engine::SceneObject* go) {
    const auto found = std::find_if(shown_.begin(), shown_.end(),
                                    [&](const HPFlyNumInfo& item) { return item.go.get() == go; });
    if (go == nullptr || found == shown_.end()) return;
    hide(*go);
    deleteItem(*found);
    shown_.erase(found);
}

void HPFlyNumCommon::show(engine::SceneObject& go) {
    go.GetTransform().SetPosition(engine::Vector3(0));
}

void HPFlyNumCommon::hide(engine::SceneObject& go) {
    go.GetTransform().SetPosition(engine::Vector3(1000));
}

}  // namespace game
