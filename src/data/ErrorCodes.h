/*
 * Holds the server's error numbers with their names as constant tables, one for each enumeration.
 * Within a table the ids are distinct and ascend, but they have gaps, so a row's position is in
 * general not its id: row 21 of GeneralError holds 22. Across tables an id may occur twice, so a
 * number alone does not always tell which enumeration it belongs to. The tables are inline, so all
 * sources that include them share one copy, and their lengths follow from the rows. AddErrorNames
 * uses the same ErrorCode type for enumerations that come from scripts.
 */
#pragma once

#include <cstdint>
#include <string_view>

namespace game {

/// A member of one of the server's error enumerations.
struct ErrorCode {
    // Unique only within its own table: 1118 and 1123 stand both in GeneralError and in
    // PetErrcode. It comes first in the struct, and the rows as well as AddErrorNames fill the
    // members by position, so the order of the two must stay.
    std::int32_t id;
    // Does not own its characters. The names in the tables are literals and live as long as the
    // program; a code made at run time must keep its text alive elsewhere or leave the name empty,
    // as AddErrorNames does.
    std::string_view name;
};

// clang-format off
inline constexpr ErrorCode GeneralError[] = {
    {0, "Success"}, {1, "Unknown"}, {2, "Script"}, {3, "NotImplemented"}, {4, "Player_is_OffLine"},
    {5, "Name_Exist"}, {6, "PasswardError"}, {7, "AccountNotExist"}, {8, "AccountIsFreeze"},
    {9, "AccountTokenIsInvalid"}, {10, "InvalidParam"}, {11, "InvalidEntity"}, {12, "InvalidCate"},
    {13, "InvalidType"}, {14, "InvalidItem"}, {15, "InvalidMgr"}, {16, "InvalidScene"},
    {17, "InvalidStaticID"}, {18, "InvalidStaticData"}, {19, "InvalidItemMgr"},
    {20, "NotEnoughCondition"}, {22, "NotEnoughLevel"}, {23, "NotEnoughScrap"},
    {24, "NotEnoughItem"}, {25, "NotEnoughSoul"}, {27, "NotEnoughPower"}, {28, "NotEnoughScore"},
    {29, "NotEnoughRebornLevel"}, {30, "NotEnoughEquivalent"}, {31, "NotEnoughReq"},
    {32, "NotEnoughMoney"}, {33, "NotEnoughGold"}, {34, "NotEnoughDiamond"},
    {35, "NotEnoughReputation"}, {36, "NotEnoughHonor"}, {37, "NotEnoughBeauty"},
    {38, "NotEnoughIntergration"}, {39, "NotEquip"}, {40, "NotEnoughDay"}, {41, "NotEnoughPetLvl"},
    {42, "NotEnoughStonePoint"}, {43, "NotEnoughRebornReq"}, {44, "NotOpenNewFunc"},
    {45, "NotLearnSkill"}, {46, "NotEnoughOil"}, {49, "AlreadyUsed"}, {50, "StillInCD"},
    {51, "UpToLimit"}, {52, "LevelMax"}, {53, "AlreadyGet"}, {54, "EventNotOver"},
    {55, "Has_No_Item_Remain"}, {56, "GetGiftSuccess"}, {57, "AlreadySet"}, {58, "TimeIsOver"},
    {60, "CanNotRemove"}, {61, "CanNotReplace"}, {62, "CanNotSameItem"}, {63, "CanNotSameFootLv"},
    {64, "CanNotRelive"}, {70, "Not_Match_Gender"}, {71, "Not_Match_Class"},
    {72, "Not_Has_Monster"}, {73, "Not_Match_CityMaster"}, {75, "Max_FastKey"}, {76, "InvalidGift"},
    {77, "function_depreciate"}, {80, "Contains_Sensitive_Words"}, {81, "Contains_Special_Words"},
    {82, "Contains_Whitespace_Words"}, {83, "Contains_Name_Length_Error"}, {85, "ThisIsYourself"},
    {90, "FeaturesNotYetOpen"}, {91, "PlayerInStillInQueue"}, {92, "StoneTypeNotMatchPlayerJob"},
    {95, "You_have_be_kicked"}, {96, "Not_enough_lvl_for_boss"},
    {97, "EError_CrossForbiddenClientMsg"}, {98, "Error_Invalid_State"},
    {99, "Error_VIPShop_Level_NOT_Enough"}, {1118, "MainPetLevelNotEnough"},
    {1123, "AddSkillRepeat"}, {2001, "FruitPutOnPosError"}, {2002, "FruitPutOffPosError"},
    {2003, "FruitSlotLock"}, {2004, "NeedMoreFruitElite"}, {2005, "CanntDecomposeEquipFruit"},
    {2006, "NoEnoughFragmentExchangeFruit"}, {11030, "err_magic_change_exp_is_full"},
    {12050, "Error_Select_Unit_NULL"}, {13001, "TREASURESELECTDATA_IS_NULL"},
    {13002, "TREASURESELECTITEM_NOT_FJ"}, {13010, "Error_not_enough_buy_cnt"},
    {13011, "Error_not_city_guild"}, {17001, "Send_Chat_Text_Success"},
    {17002, "Team_Leader_Not_Enough_Lvl"}, {17003, "Pls_Select_A_Team"}, {18001, "Not_enough_hp"},
    {18002, "Not_send_sound"}, {18003, "Not_sound_permission"},
};

// The ids go from 1201 to 1232 in blocks: 1201 and 1202, 1210 to 1215, 1220 and 1221, 1230 to
// 1232. Subtracting 1201 does not give the row, as 1210 already stands in row 2. The block starts
// above the last id of PetErrcode, 1130, so the two tables do not meet.
inline constexpr ErrorCode RelationErrcode[] = {
    {1201, "SOCIAL_NAME_EMPTY"}, {1202, "SOCIAL_PLAYER_NOT_EXIST"}, {1210, "SOCIAL_ALREADY_FRIEND"},
    {1211, "SOCIAL_ALREADY_MASTER"}, {1212, "SOCIAL_ALREADY_APPRENTICE"},
    {1213, "SOCIAL_ALREADY_COUPLE"}, {1214, "SOCIAL_ALREADY_ENEMY"},
    {1215, "SOCIAL_ALREADY_BLACKLIST"}, {1220, "SOCIAL_HASENOUGH_MASTER"},
    {1221, "SOCIAL_HASENOUGH_APPRENTICE"}, {1230, "SOCIAL_TARGETLEVEL_ERR"},
    {1231, "SOCIAL_LEVEL_MAX"}, {1232, "SOCIAL_ADD_FRIEND_REQ_SEND"},
};

// Has 500 to 506 and then 510 to 512. Up to 506 the row is the id minus 500, but 510 stands in row
// 7, so a lookup has to compare ids.
inline constexpr ErrorCode QuestErrorCode[] = {
    {500, "InvalidQuestID"}, {501, "InvalidQuestState"}, {502, "CantRemoveQuest"},
    {503, "CantFindQuest"}, {504, "questsiddifferent"}, {505, "ToMaxStar"},
    {506, "NotExpectedState"}, {510, "QuestGetEnoughItem"}, {511, "ItemNotThisQuest"},
    {512, "LevelNotEnough"},
};

// The ids are dealt out in tens, and a block mostly shares the beginning of its names: 1010 to
// 1013 are Caishenchuangguan, 1020 to 1023 Meinvhusong, 1050 to 1053 Arena. The prefix is no rule
// to rely on, since 1084 follows the Gcz names without being one. Blocks need not start at a round
// number either: the first starts at 1001, and another at 1071.
inline constexpr ErrorCode ActivityErrorCode[] = {
    {1001, "Mobai_is_over_max"}, {1002, "Mobai_expper_is_max"}, {1003, "Mobai_expchoose_lower"},
    {1004, "Mobai_addcnt_max"}, {1005, "Mobai_cnt_is_zero"},
    {1010, "Caishenchuangguan_is_over_max"}, {1011, "Caishenchuangguan_is_gameover"},
    {1012, "Caishenchuangguan_meetcase"}, {1013, "Caishenchuangguan_has_quest"},
    {1020, "Meinvhusong_is_over_max"}, {1021, "Meinvhusong_no_girl"},
    {1022, "Meinvhusong_is_begin"}, {1023, "Meinvhusong_someone_begin"},
    {1030, "TreasureLevel_not_Enough"}, {1031, "TreasureReward_is_Get"},
    {1040, "Rich_not_guildboss"}, {1041, "Rich_not_enoughmoney"}, {1042, "Rich_error_scene"},
    {1043, "Rich_not_hasguild"}, {1050, "Arena_refresh_buff_max"}, {1051, "Arena_fight_max"},
    {1052, "Arena_fight_zero"}, {1053, "Arena_buff_best"}, {1060, "Day_Sign_has_signed"},
    {1061, "Day_Sign_not_already"}, {1062, "Day_Sign_Only_Retroactive_This_Week"},
    {1071, "Not_Reach_Need_Time"}, {1072, "marry_activity_is_on"},
    {1080, "Gcz_Not_Allow_Defend_in"}, {1081, "Gcz_Not_Begin"}, {1082, "Gcz_Kill_Most_Not_You"},
    {1083, "Gcz_No_City_Master"}, {1084, "NoInstanceFuncExtensionScript"},
};

// One of the two tables without gaps, the other being TeamError. The row is the id minus 700 for
// as long as new members are added at the end, from 704 on.
inline constexpr ErrorCode NPCErrorCode[] = {
    {700, "InvalidNPCFunction"}, {701, "EventInactive"}, {702, "EventIsactive"},
    {703, "NotEnoughInstancePassport"},
};

// Shares two ids with GeneralError. There 1118 is MainPetLevelNotEnough, here
// EPetError_NotRebornLv; 1123 is AddSkillRepeat there and EPetError_SameSkill here. A single map
// by id can hold only one of each pair, and the order of filling would decide which. Success has a
// number of its own here too: pe_succeed is 1100, so a comparison with 0, the Success of
// GeneralError, does not recognise it. The id 1122 is not taken.
inline constexpr ErrorCode PetErrcode[] = {
    {1100, "pe_succeed"}, {1101, "pe_unknown"}, {1102, "pe_not_pet"}, {1103, "pe_not_player"},
    {1104, "pe_not_gold"}, {1105, "pe_not_exp"}, {1106, "pe_not_allow"}, {1107, "pe_not_enoughlvl"},
    {1108, "pe_is_combat"}, {1109, "pe_already_max_lvl"}, {1110, "BoothDownSuccess"},
    {1111, "BoothUpSuccess"}, {1112, "MarketSuccess"}, {1113, "MarketCantNone"},
    {1114, "NotAdvanceAttr"}, {1115, "EPetError_CantFindPet"}, {1116, "EPetError_TargetErrorState"},
    {1117, "EPetError_SrcErrorState"}, {1118, "EPetError_NotRebornLv"},
    {1119, "EPetError_NotGobbleupLv"}, {1120, "EPetError_ToMaxRebornNum"},
    {1121, "EPetError_SamePetReborn"}, {1123, "EPetError_SameSkill"},
    {1124, "EPetError_MarketItemCountMore"}, {1125, "EPetRrror_PetLvNotEnoughToSkill"},
    {1126, "EPetRrror_PetSkillLvMax"}, {1127, "EPetRrror_PetAdd"},
    {1128, "EPetRrror_NotSelectPetSkill"}, {1129, "EPetRrror_GobbleupRebornMore"},
    {1130, "PetSkillNotUpgrade"},
};

// Starts at 401, not at 400, and leaves gaps between its blocks: 410 stands in row 1 and 420 in
// row 9. None of the other tables has an id between 400 and 499.
inline constexpr ErrorCode SceneErrorCode[] = {
    {401, "NotInRegion"}, {410, "TeamMemberNotNear"}, {411, "TooManyTimes"},
    {412, "EntranceClosed"}, {413, "Scene_Not_Allow"}, {414, "Scene_Not_Finish"},
    {415, "Scene_Peace_Area"}, {416, "Cannot_QuitTeaminIns"}, {417, "Scene_Stop_Mine"},
    {420, "Item_Not_Belong_You"}, {421, "NotLeaveBattle"}, {450, "FlyBootisDisable"},
    {451, "NotEnoughFlyBoot"}, {452, "NotEnoughTime"}, {453, "FlayBossDisable"},
    {454, "TaFangAlreadyStarted"}, {455, "TaFangNotGetExp"}, {456, "TaFangInChange"},
    {457, "TargetSceneDisbleFlyBoot"}, {458, "TargetSceneDisbleFly"}, {460, "MarketNotAllowPlace"},
};

// Fills its hundred up to the end: the next id after 199 would be 200, which ItemErrorCode has as
// NotSuchSlot. What is still open lies inside the range: 144 to 149, 169, 171, 173 and 174.
// Because of these gaps 150 stands in row 44, not in row 50.
inline constexpr ErrorCode EntityErrorCode[] = {
    {100, "RoleTooMuch"}, {101, "PetTooMuch"}, {102, "DogTooMuch"}, {103, "ItemTooMuch"},
    {104, "NotInGuild"}, {105, "NotInTeam"}, {106, "TargetPlayerNotOnLine"}, {107, "HaveNoDog"},
    {108, "NotEnoughVipLevel"}, {109, "NotEnoughCnt"}, {110, "MarketisOpen"},
    {111, "MarketNotOpen"}, {112, "MarketNoItem"}, {113, "SelfMarket"}, {114, "NotInGuildAlly"},
    {115, "Mjtz_Skip"}, {116, "Mjtz_passed"}, {117, "Mjtz_noleft"}, {118, "NotMarry"},
    {119, "HasMarried"}, {120, "PetnotSleep"}, {121, "PetnotDead"}, {122, "PetnotOn"},
    {123, "PetCantImprison"}, {124, "PetNeedLight"}, {125, "NotHasAdvanceAttr"},
    {126, "NotHasBestAttr"}, {127, "MaxAdvanceAttr"}, {128, "NotEnoughPetCnt"},
    {129, "MarryReqSend"}, {130, "PlayerisDead"}, {131, "PlayerisAlive"}, {132, "ReviveNotAllow"},
    {133, "PlayerisOffLine"}, {134, "PlayerNotAllowChat"}, {135, "PlayerSpeakTooFast"},
    {136, "PlayerSpeakNothing"}, {137, "PlayerHasNotEquipThisItem"}, {138, "PlayerisOnline"},
    {139, "NotCouple"}, {140, "InvalidCDType"}, {141, "CDhasCleaned"}, {142, "CDhasLocked"},
    {143, "NoNeedCleanCD"}, {150, "LimitRewardHasGot"}, {151, "NoRewardToGet"},
    {152, "monthcard_nousemonthcard"}, {153, "monthcard_timeout"}, {154, "monthcard_yetget"},
    {155, "monthcard_invaliditem"}, {156, "monthcard_notend"}, {157, "MarryTeamMemberCntError"},
    {158, "InvalidMarryObject"}, {159, "MarryTargetLevelOver"}, {160, "NeedRecharge"},
    {161, "MaxBagSolt"}, {162, "Sale30sinterval"}, {163, "time3sspan"}, {164, "time30sspan"},
    {165, "time10sspan"}, {166, "speed_down"}, {167, "speed_on"}, {168, "daze"},
    {170, "ThingsOverMax"}, {172, "MarryCanNotSameGender"}, {175, "TitleHasOpen"},
    {176, "TitleHasClose"}, {177, "HasNotTitle"}, {178, "AlreadyHasTitle"},
    {179, "BoothUpTypeLimit"}, {180, "HasNotOffExp"}, {181, "HorseNotOpen"},
    {182, "HorseYetMaxLevel"}, {183, "HorseUpLevelExpIsFull"}, {184, "HorseFoodTypeInvalid"},
    {185, "HorseEquipNotOpen"}, {186, "HorseEquipYetMaxStar"}, {187, "HorseEquipUpLevelExpIsFull"},
    {188, "CurrentStateCantMount"}, {189, "HorseUpLevelExpIsNotFull"},
    {190, "HorseEquipUpLevelExpIsNotFull"}, {191, "InvalidHorseEquip"}, {192, "DogBeKill"},
    {193, "VIPResetEmi"}, {194, "YetHaveThisGene"}, {195, "NotHaveHorseHuanHuaModel"},
    {196, "NotAllHorseEquipQiangHuaToMax"}, {197, "HorseExpNotEnough"},
    {198, "PKModeLevelNotEnough"}, {199, "SoundNotEnoughVipLevel"},
};

// Runs from 200 to 300 with gaps, and then has one far outlier, 20051. A test for the range 200 to
// 299 would therefore miss two members, Item_AlreadyHaveHorse and Item_Merge_Failed. Here too
// success has its own number, as ItemSuccess is 270. The first gap comes after 210, so 215 stands
// in row 11.
inline constexpr ErrorCode ItemErrorCode[] = {
    {200, "NotSuchSlot"}, {201, "Item_CantUseFiveLingZhu"},
    {202, "Item_UseLingZhuMustUseFashionBefore"}, {203, "Item_NotEnoughXueFuZhi"},
    {204, "Item_BagisFull"}, {205, "Item_SuccessBagFull"}, {206, "Item_MedalCantPutoff"},
    {207, "Item_MedalCantAbandon"}, {208, "Item_MedalCantSell"}, {209, "Item_NotPutOnMedal"},
    {210, "Item_CantUseInScene"}, {215, "Item_AlreadyInlay"}, {216, "Item_NoMatchClass"},
    {217, "Item_NoMatchGender"}, {220, "Item_DestinationNotFound"}, {221, "Item_WingMergeFailed"},
    {226, "Item_CDLocked"}, {227, "Item_NotEnoughSlot"}, {228, "Item_PlayerTypeErr"},
    {229, "Item_MedicineCDLocked"}, {230, "Item_CanNotSell"}, {231, "Item_CanNotDelete"},
    {232, "Item_CanNotMerge"}, {233, "Item_CanNotForge"}, {234, "Item_CanNotModifSysTime"},
    {235, "Item_CanNotBuy"}, {236, "Item_CanNotUseOnMainRole"}, {237, "Item_CanNotUseOnSubRole"},
    {238, "Item_SubRoleLvlLarger"}, {239, "Item_InheritSlotCntErr"}, {240, "Item_InheritNotEnough"},
    {241, "Item_MaxLvl"}, {242, "Item_VipNotEnough"}, {243, "Item_CantDoIt"},
    {244, "Item_CantReplace"}, {245, "Item_NotEnoughEndure"}, {246, "Item_CanNotAbandon"},
    {247, "Item_CanNotTrade"}, {248, "Item_CanNotBooth"}, {249, "Item_CanNotUse"},
    {250, "Item_Same_Position"}, {251, "Item_Player_BagisFull"}, {252, "Item_Pet_BagisFull"},
    {253, "Item_Warhouse_BagisFull"}, {254, "Item_Market_BagisFull"},
    {255, "Item_NPCBAG_BagisFull"}, {260, "Item_UnlockReqNotEnough"},
    {261, "Item_NotEnoughEhanceLevel"}, {262, "Item_MaxBornLevel"}, {265, "Item_ExpJadeNotFull"},
    {266, "Item_NoNeedRepair"}, {270, "ItemSuccess"}, {271, "ItemFaild"},
    {272, "Item_HSHC_No_Item"}, {273, "Item_HSHC_No_Select_Item"}, {274, "Item_WPHC_No_LingZhu"},
    {275, "Item_WPHC_No_SkillBook"}, {276, "Item_WPHC_No_WuPin"},
    {277, "Item_HSZH_Is_My_Job_Stone"}, {278, "Item_Soul_Stone_Pos_Error"}, {280, "Item_Add"},
    {281, "Item_Remove"}, {282, "Item_not_get_gift"}, {283, "Item_CantLuckyUp"},
    {284, "Item_NotFuMo"}, {285, "Item_ToMaxFuMoEnhanceCount"},
    {286, "Item_EntityMarketThingPriceChanged"}, {287, "Item_HorseLvlLess"},
    {288, "Item_CanNotSplite"}, {289, "Item_WingLevelMax"}, {290, "Item_NotBind"},
    {291, "Item_InvalidFumoId"}, {292, "Item_InvalidPrePropValue"}, {293, "Item_MedalExpGet"},
    {294, "Item_ItemInMail"}, {295, "Item_FaQiuCantBeMeterial"},
    {296, "Item_SpecailRingCantBeMeterial"}, {297, "Item_Bind"},
    {298, "Item_EquipUpgrade_NeedSameRebornAndLevel"},
    {299, "Item_EquipUpgrade_ChoseEquipNotEnouh"}, {300, "Item_AlreadyHaveHorse"},
    {20051, "Item_Merge_Failed"},
};

// Runs from 800 to 808 without a gap, so the row is the id minus 800. The formatter is switched
// off from GeneralError down to here, so rows added to any of these tables have to be wrapped by
// hand.
inline constexpr ErrorCode TeamError[] = {
    {800, "TeamIsYouself"}, {801, "TeamOperationOverTime"}, {802, "Player_GetNoTeam"},
    {803, "Player_GetTeam"}, {804, "TeamMaxMember"}, {805, "You_GetTeam"}, {806, "Not_Team_Leader"},
    {807, "PlayerIsInPrison"}, {808, "PlayerNotEnoughLvl"},
};
// clang-format on

}  // namespace game
