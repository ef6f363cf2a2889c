/*
 * Lends packets and takes them back under one lock. `free_` holds places, not pointers; a place
 * minus `firstPlace_` is the index in `packets_`, so both must change together.
 */
#include "net/messages/MsgPacketMgr.h"

#include <algorithm>
#include <cstddef>
#include <functional>

namespace game {

std::shared_ptr<MsgPacket> MsgPacketMgr::GetMsgPacket(int size) {
    const std::lock_guard lock(lock_);
    std::vector<std::uint64_t>* oldest = nullptr;
    // Starts at the smallest sufficient size and compares the tops of all larger lists, so age
    // decides, not the closest fit.
    for (auto list = free_.lower_bound(size); list != free_.end(); ++list) {
        std::vector<std::uint64_t>& places = list->second;
        if (places.empty()) continue;
        if (oldest == nullptr || places.front() < oldest->front()) oldest = &places;
    }
    if (oldest == nullptr) {
        packets_.push_back(std::make_shared<MsgPacket>(size));
        packets_.back()->place_ = firstPlace_ + packets_.size() - 1;
        return packets_.back();
    }
    std::ranges::pop_heap(*oldest, std::greater());
    const std::shared_ptr<MsgPacket>& packet = packets_[oldest->back() - firstPlace_];
    oldest->pop_back();
    packet->IsUsed = true;
    return packet;
}

void MsgPacketMgr::TakeBack(MsgPacket& pack) {
    const std::lock_guard lock(lock_);
    if (!pack.IsUsed) return;
    pack.IsUsed = false;
    // A copy of a pooled packet knows the place, too.
    const std::uint64_t place = pack.place_;
    // Places outside the pool (0) and dropped ones lie below `firstPlace_`; the pointer tells the
    // packet from its copy.
    if (place < firstPlace_ || packets_[place - firstPlace_].get() != &pack) return;
    std::vector<std::uint64_t>& places = free_[pack.Length()];
    places.push_back(place);
    std::ranges::push_heap(places, std::greater());
}

void MsgPacketMgr::Release() {
    const std::lock_guard lock(lock_);
    while (packets_.size() > static_cast<std::size_t>(SaveCount)) {
        packets_.pop_front();
        ++firstPlace_;
    }
    // Rebuilt to forget dropped places. Packets are visited oldest first, so each list is
    // ascending and already a valid heap.
    free_.clear();
    for (const auto& packet : packets_) {
        if (!packet->IsUsed) free_[packet->Length()].push_back(packet->place_);
    }
}

}  // namespace game
