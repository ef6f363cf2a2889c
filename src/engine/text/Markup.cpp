/*
 * Copies UTF-8 byte by byte, which works because its longer sequences contain no ASCII bytes.
 */
#include "engine/text/Markup.h"

namespace engine {

std::string Markup::Escape(std::string_view text) {
    constexpr std::string_view kWordJoiner = "\u2060";
    std::string escaped;
    escaped.reserve(text.size());
    for (const char byte : text) {
        // Where char is signed, bytes beyond ASCII are negative and must not count as control
        // characters.
        const bool isControl = (byte >= 0 && byte < ' ') || byte == '\x7F';
        escaped += isControl ? ' ' : byte;
        if (byte == '<' || byte == '[') escaped += kWordJoiner;
    }
    return escaped;
}

}  // namespace engine
