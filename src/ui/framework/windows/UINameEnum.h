#pragma once

#include <cstdint>

// The windows by their names and numbers, which scripts and tables share. Scripts may have more:
// whatever they know is a window.
#define GAME_WINDOWS(WINDOW)                   \
    WINDOW(LoginUI, 1)                         \
    WINDOW(InGameUI, 2)                        \
    WINDOW(CharPropWindowUI, 10)               \
    WINDOW(TaskWindowUI, 11)                   \
    WINDOW(EquipEnhanceWindowUI, 12)           \
    WINDOW(TeamWindowUI, 13)                   \
    WINDOW(DuplicateWindowUI, 14)              \
    WINDOW(DuplicateEndWindowUI, 15)           \
    WINDOW(GodHeadWindowUI, 16)                \
    WINDOW(MainSysWindowUI, 17)                \
    WINDOW(PetSysWindowUI, 18)                 \
    WINDOW(SkillSysWindowUI, 19)               \
    WINDOW(FruitWindowUI, 20)                  \
    WINDOW(LoadWindowUI, 21)                   \
    WINDOW(NPCWindowUI, 22)                    \
    WINDOW(EmptyWindowUI, 23)                  \
    WINDOW(HorseWindowUI, 24)                  \
    WINDOW(BagSysWindowUI, 25)                 \
    WINDOW(ChatWindowUI, 26)                   \
    WINDOW(FriendsWindowUI, 27)                \
    WINDOW(GuildWindowUI, 28)                  \
    WINDOW(InDuplicateUI, 29)                  \
    WINDOW(TransferWindowUI, 30)               \
    WINDOW(DuplicatePreTime, 31)               \
    WINDOW(MapWindowUI, 32)                    \
    WINDOW(RankListWindowUI, 33)               \
    WINDOW(SystemSettingsWindowUI, 34)         \
    WINDOW(MergeWindowUI, 35)                  \
    WINDOW(ShopWindowUI, 36)                   \
    WINDOW(DailyTaskPanel, 37)                 \
    WINDOW(ChargeWindowUI, 38)                 \
    WINDOW(WaitPopPanel, 50)                   \
    WINDOW(NorPopPanel, 51)                    \
    WINDOW(GMPopPanel, 52)                     \
    WINDOW(DeadPopPanel, 53)                   \
    WINDOW(_Dummy_SysSetPopPanel, 54)          \
    WINDOW(TipsPopPanel, 55)                   \
    WINDOW(ItemPopPanel, 56)                   \
    WINDOW(QuickSellPopPanel, 57)              \
    WINDOW(OpenBagPopPanel, 58)                \
    WINDOW(GemCombinePopPanel, 59)             \
    WINDOW(TeamOperationPopPanel, 60)          \
    WINDOW(TeamSetAimPopPanel, 61)             \
    WINDOW(TeamMemberReadyStatePopPanel, 62)   \
    WINDOW(FruitKnapsack, 63)                  \
    WINDOW(PetLvlUpdPopPanel, 64)              \
    WINDOW(SkillDescPopPanel, 65)              \
    WINDOW(PKModePopPanel, 66)                 \
    WINDOW(TempBagPopWindow, 67)               \
    WINDOW(GuildOperationPopPanel, 68)         \
    WINDOW(GuildWarePopPanel, 69)              \
    WINDOW(GuildStoragePopPanel, 70)           \
    WINDOW(FriendApplyPopPanel, 71)            \
    WINDOW(DupUpPropPopPanel, 72)              \
    WINDOW(OperateUpPropPopPanel, 73)          \
    WINDOW(ShowPlayerInfoPopPanel, 75)         \
    WINDOW(ItemSelectPanel, 76)                \
    WINDOW(DailyCalendarPanel, 77)             \
    WINDOW(DailyActivityInfoPanel, 78)         \
    WINDOW(EctypePanelUI, 79)                  \
    WINDOW(TeamWindowSelectLevel, 80)          \
    WINDOW(TeamBroadcastUI, 90)                \
    WINDOW(ItemSourcePanel, 95)                \
    WINDOW(GodMonsterPanel, 100)               \
    WINDOW(Login, 105)                         \
    WINDOW(CharacterSelect, 106)               \
    WINDOW(CreateCharacter, 107)               \
    WINDOW(Prepare, 108)                       \
    WINDOW(ServerList, 109)                    \
    WINDOW(GetTitleWindowUI, 118)              \
    WINDOW(OpenFuncPopPanel, 220)              \
    WINDOW(GuideWindowUI, 221)                 \
    WINDOW(FriendOperateFuncUI, 222)           \
    WINDOW(ModelShowPanel, 226)                \
    WINDOW(MergerMaterialsDescPopPanel, 227)   \
    WINDOW(FuncTipPanel, 228)                  \
    WINDOW(AnnouncementPanel, 230)             \
    WINDOW(LoginInterim, 231)                  \
    WINDOW(ItemPlusPanel, 233)                 \
    WINDOW(ChatFuncFacePanel, 234)             \
    WINDOW(TeamMemberPanel, 235)               \
    WINDOW(TeamMatchingPanel, 238)             \
    WINDOW(TeamWaitingSurePanel, 239)          \
    WINDOW(InvitePopPanel, 241)                \
    WINDOW(ApplyPopPanel, 243)                 \
    WINDOW(GuildTechnologyPopPanel, 247)       \
    WINDOW(PelornPopWindow, 250)               \
    WINDOW(BossReliveTipPanel, 256)            \
    WINDOW(ConfigEnvironPanel, 257)            \
    WINDOW(GodnessFindMasterWindow, 259)       \
    WINDOW(GuildDuplicatePreTime, 263)         \
    WINDOW(DescPopPanel, 268)                  \
    WINDOW(GuildHallPopPanel, 269)             \
    WINDOW(GuildBossPopPanel, 270)             \
    WINDOW(RecycleEquipPopPanel, 272)          \
    WINDOW(GetItemPopPanel, 275)               \
    WINDOW(FindTreasureWindowUI, 276)          \
    WINDOW(FindTreasureFruitPreviewPanel, 277) \
    WINDOW(FirstRechargePopPanel, 278)         \
    WINDOW(FindTreasureWarehouseBagPanel, 279) \
    WINDOW(DupCountDownPopUI, 280)             \
    WINDOW(PPTAnimPlayer, 291)                 \
    WINDOW(NewApkDowmPanel, 294)               \
    WINDOW(NvShenChildPanel, 296)              \
    WINDOW(XieyiPanel, 298)                    \
    WINDOW(ShenqiTipsPopPanel, 301)            \
    WINDOW(KillNotificationPopPanel, 302)      \
    WINDOW(NvShenRisePanel, 308)               \
    WINDOW(FittingRoomPanel, 314)              \
    WINDOW(GuildAnswerPopPanel, 336)           \
    WINDOW(DownExResPanel, 356)                \
    WINDOW(DisconnectedNetworkPopPanel, 357)   \
    WINDOW(SilentDownloadAwardPanel, 358)      \
    WINDOW(DownExResLuaPanel, 391)

namespace game {

class UINameEnum {
public:
#define WINDOW(name, number) name = (number),
    enum Name : std::int32_t { GAME_WINDOWS(WINDOW) };
#undef WINDOW
};

}  // namespace game
