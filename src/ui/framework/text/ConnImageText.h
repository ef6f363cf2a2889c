#pragma once

#include <string>
#include <vector>

#include "engine/ui/controls/ScrollView.h"

namespace game {

/// One row of a list with two layers: an image and a text that are handled as one. Every operation
/// skips an end that is missing.
struct ConnItem {
    ConnItem() = default;
    ConnItem(engine::RectTransform* image, engine::RectTransform* text, bool first)
        : mImage(image), mText(text), firstSync(first) {}

    engine::Handle<engine::RectTransform> mImage, mText;
    bool firstSync = false;

    void SetName(const std::string& name) const;
    void SetActive(bool state) const;
    void Destroy() const;
    void SetParent(engine::Transform* imageParent, engine::Transform* textParent) const;
    /// Does nothing; scripts call it.
    void SetPosition(bool /*firstSync*/) const {}
    /// The text takes the size and the place of the image.
    void readSyncPos() const;
    bool activeSelf() const;
    bool Exists() const { return mImage || mText; }
};

/// For a scroll view that keeps the images of all rows under "ImageRoot" and their texts under
/// "TextRoot": the texts follow when the images are scrolled.
class ConnImageText {
public:
    void SetScrollRect(engine::ScrollView* rect);
    void OnRectValueChanged(engine::Vector2 delta) const;
    void AddItem(const ConnItem& item);
    void ClearItems() { items_.clear(); }

private:
    engine::Handle<engine::ScrollView> scrollView_;
    engine::Handle<engine::RectTransform> imageRoot_, textRoot_;
    engine::Delegate<void(engine::Vector2)> listener_;
    std::vector<ConnItem> items_;
};

}  // namespace game
