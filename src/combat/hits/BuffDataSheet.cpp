#include "combat/hits/BuffDataSheet.h"

#include "script/queries/GameDataLoad.h"

namespace game {

std::string BuffDataSheet::GetStringValue(int buffID, std::string_view keyName) {
    GameDataLoad::Data()->SetInt(buffID);
    const auto answer = GameDataLoad::Instance().GetDataForLua(keyName);
    return answer ? answer->GetString(0).value_or("") : "";
}

}  // namespace game
