#include <fmt/format.h>

#include <cstdio>
#include <exception>

#include "pack/Packer.h"

int main(int argc, char** argv) {
    if (argc != 3) {
        fmt::print(stderr, "usage: pack SOURCE OUT\n");
        return 2;
    }
    try {
        return game::pack::Packer(argv[1], argv[2]).Run() ? 0 : 1;
    } catch (const std::exception& e) {
        fmt::print(stderr, "{}\n", e.what());
        return 1;
    }
}
