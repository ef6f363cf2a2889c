#pragma once

#include <span>
#include <string>
#include <string_view>

namespace game::server {

std::string ToHex(std::span<const unsigned char> bytes);

/// Changes A to Z only.
std::string ToLower(std::string text);

/// Without the byte order mark that some editors begin a text with.
std::string_view WithoutMark(std::string_view text);

/// A date as the web service writes it, in UTC.
std::string DateText(double secondsSince1970);

/// Puts the whole file in place at once, readable for its owner only.
void WriteWhole(const std::string& file, std::string_view text);

}  // namespace game::server
