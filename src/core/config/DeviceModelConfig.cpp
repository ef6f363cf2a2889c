/*
 * Looks up the quality level for the current device by exact model name; with duplicate entries
 * the first one counts.
 */
#include "core/config/DeviceModelConfig.h"

#include <algorithm>

#include "engine/system/Device.h"

namespace game {

QualityLevelType DeviceModelConfig::GetDefaultQualityLevel() const {
    const auto found =
        std::ranges::find(m_DeviceModels, engine::Device::Model(), &DeviceModel::m_ModelName);
    return found == m_DeviceModels.end() ? QualityLevelType::None : found->m_QualityLevel;
}

}  // namespace game
