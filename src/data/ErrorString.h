#pragma once

#include <cstdint>
#include <map>

#include "ui/framework/notice/ErrStruct.h"

namespace game {

/// The texts for the codes by which the server tells of failures. The scripts have them; what they
/// lack shows at least its name.
class ErrorString {
public:
    /// What the scripts have said once holds for the whole run.
    static ErrStruct getMsgByID(std::int32_t id);

private:
    static inline std::map<std::int32_t, ErrStruct> mErrLuaDic;
};

}  // namespace game
