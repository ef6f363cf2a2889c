/*
 * Decides whether a path may be read for scripts: it lies below one of the two game folders, or
 * exactly this string was handed over before.
 */
#include "engine/system/FileAccess.h"

#include <mutex>
#include <set>

#include "engine/system/Address.h"
#include "engine/system/Device.h"

namespace engine {

namespace {

struct Given {
    std::mutex lock;
    std::set<std::string> files;  // guarded by the lock
};

Given& TheGiven() {
    static Given& given = *new Given;
    return given;
}

}  // namespace

bool FileAccess::IsOwn(std::string_view path) {
    const auto holds = [path](const std::string& folder) {
        // Until SetPaths has run the folders are empty, and an empty folder holds nothing.
        return !folder.empty() && IsPathBelow(folder, path);
    };
    return holds(Device::DataPath()) || holds(Device::PersistentPath());
}

bool FileAccess::IsAllowed(const std::string& path) {
    const std::lock_guard lock(TheGiven().lock);
    return IsOwn(path) || TheGiven().files.contains(path);
}

void FileAccess::HandOver(const std::string& path) {
    // The set has one lock for readers and writers; adding a path twice changes nothing.
    const std::lock_guard lock(TheGiven().lock);
    TheGiven().files.insert(path);
}

}  // namespace engine
