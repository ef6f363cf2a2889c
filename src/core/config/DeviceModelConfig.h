#pragma once

#include <string>
#include <vector>

#include "engine/scene/Component.h"

namespace game {

enum class QualityLevelType {
    Fastest = 0,
    Fast = 1,
    Simple = 2,
    Good = 3,
    Beautiful = 4,
    Fantastic = 5,
    None = 100
};

struct DeviceModel {
    std::string m_ModelName;
    QualityLevelType m_QualityLevel = QualityLevelType::Fastest;
};

/// Which quality suits which device. It is data: a component of a template that nobody copies.
class DeviceModelConfig : public engine::Component {
public:
    std::vector<DeviceModel> m_DeviceModels;

    /// Of the first entry for this device; `None` without one.
    QualityLevelType GetDefaultQualityLevel() const;
};

}  // namespace game
