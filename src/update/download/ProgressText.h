#pragma once

#include <cstdint>
#include <string>

namespace game {

// What is done in a colour of its own, then the total.
std::string FilesProgressText(std::int64_t done, std::int64_t total);
std::string BytesProgressText(std::int64_t done, std::int64_t total);

}  // namespace game
