#include "combat/hits/BuffDataSheet.h"

#include "script/queries/Query.h"

namespace game {

std::string BuffDataSheet::GetStringValue(int buffID, std::string_view keyName) {
    const auto answer = Query(keyName, buffID);
    return answer ? answer->GetString(0).value_or("") : "";
}

}  // namespace game
