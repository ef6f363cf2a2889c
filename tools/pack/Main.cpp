#include <fmt/format.h>

#include <cstdio>
#include <exception>
#include <string_view>

#include "pack/Packer.h"

int main(int argc, char** argv) {
    const bool wantsFirst = argc == 5 && std::string_view(argv[3]) == "--first";
    const bool wantsUpdate = argc == 6 && std::string_view(argv[3]) == "--update";
    if (argc != 3 && !wantsFirst && !wantsUpdate) {
        fmt::print(stderr, "usage: pack SOURCE OUT [--first DIR | --update OLD_PACKAGE DIR]\n");
        return 2;
    }
    try {
        const auto package = game::pack::Packer(argv[1], argv[2]).Run();
        if (!package) return 1;
        if (wantsFirst) WriteFirstPackage(*package, argv[4]);
        if (wantsUpdate) WriteUpdate(argv[4], *package, argv[5]);
    } catch (const std::exception& e) {
        fmt::print(stderr, "{}\n", e.what());
        return 1;
    }
}
