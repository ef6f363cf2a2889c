#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "core/frame/Singleton.h"

namespace game {

/// Function ids by their paths in the scripts' tables, such as "EntityProp.attr_team_id". The
/// scripts are asked once for each. One that they do not have is thrown as an error.
class FuncIDMgr : public Singleton<FuncIDMgr> {
public:
    std::int16_t GetFuncID(std::string_view Key);
    std::int16_t GetFuncIDFromLua(std::string_view name);

private:
    friend class Singleton<FuncIDMgr>;
    FuncIDMgr() = default;

    std::map<std::string, std::int16_t, std::less<>> funcId_;
};

}  // namespace game
