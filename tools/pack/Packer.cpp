#include "pack/Packer.h"

#include <fmt/format.h>

#include <cstddef>
#include <cstdio>
#include <fstream>
#include <functional>
#include <string_view>
#include <utility>

#include "pack/BundleFile.h"
#include "pack/Kinds.h"
#include "pack/SourceFile.h"

namespace game::pack {

namespace fs = std::filesystem;

namespace {

constexpr std::string_view kBundleEnding = ".velt3d";
constexpr std::string_view kDownloadable = "hot_fix_file/";
constexpr char kRecord[] = ".packed";

/// What a file looked like, without reading it.
std::string StateOf(const fs::path& file) {
    return fmt::format("{} {} {}\n", file.string(), fs::file_size(file),
                       fs::last_write_time(file).time_since_epoch().count());
}

/// The bundle that a source file belongs into, and the name of its asset there.
std::pair<std::string, std::string> PlaceOf(const fs::path& relative, const Kind& kind) {
    std::string path = relative.generic_string();
    path.resize(path.size() - kind.ending.size());
    std::string name = path.substr(path.rfind('/') + 1);
    const std::size_t folder = path.find(fmt::format("{}/", kBundleEnding));
    if (folder != std::string::npos) path.resize(folder);
    return {path + std::string(kBundleEnding), std::move(name)};
}

std::map<std::string, std::string> ReadRecord(const fs::path& file) {
    std::map<std::string, std::string> record;
    std::ifstream lines(file);
    for (std::string state, path; lines >> state && std::getline(lines >> std::ws, path);) {
        record[path] = state;
    }
    return record;
}

bool IsHidden(const fs::path& file) { return file.filename().string().starts_with('.'); }

}  // namespace

Packer::Packer(fs::path source, fs::path out) : source_(std::move(source)), out_(std::move(out)) {}

bool Packer::Run() {
    fs::create_directories(out_);
    before_ = ReadRecord(out_ / kRecord);
    CopyFiles();
    for (const char* folder : {"InternalRes", "hot_fix_file"}) FindAssets(folder);
    for (const auto& [path, assets] : bundles_) PackBundle(path, assets);

    std::ofstream record(out_ / kRecord);
    for (const auto& [path, state] : now_) record << state << ' ' << path << '\n';
    for (const auto& [path, state] : before_) {
        if (!now_.contains(path)) fs::remove(out_ / path);
    }
    if (written_ > 0) fmt::print("packed {} of {} files\n", written_, now_.size());
    return isWhole_;
}

void Packer::CopyFiles() {
    for (const fs::directory_entry& entry : fs::directory_iterator(source_)) {
        if (!entry.is_regular_file() || IsHidden(entry.path())) continue;
        const std::string name = entry.path().filename().string();
        now_[name] = "-";
        const std::string bytes = ReadWhole(entry.path());
        if (!fs::exists(out_ / name) || ReadWhole(out_ / name) != bytes) Write(name, bytes);
    }
}

void Packer::FindAssets(const std::string& folder) {
    if (!fs::exists(source_ / folder)) return;
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(source_ / folder)) {
        if (!entry.is_regular_file() || IsHidden(entry.path())) continue;
        try {
            const Kind& kind = KindOf(entry.path());
            if (kind.pack == nullptr && kind.packAll == nullptr) {
                parts_ += StateOf(entry.path());
                continue;
            }
            const auto [bundle, name] = PlaceOf(entry.path().lexically_relative(source_), kind);
            const auto [other, isNew] = bundles_[bundle].emplace(name, entry.path());
            if (!isNew) {
                throw SourceError(entry.path(), 0,
                                  "has the same name as " + other->second.string());
            }
        } catch (const std::exception& e) {
            Report(e);
        }
    }
}

void Packer::PackBundle(const std::string& path, const Assets& assets) {
    std::string state = StateOf("/proc/self/exe");  // another packer may pack otherwise
    for (const auto& [name, file] : assets) {
        state += StateOf(file);
        if (KindOf(file).packAll != nullptr) state += parts_;
    }
    state = fmt::format("{:016x}", std::hash<std::string>()(state));
    std::string& done = now_[path] = "-";  // until it is
    const auto last = before_.find(path);
    if (last != before_.end() && last->second == state && fs::exists(out_ / path)) {
        done = state;
        return;
    }
    try {
        std::string_view resource(path);
        resource.remove_suffix(kBundleEnding.size());
        if (resource.starts_with(kDownloadable)) resource.remove_prefix(kDownloadable.size());
        Entries entries;
        for (const auto& [name, file] : assets) {
            const Kind& kind = KindOf(file);
            if (kind.packAll != nullptr) {
                Entries more = kind.packAll({file, name, std::string(resource)});
                entries.merge(more);
                if (!more.empty()) {
                    throw SourceError(file, 0,
                                      "has a part that is there already: " + more.begin()->first);
                }
            } else {
                entries[name] = {std::string(kind.name), kind.pack(file)};
            }
        }
        Write(path, BundleBytes(resource, entries));
        done = state;
    } catch (const std::exception& e) {
        Report(e);
    }
}

void Packer::Write(const std::string& path, const std::string& bytes) {
    fs::create_directories((out_ / path).parent_path());
    std::ofstream file(out_ / path, std::ios::binary);
    file.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
    file.close();
    if (!file) throw SourceError(out_ / path, 0, "cannot be written");
    ++written_;
}

void Packer::Report(const std::exception& failure) {
    fmt::print(stderr, "{}\n", failure.what());
    isWhole_ = false;
}

}  // namespace game::pack
