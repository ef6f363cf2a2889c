#include "pack/SourceFile.h"

#include <fmt/format.h>

#include <fstream>
#include <iterator>

namespace game::pack {

SourceError::SourceError(const std::filesystem::path& file, std::size_t line,
                         const std::string& text)
    : std::runtime_error(line == 0 ? fmt::format("{}: {}", file.string(), text)
                                   : fmt::format("{}:{}: {}", file.string(), line, text)) {}

std::string ReadWhole(const std::filesystem::path& file) {
    std::ifstream stream(file, std::ios::binary);
    std::string bytes{std::istreambuf_iterator(stream), {}};
    if (!stream) throw SourceError(file, 0, "cannot be read");
    return bytes;
}

}  // namespace game::pack
