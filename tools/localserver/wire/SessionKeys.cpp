#include "localserver/wire/SessionKeys.h"

#include <openssl/evp.h>

#include <array>
#include <cstdint>
#include <optional>
#include <stdexcept>

#include "localserver/wire/Bytes.h"

namespace game::server {

namespace {

using Words = std::vector<std::uint32_t>;

std::string FromBase64(std::string_view text) {
    std::string bytes(text.size(), '\0');
    const int size = EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()),
                                     reinterpret_cast<const unsigned char*>(text.data()),
                                     static_cast<int>(text.size()));
    if (size < 0) return {};
    // The decoder counts the padding as bytes.
    const auto padding = text.ends_with("==") ? 2u : text.ends_with('=') ? 1u : 0u;
    bytes.resize(static_cast<std::size_t>(size) - padding);
    return bytes;
}

Words ToWords(std::string bytes) {
    bytes.resize((bytes.size() + 3) / 4 * 4);
    ByteReader in(bytes);
    Words words(bytes.size() / 4);
    for (std::uint32_t& word : words) word = in.Number<std::uint32_t>();
    return words;
}

/// XXTEA, the corrected block cipher of Wheeler and Needham, backwards.
void Decipher(Words& words, const Words& key) {
    constexpr std::uint32_t kDelta = 0x9E3779B9;
    const std::size_t count = words.size();
    std::uint32_t sum = static_cast<std::uint32_t>(6 + 52 / count) * kDelta;
    std::uint32_t next = words[0];
    for (; sum != 0; sum -= kDelta) {
        const std::uint32_t turn = sum >> 2 & 3;
        for (std::size_t i = count; i-- > 0;) {
            const std::uint32_t before = words[i > 0 ? i - 1 : count - 1];
            next = words[i] -= ((before >> 5 ^ next << 2) + (next >> 3 ^ before << 4)) ^
                               ((sum ^ next) + (key[(i & 3) ^ turn] ^ before));
        }
    }
}

/// The last word tells how long the key is.
std::optional<std::string> KeyFrom(const std::string& enciphered, const Words& key) {
    Words words = ToWords(enciphered);
    if (words.size() < 2) return std::nullopt;
    Decipher(words, key);
    const std::size_t length = words.back();
    const std::size_t longest = (words.size() - 1) * 4;
    if (length == 0 || length > longest || length + 3 < longest) return std::nullopt;

    ByteWriter out;
    for (const std::uint32_t word : words) out.Number(word);
    out.bytes.resize(length);
    return std::move(out.bytes);
}

}  // namespace

SessionKeys::SessionKeys(std::string_view texts, std::string_view key) {
    if (key.size() != 16) throw std::runtime_error("the key of the session keys is not 16 long");
    while (!texts.empty()) {
        const std::size_t end = texts.find(';');
        auto plain = KeyFrom(FromBase64(texts.substr(0, end)), ToWords(std::string(key)));
        if (!plain) throw std::runtime_error("a session key cannot be deciphered");
        keys_.push_back(std::move(*plain));
        texts.remove_prefix(end == std::string_view::npos ? texts.size() : end + 1);
    }
    if (keys_.empty()) throw std::runtime_error("there are no session keys");
}

}  // namespace game::server
