#pragma once

#include <optional>
#include <sstream>
#include <stdexcept>
#include <string>

namespace game::server {

/// The words after an order's name, read one by one.
class Arguments {
public:
    Arguments(const std::string& text) : in_(text) {}  // NOLINT: orders take it for their text

    bool AtEnd() { return (in_ >> std::ws).eof(); }

    /// Throws std::runtime_error when the word is missing or of another kind.
    template <class Kind>
    Kind Next() {
        Kind value{};
        if (!(in_ >> value)) throw std::runtime_error("an argument is missing or no number");
        return value;
    }
    template <class Kind>
    Kind NextOr(Kind fallback) {
        return AtEnd() ? fallback : Next<Kind>();
    }
    std::string Word() { return Next<std::string>(); }
    int Int() { return Next<int>(); }
    /// How many entities an order asks for.
    int Count(std::optional<int> fallback = {}) {
        constexpr int kMax = 1000;
        const int count = fallback ? NextOr(*fallback) : Int();
        if (count >= 0 && count <= kMax) return count;
        throw std::runtime_error("an order makes 0 to " + std::to_string(kMax) + " of them");
    }

private:
    std::istringstream in_;
};

}  // namespace game::server
