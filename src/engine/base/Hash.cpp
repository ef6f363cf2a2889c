/*
 * Computes MD5 in one call and SHA-256 piece by piece, both through OpenSSL and both as
 * hexadecimal text. The constructor begins the first SHA-256 digest and Take begins the next, so
 * Add can follow either directly.
 */
#include "engine/base/Hash.h"

#include <fmt/format.h>
#include <openssl/evp.h>

#include <array>
#include <stdexcept>

namespace engine {

namespace {

// These OpenSSL calls return 1 for success; anything else becomes an exception.
void Require(int result) {
    if (result != 1) throw std::runtime_error("the cryptographic library cannot hash");
}

}  // namespace

std::string Md5(std::string_view bytes) {
    std::array<unsigned char, 16> digest{};
    Require(EVP_Digest(bytes.data(), bytes.size(), digest.data(), nullptr, EVP_md5(), nullptr));
    return fmt::format("{:02x}", fmt::join(digest, ""));
}

struct Sha256::Context {
    EVP_MD_CTX* state = EVP_MD_CTX_new();

    ~Context() { EVP_MD_CTX_free(state); }
    void Begin() {
        // Finding the algorithm takes longer than hashing a small file.
        static const EVP_MD* kind = EVP_MD_fetch(nullptr, "SHA256", nullptr);
        // Also resets a context that was already used, so one serves digest after digest.
        Require(EVP_DigestInit_ex(state, kind, nullptr));
    }
};

Sha256::Sha256() : context_(std::make_unique<Context>()) { context_->Begin(); }
Sha256::~Sha256() = default;

void Sha256::Add(std::string_view bytes) {
    Require(EVP_DigestUpdate(context_->state, bytes.data(), bytes.size()));
}

std::string Sha256::Take() {
    std::array<unsigned char, 32> digest{};
    Require(EVP_DigestFinal_ex(context_->state, digest.data(), nullptr));
    context_->Begin();
    constexpr std::string_view kDigits = "0123456789abcdef";
    std::string text;
    text.reserve(2 * digest.size());
    for (const unsigned char byte : digest) {
        // The high half comes first: byte 0xAF gives "a", then "f".
        text += kDigits[byte >> 4];
        text += kDigits[byte & 15];
    }
    return text;
}

}  // namespace engine
