#include "ui/screens/notice/NoticeMapName.h"

#include <algorithm>
#include <utility>

#include "core/events/EventConnLua.h"
#include "core/events/EventNameDefine.h"
#include "core/frame/Updater.h"
#include "engine/base/Time.h"
#include "engine/ui/Canvas.h"
#include "resource/bundles/ResourceManager.h"
#include "ui/framework/text/UIDataMgr.h"
#include "ui/framework/windows/UIRootManager.h"
#include "ui/screens/notice/NoticeItemInfo.h"

namespace game {

void ShowNotifiText::SetData(const std::string& strText) const {
    if (!text) return;
    engine::Sprite* sprite = UIDataMgr::LoadSprite(strText);
    text->SetEnabled(sprite != nullptr);
    text->SetSprite(sprite);
    if (sprite != nullptr) text->SetNativeSize();
}

NoticeMapName::~NoticeMapName() {
    Updater::Instance().onNoticeUpdate.Remove(engine::Action::To<&NoticeMapName::OnUpdate>(this));
    EventConnLua::Instance().RemoveEvent(
        EventNameDefine::EVENT_CHANGE_SCENE_TYPE_MSG, "NotifyMgr",
        EventConnLuaHandler::To<&NoticeMapName::ChangeSceneTypeHandle>(this));
}

void NoticeMapName::Initialize() {
    UIRootManager::Instance().MapName().SetActive(true);
    Updater::Instance().onNoticeUpdate.Add(engine::Action::To<&NoticeMapName::OnUpdate>(this));
}

void NoticeMapName::ListenToSceneType() {
    EventConnLua::Instance().RegistEvent(
        EventNameDefine::EVENT_CHANGE_SCENE_TYPE_MSG, "NotifyMgr",
        EventConnLuaHandler::To<&NoticeMapName::ChangeSceneTypeHandle>(this));
}

void NoticeMapName::AddNotify(const engine::Args& param) {
    RmvAllNotify();
    const auto* source = ResourceManager::Instance().LoadBundle<engine::SceneObject>(
        std::string(kNoticeTemplates) + "ShowNotifiText");
    if (source == nullptr) return;
    item_ = &engine::Instantiate(*source);
    elapse_ = 0;
    PlaceBelow(item_->GetTransform(), UIRootManager::Instance().MapName().GetTransform());
    item_->GetOrAdd<engine::CanvasGroup>().alpha = 0;
    if (const auto* image = item_->Get<ShowNotifiText>()) image->SetData(param->front().Text());
}

void NoticeMapName::OnUpdate() {
    constexpr float kFadeInAt = 1, kGoneAt = 4.5f, kDestroyAt = 6.5f;  // each fade takes a second
    if (untilListening_ > 0) {
        untilListening_ -= engine::Time::Frame();
        if (untilListening_ <= 0) ListenToSceneType();
    }
    if (!item_) return;
    elapse_ += engine::Time::Frame();
    if (elapse_ >= kDestroyAt) return RmvAllNotify();
    item_->GetOrAdd<engine::CanvasGroup>().alpha =
        std::clamp(std::min(elapse_ - kFadeInAt, kGoneAt - elapse_), 0.0f, 1.0f);
}

void NoticeMapName::RmvNotify(const engine::SceneObject* go) {
    if (go == item_.get()) RmvAllNotify();
}

void NoticeMapName::RmvAllNotify() { engine::Destroy(std::exchange(item_, {}).get()); }

}  // namespace game
