#pragma once

#include <cstdint>

namespace game {

/// Bits of whole numbers, for scripts as well. Shifts count modulo 64.
class BitOper {
public:
    static std::int64_t BNot(std::int64_t num) { return ~num; }
    static std::int64_t BAnd(std::int64_t num, std::int64_t n) { return num & n; }
    static std::int64_t BOr(std::int64_t num, std::int64_t n) { return num | n; }
    static std::int64_t BXor(std::int64_t num, std::int64_t n) { return num ^ n; }
    static std::int64_t LShift(std::int64_t num, std::int16_t n) {
        return static_cast<std::int64_t>(static_cast<std::uint64_t>(num) << (n & 63));
    }
    /// Keeps the sign.
    static std::int64_t RShift(std::int64_t num, std::int16_t n) { return num >> (n & 63); }

    /// Whether that bit is 1; bit 0 is the lowest.
    static bool CheckBitState(std::int64_t num, std::int32_t n) {
        return (num >> (n & 63) & 1) != 0;
    }

    /// Two halves in one number. `x` has to be in 0..65535 to be read back.
    static std::int32_t Make32Data(std::int32_t x, std::int32_t y) {
        return x | static_cast<std::int32_t>(static_cast<std::uint32_t>(y) << 16);
    }
    static std::int16_t Get32DataX(std::int32_t data) { return static_cast<std::int16_t>(data); }
    static std::int16_t Get32DataY(std::int32_t data) {
        return static_cast<std::int16_t>(data >> 16);
    }
};

}  // namespace game
