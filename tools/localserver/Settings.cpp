#include "localserver/Settings.h"

#include <fstream>
#include <stdexcept>

#include "localserver/Text.h"

namespace game::server {

Settings::Settings(const std::string& file) : file_(file) {
    std::ifstream in(file);
    if (!in) throw std::runtime_error("cannot read the settings " + file);
    for (std::string line; std::getline(in, line);) {
        std::string_view entry = WithoutMark(line);
        if (entry.ends_with('\r')) entry.remove_suffix(1);
        const std::size_t equals = entry.find('=');
        if (entry.starts_with('#') || equals == std::string::npos) continue;
        values_[std::string(entry.substr(0, equals))] = entry.substr(equals + 1);
    }
}

const std::string& Settings::Get(std::string_view key) const {
    const auto found = values_.find(key);
    if (found != values_.end()) return found->second;
    throw std::runtime_error("the settings " + file_ + " have no " + std::string(key));
}

}  // namespace game::server
