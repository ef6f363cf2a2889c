#include "pack/Signer.h"

#include <openssl/pem.h>
#include <openssl/x509.h>

#include <array>
#include <cstdio>
#include <stdexcept>

#include "pack/SourceFile.h"

namespace game::pack {

namespace {

std::string Base64(const unsigned char* bytes, std::size_t size) {
    std::string text((size + 2) / 3 * 4 + 1, '\0');  // with a zero at its end
    text.resize(EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()), bytes,
                                static_cast<int>(size)));
    return text;
}

}  // namespace

Signer::Signer(const std::filesystem::path& privateKey) : key_(nullptr, &EVP_PKEY_free) {
    const std::unique_ptr<std::FILE, decltype(&std::fclose)> file(
        std::fopen(privateKey.c_str(), "r"), &std::fclose);
    if (!file) throw SourceError(privateKey, 0, "cannot be read, so nothing can be signed");
    key_.reset(PEM_read_PrivateKey(file.get(), nullptr, nullptr, nullptr));
    if (!key_ || EVP_PKEY_get_id(key_.get()) != EVP_PKEY_ED25519) {
        throw SourceError(privateKey, 0,
                          "is not a private Ed25519 key, or its pass phrase is wrong");
    }
}

std::string Signer::PublicKey() const {
    unsigned char* bytes = nullptr;
    const int size = i2d_PUBKEY(key_.get(), &bytes);
    if (size <= 0) throw std::runtime_error("the signing key has no public half");
    std::string text = Base64(bytes, static_cast<std::size_t>(size));
    OPENSSL_free(bytes);
    return text;
}

std::string Signer::Sign(const std::string& text) const {
    const std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> context(EVP_MD_CTX_new(),
                                                                          &EVP_MD_CTX_free);
    std::array<unsigned char, 64> signature{};
    std::size_t size = signature.size();
    if (EVP_DigestSignInit(context.get(), nullptr, nullptr, nullptr, key_.get()) != 1 ||
        EVP_DigestSign(context.get(), signature.data(), &size,
                       reinterpret_cast<const unsigned char*>(text.data()), text.size()) != 1) {
        throw std::runtime_error("the resource table cannot be signed");
    }
    return Base64(signature.data(), size);
}

}  // namespace game::pack
