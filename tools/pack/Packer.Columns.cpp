#include "pack/Packer.h"

#include <fmt/format.h>

#include <algorithm>
#include <iterator>
#include <set>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "pack/SourceFile.h"

// Columns of the game's tables that always name resources. Of other texts the packer has to guess
// it.
namespace game::pack {

namespace {

/// A column whose texts always name resources of one kind.
struct ResourceColumn {
    enum class Kind { Effect, Model, Picture, Sound };
    std::string_view table, column;
    Kind kind;
};
constexpr ResourceColumn kResourceColumns[] = {
    {"LuaLogic/Data/Actors.lua", "model", ResourceColumn::Kind::Model},
    {"LuaLogic/Data/Buffs.lua", "effect", ResourceColumn::Kind::Effect},
    {"LuaLogic/Data/Buffs.lua", "model", ResourceColumn::Kind::Model},
    {"LuaLogic/Data/Maps.lua", "loading", ResourceColumn::Kind::Picture},
    {"LuaLogic/Data/Maps.lua", "weather", ResourceColumn::Kind::Effect},
    {"LuaLogic/Data/Skills.lua", "deepWound", ResourceColumn::Kind::Effect},
    {"LuaLogic/Data/Skills.lua", "effect", ResourceColumn::Kind::Effect},
    {"LuaLogic/Data/Skills.lua", "flight", ResourceColumn::Kind::Effect},
    {"LuaLogic/Data/Skills.lua", "hit", ResourceColumn::Kind::Effect},
    {"LuaLogic/Data/Skills.lua", "wound", ResourceColumn::Kind::Effect},
    {"LuaLogic/Data/Sounds.lua", "clip", ResourceColumn::Kind::Sound},
};

/// The texts that a value is made of, but not those that it gives to functions or compares.
std::vector<const Token*> TextsOf(std::span<const Token> value) {
    std::vector<const Token*> texts;
    int depth = 0;
    for (std::size_t i = 0; i < value.size(); ++i) {
        const auto isCompared = [&](std::size_t place) {
            return place < value.size() && (value[place].IsSign("==") || value[place].IsSign("~="));
        };
        if (value[i].IsSign("(") || value[i].IsSign("{")) ++depth;
        if (value[i].IsSign(")") || value[i].IsSign("}")) --depth;
        if (value[i].kind != Token::Kind::Text || depth > 0) continue;
        if (!isCompared(i + 1) && (i == 0 || !isCompared(i - 1))) texts.push_back(&value[i]);
    }
    return texts;
}

/// The names in an effect string, as docs/effects.md has it, or the only one in a plain text. What
/// is added to the text may belong to its first and its last name.
std::vector<std::string> NamesIn(std::string_view text, bool isBegun, bool goesOn) {
    std::vector<std::string> names;
    for (bool isFirst = true; !text.empty(); isFirst = false) {
        const std::size_t end = std::min(text.find(','), text.size());
        const std::string_view entry = text.substr(0, end);
        const std::size_t sign = entry.find('#');
        const bool isLast = end == text.size();
        text.remove_prefix(std::min(end + 1, text.size()));
        if ((isFirst && isBegun) || (isLast && goesOn && sign == std::string_view::npos)) continue;
        std::string name(entry.substr(0, sign));
        if (entry.find("#RandName") != std::string_view::npos) name += "~0";
        if (!name.empty()) names.push_back(std::move(name));
    }
    return names;
}

}  // namespace

void Packer::CheckResourceColumns(const Bundles& all) {
    using Kind = ResourceColumn::Kind;
    std::set<std::string_view> lastNames;  // pictures go by theirs
    for (const auto& [resource, contents] : all) {
        lastNames.insert(std::string_view(resource).substr(resource.rfind('/') + 1));
    }
    std::set<std::string_view> ofQuality;  // effects that have another template for each
    for (const Script& script : scripts_) {
        if (script.Path() != "LuaLogic/Query/Effects.lua") continue;
        for (const Token& token : script.Tokens()) ofQuality.insert(token.text);
    }
    const auto isThere = [&](Kind kind, const std::string& name) {
        if (kind == Kind::Picture) return lastNames.contains(name);
        if (kind == Kind::Effect && ofQuality.contains(name)) return true;
        const char* folder = kind == Kind::Effect ? "ResFile/Effect/" : "ResFile/";
        return !HolderOf(folder + name, all).empty();
    };

    struct Missing {
        Kind kind;
        const Script* table;
        std::size_t line;
        std::string name;
    };
    std::vector<Missing> missing;
    std::set<Kind> found;
    for (const Script& script : scripts_) {
        if (!script.IsTable()) continue;
        for (const TableEntry& entry : TableEntriesOf(script.Tokens())) {
            const auto column = std::ranges::find_if(kResourceColumns, [&](const auto& each) {
                return entry.key != nullptr && entry.key->text == each.column &&
                       script.Path() == each.table;
            });
            if (column == std::end(kResourceColumns)) continue;
            for (const Token* text : TextsOf(entry.value)) {
                for (std::string& name :
                     NamesIn(text->text, text[-1].IsSign(".."), text[1].IsSign(".."))) {
                    if (isThere(column->kind, name)) {
                        found.insert(column->kind);
                    } else {
                        missing.push_back({column->kind, &script, text->line, std::move(name)});
                    }
                }
            }
        }
    }
    // Where none is found, the game has other rules for such names.
    for (const auto& [kind, table, line, name] : missing) {
        if (found.contains(kind)) Report(*table, line, "there is no " + name);
    }
}

void Packer::CheckSeats(const Bundles& all) const {
    // In the sources of a model, or of one that it is made of.
    const auto hasSeat = [&](const std::string& model) {
        std::vector<std::string> open = {model};
        for (std::set<std::string> seen; !open.empty();) {
            const std::string bundle = HolderOf(open.back(), all);
            open.pop_back();
            if (bundle.empty() || !seen.insert(bundle).second) continue;
            const std::string path = fmt::format("{}{}{}", kDownloadable, bundle, kBundleEnding);
            for (const auto& [source, packed] : now_) {
                if (!packed.files.contains(path)) continue;
                for (const auto& [name, file] : bundles_.at(source)) {
                    if (ReadWhole(file).find("\"HorseRidePos") != std::string::npos) return true;
                }
            }
            const std::set<std::string>& references = all.at(bundle)->references;
            open.insert(open.end(), references.begin(), references.end());
        }
        return false;
    };
    for (const Script& script : scripts_) {
        if (script.Path() != "LuaLogic/Data/Actors.lua") continue;
        for (const TableEntry& entry : TableEntriesOf(script.Tokens())) {
            const auto isCalled = [](const TableEntry* each, std::string_view name) {
                return each != nullptr && each->key != nullptr && each->key->text == name;
            };
            // mounts = {[1] = {model = ...
            if (!isCalled(&entry, "model") || entry.around == nullptr ||
                !isCalled(entry.around->around, "mounts")) {
                continue;
            }
            for (const Token* model : TextsOf(entry.value)) {
                const std::string resource = fmt::format("ResFile/{}", model->text);
                if (HolderOf(resource, all).empty() || hasSeat(resource)) continue;
                const std::string text = fmt::format(
                    "{} has no HorseRidePos: its rider sits in the ground", model->text);
                fmt::print("{}\n", SourceError(script.File(), model->line, text).what());
            }
        }
    }
}

}  // namespace game::pack
