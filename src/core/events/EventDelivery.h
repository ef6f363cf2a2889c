#pragma once

#include <cstddef>

namespace game {

class DataPacket;

/// The send of an event on the script bus, while its observers run. A cell of its packet that one
/// of them reads as another kind than it holds is reported, once for each event and cell. Other
/// packets are read by trying kinds, and so stay silent. Main thread only.
class EventDelivery {
public:
    /// Without a packet there is nothing to report.
    EventDelivery(int event, const DataPacket* packet);
    ~EventDelivery();
    EventDelivery(const EventDelivery&) = delete;
    EventDelivery& operator=(const EventDelivery&) = delete;

    /// The packets' getters call it, with the names of the kinds.
    static void OnMisread(const DataPacket& packet, std::size_t cell, const char* held,
                          const char* asked);

private:
    int event_;
    const DataPacket* packet_;
    const EventDelivery* outer_;  // an observer may send, too
};

}  // namespace game
