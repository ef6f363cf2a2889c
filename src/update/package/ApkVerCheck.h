#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "core/frame/Singleton.h"

namespace game {

class JsonObject;
struct HttpEvent;
struct WebReqState;

/// The first one is spelt with a capital, since `not` is an operator.
enum class eDownState : std::int32_t { Not = 0, downloading = 1, complete = 2 };

/// Asks the account service whether there is a newer installation package, downloads it when the
/// player wants it, and hands it to the platform's installer. The same reply switches tracking
/// points and the upload of errors on.
class ApkVerCheck : public Singleton<ApkVerCheck> {
public:
    static inline std::string apkURL;
    static inline std::string description;
    static inline bool newApk = false;
    static inline std::string isOn;
    /// For installing it: "sid,cnt,bind" of each item, joined by "|".
    static inline std::string rewards;
    static inline std::string mApkSavePath;

    // ---- the check ----

    void InitAkpVer();
    /// Sends the request as soon as there is a network.
    void BeginDown();
    void CheckNetworkReachable(const std::string& name, float time);
    void CheckApkVer();
    void CompApkDown(const std::shared_ptr<HttpEvent>& evt);
    void CompApkDownRewards(const std::shared_ptr<HttpEvent>& evt);

    bool CheckNewApk() const { return newApk; }
    std::string GetUpApkDesc() const { return description; }
    std::string GetRewards() const { return rewards; }
    /// Whether tracking points are wanted.
    bool GetIsOn() const { return isOn == "1"; }

    /// Returns the version that is stored under the key, else the one of this package.
    int GetApkVer(const std::string& key) const;
    void SaveApkVer(const std::string& key, int ver);

    // ---- the download ----

    /// After a failure it is `Not` again.
    eDownState GetDowningState();
    /// Why the last download has failed, if the player can do something about it; else empty.
    const std::string& Trouble() const { return trouble_; }
    /// True pauses the download, false resumes it.
    void SetDowningState(bool bol);
    /// The player's button: downloads the package, or installs it when it is there.
    void OpenURL();
    void Down();
    void OnInstallApk();
    void OnUpdateCompEvent(const std::vector<std::shared_ptr<WebReqState>>& listData);
    /// Sends `EVENT_Apk_DOWN_CHANGE` to the scripts, with these four values.
    void OnDownloadingProgressHandle(std::int64_t totalbyes, std::int64_t compbytes, int totalfiles,
                                     int downfiles);

    /// Sets `mApkSavePath`, too.
    bool GetApkFileExiste();
    /// Returns the last part of the address's path; empty when that cannot name a file.
    std::string GetFileName() const;
    /// Takes the speed limit from the scripts, if they run.
    void GetLimitBytes();

private:
    friend class Singleton<ApkVerCheck>;
    ApkVerCheck() = default;

    void Apply(const JsonObject& reply);
    void DropFileOfOtherVersion(int version);

    std::string sha256_;  // of the file, if the service has told

    eDownState downState_ = eDownState::Not;
    std::string trouble_;
    std::int64_t limitBytes_ = 0;
};

}  // namespace game
