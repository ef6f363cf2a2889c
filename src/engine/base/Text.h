#pragma once

#include <string>
#include <string_view>
#include <vector>

// Texts are UTF-8. What counts or changes single characters works with UTF-16 units, because the
// data, the server and the widgets do.
namespace engine {

/// A parameter without which a call makes no sense: scripts may leave out other texts, but not this
/// one.
class GivenText : public std::string_view {
public:
    using std::string_view::string_view;
    GivenText(std::string_view text) : std::string_view(text) {}
    GivenText(const std::string& text) : std::string_view(text) {}
};

/// What is no valid text becomes U+FFFD, in both directions.
std::u16string ToUtf16(std::string_view text);
std::string ToUtf8(std::u16string_view text);

/// Without the white space at both ends, also that of other scripts.
std::string_view Trimmed(std::string_view text);
std::u16string_view Trimmed(std::u16string_view text);
bool IsWhiteSpace(char16_t unit);

/// With every occurrence of `part` replaced. An empty part occurs nowhere.
std::string Replaced(std::string_view text, std::string_view part, std::string_view replacement);

/// With A to Z in lower case.
std::string Lowered(std::string_view text);

/// Keeps empty pieces: there is always one more than separators.
std::vector<std::string_view> Split(std::string_view text, char separator);

/// Without the byte order mark that some tools put first.
std::string_view WithoutMark(std::string_view text);

}  // namespace engine
