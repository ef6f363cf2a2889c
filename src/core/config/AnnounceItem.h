#pragma once

#include <cstdint>
#include <string>

namespace game {

/// One start-up announcement, as the version check receives it.
struct AnnounceItem {
    std::int32_t idx = 0;
    std::int32_t announce_type = 0;
    std::uint32_t start_time = 0;  // both in Unix seconds of the account service
    std::uint32_t end_time = 0;
    std::string announce_title;
    std::string announce_subtitle;
    std::string announce_content;
};

}  // namespace game
