/*
 * Finds faults that show only when the packed sources are seen together: bad lines in the
 * configuration, bundles that come with too late a pack, references to nothing, and templates that
 * do not fit the client. The faults go to Report, where possible with the file and line that they
 * stem from, which is found by searching the sources for the names in question. The checks read
 * state such as now_, packed_, bundles_ and failed_, so that must be filled first. Where something
 * has failed already, faults that may only follow from it are held back.
 */
#include "pack/Packer.h"

#include <fmt/format.h>

#include <algorithm>
#include <cctype>
#include <cstring>
#include <fstream>
#include <functional>
#include <iterator>
#include <span>
#include <sstream>
#include <string_view>

#include "pack/Command.h"
#include "pack/SourceFile.h"

// What is wrong although each source by itself is sound.
namespace game::pack {

namespace fs = std::filesystem;
using jsonplaces::Place;
using jsonplaces::PlacesIn;

namespace {

/// The lines of a text that name a resource.
std::vector<std::size_t> LinesNaming(const std::string& resource, const fs::path& file) {
    const auto isPart = [](char letter) {
        // Letters that would continue a resource path. A hit next to one belongs to a longer name:
        // ui/menu is not named by ui/menu2 or old/ui/menu.
        return std::isalnum(static_cast<unsigned char>(letter)) || std::strchr("/_-.~", letter);
    };
    std::vector<std::size_t> lines;
    std::ifstream stream(file);
    std::size_t number = 0;
    for (std::string line; std::getline(stream, line);) {
        ++number;
        // Outside JSON a # begins a comment, and a resource in it is not in use. Without a #, min
        // keeps the full length.
        if (file.extension() != ".json") line.resize(std::min(line.find('#'), line.size()));
        const std::size_t at = line.find(resource);
        if (at == std::string::npos) continue;
        const std::size_t end = at + resource.size();
        if ((at == 0 || !isPart(line[at - 1])) && (end == line.size() || !isPart(line[end]))) {
            lines.push_back(number);
        }
    }
    return lines;
}

/// Whether the client makes something of such a source that may not fit its classes, or what else
/// there is.
bool HasFields(const fs::path& source) {
    // These must match the names in the table of Kinds.cpp. A kind that is renamed only there
    // would drop out of the client check without an error.
    constexpr std::string_view kKinds[] = {"clip",    "material",       "model",   "profile",
                                           "sprites", "render texture", "template"};
    return std::ranges::find(kKinds, KindOf(source).name) != std::end(kKinds);
}

std::string_view LastOf(std::string_view path) { return path.substr(path.rfind('/') + 1); }

/// The JSON pointer of an object in a template, by the names that lead to it.
std::string ObjectIn(const std::vector<Place>& places, std::string_view path) {
    // Goes down one level per name. For Panel/Title it may find Panel at /children/0/name, so the
    // object is /children/0, and then Title at /children/0/children/2/name, which gives
    // /children/0/children/2. An unknown name ends the walk at the nearest known parent; an empty
    // path stays at the root, whose pointer is empty.
    std::string object;
    std::istringstream names{std::string(path)};
    for (std::string name; std::getline(names, name, '/');) {
        const auto child = std::ranges::find_if(places, [&](const Place& place) {
            const std::string_view pointer = place.pointer;
            return place.text == name && pointer.ends_with("/name") &&
                   pointer.starts_with(object + "/children/") &&
                   std::ranges::count(pointer, '/') == std::ranges::count(object, '/') + 3;
        });
        if (child == places.end()) break;
        object = child->pointer.substr(0, child->pointer.rfind('/'));
    }
    return object;
}

/// The words of a fault, the last ones first: they tell best what it is about.
std::vector<std::string> WordsOf(std::string_view fault) {
    // For the fault "no field: size.x (Title)" the words are x, size, field and no. Without a
    // bracket, find gives npos and the whole text is kept.
    std::string text(fault.substr(0, fault.find(" (")));  // without the object's name in brackets
    std::ranges::replace_if(
        text, [](char letter) { return std::strchr(":.,", letter) != nullptr; }, ' ');
    std::istringstream stream(text);
    std::vector<std::string> words{std::istream_iterator<std::string>(stream), {}};
    std::ranges::reverse(words);
    return words;
}

/// The line of an object's own value that is called or reads like one of the words; 0 without one.
std::size_t LineOf(const std::vector<Place>& places, const std::string& object,
                   std::span<const std::string> words) {
    // The order of the words decides, not that of the lines: the second word is tried only when
    // the first fits no place at all.
    for (const std::string& word : words) {
        for (const Place& place : places) {
            // A field of the same name in a child object must not be taken for the object's own.
            if (!place.pointer.starts_with(object + "/") ||
                place.pointer.starts_with(object + "/children/")) {
                continue;
            }
            if (place.text == word || LastOf(place.pointer) == word) return place.line;
        }
    }
    return 0;
}

}  // namespace

void Packer::CheckConfig() {
    constexpr std::string_view kNumbers[] = {"package_type", "platform", "game_ver", "version",
                                             "data_ver"};
    const fs::path file = source_ / kGameConfig;
    std::ifstream stream(file);
    std::size_t number = 0;
    for (std::string line; std::getline(stream, line);) {
        ++number;
        if (line.starts_with("\xEF\xBB\xBF")) line.erase(0, 3);  // a byte order mark
        while (line.ends_with('\r') || line.ends_with(' ')) line.pop_back();
        if (line.empty() || line.starts_with('#')) continue;
        const std::size_t sign = line.find('=');
        const std::string key = line.substr(0, sign);
        // This comes first because the next test needs a sign to cut the value at. It reports
        // a=b=c as skipped; the next one reports data_ver= and data_ver=-1, since a number may
        // hold only digits.
        if (std::ranges::count(line, '=') != 1) {
            Report(SourceError(file, number, "the client skips this line: it is not KEY=VALUE")
                       .what());
        } else if (std::ranges::find(kNumbers, key) != std::end(kNumbers) &&
                   (line.ends_with('=') ||
                    !std::ranges::all_of(line.substr(sign + 1),
                                         [](char each) { return each >= '0' && each <= '9'; }))) {
            Report(SourceError(file, number, key + " is no whole number").what());
        }
    }
}

void Packer::CheckPacks() {
    const Bundles bundles = PackedBundles(false);
    for (const auto& [name, pack] : packs_) {
        const auto found = bundles.lower_bound(name);
        const bool isThere = found != bundles.end() &&
                             (found->first == name || found->first.starts_with(name + "/"));
        // Once something has failed, an absent bundle may be part of that, so nothing is reported.
        if (isThere || !failed_.empty()) continue;
        const auto fault = Fault(settings_["packs"][name], "there is no folder or bundle " + name);
        Report(ErrorAt({source_ / kSettings}, fault).what());
    }
    for (const auto& [bundle, contents] : bundles) {
        const auto packOf = [this](const std::string& resource) {
            return PackOf(fmt::format("{}{}{}", kDownloadable, resource, kBundleEnding));
        };
        // A bundle may need what comes with its own pack or an earlier one: pack 3 may use packs
        // up to 3, and pack 0 may use pack 1 as well.
        for (const std::string& needed : NeededBy(bundle, bundles)) {
            // Pack 1 is there before any bundle is loaded.
            if (packOf(needed) <= std::max(1, packOf(bundle))) continue;
            Report(fmt::format("{}: {} needs {}, which comes with a later pack",
                               (source_ / kSettings).string(), bundle, needed));
        }
    }
}

void Packer::CheckReferences(const Bundles& all) {
    for (const auto& [source, packed] : now_) {
        std::set<std::string> missing;
        for (const auto& [path, file] : packed.files) {
            for (const auto* resources : {&file.contents.references, &file.contents.requests}) {
                std::ranges::copy_if(*resources, std::inserter(missing, missing.end()),
                                     [&](const std::string& resource) {
                                         return HolderOf(resource, all).empty() &&
                                                !MayHaveFailed(resource);
                                     });
            }
        }
        for (const std::string& resource : missing) {
            const std::string text = "there is no " + resource;
            bool isPlaced = false;
            for (const auto& [input, state] : packed.inputs) {
                // Only these inputs are searched as text. When none of them names the resource,
                // the fault goes to the source's first asset, without a line.
                if (!input.ends_with(".json") && !input.ends_with(".map") &&
                    !input.ends_with(".mapkit")) {
                    continue;
                }
                for (const std::size_t line : LinesNaming(resource, input)) {
                    Report(SourceError(input, line, text).what(), source);
                    isPlaced = true;
                }
            }
            if (isPlaced) continue;
            Report(SourceError(bundles_.at(source).begin()->second, 0, text).what(), source);
        }
    }
}

// Tries the resource and then the folders above it: for ui/menu/top also ui/menu and ui, as the
// failed bundle may be one that would have held it. The test for a slash comes before the name is
// cut, so rfind does find one.
bool Packer::MayHaveFailed(std::string resource) const {
    for (;; resource.resize(resource.rfind('/'))) {
        const std::string path = resource + std::string(kBundleEnding);
        if (failed_.contains(path) || failed_.contains(std::string(kDownloadable) + path)) {
            return true;
        }
        if (resource.find('/') == std::string::npos) return false;
    }
}

// Has the client load the bundles in a list file, one path per line with a + before those to
// check, and reads its faults back. Does nothing when programs are not to be asked, the client is
// not in the build folder, or there is nothing to check.
void Packer::CheckWithClient() {
    const fs::path client = BuildFolder() / "src/client";
    if (!asksPrograms_ || !fs::exists(client)) return;
    const std::vector<Loaded> bundles = BundlesToLoad();
    if (bundles.empty()) return;
    std::string list;
    for (const Loaded& each : bundles) {
        list += fmt::format("{}{}\n", each.isChecked ? "+" : "", each.file.string());
    }
    WriteWhole(drafts_ / "list", list);
    const CommandResult result =
        RunCommand({client, "--check", drafts_ / "list", "--package", source_});
    if (result.code != 0) return Report(client.string() + " cannot load the templates");
    std::map<std::string, std::vector<ClientFault>> faults;  // by the bundle's file
    std::istringstream lines(result.output);
    for (std::string line; std::getline(lines, line);) {
        std::istringstream columns(line);
        std::string file;
        ClientFault fault;
        // A line holds file, asset, object and text, split by tabs. The text takes the rest of the
        // line, further tabs included, and a line without text is dropped.
        for (std::string* column : {&file, &fault.asset, &fault.object}) {
            std::getline(columns, *column, '\t');
        }
        if (std::getline(columns, fault.text)) faults[file].push_back(std::move(fault));
    }
    std::set<std::string> faulty;  // resource paths
    for (const Loaded& bundle : bundles) {
        // Relies on the order from BundlesToLoad, which puts needed bundles first. Faults are
        // passed on: with A faulty, B built on A and C on B, C counts as built on faults too.
        const bool isBuiltOnFaults =
            bundle.lacksOthers || std::ranges::any_of(bundle.needed, [&](const std::string& each) {
                return faulty.contains(each);
            });
        const std::vector<ClientFault>& own = faults[bundle.file];
        if (isBuiltOnFaults || !own.empty()) faulty.insert(bundle.resource);
        for (const ClientFault& fault : own) {
            // What a part lacks that is faulty itself may come back with it.
            if (isBuiltOnFaults && fault.text.find("there is no ") != std::string::npos) continue;
            ReportClientFault(bundle.source, fault);
        }
    }
}

// Starts from the bundles that are drafts and have fields, adds those that are built on them, and
// then collects what all of these need. Needed bundles that are not to be checked are in the
// result too, with isChecked false.
std::vector<Packer::Loaded> Packer::BundlesToLoad() const {
    const Bundles all = PackedBundles(true);
    std::map<std::string, Loaded> loaded;  // by resource path
    std::set<std::string> checked;
    for (const auto& [source, packed] : now_) {
        const auto assets = bundles_.find(source);
        if (assets == bundles_.end()) continue;
        const bool hasFields = std::ranges::any_of(
            assets->second, [](const auto& asset) { return HasFields(asset.second); });
        for (const auto& [path, file] : packed.files) {
            const std::string resource = ResourcePathOf(path);
            const bool isDraft = packed_.contains(source);
            // Sources in packed_ have their bundles among the drafts, the others in the output
            // folder. For now isChecked tells only that the source has fields; add narrows it
            // below.
            loaded[resource] = {resource, (isDraft ? drafts_ : out_) / path, source, {}, hasFields};
            if (isDraft && hasFields) checked.insert(resource);
        }
    }
    std::map<std::string, std::set<std::string>> needs;
    if (!checked.empty()) {
        for (const auto& [resource, contents] : all) needs[resource] = NeededBy(resource, all);
    }
    // What is made of something that has changed may no longer fit it.
    for (std::size_t known = 0; known != checked.size();) {
        known = checked.size();
        for (const auto& [resource, needed] : needs) {
            const bool isAffected = std::ranges::any_of(
                needed, [&](const std::string& each) { return checked.contains(each); });
            if (isAffected && loaded[resource].isChecked) checked.insert(resource);
        }
    }

    // What others need comes first, so that each error is reported for the bundle that contains it.
    std::vector<Loaded> ordered;
    std::set<std::string> known;
    const std::function<void(const std::string&)> add = [&](const std::string& resource) {
        // Marked before its needs are followed, so that bundles which need each other do not
        // recurse forever.
        if (!known.insert(resource).second) return;
        for (const std::string& needed : needs[resource]) add(needed);
        Loaded bundle = loaded[resource];
        bundle.needed = needs[resource];
        bundle.isChecked = checked.contains(resource);
        bundle.lacksOthers = std::ranges::any_of(
            all.at(resource)->references,
            [&](const std::string& each) { return HolderOf(each, all).empty(); });
        ordered.push_back(std::move(bundle));
    };
    for (const std::string& resource : checked) {
        if (all.contains(resource)) add(resource);
    }
    return ordered;
}

// Looks for the source line behind a fault that names only an asset and an object. In JSON it
// tries the fault's words, then falls back to the object's own line; for other files it tries the
// graphs among the inputs. An unknown asset is replaced by the source's first one.
void Packer::ReportClientFault(const std::string& source, const ClientFault& fault) {
    const Assets& assets = bundles_.at(source);
    const auto asset = assets.find(fault.asset);
    const fs::path& file = asset != assets.end() ? asset->second : assets.begin()->second;
    const std::vector<std::string> words = WordsOf(fault.text);
    const std::span<const std::string> last(words.begin(), std::min<std::size_t>(words.size(), 1));
    const auto report = [&](const fs::path& where, std::size_t line) {
        Report(SourceError(where, line, fault.text).what(), source);
    };
    if (file.extension() == ".json") {
        const std::vector<Place> places = PlacesIn(ReadWhole(file));
        const std::string pointer = ObjectIn(places, fault.object);
        // The field may come from a text style.
        const fs::path theme = source_ / kThemeFile;
        const auto styles = PlacesIn(fs::exists(theme) ? ReadWhole(theme) : "");
        // For the same word the object goes before the theme, but a late word of the fault that
        // fits the theme wins over an earlier one that fits the object.
        for (const std::string& word : words) {
            const std::span one(&word, 1);
            if (const std::size_t line = LineOf(places, pointer, one)) return report(file, line);
            if (const std::size_t line = LineOf(styles, "/textStyles", one)) {
                return report(theme, line);
            }
        }
        const auto start = std::ranges::find(places, pointer, &Place::pointer);
        return report(file, start != places.end() ? start->line : 0);
    }
    for (const auto& [input, state] : now_[source].inputs) {  // of a model
        if (!input.ends_with(".graph.json") || !fs::exists(input)) continue;
        // The empty pointer stands for the root of the graph, and only the last word of the fault
        // is tried there.
        if (const std::size_t line = LineOf(PlacesIn(ReadWhole(input)), "", last)) {
            return report(input, line);
        }
    }
    report(file, 0);
}

}  // namespace game::pack
