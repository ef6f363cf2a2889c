#include "map/Statement.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <fstream>
#include <sstream>
#include <stdexcept>

namespace mapsource {

namespace {

constexpr int kMaxNesting = 4;
constexpr float kMaxNumber = 1e6f;

/// The verbs, and the options that each takes.
const std::map<std::string, std::string> kVerbs = {
    {"use", ""},
    {"scene", ""},
    {"size", ""},
    {"shape", ""},
    {"base", ""},
    {"raise", "soft,grow,rough"},
    {"hills", "soft,grow,rough,wave"},
    {"level", "soft,grow,rough"},
    {"water", "depth,horizon,colors,alpha,glint"},
    {"layer", "repeat"},
    {"paint", "soft,grow,rough,amount,patches,wave"},
    {"tint", "soft,grow,rough,amount,patches,wave"},
    {"walk", "grow,rough"},
    {"block", "grow,rough"},
    {"deck", ""},
    {"wall", ""},
    {"model", "round,box,span,cover"},
    {"place", "turn,size,lift,at"},
    {"row", "every,side,turn,size,lift,at"},
    {"scatter", "soft,grow,rough,amount,patches,wave,every,size,on,off,room,depth,at"},
    {"effect", "lift,at,turn,size"},
    {"light", "lift,at,range,strength"},
    {"sun", "from,strength"},
    {"sky", "strength"},
    {"figures", "strength"},
    {"fog", ""},
};

float ParseNumber(const Statement& statement, std::string_view text) {
    float value = 0;
    const auto [end, error] = std::from_chars(text.begin(), text.end(), value);
    if (error != std::errc() || end != text.end() || !(std::abs(value) <= kMaxNumber)) {
        statement.Fail(fmt::format("\"{}\" is no number", text));
    }
    return value;
}

glm::vec3 ParseColor(const Statement& statement, std::string_view text) {
    unsigned value = 0;
    if (text.size() != 6 ||
        std::from_chars(text.begin(), text.end(), value, 16).ptr != text.end()) {
        statement.Fail(fmt::format("\"{}\" is no colour", text));
    }
    return glm::vec3(value >> 16, value >> 8 & 255, value & 255) / 255.0f;
}

void CheckNames(const Statement& statement) {
    const auto verb = kVerbs.find(statement.verb);
    if (verb == kVerbs.end()) statement.Fail("there is no statement " + statement.verb);
    const std::vector<std::string> known = SplitList(verb->second);
    for (const auto& [key, value] : statement.options) {
        if (std::ranges::find(known, key) == known.end()) {
            statement.Fail(fmt::format("{} has no option {}", statement.verb, key));
        }
    }
}

/// An indented line continues the one before it.
std::vector<Statement> ReadLines(const std::filesystem::path& file) {
    std::ifstream stream(file);
    if (!stream) throw std::runtime_error(file.string() + ": cannot be read");
    std::vector<Statement> statements;
    int number = 0;
    for (std::string line; std::getline(stream, line);) {
        ++number;
        std::istringstream words(line.substr(0, line.find('#')));
        if (statements.empty() || !line.starts_with(' ')) {
            std::string verb;
            if (!(words >> verb)) continue;
            statements.push_back({file, number, verb, {}, {}});
        }
        for (std::string word; words >> word;) {
            if (const std::size_t sign = word.find('='); sign != std::string::npos) {
                statements.back().options[word.substr(0, sign)] = word.substr(sign + 1);
            } else {
                statements.back().words.push_back(word);
            }
        }
    }
    return statements;
}

void Append(const std::filesystem::path& file, int nesting, std::vector<Statement>& all) {
    for (const Statement& statement : ReadLines(file)) {
        CheckNames(statement);
        all.push_back(statement);
        if (statement.verb != "use") continue;
        if (nesting == kMaxNesting) statement.Fail("files use each other");
        Append(file.parent_path() / statement.Word(0), nesting + 1, all);
    }
}

}  // namespace

const std::string& Statement::Word(std::size_t index) const {
    if (index >= words.size()) Fail(fmt::format("{} needs {} words or more", verb, index + 1));
    return words[index];
}

float Statement::Number(std::size_t index) const { return ParseNumber(*this, Word(index)); }

glm::vec3 Statement::Color(std::size_t index) const { return ParseColor(*this, Word(index)); }

float Statement::Option(const std::string& key, float otherwise) const {
    return Has(key) ? ParseNumber(*this, options.at(key)) : otherwise;
}

glm::vec2 Statement::Pair(const std::string& key, glm::vec2 otherwise) const {
    if (!Has(key)) return otherwise;
    const std::vector<std::string> parts = SplitList(options.at(key));
    if (parts.empty() || parts.size() > 2) Fail(key + " takes one or two numbers");
    return {ParseNumber(*this, parts.front()), ParseNumber(*this, parts.back())};
}

glm::vec3 Statement::Color(const std::string& key, glm::vec3 otherwise) const {
    return Has(key) ? ParseColor(*this, options.at(key)) : otherwise;
}

void Statement::Fail(std::string_view text) const {
    throw std::runtime_error(fmt::format("{}:{}: {}", file.string(), line, text));
}

std::vector<Statement> ReadStatements(const std::filesystem::path& file) {
    std::vector<Statement> all;
    Append(file, 0, all);
    return all;
}

std::vector<std::string> SplitList(const std::string& list) {
    std::vector<std::string> parts;
    std::istringstream stream(list);
    for (std::string part; std::getline(stream, part, ',');) parts.push_back(part);
    return parts;
}

}  // namespace mapsource
