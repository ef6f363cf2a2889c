// Preloaded into the client: one of its calls to the system fails.
//   FAIL=KIND          open, read, write, sync, rename, connect, send or receive; or damage, a read
//                      that gives wrong bytes. A connection that fails is cut for good.
//   FAIL_PART=TEXT     only calls for a file whose path ends with the text
//   FAIL_AT=N          only the Nth of these calls; 0 for all of them
//   CALL_LOG=FILE      gets a line for each call: its kind, its file and its place in the program
//   CALL_FOLDER=DIR    the files that count, logs aside
// Connections that block are the test's own.
#include <dlfcn.h>
#include <execinfo.h>
#include <fcntl.h>
#include <sys/socket.h>
#include <unistd.h>

#include <array>
#include <atomic>
#include <cerrno>
#include <cstdarg>
#include <cstdint>
#include <cstdio>
#include <cstdlib>
#include <span>
#include <string>
#include <string_view>

#define REAL(name) reinterpret_cast<decltype(&name)>(dlsym(RTLD_NEXT, #name))

namespace {

std::string_view Setting(const char* name) {
    const char* value = std::getenv(name);
    return value != nullptr ? value : "";
}

std::string PathOf(int descriptor) {
    std::array<char, 4096> path;
    const std::string link = "/proc/self/fd/" + std::to_string(descriptor);
    const ssize_t size = readlink(link.c_str(), path.data(), path.size());
    return size > 0 ? std::string(path.data(), size) : std::string();
}

bool IsWatched(std::string_view path) {
    return path.starts_with(Setting("CALL_FOLDER")) && path.find("/Log") == path.npos;
}

/// Tells the places in the program apart within one run.
std::size_t Place() {
    std::array<void*, 12> callers;
    const auto count = static_cast<std::size_t>(backtrace(callers.data(), callers.size()));
    std::size_t place = 0;
    for (void* caller : std::span(callers).first(count)) {
        place = place * 31 + reinterpret_cast<std::uintptr_t>(caller);
    }
    return place;
}

void Note(std::string_view kind, std::string_view what) {
    static const int log =
        REAL(open)(Setting("CALL_LOG").data(), O_WRONLY | O_APPEND | O_CREAT, 0644);
    std::string line(kind);
    line.append(" ").append(what).append(" ").append(std::to_string(Place())).append("\n");
    [[maybe_unused]] const ssize_t ignored = REAL(write)(log, line.data(), line.size());
}

bool Fails(std::string_view kind, std::string_view what) {
    static std::atomic<int> calls = 0;
    if (!Setting("CALL_LOG").empty()) Note(kind, what);
    if (kind != Setting("FAIL") || !what.ends_with(Setting("FAIL_PART"))) return false;
    const int number = ++calls;
    return Setting("FAIL_AT") == "0" || Setting("FAIL_AT") == std::to_string(number);
}

bool FileFails(std::string_view kind, std::string_view path) {
    return IsWatched(path) && Fails(kind, path);
}

bool FileFails(std::string_view kind, int descriptor) {
    return FileFails(kind, PathOf(descriptor));
}

bool ConnectionFails(std::string_view kind, int descriptor) {
    sockaddr_storage address{};
    socklen_t size = sizeof(address);
    const bool isOwn = getsockname(descriptor, reinterpret_cast<sockaddr*>(&address), &size) == 0 &&
                       address.ss_family == AF_INET &&
                       (fcntl(descriptor, F_GETFL) & O_NONBLOCK) != 0;
    if (!isOwn || !Fails(kind, "socket")) return false;
    shutdown(descriptor, SHUT_RDWR);
    return true;
}

template <class T>
T Error(int number, T result) {
    errno = number;
    return result;
}

}  // namespace

extern "C" {

int open(const char* path, int flags, ...) {
    va_list rest;
    va_start(rest, flags);
    const int mode = (flags & O_CREAT) != 0 ? va_arg(rest, int) : 0;
    va_end(rest);
    return FileFails("open", path) ? Error(EIO, -1) : REAL(open)(path, flags, mode);
}

FILE* fopen64(const char* path, const char* mode) {
    return FileFails("open", path) ? Error<FILE*>(EIO, nullptr) : REAL(fopen64)(path, mode);
}

ssize_t read(int descriptor, void* bytes, size_t size) {
    const std::string path = PathOf(descriptor);
    if (FileFails("read", path)) return Error(EIO, -1);
    const ssize_t count = REAL(read)(descriptor, bytes, size);
    if (count > 0 && FileFails("damage", path)) static_cast<char*>(bytes)[count / 2] ^= 0x55;
    return count;
}

ssize_t write(int descriptor, const void* bytes, size_t size) {
    return FileFails("write", descriptor) ? Error(ENOSPC, -1)
                                          : REAL(write)(descriptor, bytes, size);
}

int fsync(int descriptor) {
    return FileFails("sync", descriptor) ? Error(EIO, -1) : REAL(fsync)(descriptor);
}

int fdatasync(int descriptor) {
    return FileFails("sync", descriptor) ? Error(EIO, -1) : REAL(fdatasync)(descriptor);
}

int rename(const char* from, const char* to) noexcept {
    return FileFails("rename", to) ? Error(EIO, -1) : REAL(rename)(from, to);
}

int connect(int descriptor, const sockaddr* address, socklen_t size) {
    if (ConnectionFails("connect", descriptor)) return Error(ECONNREFUSED, -1);
    return REAL(connect)(descriptor, address, size);
}

ssize_t send(int descriptor, const void* bytes, size_t size, int flags) {
    if (ConnectionFails("send", descriptor)) return Error(EPIPE, -1);
    return REAL(send)(descriptor, bytes, size, flags);
}

ssize_t recv(int descriptor, void* bytes, size_t size, int flags) {
    if (ConnectionFails("receive", descriptor)) return Error(ECONNRESET, -1);
    return REAL(recv)(descriptor, bytes, size, flags);
}

}  // extern "C"
