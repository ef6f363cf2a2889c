/*
 * Sends what the client reports: records for the log collector, feedback tickets and recorded
 * speech. A record is six texts in a JSON array and goes out as a form post, while a file is first
 * read whole and then becomes the last part of an ordered form. The calls draw on state shared by
 * the class, the session and `WebContext`; `ver_info`, `AccountID` and `PlayerID` are filled when
 * an error report first needs them and then kept. `sugestback_url` has no fallback here, so it
 * must be set before feedback with an image is sent.
 */
#include "net/web/HttpMsgUtils.h"

#include <filesystem>
#include <nlohmann/json.hpp>
#include <string>
#include <string_view>
#include <utility>

#include "core/config/AppConst.h"
#include "core/config/BuildSettings.h"
#include "core/config/GameConfig.h"
#include "core/config/SystemDefine.h"
#include "core/util/Debuger.h"
#include "core/util/QFileUtils.h"
#include "engine/base/Hash.h"
#include "engine/system/FileAccess.h"
#include "engine/system/Preferences.h"
#include "net/socket/Session.h"
#include "net/web/HttpManager.h"
#include "net/web/HttpMessage.h"
#include "net/web/WebContext.h"

namespace game {

namespace {

// Looked up again for each record, so a change of `log_url` takes effect with the next one.
std::string LogCollector() {
    return HttpMsgUtils::log_url.empty() ? GameConfig::default_log_url : HttpMsgUtils::log_url;
}

/// An array with one record of six texts.
std::string EventRecord(const std::string& type, const std::string& datax, const std::string& datay,
                        const std::string& dataz, const std::string& ext, const std::string& cnt) {
    using Json = nlohmann::ordered_json;
    // The ordered JSON type keeps the keys in the order written here; the library's default type
    // would sort them by name. Each inner pair starts with a text, which is why the braces become
    // an object and not an array.
    const Json record = {{"type", type},   {"datax", datax}, {"datay", datay},
                         {"dataz", dataz}, {"ext", ext},     {"cnt", cnt}};
    // -1 puts everything on one line. With `replace`, bytes that are not valid UTF-8 become the
    // replacement character; the default handler would throw, and one bad byte in a log or chat
    // text would then lose the whole record.
    return Json::array({record}).dump(-1, ' ', false, Json::error_handler_t::replace);
}

// "rec/a.amr" gives "a.amr"; a path that ends in a separator gives an empty name.
std::string FileNameOf(const std::string& path) {
    return std::filesystem::path(path).filename().string();
}

/// The last part of the forms that carry a file.
engine::WebCall::Part FilePart(std::string bytes, std::string name) {
    // Both texts are taken by value and moved on, so a caller that moves the file's bytes in pays
    // for no copy.
    return {"file", std::move(bytes), std::move(name), "multipart/form-data"};
}

/// Returns the file's content. On failure returns nothing and logs the reason.
std::string ReadForUpload(const std::string& path, const std::string& whenUnnamed,
                          const std::string& whenMissing, const std::string& whenEmpty) {
    std::string bytes;
    // Points at one of the caller's three texts, which outlive this call even when they are
    // temporaries. Null means that the read succeeded.
    const std::string* problem = nullptr;
    if (path.empty()) {
        problem = &whenUnnamed;
    } else if (!engine::FileAccess::IsAllowed(path) || !QFileUtils::Exists(path)) {
        // The permission test comes first, so the existence of a path that is not allowed is never
        // looked up. Both cases log the same text.
        problem = &whenMissing;
    } else {
        try {
            // The bytes land in a string of our own before the temporary result is destroyed at
            // the end of the statement. If reading throws, `bytes` stays empty and the test below
            // reports it.
            bytes = QFileUtils::GetByteFromPath(path).View();
        } catch (const std::exception&) {  // the same as a file without bytes
        }
        if (bytes.empty()) problem = &whenEmpty;
    }
    // The empty result is the only sign of failure that callers get. `SendSound` gives up on it,
    // while `SugestBackMsgSdk` sends its form without an image.
    if (problem != nullptr) Debuger::PrintLog(*problem);
    return bytes;
}

}  // namespace

// ---- records for the log collector ----

void HttpMsgUtils::InitLogUrl() {
    const std::string kept = engine::Preferences::GetString("httpmanager_log_url");
    // An empty preference leaves `log_url` alone, so an address that was set earlier survives.
    if (!kept.empty()) log_url = kept;
}

void HttpMsgUtils::UpdownAMS(const std::string& type, const std::string& datax,
                             const std::string& datay, const std::string& dataz,
                             const std::string& ext, const std::string& cnt) {
    // The address is the collector's own; the path that `HttpMessage` has for this type plays no
    // part.
    HttpManager::Instance().PostForm(HttpEventType::HET_HuryingPoint, LogCollector(),
                                     EventRecord(type, datax, datay, dataz, ext, cnt), {});
}

// Record type 10000 carries the version in `datax`, the account in `datay`, the player in `dataz`
// and the error text in `ext`.
void HttpMsgUtils::ErrorLogUpdown(const std::string& content) {
    if (ver_info.empty()) SetVerInfo();
    // Without an open session the record goes out with -1, and the next report tries again. Once
    // an id is 0 or more it is not looked up here again, so it stays the same after a change of
    // account or character until someone assigns it.
    if (AccountID < 0 && Session::isOpen) AccountID = Session::mLoginSvrAid;
    if (PlayerID < 0) PlayerID = WebContext::player().pid;
    UpdownAMS("10000", ver_info, std::to_string(AccountID), std::to_string(PlayerID), content, "1");
}

void HttpMsgUtils::InformChatUpdown(std::int64_t targetPid, std::int32_t,
                                    const std::string& content) {
    if (ver_info.empty()) SetVerInfo();
    const WebPlayer player = WebContext::player();
    // The reported player goes into `datax`; `datay` and `dataz` name the server and the player
    // who reports.
    UpdownAMS("1000", std::to_string(targetPid), std::to_string(player.serverId),
              std::to_string(player.pid), content, "1");
}

void HttpMsgUtils::BuryingPointMsg(std::int32_t type, std::int32_t dataz, std::int32_t cnt) {
    // Checked first, so that an unwanted event costs neither the texts nor a request.
    if (!WebContext::isTracking()) return;
    // `type` is passed twice: as text inside the record and as a number beside it for the manager.
    // Event 12 with `dataz` 0 and `cnt` 1 on channel 9999 has "12" as `type`, "9999" as `datax`,
    // "0" as `dataz` and "1" as `cnt`.
    HttpManager::Instance().HuringPointPostForm(
        LogCollector(),
        EventRecord(std::to_string(type), std::to_string(channel_id),
                    std::to_string(Session::mLoginSvrAid), std::to_string(dataz),
                    AppConst::GetdeviceUniqueId(), std::to_string(cnt)),
        {}, type);
}

// ---- feedback ----

void HttpMsgUtils::SugestBackMsg(std::int32_t aid, std::int64_t pid, const std::string& queststr,
                                 const std::string& title, std::int32_t type,
                                 const std::string& moccur, const std::string& mphone,
                                 const std::string& mqq, const std::string& memail) {
    const WebPlayer player = WebContext::player();
    // Each key brings its own "=" and, except for the first, its leading "&", so the loop below
    // needs no separator and a new field must not go in front of "sid=". Server 3 on channel 9999
    // starts the text with "sid=3&cid=9999".
    const std::pair<const char*, std::string> fields[] = {
        {"sid=", std::to_string(player.serverId)},
        {"&cid=", std::to_string(channel_id)},
        {"&aid=", std::to_string(aid)},
        {"&pid=", std::to_string(pid)},
        {"&playername=", player.name},
        {"&type=", std::to_string(type)},
        {"&title=", title},
        {"&content=", queststr},
        {"&occur=", moccur},
        {"&phone=", mphone},
        {"&qq=", mqq},
        {"&email=", memail},
        {"&os=", {}},
        {"&ext=", std::to_string(player.vipLevel)},
        {"&sort=", "1"}};
    std::string query;  // the service takes the values as they are, not escaped
    for (const auto& [key, value] : fields) query += key + value;
    // Nothing is pushed and no sign is added: the text built above is all that this message
    // carries.
    HttpMessage(HttpEventType::HET_SugestBack).SendMessage(query);
}

void HttpMsgUtils::SugestBackMsgSdk(const std::string& filePath, std::int32_t pid,
                                    std::int32_t region, const std::string& mtype,
                                    const std::string& msubtype, const std::string& mtitle,
                                    const std::string& mcontent, const std::string& moccur,
                                    std::int32_t mroleid, const std::string& mrolename,
                                    const std::string& mphone, const std::string& mqq,
                                    const std::string& memail, const std::string& mext,
                                    const std::string& msort, const std::string& mverifyCode,
                                    const std::string&) {
    // The server comes from the character in play, not from an argument. "os" is "3" for Android
    // and "1" otherwise.
    HttpManager::Form form = {{"pid", std::to_string(pid)},
                              {"region", std::to_string(region)},
                              {"sid", std::to_string(WebContext::player().serverId)},
                              {"os", SystemDefine::IS_VELT_ANDROID ? "3" : "1"},
                              {"type", mtype},
                              {"subtype", msubtype},
                              {"title", mtitle},
                              {"content", mcontent},
                              {"occur", moccur},
                              {"roleid", std::to_string(mroleid)},
                              {"rolename", mrolename},
                              {"phone", mphone},
                              {"qq", mqq},
                              {"email", memail},
                              {"mac", AppConst::GetdeviceUniqueId()},
                              {"ext", mext},
                              {"sort", msort},
                              {"verifyCode", mverifyCode}};

    const std::string place = " filePath=" + filePath;
    // A missing or unreadable file does not hold the ticket back; the written feedback still goes
    // out.
    std::string image =
        ReadForUpload(filePath, "SugestBackMsgSdk==filePath IsNullOrEmpty  |" + place,
                      "SugestBackMsgSdk==File Not Exists===|" + place,
                      "SugestBackMsgSdk==byte array is null===|" + place);
    // The guard keeps empty input away from the decoder. The result can be empty too, when the
    // bytes are not an image that can be decoded.
    if (!image.empty()) image = WebContext::compressImage(image);
    // `image` is copied on purpose: the other argument reads it, and the order in which arguments
    // are evaluated is not fixed, so moving it here could lose the name. The file part is present
    // even without an image, then with no bytes and no name. "shots/a.png" keeps the name "a.png"
    // although its bytes are a JPEG by now.
    form.push_back(FilePart(image, image.empty() ? std::string() : FileNameOf(filePath)));
    HttpManager::Instance().PostFormInfo(sugestback_url, std::move(form), nullptr);
}

// ---- speech ----

void HttpMsgUtils::SendSound(const std::string& filePath, std::int32_t appid,
                             std::int32_t mchattype, const std::string& mtimestamp,
                             engine::Delegate<void(const std::string&)> active) {
    std::string speech = ReadForUpload(filePath, "====SendSound=IsNullOrEmpty==>" + filePath,
                                       "====SendSound=Exists=null==>" + filePath,
                                       "=====SendSound=fileByte= is null====");
    // Unlike feedback, a speech message has no point without its file, so nothing is sent.
    if (speech.empty()) return;

    const std::string name = FileNameOf(filePath);
    const std::string app = std::to_string(appid);
    const std::string chat = std::to_string(mchattype);
    // The hash covers the form's values in form order without separators. "amr80001" is format,
    // rate and channel run together, so it must change along with those three fields below. App 5,
    // type 2, name "r.amr" and timestamp "100" give "52r.amramr80001100".
    const std::string sign = engine::Md5(app + chat + name + "amr80001" + mtimestamp);
    HttpManager::Form form = {{"appid", app},
                              {"type", chat},
                              {"name", name},
                              {"format", "amr"},
                              {"rate", "8000"},
                              {"channel", "1"},
                              {"timestamp", mtimestamp},
                              {"sign", sign + BuildSettings::Get("voice_key")},
                              FilePart(std::move(speech), name)};
    // The address belongs to the current player's server, so it is read at the moment of sending.
    HttpManager::Instance().PostFormInfo(WebContext::player().voiceUrl, std::move(form),
                                         std::move(active));
}

}  // namespace game
