#pragma once

#include <string>
#include <string_view>

namespace game {

/// Returns a decimal number in a form that translators write behind its place in a text: D3, F2,
/// N0, P1, X8, or a pattern such as 00, 0.0#, #,##0 or 0%. What is no such number, or no such form,
/// changes nothing.
std::string FormNumber(std::string_view number, std::string_view form);

}  // namespace game
