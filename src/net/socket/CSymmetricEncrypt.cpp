#include "net/socket/CSymmetricEncrypt.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cstddef>
#include <cstring>
#include <span>

#include "core/config/BuildSettings.h"
#include "engine/base/Base64.h"
#include "engine/base/ByteReader.h"
#include "net/messages/MsgDef.h"
#include "script/queries/Query.h"

namespace game {

namespace {

constexpr std::int32_t kUsualKeyCount = 600;

constexpr std::array<std::uint16_t, 256> MakeCrcTable() {
    std::array<std::uint16_t, 256> table{};
    for (unsigned i = 0; i < table.size(); ++i) {
        unsigned crc = i;
        for (int bit = 0; bit < 8; ++bit) crc = crc >> 1 ^ (crc & 1) * 0xA001;
        table[i] = static_cast<std::uint16_t>(crc);
    }
    return table;
}

constexpr std::array kCrcTable = MakeCrcTable();

std::vector<std::uint32_t> ToWords(std::string_view bytes) {
    std::vector<std::uint32_t> words((bytes.size() + 3) / 4);
    std::memcpy(words.data(), bytes.data(), bytes.size());
    return words;
}

/// XXTEA, as Wheeler and Needham published it.
void Decipher(std::span<std::uint32_t> words, std::span<const std::uint32_t, 4> key) {
    constexpr std::uint32_t kDelta = 0x9E3779B9;
    const std::size_t count = words.size();
    std::uint32_t next = words[0];
    for (std::uint32_t sum = static_cast<std::uint32_t>(6 + 52 / count) * kDelta; sum != 0;
         sum -= kDelta) {
        const std::uint32_t shift = sum >> 2 & 3;
        for (std::size_t p = count; p-- > 0;) {
            const std::uint32_t previous = words[p > 0 ? p - 1 : count - 1];
            words[p] -= ((previous >> 5 ^ next << 2) + (next >> 3 ^ previous << 4)) ^
                        ((sum ^ next) + (key[(p & 3) ^ shift] ^ previous));
            next = words[p];
        }
    }
}

std::uint32_t CheckMask() {
    const std::string& text = BuildSettings::Get("check_value_mask");
    std::uint32_t mask = 0;
    std::from_chars(text.data(), text.data() + text.size(), mask, 16);
    return mask;
}

}  // namespace

void CSymmetricEncrypt::InitKey() {
    const DataPacket::Pointer answer = Query("GetEncryptKeyCount");
    const std::int32_t count = answer ? answer->GetInt(0) : kUsualKeyCount;
    texts_.assign(static_cast<std::size_t>(count > 0 ? count : 0) + 1, {});
    for (std::size_t i = 1; i < texts_.size(); ++i) {
        GameDataLoad::Data()->SetInt(static_cast<std::int32_t>(i));
        // An error ends this connection. The next one asks again, since a key that is missing now
        // would be missing for good.
        if (const auto key = GameDataLoad::Instance().GetDataForLua("GetEncryptKey")) {
            texts_[i] = key->GetString(0).value_or("");
        }
    }
    isInit_ = true;
}

void CSymmetricEncrypt::createKey(std::int32_t id) {
    if (!isInit_) InitKey();
    if (id < 1 || static_cast<std::size_t>(id) >= texts_.size()) {
        throw engine::DataError("the server chose a session key that does not exist");
    }
    std::vector<std::uint32_t> words =
        ToWords(engine::FromBase64(texts_[static_cast<std::size_t>(id)]));
    std::vector<std::uint32_t> tableKey = ToWords(BuildSettings::Get("session_keys_key"));
    tableKey.resize(4);
    if (words.size() > 1) {
        Decipher(words, std::span<const std::uint32_t, 4>(tableKey));
        // The last word is the length; the key before it is filled up to whole words.
        const std::size_t length = words.back();
        const std::size_t room = (words.size() - 1) * 4;
        if (length <= room && length + 3 >= room) {
            key_.assign(reinterpret_cast<const char*>(words.data()), length);
            return;
        }
    }
    throw engine::DataError("the session key that the server chose cannot be read");
}

void CSymmetricEncrypt::Mask(char* payload, std::size_t length) const {
    for (std::size_t from = 0; from < length && !key_.empty(); from += key_.size()) {
        const std::size_t count = std::min(key_.size(), length - from);
        for (std::size_t i = 0; i < count; ++i) payload[from + i] ^= key_[i];
    }
}

std::uint16_t CSymmetricEncrypt::CalcCRC16(std::string_view bytes) {
    unsigned crc = 0xFFFF;
    for (const char byte : bytes) {
        crc = crc >> 8 ^ kCrcTable[(crc ^ static_cast<std::uint8_t>(byte)) & 0xFF];
    }
    return static_cast<std::uint16_t>(crc);
}

std::uint32_t CSymmetricEncrypt::CheckValue(std::string_view frame) {
    const std::uint32_t header = CalcCRC16(frame.substr(0, MsgDef::s_new_msg_head_len));
    const std::uint32_t payload = CalcCRC16(frame.substr(MsgDef::s_new_msg_head_len));
    return (payload >> 8 | (header >> 8) << 8 | (payload & 0xFF) << 16 | (header & 0xFF) << 24) ^
           CheckMask();
}

}  // namespace game
