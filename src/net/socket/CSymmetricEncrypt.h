#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "core/frame/Singleton.h"

namespace game {

/// What guards the frames of a connection once the server has named a key: a mask over each
/// payload, and a check value over header and payload.
///
/// Two secrets must equal the server's: the build settings "check_value_mask" (hexadecimal) and
/// "session_keys_key", 16 characters with which the scripts' table of keys is enciphered.
class CSymmetricEncrypt : public Singleton<CSymmetricEncrypt> {
public:
    /// Makes the session key from entry `id` of the table, which is read at the first call. Throws
    /// `engine::DataError` when there is no such key, and leaves the old one as it was.
    void createKey(std::int32_t id);
    void ClearKey() { key_.clear(); }
    bool HasKey() const { return !key_.empty(); }

    /// Masks a payload or takes the mask off. Without a key it stays as it is.
    void Mask(char* payload, std::size_t length) const;
    /// Of a whole sealed frame whose check value is still 0.
    static std::uint32_t CheckValue(std::string_view frame);

    /// CRC-16/MODBUS
    static std::uint16_t CalcCRC16(std::string_view bytes);

private:
    friend class Singleton<CSymmetricEncrypt>;
    CSymmetricEncrypt() = default;

    void InitKey();

    std::string key_;
    bool isInit_ = false;
    std::vector<std::string> texts_;  // enciphered, in Base64; slot 0 stays empty
};

}  // namespace game
