#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "engine/ui/Label.h"

namespace game {

inline constexpr char kNoticeTemplates[] = "ResFile/UI/UIComponentPrefab/";

/// One notice on the screen: a copy of a template, and its text, which may hang elsewhere.
struct NoticeItemInfo {
    engine::Handle<engine::SceneObject> object;
    engine::Handle<engine::Label> text;
    std::vector<engine::Handle<engine::Graphic>> graphics;  // all that the copy came with
    float elapse = 0;                                       // seconds since it was activated

    /// False when the template has no text at that path; "*" is its first child.
    bool Create(const engine::SceneObject& source, std::string_view textPath);
    bool Exists() const { return object && text; }
    /// Inactive, at the origin of the parent, with a new text.
    void Reset(engine::Transform& parent, const std::string& content, const engine::Color& color,
               int fontSize);

    engine::RectTransform& Rect() const { return object->GetOrAdd<engine::RectTransform>(); }
    void SetActive(bool isActive) const;
    /// Of the colours of all graphics.
    void SetAlpha(float alpha) const;
    // For object and text alike, when the text was moved to a layer over all backgrounds.
    void SetHeight(float height) const;
    void SetScale(float scale) const;
    /// A background that its template left switched off is switched on, at that size.
    void ShowBackground(engine::Vector2 size) const;
};

/// Below a parent, at its origin and unscaled.
void PlaceBelow(engine::Transform& part, engine::Transform& parent);
/// The rectangle at that path below a layer of "UIRoot"; null, with a log line, when there is none.
engine::RectTransform* FindContainer(const engine::SceneObject& layer, std::string_view path);
/// A new, empty rectangle in the middle of the parent.
engine::RectTransform& MakeContainer(const char* name, engine::Transform& parent,
                                     engine::Vector2 size);

}  // namespace game
