#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace game {

/// The voice-chat service on the native side. Callbacks come on the main thread, in a later frame.
/// A `result` of 0 means success.
class VoiceSdk {
public:
    struct LoginReply {
        std::int32_t result = 0;
        std::string message;
        std::string nickname;
        std::int32_t userId = 0;  // at the service
        std::string iconUrl;
        std::string gameUserId;
        std::string gameUserName;
    };
    struct RecordReply {
        std::int32_t result = 0;
        std::string message;
        std::uint32_t milliseconds = 0;
        std::string filePath;
        std::string ext;
    };
    struct TransferReply {
        std::int32_t result = 0;
        std::string message;
        std::string fileId;
        std::string location;  // the URL of an upload, the file of a download
        std::int32_t percent = 0;
    };
    struct SpeechReply {
        std::int32_t result = 0;
        std::string message;
        std::string text;
        std::string url;
    };
    struct PlayReply {
        std::int32_t result = 0;
        std::string description;
        std::string ext;
    };
    struct Volume {
        std::int32_t volume = 0;  // 0 to 100
    };
    template <class Reply>
    using Callback = std::function<void(const Reply&)>;

    virtual ~VoiceSdk() = default;

    /// Returns the result at once.
    virtual std::int32_t Init(std::uint32_t context, std::uint32_t appId, const std::string& folder,
                              bool isTest, bool isOverseas) = 0;
    virtual void Login(const std::string& identity, const std::string& gameServerId,
                       const std::vector<std::string>& wildcards, std::int32_t readStatus,
                       Callback<LoginReply> done) = 0;
    virtual void Logout() = 0;

    virtual void StartRecording(const std::string& filePath, std::int32_t recognition,
                                const std::string& ext) = 0;
    /// The clip is closed, uploaded and turned into text.
    virtual void StopRecording(Callback<RecordReply> stopped, Callback<TransferReply> uploaded,
                               Callback<SpeechReply> recognized) = 0;
    virtual void Upload(const std::string& filePath, const std::string& fileId,
                        Callback<TransferReply> done) = 0;
    virtual void Download(const std::string& url, const std::string& filePath,
                          const std::string& fileId, Callback<TransferReply> done) = 0;
    /// Plays the file, or the URL when there is no such file.
    virtual void Play(const std::string& filePath, const std::string& url, const std::string& ext,
                      Callback<PlayReply> finished) = 0;
    virtual void StopPlaying() = 0;

    /// With 1, the listener is told the volume while a clip is recorded.
    virtual void SetVolumeNotifications(std::int32_t flag) = 0;
    virtual void SetVolumeListener(Callback<Volume> listener) = 0;
};

}  // namespace game
