#include "render/materials/SwitchBodyMaterial.h"

#include <algorithm>

namespace game {

void SwitchBodyMaterial::SetBoundNode(const std::string& str, engine::Transform* tran) {
    if (str.empty() || tran == nullptr) return;
    const auto known = std::ranges::find(BoundNodeList, str, &BoundNodeStruct::NodeName);
    if (known == BoundNodeList.end()) {
        BoundNodeList.push_back({str, tran});
    } else if (!known->NodeTran) {
        known->NodeTran = tran;  // the first entry of a name wins, so a second would never be found
    }
}

engine::Transform* SwitchBodyMaterial::GetBoundNode(std::string_view str) const {
    const auto found = std::ranges::find(BoundNodeList, str, &BoundNodeStruct::NodeName);
    return str.empty() || found == BoundNodeList.end() ? nullptr : found->NodeTran.get();
}

}  // namespace game
