// Preloaded into the local server: while the file CLOCK_SET_BACK is there, the machine's clock is
// an hour behind.
#include <dlfcn.h>
#include <time.h>
#include <unistd.h>

#include <cstdlib>

extern "C" int clock_gettime(clockid_t clock, timespec* time) noexcept {
    static const auto real =
        reinterpret_cast<decltype(&clock_gettime)>(dlsym(RTLD_NEXT, "clock_gettime"));
    const int result = real(clock, time);
    const char* file = std::getenv("CLOCK_SET_BACK");
    constexpr time_t kHour = 3600;
    if (clock == CLOCK_REALTIME && file != nullptr && access(file, F_OK) == 0)
        time->tv_sec -= kHour;
    return result;
}
