/*
 * Makes the event types, the events, the request manager and the static calls of `HttpMsgUtils`
 * known to scripts. Everything happens in one pass that registers names and sends no request, so
 * it has to run before a script uses any of them. The names are plain texts beside the C++
 * members: the compiler notices when a member disappears, but not when a text no longer matches
 * what scripts expect.
 */
#include "net/web/WebBindings.h"

#include "engine/lua/Describe.h"
#include "engine/scene/SceneObject.h"
#include "net/web/HttpManager.h"
#include "net/web/HttpMsgUtils.h"

namespace game {

using engine::Describe;

void DescribeWebCalls() {
    // Values are listed by hand, so a new event type stays unknown to scripts until it gets an
    // entry here.
    Describe<HttpEventType>("HttpEventType")
        .Open()
        .Enumerator("HET_Login", HttpEventType::HET_Login)
        .Enumerator("HET_Update", HttpEventType::HET_Update)
        .Enumerator("HET_Svrlist", HttpEventType::HET_Svrlist)
        .Enumerator("HET_HistroySvrList", HttpEventType::HET_HistroySvrList)
        .Enumerator("HET_SugestBack", HttpEventType::HET_SugestBack)
        .Enumerator("HET_CheckVer", HttpEventType::HET_CheckVer)
        .Enumerator("HET_CheckApkVer", HttpEventType::HET_CheckApkVer)
        .Enumerator("HET_HuryingPoint", HttpEventType::HET_HuryingPoint)
        .Enumerator("HET_CheckApkReward", HttpEventType::HET_CheckApkReward)
        .Enumerator("HET_CpSwitching", HttpEventType::HET_CpSwitching)
        .Enumerator("HET_FCM", HttpEventType::HET_FCM);
    // A script's handler reads these two fields to learn which call was answered and with what.
    Describe<HttpEvent>("HttpEvent")
        .Property<&HttpEvent::m_type>("m_type")
        .Property<&HttpEvent::m_www>("m_www");
    // `Instance` is a function in C++ but is described as a property, so scripts read it without
    // calling it. `Post` and `PostFormInfo` are not described; scripts reach them through the
    // calls of `HttpMsgUtils`, which build the values, signs and file parts.
    Describe<HttpManager>("HttpManager")
        .StaticProperty<&HttpManager::Instance>("Instance")
        .Static<&HttpManager::GetAmsAdres>("GetAmsAdres")
        .Static<&HttpManager::GetAddressIP>("GetAddressIP")
        .Method<&HttpManager::AddCallBack>("AddCallBack")
        .Method<&HttpManager::DelCallBack>("DelCallBack")
        .Method<&HttpManager::RegisterHttpEvent>("RegisterHttpEvent")
        .Method<&HttpManager::RemoveHttpEvent>("RemoveHttpEvent")
        .Method<&HttpManager::Get>("Get")
        .Method<&HttpManager::PostForm>("PostForm", "")
        .Method<&HttpManager::HuringPointPostForm>("HuringPointPostForm");

    using Utils = HttpMsgUtils;
    using Text = const std::string&;
    // `LoginMsg` is overloaded, so its bare address would be ambiguous as a template argument. The
    // pointer's type picks the overload, and `constexpr` lets the pointer be used as an argument
    // at compile time.
    constexpr void (*kLogin)(Text, Text, Text) = &Utils::LoginMsg;
    constexpr void (*kSdkLogin)(Text, Text, Text, Text, Text) = &Utils::LoginMsg;
    // The properties refer to the same variables that the C++ calls read, so the channel has two
    // ways in, `channel_id` and `SetChannelId`, to one value. Both logins share a name and differ
    // in their number of texts, three or five. `BuryingPoint` has no entry; `BuryingPointMsg` with
    // 0 and 1 after the type does the same.
    Describe<Utils>("HttpMsgUtils")
        .StaticProperty<&Utils::channel_id>("channel_id")
        .StaticProperty<&Utils::channel_sign>("channel_sign")
        .StaticProperty<&Utils::log_url>("log_url")
        .StaticProperty<&Utils::ios_url>("ios_url")
        .StaticProperty<&Utils::sugestback_url>("sugestback_url")
        .StaticProperty<&Utils::ver_info>("ver_info")
        .StaticProperty<&Utils::AccountID>("AccountID")
        .StaticProperty<&Utils::PlayerID>("PlayerID")
        .Static<&Utils::GetChannelId>("GetChannelId")
        .Static<&Utils::SetChannelId>("SetChannelId")
        .Static<&Utils::GetChannelSign>("GetChannelSign")
        .Static<&Utils::SetChannelSign>("SetChannelSign")
        .Static<&Utils::SetVerInfo>("SetVerInfo")
        .Static<kLogin>("LoginMsg")
        .Static<kSdkLogin>("LoginMsg")
        .Static<&Utils::UpdateMsg>("UpdateMsg")
        .Static<&Utils::SvrListMsg>("SvrListMsg")
        .Static<&Utils::HistorySvrListMsg>("HistorySvrListMsg")
        .Static<&Utils::CheckVer>("CheckVer")
        .Static<&Utils::CheckApkVer>("CheckApkVer")
        .Static<&Utils::CheckApkRewards>("CheckApkRewards")
        .Static<&Utils::CheckHandSwitch>("CheckHandSwitch")
        .Static<&Utils::CheckFCM>("CheckFCM")
        .Static<&Utils::CheckDomain>("CheckDomain")
        .Static<&Utils::InitLogUrl>("InitLogUrl")
        .Static<&Utils::UpdownAMS>("UpdownAMS")
        .Static<&Utils::ErrorLogUpdown>("ErrorLogUpdown")
        .Static<&Utils::InformChatUpdown>("InformChatUpdown")
        .Static<&Utils::BuryingPointMsg>("BuryingPointMsg")
        .Static<&Utils::SugestBackMsg>("SugestBackMsg")
        .Static<&Utils::SugestBackMsgSdk>("SugestBackMsgSdk")
        .Static<&Utils::SendSound>("SendSound")
        .Static<&Utils::DownloadStateMsgSdk>("DownloadStateMsgSdk");
}

}  // namespace game
