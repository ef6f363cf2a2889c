/*
 * Runs voice clips through the platform's voice SDK: recording, upload, download and playing, with
 * the outcomes told to the scripts. InitOsmerIMVoice() sets the folder and the app id,
 * LoginVoice() the player's id; clip names and paths are built from the folder and the player's
 * id, so both calls come before a recording. Answers arrive in callbacks, which TellScripts()
 * packs into a DataPacket and announces as EVENT_CLOUD_VOICE. In the editor, and off Android and
 * iPhone, the SDK is not called.
 */
#include "platform/services/CloudVoiceMgr.h"

#include <fmt/format.h>

#include <chrono>
#include <optional>
#include <stdexcept>
#include <utility>

#include "audio/SoundManager.h"
#include "core/config/AppConst.h"
#include "core/config/BuildSettings.h"
#include "core/config/SystemDefine.h"
#include "core/events/EventConnLua.h"
#include "core/events/EventNameDefine.h"
#include "core/util/Debuger.h"
#include "core/util/QFileUtils.h"
#include "data/settings/SystemSetting.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/system/FileAccess.h"
#include "platform/proxy/JsonObject.h"
#include "platform/proxy/NativeLayer.h"

namespace game {

namespace {

using Answer = CloudVoiceMgr::Answer;

bool HasService() {
    return !SystemDefine::IS_VELT_EDITOR &&
           (SystemDefine::IS_VELT_ANDROID || SystemDefine::IS_VELT_IPHONE);
}

VoiceSdk& Sdk() { return NativeLayer::current().Voice(); }

// Refuses what a plain cast would silently wrap: 4294967296 does not fit 32 bits and would become
// 0, and -1 would become 4294967295.
std::optional<std::uint32_t> ParseAppId(const std::string& text) {
    const auto number = engine::ParseLong(text);
    if (!number || !std::in_range<std::uint32_t>(*number)) return std::nullopt;
    return static_cast<std::uint32_t>(*number);
}

void Add(DataPacket& packet, std::int32_t cell) { packet.SetInt(cell); }
void Add(DataPacket& packet, const std::string& cell) { packet.SetString(cell); }

// The packet begins with the kind and a bool that is true for result 0; the cells follow in
// argument order, and the scripts have to read them in that same order. The numeric result itself
// is not passed on.
template <class... Cells>
void TellScripts(Answer kind, std::int32_t result, const Cells&... cells) {
    EventConnLua& bus = EventConnLua::Instance();
    const DataPacket::Pointer packet = bus.PopDataPacket();
    packet->SetInt(static_cast<std::int32_t>(kind)).SetBool(result == 0);
    (Add(*packet, cells), ...);
    bus.SendEvent(EventNameDefine::EVENT_CLOUD_VOICE);
}

VoiceSdk::Callback<VoiceSdk::TransferReply> TellUpload(Answer kind) {
    return [kind](const VoiceSdk::TransferReply& r) {
        TellScripts(kind, r.result, r.fileId, r.location, r.message, r.percent);
    };
}

bool IsSwitchedOn(int setting) {
    return SystemSetting::GetInt(setting, /*related_player=*/false, /*defaultvalue=*/1) == 1;
}

}  // namespace

CloudVoiceMgr::CloudVoiceMgr()
    : appId_(ParseAppId(BuildSettings::Get("voice_appid")).value_or(0)) {}

void CloudVoiceMgr::InitOsmerIMVoice(const std::string& mAppid, bool isTest, bool oversea) {
    if (!HasService()) return;
    try {
        folder_ = AppConst::LocalDownVideoPath();
        // Drops the trailing separator, since ClipPath() puts in its own "/". The path must not be
        // empty here: pop_back() on an empty string is undefined.
        folder_.pop_back();
        QFileUtils::DeleteDir(folder_, /*onlyDir=*/true);
        // An empty id keeps the one from the build settings. Text that is not a valid number ends
        // the start here, before the SDK is initialised, and leaves only a log entry.
        if (!mAppid.empty()) {
            const auto id = ParseAppId(mAppid);
            if (!id) throw std::invalid_argument("the voice app id is not a number: " + mAppid);
            appId_ = *id;
        }
        // The listener holds this, so the manager has to outlive it.
        Sdk().SetVolumeListener([this](const VoiceSdk::Volume& data) { ImRecordVolume(data); });
        TellScripts(Answer::Init, Sdk().Init(/*context=*/0, appId_, folder_, isTest, oversea));
    } catch (const std::exception& e) {
        Debuger::LogError(e.what());
    }
}

void CloudVoiceMgr::LoginVoice(const std::string& mpid, const std::string& gameServerID) {
    if (!HasService()) return;
    userId_ = mpid;
    try {
        Sdk().Login(JsonObject{{"nickname", mpid}, {"uid", mpid}}.Serialize(), gameServerID,
                    {"0x001", "0x002"}, /*readStatus=*/0, [](const VoiceSdk::LoginReply& r) {
                        TellScripts(Answer::Login, r.result, r.nickname, r.userId, r.message,
                                    r.iconUrl, r.gameUserId, r.gameUserName);
                    });
    } catch (const std::exception& e) {
        Debuger::LogError(e.what());
    }
}

void CloudVoiceMgr::LogOutVoice() {
    if (!HasService()) return;
    Sdk().Logout();
    // folder_ is empty until InitOsmerIMVoice() has run, and then there is nothing to clear.
    if (!folder_.empty()) QFileUtils::DeleteDir(folder_, /*onlyDir=*/true);
}

void CloudVoiceMgr::RecordStartVoice() {
    if (HasService()) Sdk().StartRecording(ClipPath(NewClipName()), /*recognition=*/1, "");
}

void CloudVoiceMgr::RecordStopVoice() {
    if (!HasService()) return;
    Sdk().StopRecording(
        [](const VoiceSdk::RecordReply& r) {
            // Comes before the report, so that the file has been handed over by the time the
            // scripts get its path.
            engine::FileAccess::HandOver(r.filePath);
            TellScripts(Answer::Recorded, r.result, std::to_string(r.milliseconds), r.filePath,
                        r.ext, r.message);
        },
        TellUpload(Answer::ClipUploaded),
        [](const VoiceSdk::SpeechReply& r) {
            TellScripts(Answer::Recognized, r.result, r.text, r.url, r.message);
        });
}

void CloudVoiceMgr::UploadFileVoice(const std::string& mRecordPath) {
    if (!HasService()) return;
    // A path that is not allowed is replaced by an empty one; the SDK is still called.
    const std::string file = engine::FileAccess::IsAllowed(mRecordPath) ? mRecordPath : "";
    Sdk().Upload(file, NewClipName(), TellUpload(Answer::FileUploaded));
}

void CloudVoiceMgr::DownLoadFileVoice(const std::string& mRecordUrlPath) {
    if (!HasService()) return;
    // One name serves for both the file and the id. A second NewClipName() would carry a later
    // time, and the two would no longer match.
    const std::string name = NewClipName();
    Sdk().Download(mRecordUrlPath, ClipPath(name), name, [](const VoiceSdk::TransferReply& r) {
        // location comes before fileId here, while TellUpload() sends fileId first.
        TellScripts(Answer::Downloaded, r.result, r.location, r.fileId, r.message, r.percent);
    });
}

void CloudVoiceMgr::RecordStartPlay(const std::string& filePath, const std::string& url) {
    if (!HasService()) return;
    Sdk().Play(filePath, url, "ext", [](const VoiceSdk::PlayReply& r) {
        TellScripts(Answer::Played, r.result, r.description, r.ext);
    });
}

void CloudVoiceMgr::RecordStopPlay() {
    if (HasService()) Sdk().StopPlaying();
}

void CloudVoiceMgr::RecordSetInfoReq() {
    if (HasService()) Sdk().SetVolumeNotifications(1);
}

void CloudVoiceMgr::ImRecordVolume(const VoiceSdk::Volume& data) {
    if (HasService()) engine::Log::Info(fmt::format("recording volume: {}", data.volume));
}

void CloudVoiceMgr::RecordSoundSet(bool mbol) {
    SoundManager& sound = SoundManager::Instance();
    // With mbol true, sound returns only where the setting is on: music off and effects on gives
    // false here and true in the next line.
    sound.RefBgmSet(mbol && IsSwitchedOn(SettingFlagType::MusicOn));
    sound.RefSoundSet(mbol && IsSwitchedOn(SettingFlagType::EffectsOn));
}

/// The player's id, then the time in units of 100 ns since 1601.
std::string CloudVoiceMgr::NewClipName() const {
    using namespace std::chrono;
    using Ticks = duration<std::int64_t, std::ratio<1, 10'000'000>>;
    // For player "42", one second after the start of 1601 is 10,000,000 ticks and gives the name
    // "4210000000".
    const Ticks stamp = floor<Ticks>(engine::Time::Now()) - sys_days(1601y / January / 1);
    return userId_ + std::to_string(stamp.count());
}

std::string CloudVoiceMgr::ClipPath(const std::string& name) const {
    return folder_ + "/" + name + ".amr";
}

}  // namespace game
