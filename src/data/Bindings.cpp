/*
 * Makes the data layer known to scripts. DescribeData is the entry point: it describes ErrorString
 * itself, then has the records and the settings described. The strings are the names that scripts
 * write, and the template arguments are the C++ members behind them, so either side can be renamed
 * alone. The settings are bound directly, while EnumToDictionary passes through AddErrorNames,
 * which turns a script's table and callback into the list of ErrorCode that the C++ method takes.
 */
#include "data/Bindings.h"

#include "data/ErrorCodes.h"
#include "data/ErrorString.h"
#include "data/records/Bindings.h"
#include "data/settings/SystemSetting.h"
#include "data/settings/SystemSettingEnum.h"
#include "engine/lua/Describe.h"

namespace game {

using engine::Describe;

namespace {

/// For scripts an enumeration is a table of whole numbers by name, and `getText` gets the number.
void AddErrorNames(const engine::Value& enumType,
                   const engine::Delegate<std::string(std::int32_t)>& getText) {
    // Says that the argument must be an enumeration type. It serves two refusals: a value that is
    // no table, and a table with an entry that is no number.
    constexpr const char* kNoEnumeration = "enumType: 传入的参数必须是枚举类型！";
    const auto* table = enumType.If<std::shared_ptr<engine::LuaTable>>();
    if (table == nullptr) throw engine::BadValue(kNoEnumeration);
    // Checked before the entries are read, so a missing callback is reported even when the table
    // is empty.
    if (!getText) throw engine::BadValue("getText is missing");
    std::vector<ErrorCode> codes;
    // The whole table is checked and converted before ErrorString sees any of it. One bad entry
    // therefore throws without a part of the enumeration being added.
    for (const auto& [name, code] : (*table)->Entries()) {
        if (code.If<engine::ScriptNumber>() == nullptr) throw engine::BadValue(kNoEnumeration);
        // The name stays empty because the callback below looks only at the id. A table {Success =
        // 0, Unknown = 1} gives two codes with the ids 0 and 1, and getText is asked with those
        // numbers.
        codes.push_back({code.Number<std::int32_t>(), {}});
    }
    // The lambda refers to the caller's getText and does not own it, so it is valid only while
    // this call runs.
    ErrorString::EnumToDictionary(codes, [&](const ErrorCode& code) { return getText(code.id); });
}

void DescribeSettings() {
    using Quality = SystemSetting::QualitySetting;
    Describe<Quality>("QualitySetting")
        .Enumerator("LOW", Quality::LOW)
        .Enumerator("MIDDLE", Quality::MIDDLE)
        .Enumerator("HIGH", Quality::HIGH);
    // A pointer to a function carries no default arguments, so those that scripts may leave out
    // are given after the name, such as 0 for GetInt; GetPlayerConfigInt has none here. Each
    // member named this way must not be overloaded, or its address would be ambiguous. Assigning
    // to quality goes through SetQuality.
    Describe<SystemSetting>("SystemSetting")
        .Type<Quality>("QualitySetting")
        .StaticProperty<&SystemSetting::quality, &SystemSetting::SetQuality>("quality")
        .Static<&SystemSetting::SetInt>("SetInt")
        .Static<&SystemSetting::SetFloat>("SetFloat")
        .Static<&SystemSetting::SetString>("SetString")
        .Static<&SystemSetting::GetInt>("GetInt", 0)
        .Static<&SystemSetting::GetFloat>("GetFloat", 0.0f)
        .Static<&SystemSetting::GetString>("GetString", std::string())
        .Static<&SystemSetting::Haskey>("Haskey")
        .Static<&SystemSetting::DeleteKey>("DeleteKey")
        .Static<&SystemSetting::DeleteAll>("DeleteAll")
        .Static<&SystemSetting::Save>("Save")
        .Static<&SystemSetting::SetConfigInt>("SetConfigInt")
        .Static<&SystemSetting::SetPlayerConfigInt>("SetPlayerConfigInt")
        .Static<&SystemSetting::GetConfigInt>("GetConfigInt", 0)
        .Static<&SystemSetting::GetPlayerConfigInt>("GetPlayerConfigInt")
        .Static<&SystemSetting::SetSystemPerformance>("SetSystemPerformance")
        .Static<&SystemSetting::SetJoystack>("SetJoystack")
        .Static<&SystemSetting::ConfigBlockOtherPlayers>("ConfigBlockOtherPlayers")
        .Static<&SystemSetting::ConfigBlockSmallMonsters>("ConfigBlockSmallMonsters")
        .Static<&SystemSetting::ConfigBlockOtherPets>("ConfigBlockOtherPets")
        .Static<&SystemSetting::ConfigBlockOtherWings>("ConfigBlockOtherWings")
        .Static<&SystemSetting::ConfigBlockOtherHeadTitle>("ConfigBlockOtherHeadTitle")
        .Static<&SystemSetting::ConfigBlockOtherGuildName>("ConfigBlockOtherGuildName")
        .Static<&SystemSetting::ConfigBlockBossSkillEff>("ConfigBlockBossSkillEff")
        .Static<&SystemSetting::ConfigBlockLowHpWarning>("ConfigBlockLowHpWarning")
        .Static<&SystemSetting::ConfigMaxFps>("ConfigMaxFps")
        .Static<&SystemSetting::ConfigMaxPlayerInScreen>("ConfigMaxPlayerInScreen");
    // The pairs are kept by hand: a new member of SystemSettingEnum needs its own line here before
    // scripts can use it by name, and the string must stay the same for as long as scripts use it.
    Describe<SystemSettingEnum>("SystemSettingEnum")
        .Enumerator("AutoUseHPRecovery", SystemSettingEnum::AutoUseHPRecovery)
        .Enumerator("AutoUseMPRecovery", SystemSettingEnum::AutoUseMPRecovery)
        .Enumerator("AutoBattleRangeScreen", SystemSettingEnum::AutoBattleRangeScreen)
        .Enumerator("AutoBattleRangeFixed", SystemSettingEnum::AutoBattleRangeFixed)
        .Enumerator("AutoPickOrdinaryEquipments", SystemSettingEnum::AutoPickOrdinaryEquipments)
        .Enumerator("AutoPickSuperEquipments", SystemSettingEnum::AutoPickSuperEquipments)
        .Enumerator("AutoPickGems", SystemSettingEnum::AutoPickGems)
        .Enumerator("AutoPickRecoveries", SystemSettingEnum::AutoPickRecoveries)
        .Enumerator("AutoPickRings", SystemSettingEnum::AutoPickRings)
        .Enumerator("AutoPickGold", SystemSettingEnum::AutoPickGold)
        .Enumerator("AutoPickOthers", SystemSettingEnum::AutoPickOthers)
        .Enumerator("EnableAutoPick", SystemSettingEnum::EnableAutoPick)
        .Enumerator("EnableAutoBuyRecoveries", SystemSettingEnum::EnableAutoBuyRecoveries)
        .Enumerator("EnableAutoSell", SystemSettingEnum::EnableAutoSell)
        .Enumerator("EnableAutoSwallow", SystemSettingEnum::EnableAutoSwallow)
        .Enumerator("EnableAutoRevive", SystemSettingEnum::EnableAutoRevive)
        .Enumerator("DisplaySysMessage", SystemSettingEnum::DisplaySysMessage)
        .Enumerator("DisplayWorldMessage", SystemSettingEnum::DisplayWorldMessage)
        .Enumerator("DisplayWorldGroupMessage", SystemSettingEnum::DisplayWorldGroupMessage)
        .Enumerator("DisplayGroupMessage", SystemSettingEnum::DisplayGroupMessage)
        .Enumerator("DisplayHornMessage", SystemSettingEnum::DisplayHornMessage)
        .Enumerator("DisplayGuildMessage", SystemSettingEnum::DisplayGuildMessage)
        .Enumerator("DisplayNearbyMessage", SystemSettingEnum::DisplayNearbyMessage)
        .Enumerator("BossAttention", SystemSettingEnum::BossAttention)
        .Enumerator("AutoDecomposeJuhun", SystemSettingEnum::AutoDecomposeJuhun)
        .Enumerator("Shield_OtherPlayers", SystemSettingEnum::Shield_OtherPlayers)
        .Enumerator("Shield_OtherMonsters", SystemSettingEnum::Shield_OtherMonsters)
        .Enumerator("StoryTriggerStart", SystemSettingEnum::StoryTriggerStart)
        .Enumerator("StoryTriggerEnd", SystemSettingEnum::StoryTriggerEnd)
        .Enumerator("AnimStart", SystemSettingEnum::AnimStart)
        .Enumerator("AnimEnd", SystemSettingEnum::AnimEnd);
}

}  // namespace

// Scripts that call EnumToDictionary reach AddErrorNames, not the method of ErrorString with that
// name, since a script has a table to offer and no list of ErrorCode.
void DescribeData() {
    Describe<ErrorString>("ErrorString")
        .Constructor<>()
        .StaticProperty<&ErrorString::Instance>("Instance")
        .Static<&ErrorString::getMsgByID>("getMsgByID")
        .Static<&AddErrorNames>("EnumToDictionary");
    DescribeRecords();
    DescribeSettings();
}

}  // namespace game
