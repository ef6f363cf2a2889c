/*
 * Serves files out of a stack of folders in which a later one covers those before it. The order
 * "offer" puts an update on top while requests may be running, and Answer notes each request for
 * the order "downloads".
 */
#include "localserver/web/PackageFiles.h"

#include <fmt/format.h>

#include <cstdlib>
#include <fstream>
#include <stdexcept>
#include <utility>

#include "localserver/Control.h"

namespace game::server {

namespace fs = std::filesystem;

PackageFiles::PackageFiles(WebServer& web, Control& control, const std::string& packageFolder) {
    if (!packageFolder.empty()) folders_.emplace_back(packageFolder);
    web.OnGet("/hot/(.+)",
              [this](const httplib::Request& request) { return Answer(request.matches[1].str()); });
    // `package` is a copy from before any update, so an empty order drops all updates.
    control.On("offer", [this, package = folders_](const std::string& folder) {
        const std::scoped_lock lock(mutex_);
        if (folder.empty()) {
            folders_ = package;
        } else if (fs::exists(folder + "/allver.ver")) {
            folders_.emplace_back(folder);
        } else {
            throw std::runtime_error("there is no update in " + folder);
        }
        return "ok";
    });
    control.On("downloads", [this](const std::string&) {
        const std::scoped_lock lock(mutex_);
        return std::exchange(downloads_, {});
    });
}

int PackageFiles::DataVersion() const {
    const std::string text = Read("allver.ver").value_or("");
    const std::size_t colon = text.find(':');
    // Reads the number after the first colon: "a:42" gives 42. Text without a number there gives
    // 0, not -1.
    return colon == std::string::npos ? -1 : std::atoi(text.c_str() + colon + 1);
}

std::optional<std::string> PackageFiles::Read(const fs::path& path) const {
    // Relies on the normal form that Answer makes, in which ".." can stand only in front:
    // "a/../../b" becomes "../b" and is refused.
    if (!path.is_relative() || *path.begin() == "..") return std::nullopt;
    // Only the list is copied under the lock; slow reading then holds up no other thread.
    std::unique_lock lock(mutex_);
    const std::vector<fs::path> folders = folders_;
    lock.unlock();
    for (auto folder = folders.rbegin(); folder != folders.rend(); ++folder) {
        const fs::path file = *folder / path;
        if (!fs::is_regular_file(file)) continue;
        std::string bytes(fs::file_size(file), '\0');
        std::ifstream(file, std::ios::binary)
            .read(bytes.data(), static_cast<std::streamsize>(bytes.size()));
        return bytes;
    }
    return std::nullopt;
}

std::string PackageFiles::Answer(const std::string& path) {
    // Has to come before the lock below, as Read takes the same mutex, which cannot be locked
    // twice.
    std::optional<std::string> bytes = Read(fs::path(path).lexically_normal());
    const std::chrono::duration<double> time = std::chrono::steady_clock::now() - start_;
    const std::scoped_lock lock(mutex_);
    // Path, size and seconds since the start, as in "a.bin|1024|3.250;". A missing file is noted
    // with size 0.
    downloads_ += fmt::format("{}|{}|{:.3f};", path, bytes ? bytes->size() : 0, time.count());
    if (!bytes) throw WebError(404, "no such file");
    return std::move(*bytes);
}

}  // namespace game::server
