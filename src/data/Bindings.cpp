#include "data/Bindings.h"

#include "data/ErrorString.h"
#include "data/settings/SystemSetting.h"
#include "data/settings/SystemSettingEnum.h"
#include "engine/lua/Describe.h"

namespace game {

using engine::Describe;

namespace {

void DescribeSettings() {
    using Quality = SystemSetting::QualitySetting;
    Describe<Quality>("QualitySetting")
        .Enumerator("LOW", Quality::LOW)
        .Enumerator("MIDDLE", Quality::MIDDLE)
        .Enumerator("HIGH", Quality::HIGH);
    Describe<SystemSetting>("SystemSetting")
        .StaticProperty<&SystemSetting::quality>("quality")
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

void DescribeData() {
    Describe<ErrorString>("ErrorString").Static<&ErrorString::getMsgByID>("getMsgByID");
    DescribeSettings();
}

}  // namespace game
