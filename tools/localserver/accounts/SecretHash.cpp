#include "localserver/accounts/SecretHash.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/rand.h>

#include <array>
#include <bit>
#include <cstddef>
#include <stdexcept>

#include "localserver/Text.h"

namespace game::server {

namespace {

constexpr std::size_t kSaltLetters = 32;

std::string HashWith(std::string_view salt, std::string_view secret) {
    std::array<unsigned char, 32> hash{};
    constexpr int kWork = 1 << 12;  // a login takes a few hundredths of a second
    constexpr int kBlocks = 8;
    if (EVP_PBE_scrypt(secret.data(), secret.size(),
                       reinterpret_cast<const unsigned char*>(salt.data()), salt.size(), kWork,
                       kBlocks, 1, 0, hash.data(), hash.size()) != 1) {
        throw std::runtime_error("cannot hash");
    }
    return std::string(salt) + ToHex(hash);
}

template <std::size_t Count>
std::array<unsigned char, Count> RandomBytes() {
    std::array<unsigned char, Count> bytes{};
    if (RAND_bytes(bytes.data(), Count) != 1) throw std::runtime_error("no random numbers");
    return bytes;
}

}  // namespace

std::string HashSecret(std::string_view secret) {
    return HashWith(ToHex(RandomBytes<kSaltLetters / 2>()), secret);
}

bool IsSecretOf(std::string_view hash, std::string_view secret) {
    if (hash.size() <= kSaltLetters) return false;
    return IsSameSecret(hash, HashWith(hash.substr(0, kSaltLetters), secret));
}

bool IsSameSecret(std::string_view one, std::string_view other) {
    return one.size() == other.size() && CRYPTO_memcmp(one.data(), other.data(), one.size()) == 0;
}

std::string NewWord() { return ToHex(RandomBytes<16>()); }

std::int64_t NewToken() {
    return static_cast<std::int64_t>(std::bit_cast<std::uint64_t>(RandomBytes<8>()) >> 1 | 1);
}

}  // namespace game::server
