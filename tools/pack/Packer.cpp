#include "pack/Packer.h"

#include <fmt/format.h>

#include <cstddef>
#include <cstdio>
#include <fstream>
#include <functional>
#include <nlohmann/json.hpp>
#include <string_view>
#include <utility>

#include "pack/BundleFile.h"
#include "pack/Kinds.h"
#include "pack/SourceFile.h"
#include "pack/Tables.h"

namespace game::pack {

namespace fs = std::filesystem;
using nlohmann::json;

namespace {

constexpr std::string_view kBundleEnding = ".velt3d";
constexpr std::string_view kDownloadable = "hot_fix_file/";
constexpr char kRecord[] = ".packed";
constexpr char kSettings[] = "pack.json";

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
    if (kind.keepsEnding) {
        path += kind.ending;
        name += kind.ending;
    }
    const std::size_t folder = path.find(fmt::format("{}/", kBundleEnding));
    if (folder != std::string::npos) path.resize(folder);
    return {path + std::string(kBundleEnding), std::move(name)};
}

bool IsHidden(const fs::path& file) { return file.filename().string().starts_with('.'); }

}  // namespace

Packer::Packer(fs::path source, fs::path out) : source_(std::move(source)), out_(std::move(out)) {}

bool Packer::Run() {
    fs::create_directories(out_);
    ReadSettings();
    ReadRecord();
    CopyFiles();
    for (const char* folder : {"InternalRes", "Resources", "hot_fix_file"}) FindAssets(folder);
    for (const auto& [path, assets] : bundles_) PackBundle(path, assets);
    const int written = written_;
    const std::size_t files = now_.size();
    WriteTables();

    WriteRecord();
    for (const auto& [path, packed] : before_) {
        if (!now_.contains(path)) fs::remove(out_ / path);
    }
    if (written > 0) fmt::print("packed {} of {} files\n", written, files);
    return isWhole_;
}

void Packer::ReadSettings() {
    const fs::path file = source_ / kSettings;
    if (!fs::exists(file)) return;
    const json settings = ParseObject(file, ReadWhole(file));
    packs_ = settings.value("packs", packs_);
    if (!settings.value("scrambled", false)) return;
    std::ifstream lines(source_ / "build_settings.txt");
    constexpr std::string_view kKey = "file_key=";
    for (std::string line; std::getline(lines, line);) {
        if (line.starts_with(kKey)) fileKey_ = line.substr(kKey.size());
    }
    if (fileKey_.size() != 19) {
        throw SourceError(file, 0, "a scrambled package needs a file_key of 19 characters");
    }
    scrambler_ = Scrambler(fileKey_);
}

void Packer::ReadRecord() {
    std::ifstream file(out_ / kRecord);
    const json record = json::parse(file, nullptr, false);
    if (!record.is_object()) return;
    for (const auto& [path, packed] : record.items()) {
        before_[path] = {packed.at("state"), packed.at("contents")};
    }
}

void Packer::WriteRecord() const {
    json record = json::object();
    for (const auto& [path, packed] : now_) {
        record[path] = {{"state", packed.state}, {"contents", packed.contents}};
    }
    std::ofstream(out_ / kRecord) << record;
}

void Packer::CopyFiles() {
    for (const fs::directory_entry& entry : fs::directory_iterator(source_)) {
        const std::string name = entry.path().filename().string();
        if (!entry.is_regular_file() || IsHidden(entry.path()) || name == kSettings) continue;
        if (name == kThemeFile) {
            parts_["part of a template"] = StateOf(entry.path());
            continue;
        }
        now_[name].state = "-";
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
                parts_[std::string(kind.name)] += StateOf(entry.path());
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
    // Another packer may pack otherwise, and so may another key.
    std::string state = StateOf("/proc/self/exe") + fileKey_;
    for (const auto& [name, file] : assets) {
        state += StateOf(file);
        const Kind& kind = KindOf(file);
        if (kind.packAll != nullptr) state += parts_["part of a " + std::string(kind.name)];
    }
    state = fmt::format("{:016x}", std::hash<std::string>()(state));
    Packed& packed = now_[path] = {"-", {}};
    const auto last = before_.find(path);
    if (last != before_.end() && last->second.state == state && fs::exists(out_ / path)) {
        packed = last->second;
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
                Entries more = kind.packAll({file, name, std::string(resource), source_});
                entries.merge(more);
                if (!more.empty()) {
                    throw SourceError(file, 0,
                                      "has a part that is there already: " + more.begin()->first);
                }
            } else {
                std::string bytes = kind.pack(file);
                if (kind.ending == ".lua") bytes = scrambler_.Text(bytes);
                entries[name] = {std::string(kind.name), std::move(bytes)};
            }
        }
        Write(path, scrambler_.Bundle(BundleBytes(resource, entries)));
        packed = {state, Contents::Of(entries)};
    } catch (const std::exception& e) {
        Report(e);
    }
}

void Packer::WriteTables() {
    Bundles bundles;
    std::string resources = "path|hash@bytes|pack\n";
    const auto addLine = [&](const std::string& path) {
        resources += ResourceLine(path, ReadWhole(out_ / kDownloadable / path), PackOf(path));
    };
    for (const auto& [path, packed] : now_) {
        if (!path.starts_with(kDownloadable) || packed.state == "-") continue;
        const std::string name = path.substr(kDownloadable.size());
        bundles[name.substr(0, name.size() - kBundleEnding.size())] = packed.contents;
        addLine(name);
    }

    const auto write = [&](const std::string& folder, const std::string& name,
                           const std::string& text) {
        const Entries entries = {{name.substr(name.rfind('/') + 1), {"text", text}}};
        const std::string path = folder + name + std::string(kBundleEnding);
        const std::string bytes = scrambler_.Bundle(BundleBytes(name, entries));
        now_[path].state = "-";
        if (!fs::exists(out_ / path) || ReadWhole(out_ / path) != bytes) Write(path, bytes);
    };
    const std::pair<const char*, std::string> tables[] = {
        {"asset_bundle_rely_table", RelyTable(bundles)},
        {"Res/Table/sprite_key_table", SpriteTable(bundles) + "\n"},
        {"Res/Table/big_image_sprite_table", BigImageTable(bundles)},
        {"Res/Table/default_res_quote", ""},
        {"Res/Table/filtration_debug_res", ""},
        {"Res/Table/ex_res", "0\n"},
    };
    for (const auto& [name, text] : tables) {
        if (bundles.contains(name)) continue;  // the source brings its own
        write(std::string(kDownloadable), name, text);
        addLine(name + std::string(kBundleEnding));
    }
    write("", "hot_fix_file.ver", resources);
}

int Packer::PackOf(const std::string& path) const {
    for (std::string part = path.substr(0, path.size() - kBundleEnding.size());;
         part.resize(part.rfind('/'))) {
        const auto found = packs_.find(part);
        if (found != packs_.end()) return found->second;
        if (part.find('/') == std::string::npos) return 0;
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
