#pragma once

#include <set>
#include <string>

namespace game {

/// The names that the scripts list for a query, separated by ";". Each counts once.
std::set<std::string> ScriptList(const std::string& query);

}  // namespace game
