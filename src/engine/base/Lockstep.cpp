#include "engine/base/Lockstep.h"

#include <chrono>
#include <cstddef>
#include <vector>

#include "engine/base/Log.h"

namespace engine {

namespace {

std::vector<Lockstep*>& Everyone() {
    static std::vector<Lockstep*>& everyone = *new std::vector<Lockstep*>;
    return everyone;
}

}  // namespace

Lockstep::Lockstep() { Everyone().push_back(this); }
Lockstep::~Lockstep() { std::erase(Everyone(), this); }

void Lockstep::SettleAll() {
    using Clock = std::chrono::steady_clock;
    // On a busy machine a worker may wait long for its turn, or for the disk.
    const Clock::time_point limit = Clock::now() + std::chrono::minutes(2);
    for (bool quiet = false; !quiet;) {
        quiet = true;
        for (std::size_t i = 0; i < Everyone().size(); ++i) {
            if (!Everyone()[i]->Settle()) quiet = false;
        }
        if (!quiet && Clock::now() > limit) {
            Log::Error("something beside the frames does not come to rest; going on without it");
            return;
        }
    }
}

}  // namespace engine
