#pragma once

#include <string>
#include <string_view>

#include "engine/base/Lockstep.h"

namespace game {

/// The control line to the local server that a test or a developer plays against. With the fixed
/// clock the server lives in the client's time, which it is told before each frame, and the frame
/// waits until all that it has sent is here. docs/localserver.md describes both sides.
class LocalServer final : public engine::Lockstep {
public:
    /// Takes the file in which the server wrote its addresses. Throws `std::runtime_error`.
    explicit LocalServer(const std::string& addressFile);
    ~LocalServer() override;

    /// Gives an order of one line and waits for the line that answers it. Throws
    /// `std::runtime_error` when the server is gone.
    std::string Ask(std::string_view order);

    bool Settle() override;

private:
    bool SendLine(std::string_view text) const;

    int socket_ = -1;
    std::string received_;
    std::string toldTime_;  // with what was sent until then
};

}  // namespace game
