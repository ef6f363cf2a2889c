#pragma once

#include <atomic>

/// While it lives the name servers are silent: whoever looks up a name that ends in ".silent"
/// waits. Its end gives them an answer, and waits until all have it.
class HangingNames {
public:
    HangingNames();
    ~HangingNames();
    HangingNames(const HangingNames&) = delete;
    HangingNames& operator=(const HangingNames&) = delete;

    /// Lookups that hang now.
    static int Waiting() { return waiting_; }
    static void Look(const char* name);

private:
    static inline std::atomic<bool> isSilent_ = false;
    static inline std::atomic<int> waiting_ = 0;
};
