#include "ui/framework/text/ConnImageText.h"

#include "core/util/Debuger.h"
#include "engine/scene/SceneObject.h"
#include "ui/framework/GlobalTools.h"

namespace game {

using engine::RectTransform;
using RectHandle = engine::Handle<RectTransform>;

namespace {

template <class F>
void ForEnds(const ConnItem& item, const F& change) {
    if (item.mImage) change(item.mImage->Owner());
    if (item.mText) change(item.mText->Owner());
}

void Place(const RectHandle& end, engine::Transform* parent) {
    if (!end) return;
    end->GetTransform().SetParent(parent, false);
    end->GetTransform().SetLocalPosition(engine::Vector3(0));
    end->GetTransform().SetLocalScale(engine::Vector3(1));
}

void Follow(const RectHandle& texts, const RectHandle& images) {
    if (texts && images) texts->SetAnchoredPosition(images->AnchoredPosition());
}

}  // namespace

void ConnItem::SetName(const std::string& name) const {
    ForEnds(*this, [&](engine::SceneObject& end) { end.SetName(name); });
}

void ConnItem::SetActive(bool state) const {
    ForEnds(*this, [&](engine::SceneObject& end) { end.SetActive(state); });
}

void ConnItem::Destroy() const {
    ForEnds(*this, [](engine::SceneObject& end) { engine::Destroy(&end); });
}

void ConnItem::SetParent(engine::Transform* imageParent, engine::Transform* textParent) const {
    Place(mImage, imageParent);
    Place(mText, textParent);
}

void ConnItem::readSyncPos() const {
    if (!mImage || !mText) return;
    mText->SetSizeDelta(mImage->SizeDelta());
    mText->GetTransform().SetPosition(mImage->GetTransform().Position());
}

bool ConnItem::activeSelf() const {
    return mImage && mText && (mImage->Owner().ActiveSelf() || mText->Owner().ActiveSelf());
}

void ConnImageText::SetScrollRect(engine::ScrollView* rect) {
    if (rect == scrollView_.get()) return;
    if (scrollView_) scrollView_->onChanged.Remove(listener_);
    scrollView_ = rect;
    if (rect == nullptr) return;
    textRoot_ = ComponentAt<RectTransform>(rect->GetTransform(), "TextRoot");
    imageRoot_ = ComponentAt<RectTransform>(rect->GetTransform(), "ImageRoot");
    // Holds the roots and not this record, which scripts may drop while the list lives on.
    listener_ = decltype(listener_)::Closure(
        [texts = textRoot_, images = imageRoot_](engine::Vector2) { Follow(texts, images); });
    rect->onChanged.Add(listener_);
}

void ConnImageText::OnRectValueChanged(engine::Vector2 /*delta*/) const {
    Follow(textRoot_, imageRoot_);
}

void ConnImageText::AddItem(const ConnItem& item) {
    if (!item.mImage || !item.mText) return Debuger::LogError("空的 Item");
    items_.push_back(item);
    Follow(textRoot_, imageRoot_);
}

}  // namespace game
