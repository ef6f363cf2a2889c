#pragma once

#include <cstdint>

#include "core/Upcall.h"
#include "script/lua/DefineLuaDelegate.h"

namespace game {

/// The player's team, which the scripts keep in their table "TeamMediator".
class LuaTeamMediator {
    static constexpr const char* kTable = "TeamMediator";

public:
    // clang-format off
    /// One table per member, in order; null when there are no scripts.
    static inline ScriptCall<callback::FuncTableWithNone> GetAllTeamMember{kTable, "GetAllMemberInfoOfIndex"};
    static inline ScriptCall<callback::FuncBoolWithLong>  CheckIsLeader{kTable, "IsLeader"};
    static inline ScriptCall<callback::FuncBoolWithNone>  CheckHasTeam{kTable, "CheckHasTeam"};
    static inline ScriptCall<callback::FuncWithLongInt>   InviteRequest{kTable, "InviteRequest"};
    static inline ScriptCall<callback::FuncWithLong>      JoinRequest{kTable, "JoinRequest"};
    static inline ScriptCall<callback::FuncLongWithNone>  GetTeamLeaderID{kTable, "GetLeaderID"};
    static inline ScriptCall<callback::FuncBoolWithNone>  CheckHasApply{kTable, "CheckHasApply"};
    static inline ScriptCall<callback::FuncWithNone>      QuitTeam{kTable, "QuitTeam"};
    static inline ScriptCall<callback::FuncBoolWithNone>  CheckMatching{kTable, "CheckMatching"};
    static inline ScriptCall<callback::FuncIntWithNone>   GetMapID{kTable, "GetMapID"};
    static inline ScriptCall<callback::FuncWithInt3>      CreateTeam{kTable, "CreateTeam"};
    static inline ScriptCall<callback::FuncIntWithNone>   GetMinLvl{kTable, "GetMinLvl"};
    static inline ScriptCall<callback::FuncIntWithNone>   GetMaxLvl{kTable, "GetMaxLvl"};
    static inline ScriptCall<callback::FuncWithNone>      CancelMatching{kTable, "CancelMatching"};
    static inline ScriptCall<callback::FuncBoolWithNone>  CheckSelfIsLeader{kTable, "CheckSelfIsLeader"};
    // clang-format on

    /// Where the team is headed; "no target" in the player's language when the scripts do not say.
    static callback::MaybeText GetMapName();
    static std::int32_t GetTeamID();
    /// Returns an attribute of the local player, by its function id.
    static inline Upcall<std::int64_t(std::int16_t funcId)> playerProperty{
        "LuaTeamMediator::playerProperty"};
    static std::int32_t GetTeamMemberCount();
    static std::int32_t GetTeamMemberTotalLv();

private:
    static inline ScriptCall<callback::FuncStringWithNone> getMapName_{kTable, "GetMapName"};
};

}  // namespace game
