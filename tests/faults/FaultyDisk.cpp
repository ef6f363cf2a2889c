// Preloaded into the client, to disturb what it does to the files below DISK_FOLDER, logs aside.
//   DISK_KILL_AT=N   kills it at its Nth change of a file; a write gets half of its bytes through
//   DISK_FULL=TEXT   writes to paths that hold the text get half through and then find the disk
//                    full, until the file DISK_ROOM is there
#include <dlfcn.h>
#include <fcntl.h>
#include <unistd.h>

#include <atomic>
#include <cerrno>
#include <csignal>
#include <cstdarg>
#include <cstdlib>
#include <string>
#include <string_view>

namespace {

std::string_view Setting(const char* name) {
    const char* value = std::getenv(name);
    return value != nullptr ? value : "";
}

bool IsWatched(std::string_view path) {
    return path.starts_with(Setting("DISK_FOLDER")) && path.find("/Log") == path.npos;
}

bool IsLastChange(std::string_view path) {
    static std::atomic<int> changes = 0;
    return IsWatched(path) && std::to_string(++changes) == Setting("DISK_KILL_AT");
}

void Change(const char* path) {
    if (IsLastChange(path)) raise(SIGKILL);
}

bool IsFull(std::string_view path) {
    const std::string_view text = Setting("DISK_FULL");
    return !text.empty() && IsWatched(path) && path.find(text) != path.npos &&
           access(Setting("DISK_ROOM").data(), F_OK) != 0;
}

std::string PathOf(int descriptor) {
    char path[4096];
    const std::string link = "/proc/self/fd/" + std::to_string(descriptor);
    const ssize_t size = readlink(link.c_str(), path, sizeof path);
    return size > 0 ? std::string(path, size) : std::string();
}

}  // namespace

#define REAL(name) reinterpret_cast<decltype(&name)>(dlsym(RTLD_NEXT, #name))

extern "C" {

ssize_t write(int descriptor, const void* bytes, size_t size) {
    const std::string path = PathOf(descriptor);
    if (IsLastChange(path)) {
        REAL(write)(descriptor, bytes, size / 2);
        raise(SIGKILL);
    }
    if (!IsFull(path)) return REAL(write)(descriptor, bytes, size);
    REAL(write)(descriptor, bytes, size / 2);
    errno = ENOSPC;
    return -1;
}

int open(const char* path, int flags, ...) {
    va_list rest;
    va_start(rest, flags);
    const int mode = (flags & O_CREAT) != 0 ? va_arg(rest, int) : 0;
    va_end(rest);
    if ((flags & O_CREAT) != 0) Change(path);
    return REAL(open)(path, flags, mode);
}

int rename(const char* from, const char* to) noexcept {
    Change(to);
    return REAL(rename)(from, to);
}

int remove(const char* path) noexcept {
    Change(path);
    return REAL(remove)(path);
}

}  // extern "C"
