#pragma once

#include <algorithm>
#include <vector>

#include "engine/draw/assets/Material.h"
#include "world/assets/AssetType.h"

namespace game {

/// Counts the distinct materials of the scene units, for authoring. It lasts across scenes.
class Statistic {
public:
    /// Ignores all but materials.
    static void Push(engine::Object* asset, AssetType type) {
        const engine::Handle material = dynamic_cast<engine::Material*>(asset);
        if (type != AssetType::Material || !material) return;
        if (std::ranges::find(materials_, material) == materials_.end()) {
            materials_.push_back(material);
        }
    }
    static int Useage(AssetType type) {
        return type == AssetType::Material ? static_cast<int>(materials_.size()) : 0;
    }
    static const std::vector<engine::Handle<engine::Material>>& materials() { return materials_; }
    static void Clear() { materials_.clear(); }

private:
    static inline std::vector<engine::Handle<engine::Material>> materials_;
};

}  // namespace game
