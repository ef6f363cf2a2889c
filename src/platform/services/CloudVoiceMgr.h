#pragma once

#include <cstdint>
#include <string>

#include "core/frame/Singleton.h"
#include "platform/services/VoiceSdk.h"

namespace game {

/// Voice messages, for scripts. Every answer of the service reaches them as `EVENT_CLOUD_VOICE`:
/// the `Answer`, a success flag, and the cells listed below. Only phones have the service;
/// elsewhere all but `RecordSoundSet` does nothing.
class CloudVoiceMgr : public Singleton<CloudVoiceMgr> {
public:
    enum class Answer : std::int32_t {
        Init = 0,
        Login = 1,         // nickname, user id, message, icon URL, game user id, game user name
        Recorded = 2,      // length as text, file, extra text, message
        ClipUploaded = 3,  // file id, URL, message, percent
        Recognized = 4,    // text, URL, message
        FileUploaded = 5,  // file id, URL, message, percent
        Downloaded = 6,    // file, file id, message, percent
        Played = 7         // description, extra text
    };

    /// Deletes the clips of earlier runs. An empty id keeps the one of the build settings.
    void InitOsmerIMVoice(const std::string& mAppid, bool isTest, bool oversea);
    void LoginVoice(const std::string& mpid, const std::string& gameServerID);
    /// Also deletes the clips.
    void LogOutVoice();
    void OnDestroy() { LogOutVoice(); }

    void RecordStartVoice();
    /// Is answered by `Recorded`, `ClipUploaded` and `Recognized`, in any order.
    void RecordStopVoice();
    void UploadFileVoice(const std::string& mRecordPath);
    void DownLoadFileVoice(const std::string& mRecordUrlPath);
    void RecordStartPlay(const std::string& filePath, const std::string& url);
    void RecordStopPlay();

    /// Switches volume notifications on.
    void RecordSetInfoReq();
    void ImRecordVolume(const VoiceSdk::Volume& data);
    /// False silences music and sound effects; true restores them to the player's settings.
    void RecordSoundSet(bool mbol);

private:
    friend class Singleton<CloudVoiceMgr>;
    CloudVoiceMgr();

    std::string NewClipName() const;
    std::string ClipPath(const std::string& name) const;

    std::string userId_;
    std::uint32_t appId_;
    std::string folder_;  // without the last slash; empty before the init
};

}  // namespace game
