#pragma once

#include <cstdint>

namespace engine {

/// The fixed-function state of a shader pass: blending, culling, depth test and colour mask.
struct DrawState {
    enum class Blend : std::uint8_t { Off, Alpha, Add, Multiply, Max };
    enum class Cull : std::uint8_t { Back, Front, Off };
    enum class Write : std::uint8_t { All, Color, Alpha };

    /// Sets it for the next draw calls.
    void Apply() const;

    Blend blend = Blend::Off;
    Cull cull = Cull::Back;
    Write write = Write::All;
    bool testsDepth = true;
    bool isBehind = false;  // the test passes where the surface is hidden
    bool writesDepth = true;

    friend bool operator==(const DrawState&, const DrawState&) = default;
};

}  // namespace engine
