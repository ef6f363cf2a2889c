/*
 * Plays the voice service inside the process: a recording is only a start time, from which
 * stopping derives a silent clip that is saved, put into a map by URL and answered. Downloads and
 * playback by URL read that map, so they find only what this object stored before. Each operation
 * first asks the native layer for a result, and a failure there skips the file work. Replies are
 * built at once but delivered through coroutines, so a callback never runs inside the call that
 * caused it.
 */
#include "platform/standin/LoopbackVoiceSdk.h"

#include <fmt/format.h>

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <string_view>
#include <system_error>
#include <utility>

#include "core/frame/Coroutine_Runner.h"
#include "engine/base/Time.h"
#include "engine/scene/Routine.h"
#include "engine/system/Files.h"
#include "platform/proxy/JsonObject.h"
#include "platform/proxy/NativeLayer.h"

namespace game {

namespace {

constexpr std::int32_t kFailed = 1;
constexpr char kSpeech[] = "Meet me at the gate.";

// A clip is this header and one byte, a frame without speech, for each 20 ms.
constexpr std::string_view kHeader = "#!AMR\n";
constexpr char kSilentFrame = 0x7C;
constexpr std::uint32_t kFrameMilliseconds = 20;
constexpr std::int64_t kLongestMilliseconds = 60'000;

std::int64_t NowMilliseconds() {
    return std::chrono::floor<std::chrono::milliseconds>(engine::Time::Now())
        .time_since_epoch()
        .count();
}

const char* MessageFor(std::int32_t result) { return result == 0 ? "ok" : "failed"; }

// The action is taken by value because it has to live in the coroutine's frame during the wait; a
// reference would outlast the caller's object.
engine::Routine RunAfter(float seconds, std::function<void()> action) {
    co_await engine::Wait::Seconds(seconds);
    action();
}

/// At the earliest in the next frame.
void Later(std::function<void()> action, float seconds = 0) {
    Coroutine_Runner::Instance->StartRoutine(RunAfter(seconds, std::move(action)));
}

template <class Reply>
void Answer(VoiceSdk::Callback<Reply> callback, Reply reply) {
    // Both are moved into the closure, since the caller's locals are gone when it runs.
    Later([callback = std::move(callback), reply = std::move(reply)] { callback(reply); });
}

}  // namespace

std::int32_t LoopbackVoiceSdk::Init(std::uint32_t context, std::uint32_t appId,
                                    const std::string& folder, bool isTest, bool isOverseas) {
    // Kept even when the script lets the init fail. Save refuses every clip until a folder is set
    // here.
    folder_ = folder;
    return Call("VoiceInit", {std::to_string(context), std::to_string(appId), folder,
                              fmt::to_string(isTest), fmt::to_string(isOverseas)});
}

void LoopbackVoiceSdk::Login(const std::string& identity, const std::string& gameServerId,
                             const std::vector<std::string>& wildcards, std::int32_t readStatus,
                             Callback<LoginReply> done) {
    const std::int32_t result =
        Call("VoiceLogin", {identity, gameServerId, fmt::to_string(fmt::join(wildcards, ",")),
                            std::to_string(readStatus)});
    // The identity is JSON text; its "nickname" and "uid" come back in the reply, also when the
    // login fails.
    const JsonObject user(identity);
    const std::string nickname = user.GetString("nickname");
    Answer(std::move(done), {.result = result,
                             .message = MessageFor(result),
                             .nickname = nickname,
                             .userId = 1,
                             .gameUserId = user.GetString("uid"),
                             .gameUserName = nickname});
}

void LoopbackVoiceSdk::Logout() {
    Call("VoiceLogout");
    // Drops a running recording without an answer. The new playback number silences a pending end
    // of playback, but replies already queued by Answer still arrive.
    recording_.reset();
    ++playback_;
}

void LoopbackVoiceSdk::StartRecording(const std::string& filePath, std::int32_t recognition,
                                      const std::string& ext) {
    // Cleared before the call, so that a start that fails leaves no older recording for
    // StopRecording to finish.
    recording_.reset();
    if (Call("VoiceStartRecording", {filePath, std::to_string(recognition), ext}) != 0) return;
    recording_ = {filePath, ext, NowMilliseconds()};
    // The listener hears a single volume of 0 for each recording, which fits a silent clip.
    if (notifiesVolume_ && onVolume_) Answer(onVolume_, {});
}

void LoopbackVoiceSdk::StopRecording(Callback<RecordReply> stopped,
                                     Callback<TransferReply> uploaded,
                                     Callback<SpeechReply> recognized) {
    RecordReply record{.result = Call("VoiceStopRecording")};
    // Takes the recording out, so a second stop finds none. The path then stays empty, Save
    // refuses it, and all three answers report a failure.
    if (const auto recording = std::exchange(recording_, {})) {
        record.filePath = recording->filePath;
        record.ext = recording->ext;
        // The clamp turns a clock that was set back into a length of 0 and ends long recordings at
        // one minute.
        record.milliseconds = static_cast<std::uint32_t>(std::clamp<std::int64_t>(
            NowMilliseconds() - recording->startMilliseconds, 0, kLongestMilliseconds));
    }
    // Whole frames only: 1250 ms gives 62 frames and, with the 6 bytes of the header, a file of 68
    // bytes. Playing it takes 62 * 20 = 1240 ms.
    const std::string frames(record.milliseconds / kFrameMilliseconds, kSilentFrame);
    if (record.result == 0 && !Save(record.filePath, std::string(kHeader) + frames)) {
        record.result = kFailed;
    }
    record.message = MessageFor(record.result);
    // Uses the result after saving, so a clip that could not be written also fails its upload and
    // its recognition. The file name without extension becomes the file id.
    const TransferReply upload =
        Store(record.result, record.filePath, std::filesystem::path(record.filePath).stem());

    Answer(std::move(stopped), record);
    Answer(std::move(uploaded), upload);
    Answer(std::move(recognized),
           {upload.result, upload.message, upload.result == 0 ? kSpeech : "", upload.location});
}

void LoopbackVoiceSdk::Upload(const std::string& filePath, const std::string& fileId,
                              Callback<TransferReply> done) {
    Answer(std::move(done), Store(Call("VoiceUpload", {filePath, fileId}), filePath, fileId));
}

void LoopbackVoiceSdk::Download(const std::string& url, const std::string& filePath,
                                const std::string& fileId, Callback<TransferReply> done) {
    std::int32_t result = Call("VoiceDownload", {url, filePath, fileId});
    const auto clip = clipsByUrl_.find(url);
    // An unknown URL fails like a file that cannot be written. After a failure of the script
    // nothing is saved.
    if (result == 0 && (clip == clipsByUrl_.end() || !Save(filePath, clip->second))) {
        result = kFailed;
    }
    Answer(std::move(done), {result, MessageFor(result), fileId, filePath, result == 0 ? 100 : 0});
}

void LoopbackVoiceSdk::Play(const std::string& filePath, const std::string& url,
                            const std::string& ext, Callback<PlayReply> finished) {
    std::int32_t result = Call("VoicePlay", {filePath, url, ext});
    std::string clip;
    // A readable file wins over the URL even if it holds no clip; the header check below then
    // fails the playback.
    if (const auto file = engine::ReadFile(filePath)) {
        clip = file->View();
    } else if (clipsByUrl_.contains(url)) {
        clip = clipsByUrl_[url];
    }
    if (result == 0 && !clip.starts_with(kHeader)) result = kFailed;
    const std::size_t frames = result == 0 ? clip.size() - kHeader.size() : 0;
    // Each playback remembers its own number. If a second Play raises the counter from 1 to 2, the
    // first one's end sees 1 against 2 and stays silent. A failed playback has 0 frames and so is
    // answered without a delay, but it too replaces the one before.
    Later(
        [this, playback = ++playback_, finished = std::move(finished), result, ext] {
            if (playback == playback_) finished({result, MessageFor(result), ext});
        },
        static_cast<float>(frames * kFrameMilliseconds) / 1000);
}

void LoopbackVoiceSdk::StopPlaying() {
    Call("VoiceStopPlaying");
    // The stopped playback no longer matches the counter, so its `finished` is never called.
    ++playback_;
}

void LoopbackVoiceSdk::SetVolumeNotifications(std::int32_t flag) {
    Call("VoiceSetVolumeNotifications", {std::to_string(flag)});
    notifiesVolume_ = flag == 1;
}

std::int32_t LoopbackVoiceSdk::Call(const char* method, const std::vector<std::string>& arguments) {
    // An answer that is no number, such as that of a method without a script entry, counts as
    // success.
    return engine::ParseInt(native_.CallStatic("Voice", method, arguments).Text()).value_or(0);
}

bool LoopbackVoiceSdk::Save(const std::string& filePath, const std::string& clip) const {
    // Only direct children of the folder pass: with "/data/voice", "/data/voice/a.amr" is accepted
    // and "/data/voice/x/a.amr" refused. A slash at the end of `folder_` would make the comparison
    // fail for every clip.
    if (folder_.empty() || std::filesystem::path(filePath).parent_path() != folder_) return false;
    try {
        std::filesystem::create_directories(folder_);
        engine::WriteFile(filePath, clip);
        return true;
    } catch (const std::system_error&) {
        return false;
    }
}

VoiceSdk::TransferReply LoopbackVoiceSdk::Store(std::int32_t result, const std::string& filePath,
                                                const std::string& fileId) {
    // A missing file turns success into failure, while a failure passed in keeps its number. The
    // content is copied into the map, so the URL still works after the file is deleted; storing
    // the same id again replaces the clip.
    const auto file = engine::ReadFile(filePath);
    if (result == 0 && !file) result = kFailed;
    if (result != 0) return {.result = result, .message = MessageFor(result), .fileId = fileId};
    const std::string url = "loopback://voice/" + fileId;
    clipsByUrl_[url] = file->View();
    return {result, MessageFor(result), fileId, url, 100};
}

}  // namespace game
