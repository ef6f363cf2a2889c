#include "ui/screens/items/JewelPanel.h"

#include "engine/ui/controls/ScrollView.h"

namespace game {

void JewelPanel::OnStarted() {
    const auto* view = mScrollView ? mScrollView->Get<engine::ScrollView>() : nullptr;
    if (view == nullptr || !view->content) return;
    if (const engine::Transform* placeholder = view->content->GetTransform().Child(1))
        engine::Destroy(&placeholder->Owner());
}

}  // namespace game
