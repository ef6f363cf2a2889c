#pragma once

#include <map>
#include <optional>
#include <string>

#include "platform/services/VoiceSdk.h"

namespace game {

class NativeLayer;

/// Stands in for the voice-chat service. It records silence of the right length, "recognizes" a
/// fixed text and keeps uploads in memory. Each call also goes to the native layer as a method
/// "Voice…", whose script can make it fail by returning a number other than 0.
class LoopbackVoiceSdk : public VoiceSdk {
public:
    explicit LoopbackVoiceSdk(NativeLayer& native) : native_(native) {}

    std::int32_t Init(std::uint32_t context, std::uint32_t appId, const std::string& folder,
                      bool isTest, bool isOverseas) override;
    void Login(const std::string& identity, const std::string& gameServerId,
               const std::vector<std::string>& wildcards, std::int32_t readStatus,
               Callback<LoginReply> done) override;
    void Logout() override;
    void StartRecording(const std::string& filePath, std::int32_t recognition,
                        const std::string& ext) override;
    void StopRecording(Callback<RecordReply> stopped, Callback<TransferReply> uploaded,
                       Callback<SpeechReply> recognized) override;
    void Upload(const std::string& filePath, const std::string& fileId,
                Callback<TransferReply> done) override;
    void Download(const std::string& url, const std::string& filePath, const std::string& fileId,
                  Callback<TransferReply> done) override;
    void Play(const std::string& filePath, const std::string& url, const std::string& ext,
              Callback<PlayReply> finished) override;
    void StopPlaying() override;
    void SetVolumeNotifications(std::int32_t flag) override;
    void SetVolumeListener(Callback<Volume> listener) override { onVolume_ = std::move(listener); }

private:
    struct Recording {
        std::string filePath;
        std::string ext;
        std::int64_t startMilliseconds = 0;
    };

    /// Returns the result that the script gives.
    std::int32_t Call(const char* method, const std::vector<std::string>& arguments = {});
    /// Returns false when the clip cannot be written, or has no place in the voice folder.
    bool Save(const std::string& filePath, const std::string& clip) const;
    TransferReply Store(std::int32_t result, const std::string& filePath,
                        const std::string& fileId);

    NativeLayer& native_;
    std::string folder_;
    std::optional<Recording> recording_;
    std::map<std::string, std::string> clipsByUrl_;
    std::uint32_t playback_ = 0;  // changes when a playback begins or is stopped
    bool notifiesVolume_ = false;
    Callback<Volume> onVolume_;
};

}  // namespace game
