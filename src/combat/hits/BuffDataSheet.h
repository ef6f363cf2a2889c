#pragma once

#include <string>
#include <string_view>

namespace game {

class BuffDataSheet {
public:
    /// Asks the data query of that name, at each call. Without an answer the text is empty.
    static std::string GetStringValue(int buffID, std::string_view keyName);
};

}  // namespace game
