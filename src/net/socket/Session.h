#pragma once

#include <cstdint>
#include <memory>

#include "core/Upcall.h"
#include "net/messages/Records.h"

namespace game {

/// Who plays on which server, as far as the network needs it. `GameMain` keeps these values here,
/// where the lower layers see them too.
struct Session {
    /// Whether `GameMain` exists.
    static inline bool isOpen = false;

    // The server and the character that were chosen, never null; and the account.
    static inline std::shared_ptr<SvrInfo> mLoginSvrInfo = std::make_shared<SvrInfo>();
    static inline std::shared_ptr<PlayerInfo> mLoginCharInfo = std::make_shared<PlayerInfo>();
    static inline std::int32_t mLoginSvrAid = 0;
    static inline std::int32_t mLoginSvrToken = 0;

    /// On the way to a cross server, or back from one.
    static inline bool m_ChangeServer = false;
    /// Set by the scripts when a reconnect may re-enter the game. Every connect clears it.
    static inline bool m_GotoLoginServer = false;
    /// What lets the character into a cross server: `PlayerInfoMgr.Attr_Cross_Token`.
    static inline Upcall<std::int64_t()> crossToken{"Session::crossToken"};
};

}  // namespace game
