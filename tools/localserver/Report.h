#pragma once

#include <string>
#include <string_view>

namespace game::server {

/// What the server prints, one line each. No password, token or key may be part of it. Any thread.
class Report {
public:
    static void Line(std::string_view text);
    /// Something that a client did wrong.
    static void Fault(std::string_view text);
    static int FaultCount();
    /// Empty when nothing was wrong yet.
    static std::string FirstFault();
};

}  // namespace game::server
