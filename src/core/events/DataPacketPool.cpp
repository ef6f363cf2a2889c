/*
 * Moves packets between a map of lent ones, keyed by handle, and a queue of returned ones, so the
 * cells a packet has allocated serve its next borrower. A handle starts with one user, and the
 * destroy that brings the count to zero recycles its packet. Nothing here locks, so calls from
 * several threads must not overlap.
 */
#include "core/events/DataPacketPool.h"

#include <deque>
#include <memory_resource>
#include <unordered_map>

#include "engine/base/Log.h"

namespace game {

namespace {

constexpr int kLastHandle = 2'100'000'000;

/// Lives as long as the process.
struct Pool {
    std::pmr::unsynchronized_pool_resource memory;  // lending again allocates nothing
    std::pmr::unordered_map<int, DataPacket> lent{&memory};
    std::pmr::deque<DataPacket> free{&memory};  // cleared, the longest unused first
};

Pool& ThePool() {
    static Pool& pool = *new Pool;
    return pool;
}

}  // namespace

int DataPacketPool::newDataPacket() {
    Pool& pool = ThePool();
    do {
        // After 2,100,000,000 the count restarts at 1, so 0 is never handed out; if 1 is still
        // lent, the loop goes on to 2.
        lastHandle_ = lastHandle_ < kLastHandle ? lastHandle_ + 1 : 1;
    } while (pool.lent.contains(lastHandle_));

    DataPacket packet;
    if (!pool.free.empty()) {
        packet = std::move(pool.free.front());
        pool.free.pop_front();
    }
    packet.useCnt = 1;
    pool.lent.emplace(lastHandle_, std::move(packet));
    return lastHandle_;
}

void DataPacketPool::retainDataPacket(int dpIdx) {
    if (dpIdx != 0) ++Packet(dpIdx).useCnt;
}

void DataPacketPool::destroyDataPacket(int dpIdx) {
    Pool& pool = ThePool();
    const auto found = pool.lent.find(dpIdx);
    if (found == pool.lent.end() || --found->second.useCnt > 0) return;
    found->second.Clear();
    pool.free.push_back(std::move(found->second));
    pool.lent.erase(found);
}

int DataPacketPool::Count() { return static_cast<int>(ThePool().lent.size()); }

DataPacket::Text DataPacketPool::GetString(int dpIdx, std::int16_t idx) {
    const DataPacket& packet = Packet(dpIdx);
    // The substitute that Packet returns for an unknown handle has no users, which tells it from a
    // lent packet.
    return packet.useCnt > 0 ? packet.GetString(idx) : "";
}

void DataPacketPool::traceback() { engine::Log::Error("traceback \n\n" + engine::CallStack()); }

DataPacket& DataPacketPool::Packet(int dpIdx) {
    Pool& pool = ThePool();
    const auto found = pool.lent.find(dpIdx);
    if (found != pool.lent.end()) return found->second;
    traceback();
    static DataPacket nobodys;
    // Reset on each such call, so what was written through one unknown handle cannot be read
    // through the next.
    return nobodys = DataPacket();
}

}  // namespace game
