#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "core/Upcall.h"
#include "core/events/DataPacket.h"
#include "core/frame/Singleton.h"
#include "engine/base/Value.h"
#include "ui/framework/notice/ErrStruct.h"
#include "ui/framework/notice/NoticeChannel.h"

namespace game {

enum class NotifyType : std::int32_t {
    RollNum = 0,
    System = 1,
    MapName = 2,
    BossWarning = 3,
    Function = 4,
    Exp = 5,
    SP = 6,
    TempPropChanged = 7,  // these two have no channel
    ActivityTip = 8,
    BUFF = 9,
    System_Second = 10,
    Barrage = 11,
    NotifyType_End = 12
};

/// Tells the player something in passing. Each kind of notice has a channel, which shows them one
/// by one. What is raised while a scene loads waits until the loading window is gone.
class NotifyMgr : public Singleton<NotifyMgr> {
public:
    /// Creates the channel of a kind of notices; null for a kind that has none.
    static inline Upcall<std::unique_ptr<NoticeChannel>(NotifyType)> makeChannel{
        "NotifyMgr::makeChannel"};

    /// A plain line in the middle of the screen, by its number in the language table or as it is.
    static void Tell(int text);
    static void Tell(const std::string& text);

    void AddNotify(NotifyType kind, const engine::Args& param);
    /// The delay counts frames, a tenth for each.
    void AddNotifyDelay(float delay, NotifyType kind, engine::Args param);

    /// Shown ones, and those that wait. Barrage lines that wait stay.
    void RmvNotifyByType(NotifyType kind);
    void RmvNotify(const engine::SceneObject* go, NotifyType kind, bool canRefreshState);
    void RmvAllNotify();
    void clear();
    /// Shows what was held back while a scene loaded or a story played.
    void ShowWaitNotify();

    /// Notices of an ignored type are dropped.
    void SetIgnoreType(int kind, bool state);
    bool CheckIgnoreType(int kind) const;

    /// A message box for a grave one, else a notice. Nobody reads `name` and `mode`.
    void ShowWindowOrNotify(const ErrStruct& err, NotifyType notype, int name, int mode,
                            const engine::Args& param);
    /// The text for a key of the server; the key itself when there is none.
    std::string GetLanguageText(const std::string& msg) const;

    // Only for scripts.
    std::int32_t type = 4;
    std::string msgInfo = "0000000000";

private:
    friend class Singleton<NotifyMgr>;

    struct NotifyData {
        NotifyType type;
        engine::Args param;
        float delay = 0;
    };

    static constexpr int kTypes = static_cast<int>(NotifyType::NotifyType_End);

    NotifyMgr();
    /// Null for a type without one.
    NoticeChannel* ChannelOf(NotifyType kind) const;

    void CheckDelayShow();
    void OnGetNotifyMsg(const DataPacket::Pointer& packet);
    void OnLuaAddDelayNotifyMsg(const DataPacket::Pointer& packet);
    void OnSceneChange() { RmvNotifyByType(NotifyType::RollNum); }

    std::array<std::unique_ptr<NoticeChannel>, kTypes> channels_;
    std::map<NotifyType, std::vector<NotifyData>> mWaitToShow_;
    std::vector<NotifyData> mDelayToShow_;
    std::uint32_t ignoreType_ = 0;  // a bit for each
};

}  // namespace game
