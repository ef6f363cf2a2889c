#include "combat/skills/SkillDataSheet.h"

#include <map>
#include <unordered_map>

#include "script/queries/Query.h"

namespace game {

namespace {

/// Returns the cached cell, which `read` takes from the query's answer the first time.
template <class T, class Read>
const T& Cell(int skillId, std::string_view column, Read read) {
    static const T kNeutral{};
    static auto& columns = *new std::map<std::string, std::unordered_map<int, T>, std::less<>>;
    if (skillId <= 0) return kNeutral;

    auto found = columns.find(column);
    if (found == columns.end()) found = columns.try_emplace(std::string(column)).first;
    auto& cells = found->second;
    if (const auto cell = cells.find(skillId); cell != cells.end()) return cell->second;

    const auto answer = Query(column, skillId);
    if (!answer || answer->nNonius() == 0) return kNeutral;
    return cells.emplace(skillId, read(*answer)).first->second;
}

}  // namespace

int SkillDataSheet::GetIntValue(int skillID, std::string_view keyName) {
    return Cell<int>(skillID, keyName, [](const DataPacket& answer) { return answer.GetInt(0); });
}

const std::string& SkillDataSheet::GetStringValue(int skillID, std::string_view keyName) {
    return Cell<std::string>(skillID, keyName, [](const DataPacket& answer) {
        return answer.GetString(0).value_or("");
    });
}

engine::Value SkillDataSheet::GetSkillData(int skillID, std::string_view keyName) {
    return Cell<engine::Value>(skillID, keyName,
                               [](const DataPacket& answer) { return answer.GetObject(0); });
}

}  // namespace game
