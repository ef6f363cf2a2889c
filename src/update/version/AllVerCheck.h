#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "core/frame/Singleton.h"
#include "core/time/RetryPause.h"
#include "platform/proxy/JsonObject.h"

namespace game {

struct HttpEvent;

/// Asks the account service for the versions and addresses that hold today, until it answers. The
/// start waits for `downsuccess`. A player who has waited long is told, and may go on waiting or
/// leave.
class AllVerCheck : public Singleton<AllVerCheck> {
public:
    static constexpr std::int32_t FORCE_DEFAULT_VER = 99999;

    /// The service has answered.
    bool downsuccess = false;
    /// Packages up to this version must be replaced, if a newer one is known.
    std::int32_t ForceGameVer = FORCE_DEFAULT_VER;
    std::string strAnnouncement;  // only for scripts

    /// Whether an update was finished in the data folder.
    static bool HasLocalTable();
    /// At the start: the table knows its version better than the preferences, either of which
    /// may be an older one since a power loss or out of a backup.
    static void BelieveLocalTable();
    void InitLocalVer();
    // Note that the data folder is as new as the package, or as the server.
    void SaveLocalVer();
    void SaveSvrVer();
    /// An update to that version is in place.
    static void SaveUpdateVersion(std::int32_t version);

    void InitSvrVer();
    /// Asks once more; `downsuccess` is false until there is an answer.
    void Ask();
    /// After the reply: decides where changed bundles come from, if from anywhere.
    void CheckUrlData();

    /// The newest data version that is known.
    std::string CurDataVerInfo() const;
    /// As the login window shows it.
    std::string CurVerInfo() const;
    std::string CurGameVersion() const;

private:
    friend class Singleton<AllVerCheck>;
    AllVerCheck() = default;

    void BeginDown();
    void CheckNetworkReachable(const std::string& name, float time);
    void Downing();
    void TellPlayer(const std::string& name, float time);
    void CompDown(const std::shared_ptr<HttpEvent>& evt);
    void AskAfter(float seconds);
    /// For the player who has waited long enough.
    void AskNow();

    void Apply(const JsonObject& reply);

    static constexpr float kMaxPauseSeconds = 10;  // the player is waiting

    bool isAsking_ = false;
    RetryPause pause_{kMaxPauseSeconds};
};

}  // namespace game
