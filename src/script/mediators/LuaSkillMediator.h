/*
 * Reads the skill bar through typed calls into the script table SkillMediator, and offers the list
 * of skills as a plain vector.
 */
#pragma once

#include <cstdint>
#include <vector>

#include "script/lua/DefineLuaDelegate.h"

namespace game {

/// The skill bar, which the scripts keep. -1 is no skill and no place.
class LuaSkillMediator {
    // Has to stay above the calls: the initializer of a static member sees only names declared
    // before it.
    static constexpr const char* kTable = "SkillMediator";

public:
    // clang-format off
    static inline ScriptCall<callback::FuncBoolWithInt> CheckSkillExist{kTable, "CheckSkillExist"};
    static inline ScriptCall<callback::FuncBoolWithInt> CheckSkillExistByPos{kTable, "CheckSkillExistByPos"};
    static inline ScriptCall<callback::FuncIntWithInt>  GetSkillIdByPos{kTable, "GetSkillIdByPos", -1};
    static inline ScriptCall<callback::FuncIntWithInt>  GetSkillPosBySid{kTable, "GetSkillPosBySid", -1};
    static inline ScriptCall<callback::FuncBoolWithInt> CheckSkillCanAutoUse{kTable, "CheckSkillCanAutoUse"};
    static inline ScriptCall<callback::FuncIntWithInt>  GetAutoAttackSkillPos{kTable, "GetAutoAttackSkillPos", -1};
    // clang-format on

    static std::vector<std::int32_t> GetSkillList() { return getSkillList_({}); }

private:
    // The script function takes a list of ints; GetSkillList passes an empty one, so its callers
    // need no argument.
    static inline ScriptCall<callback::FuncListIntWithListInt> getSkillList_{kTable,
                                                                             "GetSkillList"};
};

}  // namespace game
