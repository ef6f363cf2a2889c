#pragma once

#include <fmt/format.h>

#include <filesystem>
#include <fstream>
#include <iterator>
#include <nlohmann/json.hpp>
#include <stdexcept>
#include <string>

#include "json/Places.h"

namespace game::server {

/// Reads a file of the content folder, and lets `use` have its JSON. What is wrong with either is
/// thrown as a std::runtime_error that names the file and the line.
template <class Json = nlohmann::json, class F>
void ReadContent(const std::filesystem::path& file, const F& use) {
    std::ifstream in(file);
    const std::string text{std::istreambuf_iterator(in), {}};
    if (!in) throw std::runtime_error(file.string() + ": cannot be read");
    try {
        const Json json = Json::parse(text);
        if (!json.is_object()) throw jsonplaces::Fault(json, "it must be one JSON object");
        use(json);
    } catch (const nlohmann::json::exception& error) {
        const jsonplaces::Mistake mistake = jsonplaces::Explain(text, error);
        throw std::runtime_error(
            fmt::format("{}:{}: {}", file.string(), mistake.line, mistake.text));
    }
}

}  // namespace game::server
