/*
 * Gives the core the names, as text, by which it finds classes and methods of the hot-update
 * module. A class constant and a method constant go together into CallHotfixStatic or
 * ILMethodHelper::GetILStaticMethod, which look both up while the game runs. The compiler cannot
 * check them against the module, so a string changed on one side alone shows up as a failed call.
 * The middle part of a method constant's name tells which class it goes with, and ILDefine itself
 * is just a scope for the constants.
 */
#pragma once

namespace game {

/// The classes and methods of the hot-update module that the core calls. docs/scripting.md tells
/// what each one gets and gives.
class ILDefine {
public:
    // Class names carry the "Hotfix." prefix, while the method names further down are bare. The
    // whole string is the key of the lookup, so "FindTargetAction" without the prefix would be
    // another class.
    static constexpr const char* ILClassName_FindTargetAction = "Hotfix.FindTargetAction";
    static constexpr const char* ILClassName_GhostCloned = "Hotfix.GhostCloned";
    // GhostFlyingObj and GhostFlyingObjFacade are two classes, and the method constants below
    // belong to the facade. Passing the shorter name would look for SetFlyingObjOwner in the wrong
    // class.
    static constexpr const char* ILClassName_GhostFlyingObj = "Hotfix.GhostFlyingObj";
    static constexpr const char* ILClassName_GhostFlyingObjFacade = "Hotfix.GhostFlyingObjFacade";
    static constexpr const char* ILClassName_GhostItem = "Hotfix.GhostItem";
    static constexpr const char* ILClassName_GhostItemFacade = "Hotfix.GhostItemFacade";
    static constexpr const char* ILClassName_GhostLeapFacade = "Hotfix.GhostLeapFacade";
    static constexpr const char* ILClassName_LeapComponent = "Hotfix.LeapComponent";
    static constexpr const char* ILClassName_GhostNPC = "Hotfix.GhostNPC";
    static constexpr const char* ILClassName_GhostNPCFacade = "Hotfix.GhostNPCFacade";
    static constexpr const char* ILClassName_GhostPet = "Hotfix.GhostPet";
    static constexpr const char* ILClassName_GhostPetFacade = "Hotfix.GhostPetFacade";
    static constexpr const char* ILClassName_GhostShenqi = "Hotfix.GhostShenqi";
    static constexpr const char* ILClassName_GhostSkill = "Hotfix.GhostSkill";
    static constexpr const char* ILClassName_GhostSummon = "Hotfix.GhostSummon";
    static constexpr const char* ILClassName_GuardMgrFacade = "Hotfix.GuardMgrFacade";
    static constexpr const char* ILClassName_HandleQuestAction = "Hotfix.HandleQuestAction";
    static constexpr const char* ILClassName_HeadTitleFunction = "Hotfix.HeadTitleFunction";
    static constexpr const char* ILClassName_HeadTitleFacade = "Hotfix.HeadTitleFacade";
    static constexpr const char* ILClassName_HotfixEntry = "Hotfix.HotfixEntry";
    // The constant says Comp but the class is RandomMsgComponent, so search the scripts for the
    // string and not for the constant's name.
    static constexpr const char* ILClassName_RandomMsgComp = "Hotfix.RandomMsgComponent";
    static constexpr const char* ILClassName_RandomMsgFacade = "Hotfix.RandomMsgFacade";
    static constexpr const char* ILClassName_SceneTarget = "Hotfix.SceneTarget";
    static constexpr const char* ILClassName_SceneTargetFacade = "Hotfix.SceneTargetFacade";
    static constexpr const char* ILClassName_ShenqiMgrFacade = "Hotfix.ShenqiMgrFacade";
    static constexpr const char* ILClassName_SummonMgrFacade = "Hotfix.SummonMgrFacade";

    // These go with ILClassName_HotfixEntry. CallHotfixStatic turns the pair into a search for
    // "Entry" in "Hotfix.HotfixEntry" and the handle is kept under these two strings, so later
    // calls skip the search in the module.
    static constexpr const char* ILFuncName_HotfixEntry_Entry = "Entry";
    static constexpr const char* ILFuncName_HotfixEntry_OnUpdate = "OnUpdate";
    static constexpr const char* ILFuncName_HotfixEntry_OnLateUpdate = "OnLateUpdate";
    static constexpr const char* ILFuncName_HotfixEntry_ApplicationInitialize =
        "ApplicationInitialize";
    static constexpr const char* ILFuncName_HotfixEntry_LogoutGame = "LogoutGame";
    static constexpr const char* ILFuncName_HotfixEntry_LoginGame = "LoginGame";
    static constexpr const char* ILFuncName_HotfixEntry_OnApplicationQuit = "OnApplicationQuit";

    static constexpr const char* ILFuncName_GhostNPCFacade_PlayerIdle2Anim = "PlayerIdle2Anim";
    // The text is matched as it stands, so a change of spelling here needs the same change in the
    // scripts.
    static constexpr const char* ILFuncName_GhostNPCFacade_AddTaskStateModle = "AddTaskStateModle";
    static constexpr const char* ILFuncName_GhostNPCFacade_CheckNpcDis = "CheckNpcDis";
    static constexpr const char* ILFuncName_GhostNPCFacade_SetNpcModel = "SetNpcModel";

    // CallHotfixStatic takes the parameter count from the arguments given, so one argument makes
    // it 1. The first successful lookup fixes that count for the kept handle; a later call with
    // two arguments is then refused and ends as a logged error.
    static constexpr const char* ILFuncName_GhostPetFacade_GetPetOwnerEid = "GetPetOwnerEid";
    static constexpr const char* ILFuncName_GhostPetFacade_RefreshPetAtkSpeed =
        "RefreshPetAtkSpeed";

    static constexpr const char* ILFuncName_GhostFlyingObjFacade_SetFlyingObjOwner =
        "SetFlyingObjOwner";
    // Asked for as a number through CallHotfixStatic, a missing module or a failed call reads as
    // 0, so 0 is no proof that the module has answered.
    static constexpr const char* ILFuncName_GhostFlyingObjFacade_GetFlyingObjLifeTime =
        "GetFlyingObjLifeTime";

    static constexpr const char* ILFuncName_GhostItemFacade_HandleFetch = "HandleFetch";
    static constexpr const char* ILFuncName_GhostItemFacade_SetPickMsgState = "SetPickMsgState";
    static constexpr const char* ILFuncName_GhostItemFacade_GetItemId = "GetItemId";

    static constexpr const char* ILFuncName_GhostLeapFacade_GhostLeap = "GhostLeap";
    static constexpr const char* ILFuncName_GhostLeapFacade_CustomLeap = "CustomLeap";
    static constexpr const char* ILFuncName_GhostLeapFacade_GhostLeapStart = "GhostLeapStart";
    static constexpr const char* ILFuncName_GhostLeapFacade_CheckRandomState = "CheckRandomState";

    // With a pointer type as the result, CallHotfixStatic gives null when there is no module or
    // the call fails, so callers need a null check.
    static constexpr const char* ILFuncName_GuardMgrFacade_GetGuardObject = "GetGuardObject";

    // Called without a result type, a method of this group can show a failure in the log alone;
    // the core goes on as if it had worked.
    static constexpr const char* ILFuncName_HeadTitleFacade_SetRandomMsg = "SetRandomMsg";
    static constexpr const char* ILFuncName_HeadTitleFacade_SetNameObjActive = "SetNameObjActive";
    static constexpr const char* ILFuncName_HeadTitleFacade_SetName = "SetName";
    static constexpr const char* ILFuncName_HeadTitleFacade_SetOffLineState = "SetOffLineState";
    static constexpr const char* ILFuncName_HeadTitleFacade_SetNameColor = "SetNameColor";
    static constexpr const char* ILFuncName_HeadTitleFacade_SetHeadPosition = "SetHeadPosition";
    static constexpr const char* ILFuncName_HeadTitleFacade_ShowScore = "ShowScore";
    static constexpr const char* ILFuncName_HeadTitleFacade_SetGuildName = "SetGuildName";
    static constexpr const char* ILFuncName_HeadTitleFacade_SetGuildNameState = "SetGuildNameState";
    static constexpr const char* ILFuncName_HeadTitleFacade_SetDesignation = "SetDesignation";
    static constexpr const char* ILFuncName_HeadTitleFacade_SetDesignationState =
        "SetDesignationState";
    static constexpr const char* ILFuncName_HeadTitleFacade_SetBossOwner = "SetBossOwner";
    static constexpr const char* ILFuncName_HeadTitleFacade_SetShowType = "SetShowType";
    static constexpr const char* ILFuncName_HeadTitleFacade_RevertShowType = "RevertShowType";
    static constexpr const char* ILFuncName_HeadTitleFacade_SetDeduction = "SetDeduction";
    static constexpr const char* ILFuncName_HeadTitleFacade_ShowItemName = "ShowItemName";
    static constexpr const char* ILFuncName_HeadTitleFacade_SetNameFontSize = "SetNameFontSize";
    static constexpr const char* ILFuncName_HeadTitleFacade_OnPressNpcTalk = "OnPressNpcTalk";
    static constexpr const char* ILFuncName_HeadTitleFacade_SetServerName = "SetServerName";
    static constexpr const char* ILFuncName_HeadTitleFacade_SetHpAmount = "SetHpAmount";
    static constexpr const char* ILFuncName_HeadTitleFacade_SetShowObjName = "SetShowObjName";
    static constexpr const char* ILFuncName_HeadTitleFacade_SetNpcShowState = "SetNpcShowState";
    // The same text as ILFuncName_ILGhostBaseBridge_AddHeadTitle. The two do not clash, since kept
    // handles are grouped by class name first.
    static constexpr const char* ILFuncName_HeadTitleFacade_AddHeadTitle = "AddHeadTitle";
    static constexpr const char* ILFuncName_HeadTitleFacade_UpdateShowObjPosition =
        "UpdateShowObjPosition";

    // No class constant in this list has the ILGhostBaseBridge part. Unlike for the facade groups,
    // the class has to come from the caller, for example from the object given to
    // ILMethodHelper::GetILInstanceMethod.
    static constexpr const char* ILFuncName_ILGhostBaseBridge_SetGhostBase = "SetGhostBase";
    static constexpr const char* ILFuncName_ILGhostBaseBridge_Initialize = "Initialize";
    static constexpr const char* ILFuncName_ILGhostBaseBridge_BeforeDispose = "BeforeDispose";
    static constexpr const char* ILFuncName_ILGhostBaseBridge_Dispose = "Dispose";
    static constexpr const char* ILFuncName_ILGhostBaseBridge_Destroy = "Destroy";
    // The string begins with "get_", which the constant's name leaves out; a lookup of plain
    // "ShowName" would ask for a different method.
    static constexpr const char* ILFuncName_ILGhostBaseBridge_ShowName = "get_ShowName";
    static constexpr const char* ILFuncName_ILGhostBaseBridge_OnClickMe = "OnClickMe";
    static constexpr const char* ILFuncName_ILGhostBaseBridge_AddHeadTitle = "AddHeadTitle";
    static constexpr const char* ILFuncName_ILGhostBaseBridge_OnModelLoaded = "OnModelLoaded";
    static constexpr const char* ILFuncName_ILGhostBaseBridge_playAction = "playAction";
    static constexpr const char* ILFuncName_ILGhostBaseBridge_IgnoreClick = "IgnoreClick";

    static constexpr const char* ILFuncName_SceneTargetFacade_ResetSceneTargetInfo =
        "ResetSceneTargetInfo";
    static constexpr const char* ILFuncName_SceneTargetFacade_ResetSceneTargetPos =
        "ResetSceneTargetPos";
    static constexpr const char* ILFuncName_SceneTargetFacade_CheckSceneTarget = "CheckSceneTarget";
    static constexpr const char* ILFuncName_SceneTargetFacade_DectectTargetInfo =
        "DectectTargetInfo";

    // So general a name is clear only together with its class: pair it with
    // ILClassName_ShenqiMgrFacade.
    static constexpr const char* ILFuncName_ShenqiMgrFacade_Clear = "Clear";

    static constexpr const char* ILFuncName_SummonMgrFacade_DelSummonById = "DelSummonById";
    // Through CallHotfixStatic with a bool result, false can be the module's answer or the sign of
    // a failed call; the log tells them apart.
    static constexpr const char* ILFuncName_SummonMgrFacade_ContainSummonById = "ContainSummonById";
    static constexpr const char* ILFuncName_SummonMgrFacade_GetSummonById = "GetSummonById";
};

}  // namespace game
