#include "ui/screens/notice/NoticeItemInfo.h"

#include "core/util/Debuger.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"

namespace game {

using engine::Vector3;

bool NoticeItemInfo::Create(const engine::SceneObject& source, std::string_view textPath) {
    engine::SceneObject& copy = engine::Instantiate(source);
    const engine::Transform& root = copy.GetTransform();
    const engine::Transform* place = textPath == "*" ? root.Child(0) : root.FindChild(textPath);
    text = place != nullptr ? place->Owner().Get<engine::Label>() : nullptr;
    if (!text) {
        Debuger::LogErrorFormat("The notice template {} has no text", source.Name());
        engine::Destroy(&copy);
        return false;
    }
    object = &copy;
    copy.GetOrAdd<engine::CanvasGroup>();
    text->Set<&engine::TextSettings::style>(engine::FontStyle::Normal);
    graphics = copy.AllInChildren<engine::Graphic>(/*includeInactive=*/true);
    return true;
}

void NoticeItemInfo::Reset(engine::Transform& parent, const std::string& content,
                           const engine::Color& color, int fontSize) {
    SetActive(false);
    PlaceBelow(object->GetTransform(), parent);
    text->SetColor(color);
    text->Set<&engine::TextSettings::size>(fontSize);
    text->SetContent(content);
    elapse = 0;
}

void NoticeItemInfo::SetActive(bool isActive) const {
    if (object) object->SetActive(isActive);
    if (text) text->Owner().SetActive(isActive);
}

void NoticeItemInfo::SetAlpha(float alpha) const {
    for (const auto& graphic : graphics) {
        if (!graphic) continue;
        engine::Color color = graphic->Color();
        color.a = alpha;
        graphic->SetColor(color);
    }
}

void NoticeItemInfo::SetHeight(float height) const {
    object->GetTransform().SetLocalPosition({0, height, 0});
    text->GetTransform().SetLocalPosition({0, height, 0});
}

void NoticeItemInfo::SetScale(float scale) const {
    object->GetTransform().SetLocalScale(Vector3(scale));
    text->GetTransform().SetLocalScale(Vector3(scale));
}

void NoticeItemInfo::ShowBackground(engine::Vector2 size) const {
    auto* background = object->Get<engine::Image>();
    if (background == nullptr || background->Enabled()) return;
    background->SetEnabled(true);
    Rect().SetSize(size);
}

void PlaceBelow(engine::Transform& part, engine::Transform& parent) {
    part.SetParent(&parent, false);
    part.SetLocalPosition(Vector3(0));
    part.SetLocalScale(Vector3(1));
}

engine::RectTransform* FindContainer(const engine::SceneObject& layer, std::string_view path) {
    const engine::Transform* found = layer.GetTransform().FindChild(path);
    if (found != nullptr) return &found->Owner().GetOrAdd<engine::RectTransform>();
    Debuger::LogErrorFormat("{} has no {} for notices", layer.Name(), path);
    return nullptr;
}

engine::RectTransform& MakeContainer(const char* name, engine::Transform& parent,
                                     engine::Vector2 size) {
    engine::SceneObject& object = engine::SceneObject::Create(name, &parent);
    object.SetLayer(parent.Owner().Layer());
    auto& container = object.Add<engine::RectTransform>();
    container.SetSize(size);
    object.GetTransform().SetLocalPosition(Vector3(0));
    return container;
}

}  // namespace game
