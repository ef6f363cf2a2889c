/*
 * Answers questions about the machine from overrides first and from the system second. One State
 * object holds the paths, the low-memory callbacks and an optional override for each answer; while
 * an override is empty, the matching Read function asks the system anew, except that the network
 * is held still under a fixed clock. Override fills or clears these fields from text, and also
 * passes some names on as actions to the window, the input or the clock. State has no lock, so
 * changes must not run beside reads on another thread.
 */
#include "engine/system/Device.h"

#include <SDL_video.h>
#include <fmt/format.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <openssl/hmac.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cstdlib>
#include <cstring>
#include <fstream>
#include <iterator>
#include <memory>
#include <optional>
#include <sstream>
#include <system_error>
#include <thread>
#include <utility>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/base/Value.h"
#include "engine/system/Input.h"
#include "engine/system/Window.h"

namespace engine {

namespace {

struct State {
    std::string persistentPath;
    std::string dataPath;
    Multicast<void()> lowMemory;

    // The answers that tests and play scripts have put in place.
    std::optional<std::string> model;
    // An optional, not an empty string, marks a missing override, since an empty id or language is
    // itself a possible answer.
    std::optional<std::string> id;
    std::optional<std::string> language;
    std::optional<Reachability> network;
    std::optional<Orientation> orientation;
    std::optional<std::array<float, 4>> cutout;
};

// The object is made at the first call and not destroyed, so code that runs while the process
// shuts down can still use it.
State& TheState() {
    static State& state = *new State;
    return state;
}

// Gives an empty string for a file that is missing or cannot be read. Texts under
// /proc/device-tree end in a NUL, which would otherwise stay in the name.
std::string FirstLine(const char* path) {
    std::ifstream file(path);
    std::string line;
    std::getline(file, line, '\n');
    while (!line.empty() && (line.back() == '\0' || line.back() == '\r')) line.pop_back();
    return line;
}

Reachability ReadNetwork() {
    ifaddrs* first = nullptr;
    // On failure there is no list to free, so the owner below is made only after this check.
    if (getifaddrs(&first) != 0) return Reachability::None;
    const std::unique_ptr<ifaddrs, decltype(&freeifaddrs)> all(first, &freeifaddrs);
    Reachability best = Reachability::None;
    for (const ifaddrs* each = first; each != nullptr; each = each->ifa_next) {
        const bool hasAddress =
            each->ifa_addr != nullptr &&
            (each->ifa_addr->sa_family == AF_INET || each->ifa_addr->sa_family == AF_INET6);
        const unsigned running = IFF_UP | IFF_RUNNING;
        // Both flags must be set: an interface that is switched on but has no link does not count.
        // One interface appears once per address, and entries without an IP address are passed
        // over.
        if (!hasAddress || (each->ifa_flags & running) != running) continue;
        // Loopback runs even on a machine without a network and would pass for a local one.
        if ((each->ifa_flags & IFF_LOOPBACK) != 0) continue;
        const std::string_view name = each->ifa_name;
        const bool isMobile =
            name.starts_with("ww") || name.starts_with("ppp") || name.starts_with("rmnet");
        // Relies on the enum's order None < Mobile < LocalNetwork. With rmnet0 and wlan0 both
        // running the result is LocalNetwork, whichever comes first.
        best = std::max(best, isMobile ? Reachability::Mobile : Reachability::LocalNetwork);
    }
    return best;
}

/// The machine's own id must not leave it, so the client shows a number that only it can make.
std::string ReadId() {
    const std::string machine = FirstLine("/etc/machine-id");
    if (machine.empty()) return {};
    // The message that is hashed with the machine id as the key. Another text here would give
    // every machine a new id.
    constexpr std::string_view kPurpose = "quennadrel device id";
    std::array<unsigned char, EVP_MAX_MD_SIZE> hash{};
    HMAC(EVP_sha256(), machine.data(), static_cast<int>(machine.size()),
         reinterpret_cast<const unsigned char*>(kPurpose.data()), kPurpose.size(), hash.data(),
         nullptr);
    std::string id;
    // The first 16 of the 32 hash bytes, two hex digits each, make an id of 32 characters.
    for (int i = 0; i < 16; ++i) fmt::format_to(std::back_inserter(id), "{:02x}", hash[i]);
    return id;
}

std::string ReadModel() {
    for (const char* path : {"/sys/class/dmi/id/product_name", "/proc/device-tree/model"}) {
        if (std::string model = FirstLine(path); !model.empty()) return model;
    }
    return "Linux";
}

std::string ReadLanguage() {
    // The order is that of the C locale: LC_ALL beats LC_MESSAGES, which beats LANG. A variable
    // that is set but empty counts as missing.
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* value = std::getenv(name);
        if (value == nullptr || *value == '\0') continue;
        // "zh_CN.UTF-8" is cut at the dot to "zh_CN" and becomes "zh-CN".
        std::string language(value, std::strcspn(value, ".@"));
        std::replace(language.begin(), language.end(), '_', '-');
        // "C.UTF-8" ends up here as "C", which names no language. The search stops all the same,
        // because the first variable that is set decides.
        return language == "C" || language == "POSIX" ? std::string() : language;
    }
    return {};
}

bool SetSize(std::string_view text) {
    // "1280x720" splits at index 4 into 1280 and 720; "0x720" and "1280" are refused and leave the
    // window alone.
    const std::size_t cross = text.find('x');
    if (cross == std::string_view::npos) return false;
    const auto width = ParseInt(text.substr(0, cross));
    const auto height = ParseInt(text.substr(cross + 1));
    if (!width || !height || *width < 1 || *height < 1) return false;
    Window::SetSize(*width, *height);
    return true;
}

}  // namespace

std::string Device::PersistentPath() { return TheState().persistentPath; }
std::string Device::DataPath() { return TheState().dataPath; }

void Device::SetPaths(std::string persistentPath, std::string dataPath) {
    // IsPathBelow expects a folder without a separator at its end. "/data/game//" becomes
    // "/data/game", while a lone "/" is kept.
    for (std::string* path : {&persistentPath, &dataPath}) {
        while (path->size() > 1 && path->back() == '/') path->pop_back();
    }
    TheState().persistentPath = std::move(persistentPath);
    TheState().dataPath = std::move(dataPath);
}

std::string Device::Model() {
    const auto& model = TheState().model;
    return model ? *model : ReadModel();
}

std::string Device::Id() {
    const auto& id = TheState().id;
    return id ? *id : ReadId();
}

Reachability Device::Network() {
    if (const auto& network = TheState().network) return *network;
    // With the fixed clock a run must not depend on what becomes of this machine's network.
    static const Reachability first = ReadNetwork();
    return Time::IsFixed() ? first : ReadNetwork();
}

Orientation Device::Turned() {
    const auto& orientation = TheState().orientation;
    if (orientation) return *orientation;
    // A square window counts as landscape.
    return Window::Width() < Window::Height() ? Orientation::Portrait : Orientation::LandscapeLeft;
}

std::optional<std::array<float, 4>> Device::Cutout() { return TheState().cutout; }

std::string Device::Language() {
    const auto& language = TheState().language;
    return language ? *language : ReadLanguage();
}

bool Device::Override(std::string_view name, std::string_view value) {
    State& state = TheState();
    // An empty value becomes nullopt, which clears an override; the checks below refuse a bad
    // value only when there is text.
    const auto text = value.empty() ? std::nullopt : std::optional<std::string>(value);
    if (name == "model") {
        state.model = text;
    } else if (name == "id") {
        state.id = text;
    } else if (name == "language") {
        state.language = text;
    } else if (name == "network") {
        // The position in this list is the number of the enumerator, so the order must match
        // Reachability: "lan" at 2 is LocalNetwork.
        constexpr std::array<std::string_view, 3> kNames{"none", "mobile", "lan"};
        const auto found = std::find(kNames.begin(), kNames.end(), value);
        if (text && found == kNames.end()) return false;
        state.network.reset();
        if (text) state.network = static_cast<Reachability>(found - kNames.begin());
    } else if (name == "orientation") {
        const auto number = ParseInt(value);
        // An empty value has no number, so text is tested first here and again before the number
        // is used.
        if (text && (!number || *number < 0 || *number > 6)) return false;
        state.orientation.reset();
        if (text) state.orientation = static_cast<Orientation>(*number);
    } else if (name == "cutout") {
        std::array<float, 4> sides{};
        std::istringstream numbers{std::string(value)};
        // The numbers are separated by blanks, as in "0 0.05 0 0". With fewer than four the stream
        // fails and the old override stays.
        for (float& side : sides) numbers >> side;
        if (text && !numbers) return false;
        state.cutout = text ? std::optional(sides) : std::nullopt;
    } else if (name == "size") {
        return SetSize(value);
    } else if (name == "sleep") {
        const auto seconds = ParseFloat(value);
        if (!seconds) return false;
        Time::Sleep(*seconds);
    } else if (name == "memory") {
        // Calls whatever has been added through LowMemory(), at once and on this thread.
        state.lowMemory();
    } else if (name == "focus") {
        Input::PostRelease();
    } else if (name == "context") {
        Window::LoseContext();
    } else {
        return false;
    }
    return true;
}

Multicast<void()>& Device::LowMemory() { return TheState().lowMemory; }

void Device::NeverSleep() { SDL_DisableScreenSaver(); }

bool Device::OpenUrl(std::string_view url) {
    const auto startsWith = [&](std::string_view scheme) {
        return url.size() > scheme.size() &&
               std::equal(scheme.begin(), scheme.end(), url.begin(), [](char a, char b) {
                   return a == (b >= 'A' && b <= 'Z' ? b - 'A' + 'a' : b);
               });
    };
    if (!(startsWith("http://") || startsWith("https://")) ||
        url.find('\0') != std::string_view::npos) {
        Log::Error(fmt::format("not a web address: {}", url));
        return false;
    }
    // Counts as success, so a script takes the same path in a test as on a desktop.
    if (!Window::IsOpen() || Window::IsOffscreen()) {
        Log::Info(fmt::format("a browser would open {}", url));
        return true;
    }
    std::string command = "xdg-open";
    std::string address(url);
    // The address is one argument of its own, with no shell between, so signs such as "&" reach
    // xdg-open as they are. The NUL test above matters because the argument ends at the first NUL.
    const std::array<char*, 3> arguments{command.data(), address.data(), nullptr};
    pid_t process = 0;
    if (posix_spawnp(&process, command.c_str(), nullptr, nullptr, arguments.data(), environ) != 0) {
        Log::Error(fmt::format("there is no xdg-open to show {}", url));
        return false;
    }
    try {
        // Somebody must wait for the ended process, or its entry stays in the process table; a
        // thread does it so that the frame does not stop.
        std::thread([process] { waitpid(process, nullptr, 0); }).detach();
    } catch (const std::system_error&) {
        // Then the ended process keeps its number until the client ends.
    }
    return true;
}

}  // namespace engine
