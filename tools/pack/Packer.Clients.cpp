#include "pack/Packer.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstdio>
#include <set>
#include <string>
#include <string_view>

#include "pack/ClassList.h"
#include "pack/Command.h"
#include "pack/Script.h"
#include "pack/SourceFile.h"

// An update brings new scripts to clients that stay as they are. So each release keeps the list of
// what scripts reach of its client.
namespace game::pack {

namespace fs = std::filesystem;

namespace {

constexpr char kClassList[] = ".classes";

/// What a script uses of the client that the older one lacks, such as "Timer.Pause"; else empty.
/// `isOwn` says what the scripts define themselves.
template <class F>
std::string NewNameAt(const Script& script, std::size_t at, const ClassList& old,
                      const ClassList& now, const F& isOwn) {
    const std::vector<Token>& tokens = script.Tokens();
    const auto textAt = [&](std::size_t back) {
        return back <= at ? tokens[at - back].text : std::string_view();
    };
    const std::string name(tokens[at].text);
    const bool isNewClass = now.HasClass(name) && !old.HasClass(name);
    const bool isNewMember = now.HasMember(name) && !old.HasMember(name) && !old.HasClass(name);
    if (tokens[at].kind == Token::Kind::Text) {
        // A component: `object:Add("Light")`, or {"class": "Light", "range": 4}.
        const bool isClass = textAt(1) == "(" || textAt(2) == "class";
        const bool isField =
            script.IsTemplate() && at + 1 < tokens.size() && tokens[at + 1].IsSign(":");
        return (isNewClass && isClass) || (isNewMember && isField) ? name : "";
    }
    if (tokens[at].kind != Token::Kind::Word || script.IsTemplate()) return "";
    if (textAt(1) != "." && textAt(1) != ":") {
        return isNewClass && !isOwn(name) ? name : "";  // the hot-update module calls them so
    }
    // `Core.Timer.Pause`, or `Core.Timer.Instance:Pause`
    const std::string type(textAt(2) == "Instance" ? textAt(4) : textAt(2));
    if (now.HasMember(type, name) && !old.HasMember(type, name)) {
        return old.HasClass(type) ? type + "." + name : type;
    }
    if (isNewClass && type == "Core") return name;
    return (isNewClass || isNewMember) && !isOwn(name) ? name : "";
}

}  // namespace

void Packer::CheckClients() const {
    const fs::path client = BuildFolder() / "src/client";
    const auto ask = [&]() -> std::string {
        if (!asksPrograms_ || !fs::exists(client)) return "";
        const CommandResult result = RunCommand({client, "--classes"});
        return result.code == 0 ? result.output : "";
    };
    const fs::path file = out_ / kClassList;
    // Comes first in a list that was taken over, which a later run without an update leaves alone.
    const std::string mark = fmt::format(
        "<!-- The players with game_ver {} have an older client. -->\n", GameVersionOf(source_));
    if (updated_.empty() || GameVersionOf(source_) > GameVersionOf(updated_)) {
        const std::string last = fs::exists(file) ? ReadWhole(file) : "";
        const bool isCurrent =
            last.starts_with('#') && fs::last_write_time(file) > fs::last_write_time(client);
        if (isCurrent || last.starts_with(mark)) return;
        if (const std::string list = ask(); !list.empty()) WriteWhole(file, list);
        return;
    }
    if (!fs::exists(updated_ / kClassList)) {
        fs::remove(file);
        fmt::print(stderr,
                   "{}: does not say what its client knows, so nobody can tell whether the new "
                   "scripts run there. Try them with that client\n",
                   updated_.string());
        return;
    }
    std::string list = ReadWhole(updated_ / kClassList);
    if (!list.starts_with(mark)) list.insert(0, mark);
    WriteWhole(file, list);
    TellNewNames(ClassList(list), ClassList(ask()));
}

void Packer::TellNewNames(const ClassList& old, const ClassList& now) const {
    const auto isOwn = [this](const std::string& name) {
        return std::ranges::any_of(scripts_,
                                   [&](const Script& script) { return script.Defines(name); });
    };
    std::set<std::string> told;
    const auto examine = [&](const Script& script) {
        for (std::size_t i = 0; i < script.Tokens().size(); ++i) {
            const std::string name = NewNameAt(script, i, old, now, isOwn);
            if (name.empty() || !told.insert(name).second) continue;
            fmt::print(
                stderr, "{}\n",
                SourceError(script.File(), script.Tokens()[i].line,
                            fmt::format("the clients of {} have no {}", updated_.string(), name))
                    .what());
        }
    };
    for (const auto& [source, packed] : now_) {
        const bool isNew = std::ranges::any_of(packed.files, [this](const auto& each) {
            const std::string& path = each.first;
            return path.starts_with(kDownloadable) &&
                   !HasContent(updated_ / path, ReadWhole(out_ / path));
        });
        if (!isNew) continue;
        for (const Script& script : scripts_) {
            if (script.Bundle() == source) examine(script);
        }
        for (const auto& [input, state] : packed.inputs) {
            if (input.ends_with(".part.lua")) examine(Script(input, source));
        }
    }
    if (told.empty()) return;
    fmt::print(stderr,
               "{}: raise game_ver and publish a new installation package, or do without what is "
               "new there\n",
               (source_ / kGameConfig).string());
}

}  // namespace game::pack
