#pragma once

#include <cstddef>
#include <filesystem>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace mapsource {

/// One line of a map source: `verb word word key=value`. A word or option that is missing or
/// malformed throws `std::runtime_error` with the file and the line.
struct Statement {
    const std::string& Word(std::size_t index) const;
    float Number(std::size_t index) const;
    /// Refuses further words, which would mean nothing.
    void AllowWords(std::size_t count) const;
    glm::vec2 Point(std::size_t index) const { return {Number(index), Number(index + 1)}; }
    /// From "ffd67a".
    glm::vec3 Color(std::size_t index) const;

    bool Has(const std::string& key) const { return options.contains(key); }
    float Option(const std::string& key, float otherwise) const;
    /// From "2,5"; a single number stands for both.
    glm::vec2 Pair(const std::string& key, glm::vec2 otherwise) const;
    glm::vec3 Color(const std::string& key, glm::vec3 otherwise) const;

    [[noreturn]] void Fail(std::string_view text) const;

    std::filesystem::path file;
    int line = 0;
    std::string verb;
    std::vector<std::string> words;
    std::map<std::string, std::string> options;
};

/// Returns the statements of a file. Each `use FILE` is followed by the statements of that file.
std::vector<Statement> ReadStatements(const std::filesystem::path& file);

/// Returns the parts of "Pine,Oak".
std::vector<std::string> SplitList(const std::string& list);

}  // namespace mapsource
