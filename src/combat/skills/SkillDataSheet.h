#pragma once

#include <string>
#include <string_view>

#include "engine/base/Value.h"

namespace game {

/// The cache of the scripts' skill table. A column is named by the data query that answers it. Each
/// answer is kept for the whole run; a query that gave none is asked again. A skill id below 1 and
/// a missing answer give 0, the empty text or nothing.
class SkillDataSheet {
public:
    static int GetIntValue(int skillID, std::string_view keyName);
    /// The text stays valid for the whole run.
    static const std::string& GetStringValue(int skillID, std::string_view keyName);
    static engine::Value GetSkillData(int skillID, std::string_view keyName);
};

}  // namespace game
