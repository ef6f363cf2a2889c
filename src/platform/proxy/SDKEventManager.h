/*
 * Static calls that tell the native framework what the game does or wants, and read its values
 * back as text. The class declares no fields and needs no object. Requests return void, so success
 * or failure cannot be read from the call itself. Character data has an order of its own: the
 * setters come first, then UpDataGameRoleInfo(), then a report such as LevelChange(). Getters
 * return std::string even for numbers and flags, so the caller converts the text and handles the
 * empty case.
 */
#pragma once

#include <string>
#include <vector>

#include "platform/proxy/JsonObject.h"

namespace game {

/// Everything that the maker's framework on the native side understands, on the one platform that
/// has it: messages {"eventName", "eventData"}, and named values. Elsewhere nothing is sent, and
/// every value is empty.
class SDKEventManager {
public:
    // ---- start and account ----
    static void Init();
    // The overloads differ in the number of texts: 0, 3, 4 or 5. A default for a trailing
    // parameter would make shorter calls ambiguous: if zv_sdk_type below had one, a call with
    // three arguments would match two overloads equally well.
    static void Init(SdkText is_use_https, SdkText is_in_sh_state, SdkText is_use_sh_url);
    static void Init(SdkText is_use_https, SdkText is_in_sh_state, SdkText is_use_sh_url,
                     SdkText zv_sdk_type);
    static void Init(SdkText is_use_https, SdkText is_in_sh_state, SdkText is_use_sh_url,
                     SdkText zv_sdk_type, SdkText isMainLand);
    static void CheckToken(SdkText json);
    static void Login();
    static void Logout();
    static void Exit();
    static void CloseSplash();
    static void CheckVersion();
    static void ServerLogin(SdkText serverId);
    static void ShowUserHome();
    static void ShowAccountManager();
    static void ShowFloat(SdkText type);
    static void ShowAnnouncement();
    static void SetLanguage(SdkText language);
    static void SaveGameInfo(SdkText info);
    /// Has it find out why a server cannot be reached.
    static void CheckDomain(const JsonObject& info);
    static void DoCheckObb();
    static void ErrorStorage();
    static void FaceBookLogin();
    static void NaverBind();
    static void QueryNaverBindStatus();
    static void OpenCafeForum();

    // ---- identity, age, permissions ----
    static void ShowRealNameRegister(SdkText isForce);
    static void CertificationState(SdkText age);
    static void ShowAntiAddictionQuery(SdkText isForce);
    static void CheckRequisitePermissions();
    static void CheckPermissions(const std::vector<std::string>& permissions);

    // ---- payment ----
    static void Recharge(SdkText cash, SdkText callbackInfo, SdkText callbackUrl, SdkText count,
                         SdkText orderNo, SdkText productId, SdkText shopImageName, SdkText roleId,
                         SdkText roleName, SdkText roleLevel, SdkText serverId, SdkText serverName);

    // ---- the character in play ----
    static void EnterGame();
    static void CreateRole();
    // Takes no arguments, so the character's data has to be in place beforehand. After a rise to
    // level 13 that means SetRoleLevel("13"), UpDataGameRoleInfo(), LevelChange(); without the
    // middle step the new level is not written.
    static void LevelChange();
    static void UpdataScore(SdkText userScore, SdkText topId);
    /// Writes all the values below; call it before one of the reports above.
    static void UpDataGameRoleInfo();
    // The setters of this group take std::string where Recharge() or Share() take SdkText. A
    // number has to be turned into text first, and a null char pointer must not be passed, since
    // building a std::string from one is undefined.
    static void SetCallbackInfo(const std::string& callbackInfo);
    static void SetRoleProfession(const std::string& roleProfession);
    static void SetRoleId(const std::string& roleId);
    static void SetRoleName(const std::string& roleName);
    static void SetRoleLevel(const std::string& roleLevel);
    static void SetRoleBalance(const std::string& roleBalance);
    static void SetRoleVip(const std::string& roleVip);
    static void SetRolePartyId(const std::string& rolePartyId);
    static void SetRoleCreateTime(const std::string& roleCreateTime);
    static void SetRoleLevelChangeTime(const std::string& roleLevelChangeTime);
    static void SetServerID(const std::string& serverID);
    static void SetServerName(const std::string& serverName);
    static void SetRoleParty(const std::string& roleParty);
    static void SetRoleRealNameAuth(const std::string& status);

    // ---- sharing and invitations ----
    static void Share(SdkText title, SdkText msg, SdkText url, SdkText imgUrl, SdkText imgUrlType,
                      SdkText shareType);
    static void TwitterShare(SdkText title, SdkText url, SdkText sharePath);
    static void FaceBookShare(SdkText contentUrl, SdkText localImagePath);
    static void FBInvite(SdkText appLink, SdkText strImageUrl);
    static void QueryFBFriendList();
    static void awardInviteActive(SdkText inviteCode);
    static void awardInviteInfo();
    static void awardTake(SdkText taskId);
    static void awardInfo();
    static void awardInviteRole();

    // ---- photos ----
    static void PickPhoto(SdkText quality, SdkText value);
    static void PickPhotoWithCrop(SdkText quality, SdkText value);
    // maxCount goes in front, which moves quality and value one place back compared with
    // PickPhoto(). All three have the same type, so a call with swapped arguments still compiles.
    static void MultiPickerPhoto(SdkText maxCount, SdkText quality, SdkText value);
    static void CleanPickerTempFiles();
    static void ScanMediaToPhoto(SdkText path);

    // ---- video recording ----
    static void StartRecRecord(SdkText path, SdkText env);
    static void StopRecRecord();
    // The address comes first and the file second; DoVoiceDownload() has them the other way round.
    // Both parameters have the same type, so the compiler does not notice an exchange.
    static void UploadRecRecord(SdkText uploadUrl, SdkText nativePath);
    static void CancelRecRecord(SdkText handle);

    // ---- voice ----
    static void DoVoiceRecordStart(SdkText path);
    static void DoVoiceRecordStop();
    static void DoVoiceUpload(SdkText uploadUrl);
    static void DoVoiceDownload(SdkText path, SdkText downloadUrl);
    static void DoVoicePlay(SdkText path);
    static void DoVoicePlayStop();
    static void DoVoiceTranslate(SdkText key);

    // ---- analytics of partners ----
    static void AppflyerTrackPurchaseEvent(SdkText money, SdkText contentType, SdkText contentId,
                                           SdkText currency);
    static void AppflyerTrackCompleteRegistration();
    static void AppflyerTrackCreateRoleEvent();
    static void AppflyerTrackLevelEvent(SdkText level);
    static void AppflyerTrackLoginEvent();
    static void AppflyerTrackUpdateEvent(SdkText contentId);
    static void AppflyerTrackSelfDefine(SdkText eventName);
    static void PartyBuy(SdkText itemName, SdkText itemPrice, SdkText currency);
    static void PartyRegister(SdkText signInId);
    static void PartyLogin(SdkText loginId);
    static void PartyLevel(SdkText levelId);
    static void PartyCustomEvent(SdkText key, SdkText value);
    static void PartyCustomParam(SdkText key, SdkText value);
    static void PartyDisableAdOptimize();
    static void PartySetGooglePlayAdIdFunction(SdkText adid, SdkText flag);
    static void GMSStatisticsRegister(SdkText userId, SdkText time, SdkText loginPlatform);
    // Starts with the same three texts as GMSStatisticsRegister(); the transaction's own five
    // follow, with the amount and its currency as separate arguments.
    static void GMSStatisticsTransaction(SdkText userId, SdkText time, SdkText loginPlatform,
                                         SdkText transactionId, SdkText type, SdkText cash,
                                         SdkText currency, SdkText desc);
    static void FBRegisterCompleted();
    static void FBTrackLevel(SdkText level);
    static void FBTrackBuy(SdkText price);

    // ---- the framework's own analytics ----
    static void CollectPageEvent(SdkText mId, SdkText pId, SdkText bId, SdkText extraParams,
                                 SdkText ppi, SdkText au);
    static void CollectNetworkError(SdkText errorCode, SdkText errorInfo, SdkText errorUrl);
    // Eleven texts in a row, told apart by position alone. extraParams stands before the error
    // fields here, but after url in CollectGameDownload() and CollectGameStart(), so an argument
    // list copied from one to another may compile and still put values under the wrong names.
    static void CollectGameBehaviour(SdkText eventType, SdkText moduleId, SdkText pageId,
                                     SdkText buttonId, SdkText extraParams, SdkText type,
                                     SdkText errorCode, SdkText errorInfo, SdkText url,
                                     SdkText funnel, SdkText isMainLand);
    static void CollectGameDownload(SdkText eventType, SdkText patchId, SdkText processState,
                                    SdkText errorCode, SdkText errorInfo, SdkText url,
                                    SdkText extraParams, SdkText isMainLand);
    static void CollectGameStart(SdkText eventId, SdkText startUpType, SdkText errorCode,
                                 SdkText errorInfo, SdkText url, SdkText extraParams,
                                 SdkText isMainLand);

    // ---- values of the device and the framework ----
    static std::string GetChannelCode();
    static std::string GetChannelVersion();
    static std::string GetProductCode();
    static std::string GetProjectId();
    static std::string GetDeviceID();
    static std::string GetIMEI();
    static std::string GetAdCode();
    static std::string GetSystemVersion();
    static std::string GetVersionName();
    // Text, so a comparison by size needs a conversion first: as strings, "10" sorts before "9".
    static std::string GetVersionCode();
    static std::string GetDeviceModel();
    static std::string GetDeviceMac();
    static std::string GetPralixId();
    static std::string GetCrcValue();
    /// "0" when all permissions that the game needs are granted.
    static std::string GetHasRequisiteSelfPermissions();
    static std::string GetFirstReportTime();
    static std::string GetGameInfo();
    // Text and not bool, so there are more cases than yes and no: on platforms without the
    // framework it is empty, and a test against one expected word takes that for the opposite
    // answer.
    static std::string GetIsEmulator();
    // Catch the empty text before converting: std::stoi("") throws std::invalid_argument, and
    // empty is what comes back where the framework does not exist. The same holds for the sizes
    // and the duration below.
    static std::string GetBatteryLevel();
    static std::string GetSDTotalSize();
    static std::string GetSDAvailableSize();
    static std::string GetRecRecordState();
    static std::string GetRecLastVideoDuration();
    static std::string GetRecLastVideoFileSize();
    static std::string GetSDKUid();
    static std::string GetObbPath();
    static std::string GetFBIsLogin();
};

}  // namespace game
