#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/SkinnedMeshRenderer.h"
#include "engine/scene/Transform.h"
#include "render/materials/MaterialSwitch.h"

namespace game {

struct BoundNodeStruct {
    std::string NodeName;
    engine::Handle<engine::Transform> NodeTran;
};

/// On the root of a body model: its materials, and the nodes to which weapons, wings and effects
/// are attached.
class SwitchBodyMaterial final : public MaterialSwitch {
public:
    engine::Handle<engine::Transform> LeftHandNode;
    engine::Handle<engine::Transform> RightHandNode;
    engine::Handle<engine::Transform> BackNode;
    engine::Handle<engine::SkinnedMeshRenderer> SkinMaterial;
    std::vector<BoundNodeStruct> BoundNodeList;

    /// A name that has a living node keeps it.
    void SetBoundNode(const std::string& str, engine::Transform* tran);
    engine::Transform* GetBoundNode(std::string_view str) const;
    void ClearBoundNode() { BoundNodeList.clear(); }

protected:
    engine::Renderer* Target() const override { return SkinMaterial.get(); }
};

}  // namespace game
