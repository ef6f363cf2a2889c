// Preloaded into the local server: while the file CLOCK_SET_BACK is there, the machine's clock is
// an hour behind.
#include <sys/syscall.h>
#include <time.h>
#include <unistd.h>

#include <cstdlib>

// The sanitizers ask for the time while they allocate, so this allocates nothing, and looks for no
// other function.
extern "C" int clock_gettime(clockid_t clock, timespec* time) noexcept {
    const auto result = static_cast<int>(syscall(SYS_clock_gettime, clock, time));
    const char* file = std::getenv("CLOCK_SET_BACK");
    constexpr time_t kHour = 3600;
    if (clock == CLOCK_REALTIME && file != nullptr && access(file, F_OK) == 0)
        time->tv_sec -= kHour;
    return result;
}
