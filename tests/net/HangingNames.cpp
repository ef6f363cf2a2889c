#include "tests/net/HangingNames.h"

#include <dlfcn.h>
#include <netdb.h>

#include <string_view>
#include <thread>

HangingNames::HangingNames() { isSilent_ = true; }

HangingNames::~HangingNames() {
    isSilent_ = false;
    while (waiting_ > 0) std::this_thread::yield();
}

void HangingNames::Look(const char* name) {
    if (name == nullptr || !std::string_view(name).ends_with(".silent")) return;
    ++waiting_;
    while (isSilent_) std::this_thread::yield();
    --waiting_;
}

/// In the place of the system's, for the web library too.
extern "C" int getaddrinfo(const char* name, const char* service, const addrinfo* hints,
                           addrinfo** found) {
    HangingNames::Look(name);
    static const auto real =
        reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
    return real(name, service, hints, found);
}
