#pragma once

#include <string>
#include <string_view>

namespace engine {

class Markup {
public:
    /// Returns a text that is shown exactly as given wherever it is placed between the tags of a
    /// rich text or a chat line: a zero-width character follows each "<" and "[", so that no tag
    /// begins there, and control characters become blanks, so that it stays in its line. For names
    /// and all other text from outside; only for display, and not for the data inside a tag.
    static std::string Escape(std::string_view text);
};

}  // namespace engine
