/*
 * Lists the files that the local server reads, has that server judge them, and copies them into
 * the package. CheckWithServer fills serverFiles_, which IsServerPacked and KeepServerFiles then
 * work from, so it has to run before KeepServerFiles. The copy in the package also serves as a
 * memory: while it equals the sources, the server is not asked again. Run renews it only when no
 * fault was reported, so a fault is told again by the next run.
 */
#include "pack/Packer.h"

#include <fmt/format.h>

#include <algorithm>
#include <deque>
#include <optional>
#include <sstream>
#include <string>

#include "pack/Command.h"
#include "pack/SourceFile.h"

// What the local server reads of the sources. It goes along with the package, in a hidden folder
// that is no part of what players get, so that the server fits the package that it serves.
namespace game::pack {

namespace fs = std::filesystem;

namespace {

constexpr char kServer[] = "server";
constexpr char kWorld[] = "world.json";

/// What is no mistake if a script has the name, as the server tells it in three columns.
struct Doubt {
    std::string name, kind, text;
    bool IsRemark() const { return kind == "remark"; }
};

// The third read fails when a line has fewer than two tabs or nothing after the second, and such a
// line counts as a plain fault. "foo\tremark\ta.json:3: odd" gives the name foo, the kind remark
// and the rest as text.
std::optional<Doubt> DoubtIn(const std::string& line) {
    std::istringstream columns(line);
    Doubt doubt;
    std::getline(std::getline(columns, doubt.name, '\t'), doubt.kind, '\t');
    return std::getline(columns, doubt.text) ? std::optional(doubt) : std::nullopt;
}

bool IsSettled(const Doubt& doubt, const std::deque<Script>& scripts) {
    return std::ranges::any_of(scripts, [&](const Script& script) {
        if (!doubt.IsRemark()) return script.Defines(doubt.name);
        // The table itself has the name as a column, and may use it further down.
        const bool isOwn = doubt.text.starts_with(script.File().string() + ":");
        return isOwn ? script.Reads(doubt.name) : script.Mentions(doubt.name);
    });
}

}  // namespace

void Packer::FindServerFiles() {
    const fs::path folder = source_ / kServer;
    const auto add = [this](const fs::path& file) {
        if (!fs::is_regular_file(file) || file.filename().string().starts_with('.')) return;
        serverFiles_.push_back(file.lexically_normal().lexically_relative(source_));
    };
    const auto addAll = [&](const fs::path& listed) {
        if (!fs::is_directory(listed)) return;
        for (const fs::directory_entry& entry : fs::directory_iterator(listed)) add(entry.path());
    };
    addAll(folder);
    // Without files in the server folder the list stays empty, which turns the whole check off.
    if (serverFiles_.empty()) return;
    add(source_ / kBuildSettings);
    try {
        const nlohmann::json world = ParseObject(folder / kWorld, ReadWhole(folder / kWorld));
        const auto path = [&](const char* key) {
            return folder / world.at(key).get<std::string>();
        };
        add(path("constants"));
        addAll(path("tables"));
        addAll(path("tables").replace_extension() / "Windows.velt3d");
        addAll(path("mapSources").parent_path());
    } catch (const std::exception&) {  // the server tells it
    }
    // What lies elsewhere cannot go along.
    std::erase_if(serverFiles_, [](const fs::path& file) {
        // The relative path is empty when one of the two paths is absolute and the other is not.
        return file.empty() || file.string().starts_with("..");
    });
}

bool Packer::IsServerPacked() const {
    std::size_t count = 0;
    if (fs::exists(out_ / kServerFolder)) {
        for (const fs::directory_entry& entry :
             fs::recursive_directory_iterator(out_ / kServerFolder)) {
            if (entry.is_regular_file()) ++count;
        }
    }
    // The count finds copies whose sources are gone, which the comparison of contents would miss.
    // With no server files and no folder this is true.
    return count == serverFiles_.size() &&
           std::ranges::all_of(serverFiles_, [this](const fs::path& file) {
               return HasContent(out_ / kServerFolder / file, ReadWhole(source_ / file));
           });
}

void Packer::CheckWithServer() {
    // Comes before the early return, since KeepServerFiles needs the list even when no program is
    // asked.
    FindServerFiles();
    const fs::path server = BuildFolder() / "tools/localserver/localserver";
    if (!asksPrograms_ || serverFiles_.empty() || IsServerPacked() || !fs::exists(server)) return;
    const fs::path settings = source_ / kBuildSettings;
    std::vector<std::string> words = {server.string(),  "--doubts",  "--data",
                                      drafts_ / "data", "--content", source_ / kServer};
    if (fs::exists(settings)) words.insert(words.end(), {"--settings", settings});
    const CommandResult result = RunCommand(words);
    bool isTold = false;
    std::istringstream lines(result.output);
    for (std::string fault; std::getline(lines, fault);) {
        if (fault.starts_with("localserver: ")) continue;  // the server's own status
        if (const auto doubt = DoubtIn(fault)) {
            if (IsSettled(*doubt, scripts_)) continue;
            fault = doubt->text;
            if (doubt->IsRemark()) {
                fmt::print("{}\n", fault);
                continue;
            }
        }
        isTold = true;
        std::string bundle;
        // A fault that begins with the path of an asset fails that asset's bundle, so Install
        // leaves it out. Other faults are reported without a bundle.
        for (const auto& [path, assets] : bundles_) {
            for (const auto& [name, file] : assets) {
                if (fault.starts_with(file.string() + ":")) bundle = path;
            }
        }
        Report(fault, bundle);
    }
    if (result.code != 0 && !isTold) Report(server.string() + " cannot check the server's files");
}

void Packer::KeepServerFiles() {
    if (IsServerPacked()) return;
    // Clears the folder first, so that files which the sources no longer have disappear from it.
    fs::remove_all(out_ / kServerFolder);
    for (const fs::path& file : serverFiles_) {
        WriteWhole(out_ / kServerFolder / file, ReadWhole(source_ / file));
    }
}

}  // namespace game::pack
