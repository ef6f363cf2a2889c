/*
 * Reads the command line, packs the sources into the output folder and, if asked, derives the
 * first package or an update from the result. The exit code is 0 on success or for --help, 1 when
 * packing or writing fails and 2 for wrong usage.
 */
#include <fmt/format.h>

#include <algorithm>
#include <cstdio>
#include <exception>
#include <string>
#include <vector>

#include "pack/Packer.h"

namespace {

constexpr char kUsage[] =
    "usage: pack SOURCE OUT [--unchecked] [--first DIR | --update OLD_PACKAGE DIR]\n"
    "  --unchecked  do not have the client and the local server try what is new\n"
    "  --first      also write the small package that players install\n"
    "  --update     also write what turns OLD_PACKAGE into the new one\n";

}  // namespace

int main(int argc, char** argv) {
    std::vector<std::string> words(argv + 1, argv + argc);
    if (std::ranges::find(words, "--help") != words.end()) {
        fmt::print("{}", kUsage);
        return 0;
    }
    // Taken out first, so that it may stand anywhere and the counts and positions below still
    // hold.
    const bool isUnchecked = std::erase(words, "--unchecked") > 0;
    const bool wantsFirst = words.size() == 4 && words[2] == "--first";
    const bool wantsUpdate = words.size() == 5 && words[2] == "--update";
    if (words.size() != 2 && !wantsFirst && !wantsUpdate) {
        fmt::print(stderr, "{}", kUsage);
        return 2;
    }
    try {
        const std::string updated = wantsUpdate ? words[3] : "";
        const auto package = game::pack::Packer(words[0], words[1], !isUnchecked, updated).Run();
        // Without a package there is nothing to derive the other two from.
        if (!package) return 1;
        if (wantsFirst) WriteFirstPackage(*package, words[3]);
        if (wantsUpdate) WriteUpdate(words[3], *package, words[4]);
    } catch (const std::exception& e) {
        fmt::print(stderr, "{}\n", e.what());
        return 1;
    }
}
