#include "pack/Scrambler.h"

#include <openssl/sha.h>

#include <cstddef>
#include <cstdint>
#include <optional>
#include <stdexcept>
#include <string_view>

#include "pack/Utf8.h"

namespace game::pack {

namespace {

constexpr std::string_view kBundleSign = "hoj";

/// Twice, it gives the bytes back.
std::string Masked(std::string bytes, const std::string& key) {
    for (std::size_t i = 0; i < bytes.size(); ++i) {
        bytes[i] = static_cast<char>(bytes[i] ^ key[i % key.size()]);
    }
    return bytes;
}

/// The four characters that a file brings along.
std::string OwnKey(const std::string& bytes) {
    unsigned char digest[SHA256_DIGEST_LENGTH];
    SHA256(reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size(), digest);
    std::string key;
    for (int i = 0; i < 4; ++i) key += static_cast<char>('!' + digest[i] % 90);
    return key;
}

}  // namespace

std::string Scrambler::Text(const std::string& utf8) const {
    if (fileKey_.empty()) return utf8;
    const std::string own = OwnKey(utf8);
    const std::string key = own + fileKey_;
    std::string scrambled = "wuk" + own;
    std::size_t unit = 0;
    const auto next = [&] { return static_cast<std::uint32_t>(key[unit++ % key.size()]); };
    std::string_view rest = utf8;
    while (const std::optional<char32_t> character = TakeCharacter(rest)) {
        char32_t letter = *character;
        if (letter < 0x10000) {
            letter ^= next();
        } else {
            // Two units, and the key changes the low bits of each.
            const std::uint32_t high = next() << 10;
            letter = ((letter - 0x10000) ^ high ^ next()) + 0x10000;
        }
        AppendCharacter(letter, scrambled);
    }
    if (!rest.empty()) throw std::invalid_argument("not a UTF-8 text");
    return scrambled;
}

std::string Scrambler::Bundle(const std::string& bytes) const {
    if (fileKey_.empty()) return bytes;
    const std::string own = OwnKey(bytes);
    std::string scrambled = std::string(kBundleSign) + own;
    for (int i = 0; i < 4; ++i) scrambled += static_cast<char>(bytes.size() >> (8 * i));
    return scrambled + Masked(bytes, fileKey_ + own);
}

std::string Scrambler::PlainBundle(const std::string& scrambled) const {
    const std::size_t signSize = kBundleSign.size();
    const std::size_t headSize = signSize + 4 + 4;  // with its own key and the length
    if (!scrambled.starts_with(kBundleSign) || scrambled.size() < headSize) return scrambled;
    return Masked(scrambled.substr(headSize), fileKey_ + scrambled.substr(signSize, 4));
}

}  // namespace game::pack
