#include "ui/framework/pointer/DragItem.h"

#include "ui/framework/pointer/EventTriggerListener.h"

namespace game {

using engine::SceneObject;
using engine::Vector2;

void DragItem::OnCreated() {
    using Listener = EventTriggerListener;
    Listener& listener = *Listener::Get(&Owner());
    listener.onDown = Listener::VectorDelegate::To<&DragItem::OnTouchDown>(this);
    listener.onDrag = Listener::VectorDelegateEx::To<&DragItem::OnTouchDrag>(this);
    listener.onDragOut = listener.onUp = Listener::VoidDelegate::To<&DragItem::OnTouchOut>(this);
}

void DragItem::OnTouchDown(SceneObject*, Vector2, int id) {
    if (pointer_ == kNoPointer) pointer_ = id;
}

void DragItem::OnTouchDrag(SceneObject*, Vector2, int id, Vector2 delta) {
    if (id == pointer_ && mItem) mItem->GetTransform().Rotate(engine::kUp, -delta.x);
}

void DragItem::OnTouchOut(SceneObject*, int id) {
    if (id == pointer_) pointer_ = kNoPointer;
}

}  // namespace game
