#pragma once

#include <cstddef>
#include <exception>
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <string_view>
#include <vector>

/// Where the values of a JSON text stand, so that whoever reads it can name the line of a mistake.
/// The packer and the local server use it.
namespace jsonplaces {

struct Place {
    std::string pointer;  // "/children/0/name"
    std::string text;     // of a string
    std::size_t line = 0;
};
/// All values in their order, as far as the text is sound.
std::vector<Place> PlacesIn(std::string_view text);

/// What to throw about a value that was read from a text and has not been changed since.
template <class Json>
auto Fault(const Json& value, const std::string& text) {
    return Json::other_error::create(501, text, &value);
}

/// Like the library's, but refuses an object that has a key twice: one of the values would be lost.
nlohmann::json Parse(std::string_view text);

struct Mistake {
    std::string text;
    std::size_t line = 0;  // 0 when the text has no such value
};
/// What a `json::exception` says that was thrown while the text was parsed, or for one of its
/// values.
Mistake Explain(std::string_view text, const std::exception& error);

}  // namespace jsonplaces
