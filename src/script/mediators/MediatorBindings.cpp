/*
 * Registers the mediators and their helper types with the engine's Describe builder, under the
 * names that scripts use. DescribeMediators is the entry point: it runs DescribeData for queries,
 * items, language and colours, then DescribeFuncIds, and then describes the mediators themselves.
 * ScriptCall objects are registered through kCall, which yields a plain function, while ordinary
 * C++ functions are given by address. A script that uses a ScriptCall therefore passes through C++
 * and ends in a script table again. The names are string literals, so renaming a C++ member leaves
 * the name that scripts see unchanged.
 */
#include "script/mediators/MediatorBindings.h"

#include "engine/lua/Describe.h"
#include "engine/scene/SceneObject.h"
#include "script/mediators/InGameUIIconManager.h"
#include "script/mediators/ItemTipManager.h"
#include "script/mediators/LuaDailyTaskManager.h"
#include "script/mediators/LuaGuildMediator.h"
#include "script/mediators/LuaItemGridMediator.h"
#include "script/mediators/LuaItemMediator.h"
#include "script/mediators/LuaItemPrefab.h"
#include "script/mediators/LuaPlayerMediator.h"
#include "script/mediators/LuaSkillMediator.h"
#include "script/mediators/LuaSystemSettingManager.h"
#include "script/mediators/LuaTaskMediator.h"
#include "script/mediators/LuaTeamMediator.h"
#include "script/mediators/LuaTeamStatePrefab.h"
#include "script/queries/DataFacade.h"
#include "script/queries/FuncIDMgr.h"
#include "script/queries/FuncIdDefine.h"
#include "script/queries/GameDataLoad.h"
#include "script/queries/ItemLuaInfo.h"
#include "script/queries/LanguageMnager.h"
#include "script/queries/LuaColorManager.h"

namespace game {

namespace {

using engine::Describe;

/// The plain function behind a `ScriptCall`.
template <auto& Call>
constexpr auto kCall = &std::remove_reference_t<decltype(Call)>::template Run<Call>;

// Takes the FuncId by reference, so each instantiation is bound to one static object, and the pair
// Read<Id> and Write<Id> needs no instance. The name comes as a separate argument because a
// template argument carries no text.
template <FuncId& Id>
void DescribeId(Describe<FuncIdDefine>& ids, const char* name) {
    ids.StaticProperty<&FuncId::Read<Id>, &FuncId::Write<Id>>(name);
}

// Wraps the member function to give it one fixed signature with both the name and the table.
// LuaTaskMediator calls the member with the key alone, so the member can be called in more than
// one way.
DataPacket::Pointer GetDataForLua(GameDataLoad& data, std::string_view funcName,
                                  const callback::Table& tab) {
    return data.GetDataForLua(funcName, tab);
}

// Scripts pass colours by number.
constexpr engine::Color (*kColorX)(std::int32_t) = &LuaColorManager::ColorX;
// The pointer's type spells out the signature, so the compiler picks the form that takes a number
// even where the name is overloaded.
constexpr std::string (*kColor)(std::int32_t) = &LuaColorManager::Color;
// The text comes first and the colour number second. The text is const, so the coloured version
// comes back as a new string.
constexpr std::string (*kAddColor)(const std::string&,
                                   std::int32_t) = &LuaColorManager::StringAddColor;

// CheckItemFetchSetting has two overloads, so its bare address would be ambiguous as a template
// argument. This pointer's type picks the one with two ints, which returns a count.
constexpr std::int32_t (*kItemCount)(std::int32_t,
                                     std::int32_t) = &LuaItemMediator::CheckItemFetchSetting;
// Picks the overload with one int, which returns a bool. Both pointers are registered under the
// same script name, so the number of arguments is what sets them apart.
constexpr bool (*kItemFetch)(std::int32_t) = &LuaItemMediator::CheckItemFetchSetting;

// Covers the types that are not mediators. None of their members is a ScriptCall, so kCall is not
// needed here; functions are given by address or through the typed pointers above.
void DescribeData() {
    Describe<GameDataLoad>("GameDataLoad")
        .StaticProperty<&GameDataLoad::Instance>("Instance")
        .StaticProperty<&GameDataLoad::Data>("Data")
        .Method<&GetDataForLua>("GetDataForLua", nullptr);
    // A script builds the record from one 32-bit number. Each field is bound by a pointer to
    // member, so a field removed from ItemLuaInfo breaks the build here, while a field added there
    // stays unknown to scripts until it gets its own line.
    Describe<ItemLuaInfo>("ItemLuaInfo")
        .Constructor<std::int32_t>()
        .Field<&ItemLuaInfo::sid>("sid")
        .Field<&ItemLuaInfo::iid>("iid")
        .Field<&ItemLuaInfo::iname>("iname")
        .Field<&ItemLuaInfo::ibindtype>("ibindtype")
        .Field<&ItemLuaInfo::icate>("icate")
        .Field<&ItemLuaInfo::ijob>("ijob")
        .Field<&ItemLuaInfo::icommon>("icommon")
        .Field<&ItemLuaInfo::idesc>("idesc")
        .Field<&ItemLuaInfo::iicon>("iicon")
        .Field<&ItemLuaInfo::ilevel>("ilevel")
        .Field<&ItemLuaInfo::imaintype>("imaintype")
        .Field<&ItemLuaInfo::imaxstack>("imaxstack")
        .Field<&ItemLuaInfo::iorder>("iorder")
        .Field<&ItemLuaInfo::iprice>("iprice")
        .Field<&ItemLuaInfo::ishopprice>("ishopprice")
        .Field<&ItemLuaInfo::itype>("itype")
        .Field<&ItemLuaInfo::iuifun>("iuifun")
        .Field<&ItemLuaInfo::iprop_color>("iprop_color")
        .Field<&ItemLuaInfo::iprop_lvl>("iprop_lvl")
        .Field<&ItemLuaInfo::iprop_star>("iprop_star")
        .Field<&ItemLuaInfo::ireq_level>("ireq_level")
        .Field<&ItemLuaInfo::iex_data>("iex_data")
        .Field<&ItemLuaInfo::iusedesc>("iusedesc");
    // All three are static, so scripts need no object for them, unlike GameDataLoad and FuncIDMgr,
    // whose methods are reached through Instance.
    Describe<DataFacade>("DataFacade")
        .Static<&DataFacade::GetItemModelPath>("GetItemModelPath")
        .Static<&DataFacade::GetMapName>("GetMapName")
        .Static<&DataFacade::GetMapSize>("GetMapSize");
    // The same Get supplies the text that LuaTeamMediator::GetMapName returns when its script
    // function is absent.
    Describe<LanguageMnager>("LanguageMnager").Static<&LanguageMnager::Get>("Get");
    // The first three go through the typed pointers above. The others are given by plain address,
    // which compiles only while each has a single overload; adding a second one calls for a typed
    // pointer here too.
    Describe<LuaColorManager>("LuaColorManager")
        .Static<kColorX>("ColorX")
        .Static<kColor>("Color")
        .Static<kAddColor>("StringAddColor")
        .Static<&LuaColorManager::GetItemColorName>("GetItemColorName")
        .Static<&LuaColorManager::WordColorText>("WordColorText")
        .Static<&LuaColorManager::HasWordColor>("HasWordColor")
        .Static<&LuaColorManager::GetRankColor>("GetRankColor")
        .Static<&LuaColorManager::GetBossHpColor>("GetBossHpColor");
    // Each value is listed by hand with its name, so a new member of LuaColorEnum has to be added
    // here before scripts can use it by name.
    Describe<LuaColorEnum>("LuaColorEnum")
        .Enumerator("White", LuaColorEnum::White)
        .Enumerator("Blue", LuaColorEnum::Blue)
        .Enumerator("BlueNpc", LuaColorEnum::BlueNpc)
        .Enumerator("BlueQuality", LuaColorEnum::BlueQuality)
        .Enumerator("Purple", LuaColorEnum::Purple)
        .Enumerator("Orange", LuaColorEnum::Orange)
        .Enumerator("Red", LuaColorEnum::Red)
        .Enumerator("Pink", LuaColorEnum::Pink)
        .Enumerator("Green", LuaColorEnum::Green)
        .Enumerator("Yellow", LuaColorEnum::Yellow)
        .Enumerator("Title", LuaColorEnum::Title)
        .Enumerator("Message", LuaColorEnum::Message)
        .Enumerator("Tip", LuaColorEnum::Tip)
        .Enumerator("Cue", LuaColorEnum::Cue)
        .Enumerator("Info", LuaColorEnum::Info)
        .Enumerator("Max", LuaColorEnum::Max)
        .Enumerator("TransparentWhite", LuaColorEnum::TransparentWhite)
        .Enumerator("TransparentBlue", LuaColorEnum::TransparentBlue)
        .Enumerator("TransparentPurple", LuaColorEnum::TransparentPurple)
        .Enumerator("TransparentOrange", LuaColorEnum::TransparentOrange)
        .Enumerator("TransparentRed", LuaColorEnum::TransparentRed)
        .Enumerator("TransparentPink", LuaColorEnum::TransparentPink)
        .Enumerator("TransparentYellow", LuaColorEnum::TransparentYellow)
        .Enumerator("Gray", LuaColorEnum::Gray)
        .Enumerator("GoodPink", LuaColorEnum::GoodPink);
    // GetFuncID is registered as a method, so a script first takes Instance and then calls it on
    // that object.
    Describe<FuncIDMgr>("FuncIDMgr")
        .StaticProperty<&FuncIDMgr::Instance>("Instance")
        .Method<&FuncIDMgr::GetFuncID>("GetFuncID");
}

// Those that the hot-update module reads and writes.
void DescribeFuncIds() {
    // A named object rather than a temporary as in the other descriptions, because DescribeId
    // takes it by non-const reference.
    Describe<FuncIdDefine> ids("FuncIdDefine");
    // The template argument selects the object and the string only names it. The compiler does not
    // compare the two, so a copied line needs both changed.
    DescribeId<FuncIdDefine::EP_attr_title_pic_on>(ids, "EP_attr_title_pic_on");
    DescribeId<FuncIdDefine::EP_attr_headposition_level>(ids, "EP_attr_headposition_level");
    DescribeId<FuncIdDefine::EP_attr_item_loot_mode>(ids, "EP_attr_item_loot_mode");
    DescribeId<FuncIdDefine::IP_loot_none>(ids, "IP_loot_none");
    DescribeId<FuncIdDefine::EP_attr_item_owner_eid_1>(ids, "EP_attr_item_owner_eid_1");
    DescribeId<FuncIdDefine::EP_attr_item_owner_eid_end>(ids, "EP_attr_item_owner_eid_end");
    DescribeId<FuncIdDefine::EP_attr_attack_speed>(ids, "EP_attr_attack_speed");
    DescribeId<FuncIdDefine::EP_ZJ_sx_fs>(ids, "EP_ZJ_sx_fs");
    DescribeId<FuncIdDefine::EP_EquipAutoFetch>(ids, "EP_EquipAutoFetch");
    DescribeId<FuncIdDefine::FP_EquipBase_SendAutoFetchEids>(ids, "FP_EquipBase_SendAutoFetchEids");
    DescribeId<FuncIdDefine::EP_attr_pet_eid>(ids, "EP_attr_pet_eid");
    DescribeId<FuncIdDefine::EP_attr_pet_model_id>(ids, "EP_attr_pet_model_id");
    DescribeId<FuncIdDefine::EP_attr_shenqi_develop_use_idx>(ids, "EP_attr_shenqi_develop_use_idx");
    DescribeId<FuncIdDefine::EP_dog_model>(ids, "EP_dog_model");
}

}  // namespace

// Each description below is one chained expression that ends at its semicolon, and each covers one
// type. A new ScriptCall member needs a line with kCall in the chain of its class, or scripts do
// not see it under that class.
void DescribeMediators() {
    DescribeData();
    DescribeFuncIds();

    // GetTaskState(12) called here by a script ends in GetTaskState of the script table
    // TaskMediator. The last three entries are C++ functions instead. GetLuaData is not
    // registered; scripts get the two queries built on it, or use GameDataLoad directly.
    Describe<LuaTaskMediator>("LuaTaskMediator")
        .Static<kCall<LuaTaskMediator::GetAllTaskList>>("GetAllTaskList")
        .Static<kCall<LuaTaskMediator::GetTaskState>>("GetTaskState")
        .Static<kCall<LuaTaskMediator::GetTaskLine>>("GetTaskLine")
        .Static<kCall<LuaTaskMediator::GetTaskTypeString>>("GetTaskTypeString")
        .Static<kCall<LuaTaskMediator::GetTaskType>>("GetTaskType")
        .Static<kCall<LuaTaskMediator::GetMaxRang>>("GetMaxRang")
        .Static<kCall<LuaTaskMediator::GetCurRingNum>>("GetCurRingNum")
        .Static<kCall<LuaTaskMediator::GetEventAbbr>>("GetEventAbbr")
        .Static<kCall<LuaTaskMediator::GetQuestIdByLine>>("GetQuestIdByLine")
        .Static<kCall<LuaTaskMediator::GetSJTaskName>>("GetSJTaskName")
        .Static<kCall<LuaTaskMediator::OpenNpcPanel>>("OpenNpcPanel")
        .Static<kCall<LuaTaskMediator::OnGetNpcTaskState>>("OnGetNpcTaskState")
        .Static<kCall<LuaTaskMediator::GetDoingQuestLine>>("GetDoingQuestLine")
        .Static<kCall<LuaTaskMediator::SetDoingQuestLine>>("SetDoingQuestLine")
        .Static<kCall<LuaTaskMediator::GetBranchLine>>("GetBranchLine")
        .Static<kCall<LuaTaskMediator::SetHasNeedDoTask>>("SetHasNeedDoTask")
        .Static<kCall<LuaTaskMediator::IsOnActionTask>>("IsOnActionTask")
        .Static<kCall<LuaTaskMediator::SceneInstanceEnter>>("SceneInstanceEnter")
        .Static<kCall<LuaTaskMediator::CheckTransferComp>>("CheckTransferComp")
        .Static<kCall<LuaTaskMediator::CheckCanFlyType>>("CheckCanFlyType")
        .Static<&LuaTaskMediator::GET_CURRENT_TASK_LIST>("GET_CURRENT_TASK_LIST")
        .Static<&LuaTaskMediator::GetTaskQuestData>("GetTaskQuestData")
        .Static<&LuaTaskMediator::GetTaskAcceptAndSubmitType>("GetTaskAcceptAndSubmitType");
    // Scripts see the C++ names, which can differ from those in the table TeamMediator:
    // CheckIsLeader ends in IsLeader, and GetTeamLeaderID in GetLeaderID. The last four are C++
    // functions. playerProperty itself is not registered; GetTeamID reads one attribute through
    // it.
    Describe<LuaTeamMediator>("LuaTeamMediator")
        .Static<kCall<LuaTeamMediator::GetAllTeamMember>>("GetAllTeamMember")
        .Static<kCall<LuaTeamMediator::CheckIsLeader>>("CheckIsLeader")
        .Static<kCall<LuaTeamMediator::CheckHasTeam>>("CheckHasTeam")
        .Static<kCall<LuaTeamMediator::InviteRequest>>("InviteRequest")
        .Static<kCall<LuaTeamMediator::JoinRequest>>("JoinRequest")
        .Static<kCall<LuaTeamMediator::GetTeamLeaderID>>("GetTeamLeaderID")
        .Static<kCall<LuaTeamMediator::CheckHasApply>>("CheckHasApply")
        .Static<kCall<LuaTeamMediator::QuitTeam>>("QuitTeam")
        .Static<kCall<LuaTeamMediator::CheckMatching>>("CheckMatching")
        .Static<kCall<LuaTeamMediator::GetMapID>>("GetMapID")
        .Static<kCall<LuaTeamMediator::CreateTeam>>("CreateTeam")
        .Static<kCall<LuaTeamMediator::GetMinLvl>>("GetMinLvl")
        .Static<kCall<LuaTeamMediator::GetMaxLvl>>("GetMaxLvl")
        .Static<kCall<LuaTeamMediator::CancelMatching>>("CancelMatching")
        .Static<kCall<LuaTeamMediator::CheckSelfIsLeader>>("CheckSelfIsLeader")
        .Static<&LuaTeamMediator::GetMapName>("GetMapName")
        .Static<&LuaTeamMediator::GetTeamID>("GetTeamID")
        .Static<&LuaTeamMediator::GetTeamMemberCount>("GetTeamMemberCount")
        .Static<&LuaTeamMediator::GetTeamMemberTotalLv>("GetTeamMemberTotalLv");
    // What these two return carries no meaning, so a script should not branch on it.
    Describe<LuaTeamStatePrefab>("LuaTeamStatePrefab")
        .Static<kCall<LuaTeamStatePrefab::InitPrefabe>>("InitPrefabe")
        .Static<kCall<LuaTeamStatePrefab::ClearPrefabe>>("ClearPrefabe");
    // The class name is not the table's name: this call ends in the table DailyDataManager.
    Describe<LuaDailyTaskManager>("LuaDailyTaskManager")
        .Static<kCall<LuaDailyTaskManager::GetDailyTaskDataById>>("GetDailyTaskDataById");
    // CheckBagIsFull ends in the script function CheckPlayerBagIsFull, and AutoEatEquipHandle in
    // AutoEatEquip. CheckItemFetchSetting appears twice: with two ints it ends in
    // GetItemCountBySidAndType, with one int in the script function of its own name.
    Describe<LuaItemMediator>("LuaItemMediator")
        .Static<kCall<LuaItemMediator::GetBagTypeByIid>>("GetBagTypeByIid")
        .Static<kCall<LuaItemMediator::CheckBagIsFull>>("CheckBagIsFull")
        .Static<kCall<LuaItemMediator::CheckBagCanAddItem>>("CheckBagCanAddItem")
        .Static<kCall<LuaItemMediator::AutoEatEquipHandle>>("AutoEatEquipHandle")
        .Static<kItemCount>("CheckItemFetchSetting")
        .Static<kItemFetch>("CheckItemFetchSetting");
    // The ScriptCalls of this class are private instance members, so kCall cannot take them as
    // template arguments. Their public wrappers are registered as methods instead, and scripts
    // call them on Instance. InitGrid takes the ids as a vector and builds the Lua list itself.
    Describe<LuaItemGridMediator>("LuaItemGridMediator")
        .StaticProperty<&LuaItemGridMediator::Instance>("Instance")
        .Method<&LuaItemGridMediator::ShowGrid>("ShowGrid")
        .Method<&LuaItemGridMediator::GetGridInfo>("GetGridInfo")
        .Method<&LuaItemGridMediator::InitGrid>("InitGrid");
    // Both names are the same in C++ and in the script table ItemPrefab.
    Describe<LuaItemPrefab>("LuaItemPrefab")
        .Static<kCall<LuaItemPrefab::Config>>("Config")
        .Static<kCall<LuaItemPrefab::AddClickAction>>("AddClickAction");
    // The callback types differ in their results: a text, a bool, an int and a long, in this
    // order.
    Describe<LuaPlayerMediator>("LuaPlayerMediator")
        .Static<kCall<LuaPlayerMediator::GetPlayerLvStr>>("GetPlayerLvStr")
        .Static<kCall<LuaPlayerMediator::GetGeneDeduction>>("GetGeneDeduction")
        .Static<kCall<LuaPlayerMediator::GetCombatProp>>("GetCombatProp")
        .Static<kCall<LuaPlayerMediator::GetEntityProp>>("GetEntityProp");
    // Another guild query needs a ScriptCall in LuaGuildMediator as well as a line here.
    Describe<LuaGuildMediator>("LuaGuildMediator")
        .Static<kCall<LuaGuildMediator::GetGuildName>>("GetGuildName");
    // GetSkillList is given by address and not through kCall, because its ScriptCall is private
    // and expects a list. Scripts call it without arguments.
    Describe<LuaSkillMediator>("LuaSkillMediator")
        .Static<kCall<LuaSkillMediator::CheckSkillExist>>("CheckSkillExist")
        .Static<kCall<LuaSkillMediator::CheckSkillExistByPos>>("CheckSkillExistByPos")
        .Static<kCall<LuaSkillMediator::GetSkillIdByPos>>("GetSkillIdByPos")
        .Static<kCall<LuaSkillMediator::GetSkillPosBySid>>("GetSkillPosBySid")
        .Static<kCall<LuaSkillMediator::CheckSkillCanAutoUse>>("CheckSkillCanAutoUse")
        .Static<kCall<LuaSkillMediator::GetAutoAttackSkillPos>>("GetAutoAttackSkillPos")
        .Static<&LuaSkillMediator::GetSkillList>("GetSkillList");
    // The first three go straight to the script table; the save ends in
    // saveAutoBattleSettingsConfigData there. The two getters are C++ functions, because one keeps
    // the table once it is found and the other fills in a missing setting.
    Describe<LuaSystemSettingManager>("LuaSystemSettingManager")
        .Static<kCall<LuaSystemSettingManager::SetSystemSettingsConfigData>>(
            "SetSystemSettingsConfigData")
        .Static<kCall<LuaSystemSettingManager::SaveSystemSettingsConfigData>>(
            "SaveSystemSettingsConfigData")
        .Static<kCall<LuaSystemSettingManager::SetSystemSettingConfigDataTable>>(
            "SetSystemSettingConfigDataTable")
        .Static<&LuaSystemSettingManager::GetSystemSettingConfigDataTable>(
            "GetSystemSettingConfigDataTable")
        .Static<&LuaSystemSettingManager::GetSystemSettingsConfigData>(
            "GetSystemSettingsConfigData");

    // An ordinary static function, so its address is enough.
    Describe<InGameUIIconManager>("InGameUIIconManager")
        .Static<&InGameUIIconManager::GetItemPosByName>("GetItemPosByName");
    // The options arrive as engine::Args, which may be null; Show tests for that before it reads
    // their number.
    Describe<ItemTipManager>("ItemTipManager").Static<&ItemTipManager::Show>("Show", nullptr);
}

}  // namespace game
