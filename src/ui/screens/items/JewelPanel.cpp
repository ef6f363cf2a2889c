#include "ui/screens/items/JewelPanel.h"

#include "core/util/Debuger.h"
#include "engine/ui/controls/ScrollView.h"

namespace game {

void JewelPanel::OnStarted() {
    Debuger::Log("JewelPanel starts");
    const auto* view = mScrollView ? mScrollView->Get<engine::ScrollView>() : nullptr;
    if (view == nullptr || !view->content) return;
    if (const engine::Transform* placeholder = view->content->GetTransform().Child(1))
        engine::Destroy(&placeholder->Owner());
}

void JewelPanel::OnEnabled() { Debuger::Log("JewelPanel is enabled"); }

void JewelPanel::OnDisabled() { Debuger::Log("JewelPanel is disabled"); }

}  // namespace game
