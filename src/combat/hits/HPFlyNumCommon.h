#pragma once

#include <deque>
#include <string_view>
#include <vector>

#include "actor/GhostEnums.h"
#include "core/events/DataPacket.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class CanvasGroup;
class ClipPlayer;
class Label;
}  // namespace engine

namespace game {

/// The panel of damage numbers, in the layer of the name plates. Its items are pooled: one whose
/// animation has faded it out is parked out of sight until it is used again.
class HPFlyNumCommon final : public engine::Object {
public:
    struct HPFlyNumInfo {
        engine::Handle<engine::SceneObject> go;
        engine::Handle<engine::CanvasGroup> canvas;
        int target = 0;
        float dir = 0;
        engine::Handle<engine::SceneObject> font;  // the child that is animated
        engine::Handle<engine::ClipPlayer> anim;
        engine::Handle<engine::Label> text;
    };

    void Initialize();
    /// Nothing while it is full.
    void showHPFlyNum(FontType type, std::string_view src, int target, float dir);
    /// Whether some hundred numbers are shown: more would only hide one another.
    bool IsFull() const;
    /// Takes back the items that have faded, and all of them outside the game.
    void OnTimer();
    void OnLoadNumbelLabelComp(engine::Object* obj, const DataPacket::Pointer& param);

    /// The item that has been free for longest, or a new one.
    HPFlyNumInfo newItem();
    void deleteItem(const HPFlyNumInfo& item) { free_.push_back(item); }
    /// Takes back the item that is shown with that object.
    void Destroy(engine::SceneObject* go);
    static void show(engine::SceneObject& go);
    static void hide(engine::SceneObject& go);

private:
    engine::Handle<engine::Transform> container_;
    std::vector<HPFlyNumInfo> shown_;
    std::deque<HPFlyNumInfo> free_;
    engine::Handle<engine::SceneObject> template_;
};

}  // namespace game
