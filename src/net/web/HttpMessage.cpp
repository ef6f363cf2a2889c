/*
 * Turns a request type into a service path and collects the values of one request in push order,
 * then hands both to the manager's `Post`. The path is settled at construction, while values can
 * be added until `SendMessage` is called. `PushValue` also returns the text that a caller joins
 * into the input of a signature, so the push order matters to signed calls.
 */
#include "net/web/HttpMessage.h"

#include "net/web/HttpManager.h"

namespace game {

namespace {

// `param` is appended as it stands, without escaping; types whose path does not use it ignore it.
// For `HET_FCM`, "aid=7&rzType=1" gives "/api/account/getFCM?aid=7&rzType=1".
std::string PathOf(HttpEventType type, const std::string& param) {
    switch (type) {
        case HttpEventType::HET_Login:
            return "/api/login/" + param;
        case HttpEventType::HET_Update:
            return "/api/data/update";
        case HttpEventType::HET_Svrlist:
            return "/api/platform/svrlist";
        case HttpEventType::HET_HistroySvrList:
            return "/api/platform/hisrotysvrlist";
        case HttpEventType::HET_SugestBack:
            return "/api/workorder/askquestion";
        case HttpEventType::HET_CheckVer:
            return "/api/data/checkVersionByClient?" + param;
        case HttpEventType::HET_CheckApkVer:
            return "/api/platform/channelGameVersion?" + param;
        case HttpEventType::HET_HuryingPoint:
            return "/api/appstatics/pushdata";
        case HttpEventType::HET_CheckApkReward:
            return "/api/platform/updateVersionReward?" + param;
        case HttpEventType::HET_CpSwitching:
            return "/api/platform/pswitching?" + param;
        case HttpEventType::HET_FCM:
            return "/api/account/getFCM?" + param;
    }
    // A type without a case gets an empty path, so the message would go to the bare base address.
    return {};
}

}  // namespace

HttpMessage::HttpMessage(HttpEventType type, const std::string& param)
    : etype(type), apiPath(PathOf(type, param)) {}

std::string HttpMessage::PushValue(const std::string& key, engine::Value value) {
    // Must be built before the next line moves `value` away. Key "name" with the text "Bo" gives
    // "nameBo".
    std::string signedText = key + value.Text();
    values_.emplace_back(key, std::move(value));
    return signedText;
}

void HttpMessage::SendMessage(const std::string& s) const {
    HttpManager::Instance().Post(etype, HttpManager::GetAmsAdres() + apiPath, values_, s);
}

}  // namespace game
