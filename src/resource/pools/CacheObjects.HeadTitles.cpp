#include "resource/pools/CacheObjects.h"

#include <algorithm>

#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "resource/bundles/ResourceManager.h"

namespace game {

namespace {

using engine::SceneObject;

constexpr std::int32_t kFirstStock = 30;
constexpr const char* kTextLayer = "Text";
constexpr const char* kImageLayer = "Image";

SceneObject* LoadTemplate(const char* path) {
    return ResourceManager::Instance().LoadBundle<SceneObject>(path);
}

/// The parent of one layer of all plates. It is a canvas of its own: the plates, which move in
/// every frame, share one mesh and leave that of the windows alone.
engine::Transform& LayerRoot(const char* name) {
    SceneObject& root = CacheObjects::titleRoot();
    if (engine::Transform* found = root.GetTransform().FindChild(name)) return *found;
    SceneObject& made = SceneObject::Create(name, &root.GetTransform());
    made.SetLayer(root.Layer());
    auto& rect = made.Add<engine::RectTransform>();
    rect.SetAnchorMin(engine::Vector2(0));
    rect.SetAnchorMax(engine::Vector2(0));
    rect.SetSizeDelta(engine::Vector2(0));
    made.GetTransform().SetLocalPosition(engine::Vector3(0));
    made.Add<engine::Canvas>();
    return made.GetTransform();
}

SceneObject* CreateLayer(const SceneObject* source, const char* layer) {
    if (source == nullptr) return nullptr;
    SceneObject& made = engine::Instantiate(*source, &LayerRoot(layer));
    made.SetActive(false);
    return &made;
}

void Free(HeadTitleObjStruct& head) {
    head.ID = HeadTitleObjStruct::kFree;
    CacheObjects::SetHeadTitleState(head, false);
}

}  // namespace

void CacheObjects::LoadpreHeadObj() {
    textTemplate_ = LoadTemplate("ResFile/UI/UIComponentPrefab/HeadTitleText");
    imageTemplate_ = LoadTemplate("ResFile/UI/UIComponentPrefab/HeadTitleImage");
    OnLoadHeadTitle(kFirstStock);
}

void CacheObjects::OnLoadHeadTitle(std::int32_t count) {
    if (!textTemplate_ || !imageTemplate_) return;
    for (std::int32_t i = 0; i < count; ++i) CreateHeadTitleObj();
}

HeadTitleObjStruct& CacheObjects::CreateHeadTitleObj() {
    // The images' root comes first, so that all texts are drawn over all images.
    SceneObject* image = CreateLayer(imageTemplate_.get(), kImageLayer);
    SceneObject* text = CreateLayer(textTemplate_.get(), kTextLayer);
    return titles_.emplace_back(HeadTitleObjStruct{.HeadText = text, .HeadImage = image});
}

void CacheObjects::PreCreateHeadTitle(std::int16_t count) {
    LoadpreHeadObj();
    OnLoadHeadTitle(count);
}

HeadTitleObjStruct CacheObjects::PopHeadTitleObj(std::int32_t id) {
    const auto free = std::find_if(titles_.rbegin(), titles_.rend(), [](const auto& head) {
        return head.ID == HeadTitleObjStruct::kFree && head.HeadText && head.HeadImage;
    });
    HeadTitleObjStruct* head = free != titles_.rend() ? &*free : nullptr;
    if (head == nullptr) {
        if (!textTemplate_ || !imageTemplate_) LoadpreHeadObj();
        if (!textTemplate_ || !imageTemplate_) return {};
        head = &CreateHeadTitleObj();
    }
    head->ID = id;
    const HeadTitleObjStruct lent = *head;
    SetHeadTitleState(lent, true);
    return lent;
}

void CacheObjects::PushHeadTitleObj(std::int32_t id) {
    for (HeadTitleObjStruct& head : titles_) {
        if (head.ID == id) Free(head);
    }
}

void CacheObjects::PushHeadTitleObjs() {
    for (HeadTitleObjStruct& head : titles_) Free(head);
}

void CacheObjects::ChangeHeadTitleEid(std::int32_t oldEid, std::int32_t newEid) {
    for (HeadTitleObjStruct& head : titles_) {
        if (head.ID == oldEid) head.ID = newEid;
    }
}

void CacheObjects::SetHeadTitleState(const HeadTitleObjStruct& head, bool state) {
    if (SceneObject* image = head.HeadImage.get()) image->SetActive(state);
    if (SceneObject* text = head.HeadText.get()) text->SetActive(state);
}

}  // namespace game
