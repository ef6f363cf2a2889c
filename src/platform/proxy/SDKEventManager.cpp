/*
 * Puts the game's requests to the maker's framework into the form that SDKProxyManager takes.
 * Actions become one JSON message with an "eventName" and often an "eventData", built by the two
 * Send helpers. Values of the character go out one at a time through Hub::Set, and values of the
 * device and the framework are read by name through Hub::Get. The methods that send return
 * nothing; answers such as those to doLogin, doLogout and doPay are handled in ProxyEvent.
 */
#include "platform/proxy/SDKEventManager.h"

#include <fmt/format.h>

#include "data/player/PlayerInfoMgr.h"
#include "net/socket/Session.h"
#include "platform/proxy/SDKProxyManager.h"
#include "script/mediators/LuaGuildMediator.h"

namespace game {

namespace {

using Hub = SDKProxyManager;

// The message has no "eventData" member at all, as in {"eventName": "doCheckVersion"}. The other
// Send writes that member even when it is empty.
void Send(const char* eventName) { Hub::Send(JsonObject{{"eventName", eventName}}); }

// The data becomes a nested object, not a text with JSON in it. ServerLogin("7") gives
// {"eventName": "doServerLogin", "eventData": {"ServerID": "7"}}.
void Send(const char* eventName, const JsonObject& eventData) {
    Hub::Send(JsonObject{{"eventName", eventName}, {"eventData", eventData.ToValue()}});
}

}  // namespace

// ---- start and account ----

void SDKEventManager::Init() { Send("doInit"); }

// The overloads of Init differ in which members exist. This one sends no "zv_sdk_type", whereas
// the next one, called with that argument left out, sends it as null.
void SDKEventManager::Init(SdkText is_use_https, SdkText is_in_sh_state, SdkText is_use_sh_url) {
    // The arguments have to reach Member as SdkText itself, since its constructor compares the
    // exact type to turn a text that was left out into null. The key stays in the message in that
    // case.
    Send("doInit", {{"is_use_https", is_use_https},
                    {"is_in_sh_state", is_in_sh_state},
                    {"is_use_sh_url", is_use_sh_url}});
}

void SDKEventManager::Init(SdkText is_use_https, SdkText is_in_sh_state, SdkText is_use_sh_url,
                           SdkText zv_sdk_type) {
    Send("doInit", {{"is_use_https", is_use_https},
                    {"is_in_sh_state", is_in_sh_state},
                    {"is_use_sh_url", is_use_sh_url},
                    {"zv_sdk_type", zv_sdk_type}});
}

// The longest form adds "isMainLand" as a fifth member. All five parameters have the same type, so
// two swapped arguments still compile.
void SDKEventManager::Init(SdkText is_use_https, SdkText is_in_sh_state, SdkText is_use_sh_url,
                           SdkText zv_sdk_type, SdkText isMainLand) {
    Send("doInit", {{"is_use_https", is_use_https},
                    {"is_in_sh_state", is_in_sh_state},
                    {"is_use_sh_url", is_use_sh_url},
                    {"zv_sdk_type", zv_sdk_type},
                    {"isMainLand", isMainLand}});
}

// The token is JSON but travels as a plain text in one member, so its quotes are escaped in the
// message and the receiver has to parse it a second time.
void SDKEventManager::CheckToken(SdkText json) { Send("doCheckToken", {{"tokenJson", json}}); }
// The empty braces make an empty JsonObject and so choose the second Send: "eventData" is there,
// as {}. Without them the first Send would be chosen and the member would be gone. Logout, Exit
// and CloseSplash do the same.
void SDKEventManager::Login() { Send("doLogin", {}); }
// An answer named "doLogout" comes to ProxyEvent, which passes it to SdkManager::AnswerLogout
// unless the account is already logged out.
void SDKEventManager::Logout() { Send("doLogout", {}); }
void SDKEventManager::Exit() { Send("doExit", {}); }
void SDKEventManager::CloseSplash() { Send("doCloseSplash", {}); }
void SDKEventManager::CheckVersion() { Send("doCheckVersion"); }

// The key is "ServerID" here, but "serverId" in the message of Recharge; the two spellings aren't
// interchangeable within one message.
void SDKEventManager::ServerLogin(SdkText serverId) {
    Send("doServerLogin", {{"ServerID", serverId}});
}

void SDKEventManager::ShowUserHome() { Send("doShowUserHome"); }
void SDKEventManager::ShowAccountManager() { Send("doShowAccountManager"); }
void SDKEventManager::ShowFloat(SdkText type) { Send("doShowFloat", {{"type", type}}); }
void SDKEventManager::ShowAnnouncement() { Send("doShowAnnouncement"); }

void SDKEventManager::SetLanguage(SdkText language) {
    Send("setLanguage", {{"language", language}});
}

// The info goes out as a text, unlike in CheckDomain, where a member of the same name holds an
// object.
void SDKEventManager::SaveGameInfo(SdkText info) { Send("saveGameInfo", {{"info", info}}); }

// ToValue keeps the info an object inside the data: {"info": {...}}. Serializing it first would
// send a text in its place.
void SDKEventManager::CheckDomain(const JsonObject& info) {
    Send("checkDomain", {{"info", info.ToValue()}});
}

void SDKEventManager::DoCheckObb() { Send("doCheckObb"); }
void SDKEventManager::ErrorStorage() { Send("doErrorStorage"); }
void SDKEventManager::FaceBookLogin() { Send("doFaceBookLogin"); }
void SDKEventManager::NaverBind() { Send("doNaverBind"); }
void SDKEventManager::QueryNaverBindStatus() { Send("doQueryNaverBindStatus"); }
void SDKEventManager::OpenCafeForum() { Send("doOpenCafeForum"); }

// ---- identity, age, permissions ----

void SDKEventManager::ShowRealNameRegister(SdkText isForce) {
    Send("doShowRealNameRegister", {{"isForce", isForce}});
}

void SDKEventManager::CertificationState(SdkText age) {
    Send("doCertificationState", {{"age", age}});
}

void SDKEventManager::ShowAntiAddictionQuery(SdkText isForce) {
    Send("doShowAntiAddictionQuery", {{"isForce", isForce}});
}

// ProxyEvent takes the answer under this same name and sends EVENT_BEGIN_SPLASH whatever the code
// is.
void SDKEventManager::CheckRequisitePermissions() { Send("doCheckRequisitePermissions"); }

void SDKEventManager::CheckPermissions(const std::vector<std::string>& permissions) {
    // The names become one text with a backquote between them, so two names have one backquote and
    // a single name has none. An empty list gives an empty text, not null. A name that held a
    // backquote itself would look like two.
    Send("doCheckPermissions", {{"permissions", fmt::to_string(fmt::join(permissions, "`"))}});
}

// ---- payment ----

void SDKEventManager::Recharge(SdkText cash, SdkText callbackInfo, SdkText callbackUrl,
                               SdkText count, SdkText orderNo, SdkText productId,
                               SdkText shopImageName, SdkText roleId, SdkText roleName,
                               SdkText roleLevel, SdkText serverId, SdkText serverName) {
    // Amounts and counts are texts and pass through unchanged, with no check here. The twelve
    // parameters share one type, so only their order keeps, say, orderNo and productId apart. The
    // answer comes to ProxyEvent::OnPyxSDKHand as 0 or 1.
    Send("doPay", {{"cash", cash},
                   {"callbackInfo", callbackInfo},
                   {"callbackUrl", callbackUrl},
                   {"count", count},
                   {"orderNo", orderNo},
                   {"productId", productId},
                   {"shopImageName", shopImageName},
                   {"roleId", roleId},
                   {"roleName", roleName},
                   {"roleLevel", roleLevel},
                   {"serverId", serverId},
                   {"serverName", serverName}});
}

// ---- the character in play ----

void SDKEventManager::EnterGame() { Send("updateRoleInfo", {{"Name", "EnterGame"}}); }
// EnterGame, CreateRole and LevelChange share the event "updateRoleInfo" and are told apart by
// "Name" alone. The message holds nothing about the character; those values go out through the
// setters that UpDataGameRoleInfo calls.
void SDKEventManager::CreateRole() { Send("updateRoleInfo", {{"Name", "CreateRole"}}); }
// The "Name" doesn't follow the method's name here, as it does in the two methods above.
void SDKEventManager::LevelChange() { Send("updateRoleInfo", {{"Name", "statistic_level_event"}}); }

void SDKEventManager::UpdataScore(SdkText userScore, SdkText topId) {
    Send("doUpdataScore", {{"userScore", userScore}, {"topId", topId}});
}

// Collects what the game knows of the character in play and passes it on, one setter per value.
// Numbers are turned into texts on the way, since Hub::Set is given strings.
void SDKEventManager::UpDataGameRoleInfo() {
    // Both login records are dereferenced without a check, so a character and a server must have
    // been chosen before this is called.
    const PlayerInfo& role = *Session::mLoginCharInfo;
    const SvrInfo& server = *Session::mLoginSvrInfo;
    PlayerInfoMgr& player = PlayerInfoMgr::Instance();
    // Read once and kept, because the id is needed twice below: for the test against 0 and for the
    // text.
    const std::int64_t guild = player.getEntityPAttr("attr_guild_id");

    // The callback info is the character's pid, the same number that SetRoleId gets two lines
    // further down.
    SetCallbackInfo(std::to_string(role.pid));
    SetRoleProfession(std::to_string(role.mclass));
    SetRoleId(std::to_string(role.pid));
    SetRoleName(role.PlayerName);
    SetRoleLevel(std::to_string(role.level));
    SetRoleBalance(std::to_string(player.mDiamonds()));
    SetRoleVip(std::to_string(player.getEntityPAttr("attr_vip_level")));
    // The id 0 stands for no guild and goes out as an empty text, not as "0"; the id 1024 goes out
    // as "1024".
    SetRolePartyId(guild == 0 ? std::string() : std::to_string(guild));
    SetRoleCreateTime(std::to_string(player.getEntityPAttr("attr_create_role_time")));
    // This is the world time read at this call; no stored time of a level change is used.
    SetRoleLevelChangeTime(std::to_string(PlayerInfoMgr::getWorldTime()));
    SetServerID(std::to_string(server.serverId));
    SetServerName(server.serverName);
    // The guild's name is optional, and without one an empty text is set. The setter is called
    // either way, so the name of a guild that was left doesn't stay behind.
    SetRoleParty(LuaGuildMediator::GetGuildName().value_or(""));
    SetRoleRealNameAuth("");
}

// Like the other setters, it takes a string and not an SdkText: a value can be empty, but it can't
// be left out as null.
void SDKEventManager::SetCallbackInfo(const std::string& callbackInfo) {
    Hub::Set("CallbackInfo", callbackInfo);
}

void SDKEventManager::SetRoleProfession(const std::string& roleProfession) {
    Hub::Set("RoleProfession", roleProfession);
}

void SDKEventManager::SetRoleId(const std::string& roleId) { Hub::Set("RoleId", roleId); }
void SDKEventManager::SetRoleName(const std::string& roleName) { Hub::Set("RoleName", roleName); }

void SDKEventManager::SetRoleLevel(const std::string& roleLevel) {
    Hub::Set("RoleLevel", roleLevel);
}

void SDKEventManager::SetRoleBalance(const std::string& roleBalance) {
    Hub::Set("RoleBalance", roleBalance);
}

void SDKEventManager::SetRoleVip(const std::string& roleVip) { Hub::Set("RoleVip", roleVip); }

void SDKEventManager::SetRolePartyId(const std::string& rolePartyId) {
    Hub::Set("RolePartyId", rolePartyId);
}

void SDKEventManager::SetRoleCreateTime(const std::string& roleCreateTime) {
    Hub::Set("RoleCreateTime", roleCreateTime);
}

void SDKEventManager::SetRoleLevelChangeTime(const std::string& roleLevelChangeTime) {
    Hub::Set("RoleLevelChangeTime", roleLevelChangeTime);
}

// Hub::Set gets the name without the "Set" of the method. The capitals count: it is "ServerID",
// not "ServerId".
void SDKEventManager::SetServerID(const std::string& serverID) { Hub::Set("ServerID", serverID); }

void SDKEventManager::SetServerName(const std::string& serverName) {
    Hub::Set("ServerName", serverName);
}

void SDKEventManager::SetRoleParty(const std::string& roleParty) {
    Hub::Set("RoleParty", roleParty);
}

void SDKEventManager::SetRoleRealNameAuth(const std::string& status) {
    Hub::Set("RoleRealNameAuth", status);
}

// ---- sharing and invitations ----

void SDKEventManager::Share(SdkText title, SdkText msg, SdkText url, SdkText imgUrl,
                            SdkText imgUrlType, SdkText shareType) {
    // The six members carry the names of the parameters. A caller that has no picture can leave
    // imgUrl and imgUrlType out, and both keys are then sent as null.
    Send("doShare", {{"title", title},
                     {"msg", msg},
                     {"url", url},
                     {"imgUrl", imgUrl},
                     {"imgUrlType", imgUrlType},
                     {"shareType", shareType}});
}

void SDKEventManager::TwitterShare(SdkText title, SdkText url, SdkText sharePath) {
    Send("twitterShare", {{"title", title}, {"url", url}, {"sharePath", sharePath}});
}

void SDKEventManager::FaceBookShare(SdkText contentUrl, SdkText localImagePath) {
    // Only the link and the picture come from the caller, the latter under "imagePath" and not
    // under the parameter's name. The other two members are fixed here.
    Send("faceBookShare",
         {{"text", ""}, {"imgUrl", ""}, {"contentUrl", contentUrl}, {"imagePath", localImagePath}});
}

void SDKEventManager::FBInvite(SdkText appLink, SdkText strImageUrl) {
    Send("inviteFbFriends", {{"appLink", appLink}, {"strImageUrl", strImageUrl}});
}

void SDKEventManager::QueryFBFriendList() { Send("requestFbFriendList"); }

// The award calls carry a fixed "mouseEvent" in their data besides the outer "eventName". The two
// names belong together, so a new award call needs both.
void SDKEventManager::awardInviteActive(SdkText inviteCode) {
    Send("doAwardInviteActive", {{"mouseEvent", "mouseInviteActive"}, {"inviteCode", inviteCode}});
}

void SDKEventManager::awardInviteInfo() {
    Send("doAwardInviteInfo", {{"mouseEvent", "mouseInviteInfo"}});
}

void SDKEventManager::awardTake(SdkText taskId) {
    Send("doAwardTake", {{"mouseEvent", "mouseAwardTake"}, {"taskId", taskId}});
}

void SDKEventManager::awardInfo() { Send("doAwardInfo", {{"mouseEvent", "mouseAwardInfo"}}); }

void SDKEventManager::awardInviteRole() {
    // This pair can't be derived from the method's name: "doAwardInviteRole" goes with
    // "mouseOfflineRoleList".
    Send("doAwardInviteRole", {{"mouseEvent", "mouseOfflineRoleList"}});
}

// ---- photos ----

void SDKEventManager::PickPhoto(SdkText quality, SdkText value) {
    Send("doPickPhoto", {{"quality", quality}, {"value", value}});
}

// The data is the same as for PickPhoto; only the event name asks for the crop.
void SDKEventManager::PickPhotoWithCrop(SdkText quality, SdkText value) {
    Send("doPickPhotoWithCrop", {{"quality", quality}, {"value", value}});
}

void SDKEventManager::MultiPickerPhoto(SdkText maxCount, SdkText quality, SdkText value) {
    // The largest number of pictures is a text like the other values, so a script passes "9" and
    // not 9.
    Send("doMultiPickerPhoto", {{"maxCount", maxCount}, {"quality", quality}, {"value", value}});
}

void SDKEventManager::CleanPickerTempFiles() { Send("doCleanPickerTempFiles"); }

void SDKEventManager::ScanMediaToPhoto(SdkText path) {
    Send("doScanMediaToPhoto", {{"path", path}});
}

// ---- video recording ----

void SDKEventManager::StartRecRecord(SdkText path, SdkText env) {
    Send("startRecRecord", {{"path", path}, {"env", env}});
}

void SDKEventManager::StopRecRecord() { Send("stopRecRecord"); }

// Only the address and the path are sent, not the video itself, so the file has to be readable by
// the native side under that path.
void SDKEventManager::UploadRecRecord(SdkText uploadUrl, SdkText nativePath) {
    Send("doUploadRecRecord", {{"uploadUrl", uploadUrl}, {"nativePath", nativePath}});
}

void SDKEventManager::CancelRecRecord(SdkText handle) {
    Send("doCancelRecRecord", {{"handle", handle}});
}

// ---- voice ----

void SDKEventManager::DoVoiceRecordStart(SdkText path) {
    Send("doVoiceRecordStart", {{"path", path}});
}

void SDKEventManager::DoVoiceRecordStop() { Send("doVoiceRecordStop"); }

void SDKEventManager::DoVoiceUpload(SdkText uploadUrl) {
    Send("doVoiceUpload", {{"uploadUrl", uploadUrl}});
}

// The path comes before the address here, while UploadRecRecord takes the address first. Both are
// texts, so a mix-up compiles.
void SDKEventManager::DoVoiceDownload(SdkText path, SdkText downloadUrl) {
    Send("doVoiceDownload", {{"path", path}, {"downloadUrl", downloadUrl}});
}

void SDKEventManager::DoVoicePlay(SdkText path) { Send("doVoicePlay", {{"path", path}}); }
void SDKEventManager::DoVoicePlayStop() { Send("doVoicePlayStop"); }
void SDKEventManager::DoVoiceTranslate(SdkText key) { Send("doVoiceTranslate", {{"key", key}}); }

// ---- analytics of partners ----

void SDKEventManager::AppflyerTrackPurchaseEvent(SdkText money, SdkText contentType,
                                                 SdkText contentId, SdkText currency) {
    // The price and its currency are separate members, and the money is passed on as the text it
    // came in, without rounding or conversion.
    Send("doAppflyerTrackPurchaseEvent", {{"money", money},
                                          {"contentType", contentType},
                                          {"contentId", contentId},
                                          {"currency", currency}});
}

void SDKEventManager::AppflyerTrackCompleteRegistration() {
    Send("doAppflyerTrackCompleteRegistration");
}

void SDKEventManager::AppflyerTrackCreateRoleEvent() { Send("doAppflyerTrackCreateRoleEvent"); }

void SDKEventManager::AppflyerTrackLevelEvent(SdkText level) {
    Send("doAppflyerTrackLevelEvent", {{"level", level}});
}

void SDKEventManager::AppflyerTrackLoginEvent() { Send("doAppflyerTrackLoginEvent"); }

void SDKEventManager::AppflyerTrackUpdateEvent(SdkText contentId) {
    Send("doAppflyerTrackUpdateEvent", {{"contentId", contentId}});
}

// The name of the tracked event goes into the data as "selfEventName", which keeps it apart from
// the outer "eventName". For "boss_down" the outer name stays "doAppflyerTrackSelfDefine".
void SDKEventManager::AppflyerTrackSelfDefine(SdkText eventName) {
    Send("doAppflyerTrackSelfDefine", {{"selfEventName", eventName}});
}

void SDKEventManager::PartyBuy(SdkText itemName, SdkText itemPrice, SdkText currency) {
    Send("doPartyBuy", {{"itemName", itemName}, {"itemPrice", itemPrice}, {"currency", currency}});
}

void SDKEventManager::PartyRegister(SdkText signInId) {
    Send("doPartyRegister", {{"signInId", signInId}});
}

void SDKEventManager::PartyLogin(SdkText loginId) { Send("doPartyLogin", {{"loginId", loginId}}); }
void SDKEventManager::PartyLevel(SdkText levelId) { Send("doPartyLevel", {{"levelId", levelId}}); }

// PartyCustomEvent and PartyCustomParam send the same two members, so the event name alone says
// which of them was meant.
void SDKEventManager::PartyCustomEvent(SdkText key, SdkText value) {
    Send("doPartyCustomEvent", {{"key", key}, {"value", value}});
}

void SDKEventManager::PartyCustomParam(SdkText key, SdkText value) {
    Send("doPartyCustomParam", {{"key", key}, {"value", value}});
}

void SDKEventManager::PartyDisableAdOptimize() { Send("doPartyDisableAdOptimize"); }

void SDKEventManager::PartySetGooglePlayAdIdFunction(SdkText adid, SdkText flag) {
    // The event name leaves out the "Function" that ends the method's name.
    Send("doPartySetGooglePlayAdId", {{"adid", adid}, {"flag", flag}});
}

void SDKEventManager::GMSStatisticsRegister(SdkText userId, SdkText time, SdkText loginPlatform) {
    Send("doGMSStatisticsRegister",
         {{"userId", userId}, {"time", time}, {"loginPlatform", loginPlatform}});
}

void SDKEventManager::GMSStatisticsTransaction(SdkText userId, SdkText time, SdkText loginPlatform,
                                               SdkText transactionId, SdkText type, SdkText cash,
                                               SdkText currency, SdkText desc) {
    // The first three members are those of GMSStatisticsRegister. The time is the caller's text in
    // both; no clock is read here.
    Send("doGMSStatisticsTransaction", {{"userId", userId},
                                        {"time", time},
                                        {"loginPlatform", loginPlatform},
                                        {"transactionId", transactionId},
                                        {"type", type},
                                        {"cash", cash},
                                        {"currency", currency},
                                        {"desc", desc}});
}

void SDKEventManager::FBRegisterCompleted() { Send("doFBRegisterCompleted"); }
void SDKEventManager::FBTrackLevel(SdkText level) { Send("doFBTrackLevel", {{"level", level}}); }
void SDKEventManager::FBTrackBuy(SdkText price) { Send("doFBTrackBuy", {{"price", price}}); }

// ---- the framework's own analytics ----

void SDKEventManager::CollectPageEvent(SdkText mId, SdkText pId, SdkText bId, SdkText extraParams,
                                       SdkText ppi, SdkText au) {
    // The keys differ from the parameters and from those of CollectGameBehaviour: mId goes out as
    // "modleID", pId as "pagesID" and bId as "buttonID", while the other message has "moduleId",
    // "pageId" and "buttonId".
    Send("doPageEvent", {{"modleID", mId},
                         {"pagesID", pId},
                         {"buttonID", bId},
                         {"extraParams", extraParams},
                         {"ppi", ppi},
                         {"au", au}});
}

void SDKEventManager::CollectNetworkError(SdkText errorCode, SdkText errorInfo, SdkText errorUrl) {
    // The address is called "errorUrl" in this message, but "url" in the three collect messages
    // below.
    Send("doNetworkError",
         {{"errorCode", errorCode}, {"errorInfo", errorInfo}, {"errorUrl", errorUrl}});
}

void SDKEventManager::CollectGameBehaviour(SdkText eventType, SdkText moduleId, SdkText pageId,
                                           SdkText buttonId, SdkText extraParams, SdkText type,
                                           SdkText errorCode, SdkText errorInfo, SdkText url,
                                           SdkText funnel, SdkText isMainLand) {
    // One message serves several kinds of event, so a caller leaves out what doesn't apply, and
    // those keys go out as null. A page event without an error has "errorCode": null.
    Send("collectGameBehaviour", {{"eventType", eventType},
                                  {"moduleId", moduleId},
                                  {"pageId", pageId},
                                  {"buttonId", buttonId},
                                  {"extraParams", extraParams},
                                  {"type", type},
                                  {"errorCode", errorCode},
                                  {"errorInfo", errorInfo},
                                  {"url", url},
                                  {"funnel", funnel},
                                  {"isMainLand", isMainLand}});
}

// The parameters aren't in the order of CollectGameBehaviour: the error and the url come before
// extraParams here, as they do in CollectGameStart.
void SDKEventManager::CollectGameDownload(SdkText eventType, SdkText patchId, SdkText processState,
                                          SdkText errorCode, SdkText errorInfo, SdkText url,
                                          SdkText extraParams, SdkText isMainLand) {
    Send("collectGameDownload", {{"eventType", eventType},
                                 {"patchId", patchId},
                                 {"processState", processState},
                                 {"errorCode", errorCode},
                                 {"errorInfo", errorInfo},
                                 {"url", url},
                                 {"extraParams", extraParams},
                                 {"isMainLand", isMainLand}});
}

void SDKEventManager::CollectGameStart(SdkText eventId, SdkText startUpType, SdkText errorCode,
                                       SdkText errorInfo, SdkText url, SdkText extraParams,
                                       SdkText isMainLand) {
    // The kind of start step is in "eventId"; the two other collect messages name theirs
    // "eventType".
    Send("collectGameStart", {{"eventId", eventId},
                              {"startUpType", startUpType},
                              {"errorCode", errorCode},
                              {"errorInfo", errorInfo},
                              {"url", url},
                              {"extraParams", extraParams},
                              {"isMainLand", isMainLand}});
}

// ---- values of the device and the framework ----

std::string SDKEventManager::GetChannelCode() { return Hub::Get("ChannelCode"); }
// Like the other getters, it returns the text that Hub::Get has for the name, with nothing cached
// or converted here.
std::string SDKEventManager::GetChannelVersion() { return Hub::Get("ChannelVersion"); }
// At a login, ProxyEvent::OnPyxLoginMsg sends this value as the appCode and the ProjectId as the
// appid.
std::string SDKEventManager::GetProductCode() { return Hub::Get("ProductCode"); }
std::string SDKEventManager::GetProjectId() { return Hub::Get("ProjectId"); }
// SDKCommonEvent has a method of the same name that asks through WukGet for "OnGetDeviceID"; this
// one goes through Hub::Get.
std::string SDKEventManager::GetDeviceID() { return Hub::Get("DeviceID"); }
// Asks for the same name as GetDeviceID, so the two don't give independent values.
std::string SDKEventManager::GetIMEI() { return Hub::Get("DeviceID"); }
std::string SDKEventManager::GetAdCode() { return Hub::Get("AdCode"); }
std::string SDKEventManager::GetSystemVersion() { return Hub::Get("SystemVersion"); }
std::string SDKEventManager::GetVersionName() { return Hub::Get("VersionName"); }
std::string SDKEventManager::GetVersionCode() { return Hub::Get("VersionCode"); }
std::string SDKEventManager::GetDeviceModel() { return Hub::Get("DeviceModel"); }
std::string SDKEventManager::GetDeviceMac() { return Hub::Get("DeviceMac"); }
std::string SDKEventManager::GetPralixId() { return Hub::Get("PralixId"); }
std::string SDKEventManager::GetCrcValue() { return Hub::Get("CrcValue"); }

std::string SDKEventManager::GetHasRequisiteSelfPermissions() {
    // The result is a text and not a bool, as with GetIsEmulator and GetFBIsLogin. A caller has to
    // compare it, since a non-empty "false" is a text too.
    return Hub::Get("HasRequisiteSelfPermissions");
}

std::string SDKEventManager::GetFirstReportTime() { return Hub::Get("FirstReportTime"); }
std::string SDKEventManager::GetGameInfo() { return Hub::Get("GameInfo"); }
std::string SDKEventManager::GetIsEmulator() { return Hub::Get("IsEmulator"); }
std::string SDKEventManager::GetBatteryLevel() { return Hub::Get("BatteryLevel"); }
// Sizes, durations and levels come back as texts as well, so a caller that calculates with them
// must parse them and be ready for an empty one.
std::string SDKEventManager::GetSDTotalSize() { return Hub::Get("SDTotalSize"); }
std::string SDKEventManager::GetSDAvailableSize() { return Hub::Get("SDAvailableSize"); }
std::string SDKEventManager::GetRecRecordState() { return Hub::Get("RecRecordState"); }
std::string SDKEventManager::GetRecLastVideoDuration() { return Hub::Get("RecLastVideoDuration"); }
std::string SDKEventManager::GetRecLastVideoFileSize() { return Hub::Get("RecLastVideoFileSize"); }
std::string SDKEventManager::GetSDKUid() { return Hub::Get("SDKUid"); }
std::string SDKEventManager::GetObbPath() { return Hub::Get("ObbPath"); }
std::string SDKEventManager::GetFBIsLogin() { return Hub::Get("FBIsLogin"); }

}  // namespace game
