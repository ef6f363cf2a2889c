#include "data/ErrorString.h"

#include <utility>

#include "data/ErrorCodes.h"
#include "script/queries/Query.h"

namespace game {

namespace {

constexpr std::int32_t kWindow = 4;

constexpr std::span<const ErrorCode> kEnumerations[] = {
    GeneralError, RelationErrcode, QuestErrorCode,  ActivityErrorCode, NPCErrorCode,
    PetErrcode,   SceneErrorCode,  EntityErrorCode, ItemErrorCode,     TeamError};

}  // namespace

ErrorString::ErrorString() {
    for (const std::span<const ErrorCode> codes : kEnumerations) {
        EnumToDictionary(codes, [](const ErrorCode& code) { return std::string(code.name); });
    }
}

void ErrorString::EnumToDictionary(std::span<const ErrorCode> enumType,
                                   const std::function<std::string(const ErrorCode&)>& getText) {
    for (const ErrorCode& code : enumType) {
        mErrDic.try_emplace(code.id, ErrStruct{kWindow, getText(code)});
    }
}

ErrStruct ErrorString::getMsgByID(std::int32_t id) {
    const auto known = mErrLuaDic.find(id);
    if (known != mErrLuaDic.end()) return known->second;
    if (const auto answer = Query("getNotification", id)) {
        ErrStruct error{answer->GetInt(0), answer->GetString(1).value_or("")};
        return mErrLuaDic.emplace(id, std::move(error)).first->second;
    }
    Instance();  // fills the name table
    const auto named = mErrDic.find(id);
    if (named != mErrDic.end()) return named->second;
    return {kWindow, "error: " + std::to_string(id)};
}

}  // namespace game
