#pragma once

#include <string>
#include <vector>

namespace game {

/// A bundle that is not open, and all that it needs and is not open: each of them once and after
/// what it needs itself. The registry knows from here on who needs whom, so nothing of it goes
/// before the bundle does.
///
/// What lies more than ten steps away is left out, and so is the edge that closes a cycle; each
/// costs a log line.
std::vector<std::string> TakeRelyOrder(const std::string& bundlePath);

}  // namespace game
