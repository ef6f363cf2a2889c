#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <span>
#include <string>

#include "core/frame/Singleton.h"
#include "ui/framework/notice/ErrStruct.h"

namespace game {

struct ErrorCode;

/// The texts for the server's error codes. The scripts have them; a code that they lack shows its
/// name, or else its number.
class ErrorString : public Singleton<ErrorString> {
public:
    /// Fills the name table, which all share, from the enumerations in ErrorCodes.h.
    ErrorString();

    /// An answer of the scripts is cached for the whole run.
    static ErrStruct getMsgByID(std::int32_t id);

    /// Adds the codes of an enumeration to the name table. A code that is there keeps its text.
    static void EnumToDictionary(std::span<const ErrorCode> enumType,
                                 const std::function<std::string(const ErrorCode&)>& getText);

private:
    static inline std::map<std::int32_t, ErrStruct> mErrDic;
    static inline std::map<std::int32_t, ErrStruct> mErrLuaDic;
};

}  // namespace game
