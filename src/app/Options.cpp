#include "app/Options.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <cstdlib>
#include <filesystem>
#include <iterator>
#include <limits>
#include <string_view>
#include <system_error>

namespace game {

namespace {

bool ReadNumber(std::string_view text, int most, int& number) {
    const char* end = text.data() + text.size();
    const auto [rest, error] = std::from_chars(text.data(), end, number);
    return error == std::errc() && rest == end && number >= 1 && number <= most;
}

bool ReadSize(std::string_view text, int& width, int& height) {
    constexpr int kMax = 16384;
    const std::size_t cross = text.find('x');
    return cross != std::string_view::npos && ReadNumber(text.substr(0, cross), kMax, width) &&
           ReadNumber(text.substr(cross + 1), kMax, height);
}

template <class T>
bool ReadChoice(std::string_view text, std::string_view first, std::string_view second, T& choice) {
    choice = static_cast<T>(text == second);
    return text == first || text == second;
}

struct Option {
    std::string_view name;
    std::string_view value;  // empty for a switch
    std::string_view help;
    /// False when the value does not fit.
    bool (*take)(Options&, std::string_view value);
};

template <std::string engine::EngineOptions::*Text>
bool TakeText(Options& options, std::string_view value) {
    options.engine.*Text = value;
    return !value.empty();
}

constexpr Option kOptions[] = {
    {"--data", "DIR", "private folder for everything that the client keeps",
     &TakeText<&engine::EngineOptions::dataFolder>},
    {"--package", "DIR", "folder of the game package",
     &TakeText<&engine::EngineOptions::packageFolder>},
    {"--profile", "desktop|phone", "the machine that the client takes itself for",
     [](Options& options, std::string_view value) {
         return ReadChoice(value, "desktop", "phone", options.profile);
     }},
    {"--native", "FILE", "what the phone's native side answers, as JSON",
     [](Options& options, std::string_view value) {
         options.nativeFile = value;
         return !value.empty();
     }},
    {"--clock", "real|fixed", "fixed: every frame takes the same game time, and none waits",
     [](Options& options, std::string_view value) {
         return ReadChoice(value, "real", "fixed", options.engine.fixedClock);
     }},
    {"--frames", "N", "quit after so many frames",
     [](Options& options, std::string_view value) {
         return ReadNumber(value, std::numeric_limits<int>::max(), options.engine.frames);
     }},
    {"--size", "WxH", "size of the window, such as 1280x720",
     [](Options& options, std::string_view value) {
         return ReadSize(value, options.engine.width, options.engine.height);
     }},
    {"--offscreen", "", "draw without a window; always so where there is no display",
     [](Options& options, std::string_view) { return options.engine.offscreen = true; }},
    {"--play", "FILE", "play script that uses the client as a person would",
     &TakeText<&engine::EngineOptions::playFile>},
    {"--shots", "DIR", "folder for the screenshots that the play script takes",
     &TakeText<&engine::EngineOptions::shotsFolder>},
    {"--server", "FILE", "addresses of the local server, for play scripts and the fixed clock",
     [](Options& options, std::string_view value) {
         options.serverFile = value;
         return !value.empty();
     }},
    {"--developer", "",
     "F4 reloads the hot-update module, F5 the scripts; the log names a script that hangs",
     [](Options& options, std::string_view) { return options.developer = true; }},
    {"--repair", "", "check all game files, and download those that are damaged or missing",
     [](Options& options, std::string_view) { return options.repair = true; }},
    {"--block-tool", "", "paint a map's blocked cells; its files are called like --file",
     [](Options& options, std::string_view) { return options.blockTool = true; }},
    {"--pack-scene", "DIR", "pack a scene's folder into --file",
     [](Options& options, std::string_view value) {
         return !(options.sceneToPack = value).empty();
     }},
    {"--unpack-scene", "ID", "unpack --file into the data folder, as that scene",
     [](Options& options, std::string_view value) {
         return ReadNumber(value, std::numeric_limits<int>::max(), options.sceneToUnpack);
     }},
    {"--file", "FILE", "the file of one of these three",
     [](Options& options, std::string_view value) { return !(options.file = value).empty(); }},
    {"--check", "FILE",
     "load the assets of the bundles that this file lists; the packer asks for it",
     [](Options& options, std::string_view value) {
         return !(options.bundlesToCheck = value).empty();
     }},
    {"--classes", "", "show all classes that scripts reach, as Markdown",
     [](Options& options, std::string_view) { return options.classes = true; }},
    {"--help", "", "show this list",
     [](Options& options, std::string_view) { return options.help = true; }},
};

std::string Environment(const char* name) {
    const char* value = std::getenv(name);
    return value != nullptr ? value : "";
}

/// Where a desktop keeps what belongs to one player's programs.
std::string DefaultDataFolder() {
    std::string shared = Environment("XDG_DATA_HOME");
    if (shared.empty()) shared = Environment("HOME") + "/.local/share";
    return shared + "/quennadrel";
}

/// Beside the program.
std::string DefaultPackageFolder() {
    std::error_code ignored;
    return std::filesystem::read_symlink("/proc/self/exe", ignored).replace_filename("package");
}

}  // namespace

Options ReadOptions(std::span<const char* const> arguments) {
    Options options;
    options.engine.title = "Quennadrel";
    options.engine.dataFolder = DefaultDataFolder();
    options.engine.packageFolder = DefaultPackageFolder();

    for (auto argument = arguments.begin(); argument != arguments.end(); ++argument) {
        const std::string_view name = *argument;
        const Option* option = std::find_if(std::begin(kOptions), std::end(kOptions),
                                            [&](const Option& each) { return each.name == name; });
        if (option == std::end(kOptions)) throw BadOption(fmt::format("no option {}", name));
        std::string_view value;
        if (!option->value.empty()) {
            if (++argument == arguments.end()) {
                throw BadOption(fmt::format("{} needs {}", name, option->value));
            }
            value = *argument;
        }
        if (!option->take(options, value)) {
            throw BadOption(fmt::format("{} takes {}, not \"{}\"", name, option->value, value));
        }
    }
    const bool needsFile =
        options.blockTool || !options.sceneToPack.empty() || options.sceneToUnpack != 0;
    if (needsFile && options.file.empty()) throw BadOption("that tool needs --file");
    return options;
}

std::string OptionsHelp() {
    std::string help;
    for (const Option& option : kOptions) {
        help += fmt::format("  {:<23} {}\n", fmt::format("{} {}", option.name, option.value),
                            option.help);
    }
    return help;
}

}  // namespace game
