#pragma once

#include <string>

namespace game {

/// A record that a text follows which is no part of it.
template <class Record>
struct WithText : Record {
    std::string text;
};

}  // namespace game
