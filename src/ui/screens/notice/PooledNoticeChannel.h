#pragma once

#include <algorithm>
#include <deque>
#include <string>
#include <utility>
#include <vector>

#include "core/frame/Updater.h"
#include "engine/base/Time.h"
#include "resource/bundles/ResourceManager.h"
#include "ui/framework/notice/NoticeChannel.h"
#include "ui/screens/notice/NoticeItemInfo.h"

namespace game {

/// A channel whose notices are copies of one template, which are hidden and used again. Each frame
/// advances the items on the screen; at a fixed interval the next notice gets its turn.
template <class Item = NoticeItemInfo>
class PooledNoticeChannel : public NoticeChannel {
public:
    ~PooledNoticeChannel() override {
        Updater::Instance().onNoticeUpdate.Remove(
            engine::Action::To<&PooledNoticeChannel::OnUpdate>(this));
    }

    void Initialize() override {
        template_ = ResourceManager::Instance().LoadBundle<engine::SceneObject>(kNoticeTemplates +
                                                                                templateName_);
        Updater::Instance().onNoticeUpdate.Add(
            engine::Action::To<&PooledNoticeChannel::OnUpdate>(this));
    }

    void RmvNotify(const engine::SceneObject* go) override {
        if (go != nullptr) RemoveIf([&](const Item& item) { return item.object.get() == go; });
    }

    void RmvAllNotify() override {
        waiting_.clear();
        RemoveIf([](const Item&) { return true; });
    }

    void OnUpdate() {
        const float frameSeconds = engine::Time::Frame();
        RemoveIf([&](Item& item) {
            if (!item.Exists()) return true;
            if (!item.object->ActiveSelf()) return false;
            item.elapse += frameSeconds;
            return !Advance(item, frameSeconds);
        });
        sinceTurn_ += frameSeconds;
        if (sinceTurn_ > intervalSeconds_) {
            sinceTurn_ -= intervalSeconds_;
            ShowNotify();
        }
    }

protected:
    struct NoticeInfo {
        std::string text;
        std::int16_t priority = 0;
        int boss = 0;  // only of a boss's warning
    };

    /// `textPath` leads from the template's root to its text; "*" is the first child.
    PooledNoticeChannel(std::string templateName, std::string textPath, float intervalSeconds)
        : templateName_(std::move(templateName)),
          textPath_(std::move(textPath)),
          intervalSeconds_(intervalSeconds) {}

    /// One frame of an active item. False when its time is over.
    virtual bool Advance(Item& item, float frameSeconds) = 0;
    /// The turn of the next notice.
    virtual void ShowNotify() = 0;

    /// Appends an inactive item to `items_`, at the origin of the parent and with that text. Null
    /// when the template or the parent is missing.
    Item* NewItem(const engine::Handle<engine::RectTransform>& parent, const std::string& text,
                  const engine::Color& color, int fontSize = 20) {
        std::erase_if(free_, [](const Item& item) { return !item.Exists(); });
        if (!parent) return nullptr;
        if (free_.empty()) {
            if (Item made; template_ && made.Create(*template_, textPath_)) {
                free_.push_back(std::move(made));
            } else {
                return nullptr;
            }
        }
        Item& item = items_.emplace_back(std::move(free_.front()));
        free_.pop_front();
        item.Reset(parent->GetTransform(), text, color, fontSize);
        return &item;
    }

    std::string TakeWaiting() {
        std::string text = std::move(waiting_.front().text);
        waiting_.pop_front();
        return text;
    }

    /// The oldest item that is laid out but not yet shown.
    Item* FirstInactive() {
        const auto found = std::ranges::find_if(
            items_, [](const Item& item) { return item.Exists() && !item.object->ActiveSelf(); });
        return found != items_.end() ? &*found : nullptr;
    }

    std::deque<NoticeInfo> waiting_;
    std::vector<Item> items_;  // in use, the oldest first

private:
    template <class F>
    void RemoveIf(const F& isOver) {
        for (auto item = items_.begin(); item != items_.end();) {
            if (!isOver(*item)) {
                ++item;
                continue;
            }
            item->SetActive(false);
            free_.push_back(std::move(*item));
            item = items_.erase(item);
        }
    }

    std::string templateName_;
    std::string textPath_;
    float intervalSeconds_;
    float sinceTurn_ = 0;
    engine::Handle<engine::SceneObject> template_;
    std::deque<Item> free_;
};

}  // namespace game
