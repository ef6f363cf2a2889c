#include "localserver/game/TableCheck.h"

#include <fmt/format.h>

#include <cstddef>
#include <fstream>

namespace game::server {

TableCheck::TableCheck(const std::string& tablesFolder, const char* table, const char* rowName,
                       std::vector<std::string>& faults, const char* part)
    : file_(fmt::format("{}/{}.lua", tablesFolder, table)),
      rowName_(rowName),
      partBegins_(*part != '\0' ? fmt::format(" {} = {{", part) : ""),
      faults_(faults) {
    std::ifstream stream(file_);
    for (std::string line; std::getline(stream, line);) lines_.push_back(line);
}

void TableCheck::Tell(int row, const std::string& sign, const std::string& fault) {
    faults_.push_back(TextOf(row, sign, fault));
}

std::string TableCheck::TextOf(int row, const std::string& sign, const std::string& fault) const {
    const auto find = [this](std::size_t from, const std::string& text) {
        while (from < lines_.size() && lines_[from].find(text) == std::string::npos) ++from;
        return from;
    };
    std::size_t part = find(0, partBegins_);
    // The defaults of all parts come first, under the same names.
    while (!partBegins_.empty() && find(part + 1, partBegins_) < lines_.size()) {
        part = find(part + 1, partBegins_);
    }
    const std::string rowBegins = fmt::format("[{}]", row);
    const std::size_t first = find(part, rowBegins);
    std::size_t line = first;
    // Some rows of a table without parts have further columns below.
    for (std::size_t start = first; !sign.empty() && start < lines_.size();
         start = partBegins_.empty() ? find(start + 1, rowBegins) : lines_.size()) {
        const std::size_t found = find(start, sign);
        if (found >= find(start + 1, "] = {")) continue;  // it is the next row's
        line = found;
        break;
    }
    const std::string place = line < lines_.size() ? fmt::format(":{}", line + 1) : "";
    return fmt::format("{}{}: {} {}: {}", file_, place, rowName_, row, fault);
}

}  // namespace game::server
