/*
 * Answers questions about the team from script calls, a property of the local player and a
 * language text.
 */
#include "script/mediators/LuaTeamMediator.h"

#include "engine/lua/Lua.h"
#include "script/queries/FuncIdDefine.h"
#include "script/queries/LanguageMnager.h"

namespace game {

callback::MaybeText LuaTeamMediator::GetMapName() {
    return getMapName_.IsThere() ? getMapName_() : LanguageMnager::Get(89819);
}

std::int32_t LuaTeamMediator::GetTeamID() {
    // The property has 64 bits, of which the cast keeps the low 32.
    return static_cast<std::int32_t>(playerProperty(FuncIdDefine::EP_attr_team_id));
}

std::int32_t LuaTeamMediator::GetTeamMemberCount() {
    const callback::Table members = GetAllTeamMember();
    // Without a member table the count is 0, the same as for an empty team.
    return members ? static_cast<std::int32_t>(members->Length()) : 0;
}

std::int32_t LuaTeamMediator::GetTeamMemberTotalLv() {
    const callback::Table members = GetAllTeamMember();
    std::int32_t total = 0;
    if (!members) return total;
    for (const auto& [key, member] : members->Entries()) {
        const auto* index = key.If<engine::ScriptNumber>();
        const auto* record = member.If<callback::Table>();
        // Entries that are not member records are passed over: levels 30 and 45 beside a stray
        // text add up to 75.
        if (index == nullptr || !index->isWhole || record == nullptr) continue;
        total += (*record)->Get("level").Number<std::int32_t>();
    }
    return total;
}

}  // namespace game
