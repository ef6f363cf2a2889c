#pragma once

#include <cstdint>
#include <deque>
#include <map>
#include <memory>
#include <mutex>
#include <vector>

#include "core/frame/Singleton.h"
#include "net/messages/MsgPacket.h"

namespace game {

/// The pool of all packets. Any thread.
class MsgPacketMgr : public Singleton<MsgPacketMgr> {
public:
    /// The oldest free packet that holds `size` bytes, or a new one.
    std::shared_ptr<MsgPacket> GetMsgPacket(int size);
    void PopMsgPacket(MsgPacket& pack) { pack.Clear(); }
    /// Drops the oldest packets but for `SaveCount`, also those that are lent out: they stay valid
    /// for their users and end with them.
    void Release();

    static constexpr int SaveCount = 30;

private:
    friend class Singleton<MsgPacketMgr>;
    friend class MsgPacket;
    MsgPacketMgr() = default;

    void TakeBack(MsgPacket& pack);

    // The lock guards all of these, and `IsUsed` of the packets. A packet's place counts on from
    // the first one ever made, so it stays when older ones are dropped.
    std::mutex lock_;
    std::deque<std::shared_ptr<MsgPacket>> packets_;
    std::uint64_t firstPlace_ = 1;
    /// The places of free packets by their size, each list a heap with the oldest on top.
    std::map<int, std::vector<std::uint64_t>> free_;
};

}  // namespace game
