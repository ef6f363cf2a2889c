/*
 * Links the running sends into a chain from the innermost outwards, through objects on the stack,
 * so a misread packet can be traced to its event.
 */
#include "core/events/EventDelivery.h"

#include <fmt/format.h>

#include <set>
#include <utility>

#include "core/util/Debuger.h"

namespace game {

namespace {

const EventDelivery* innermost = nullptr;

}  // namespace

EventDelivery::EventDelivery(int event, const DataPacket* packet)
    : event_(event), packet_(packet), outer_(std::exchange(innermost, this)) {}

EventDelivery::~EventDelivery() { innermost = outer_; }

void EventDelivery::OnMisread(const DataPacket& packet, std::size_t cell, const char* held,
                              const char* asked) {
    // Searches outwards because an observer inside a nested send may still read the outer send's
    // packet.
    const EventDelivery* delivery = innermost;
    while (delivery != nullptr && delivery->packet_ != &packet) delivery = delivery->outer_;
    if (delivery == nullptr) return;
    static auto& told = *new std::set<std::pair<int, std::size_t>>;
    // The kinds are not part of the key: a second wrong getter on the same cell of that event
    // stays silent.
    if (!told.emplace(delivery->event_, cell).second) return;
    Debuger::LogError(fmt::format("event {}: cell {} was written by Set{} and is read by Get{}",
                                  delivery->event_, cell, held, asked));
}

}  // namespace game
