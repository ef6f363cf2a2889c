#include "engine/base/Signature.h"

#include <openssl/evp.h>
#include <openssl/x509.h>

#include <memory>

#include "engine/base/Base64.h"

namespace engine {

bool IsSignedWith(const std::string& publicKey, std::string_view text,
                  const std::string& signature) {
    const auto bytesOf = [](const std::string& part) {
        return reinterpret_cast<const unsigned char*>(part.data());
    };
    const std::string keyBytes = FromBase64(publicKey);
    const unsigned char* start = bytesOf(keyBytes);
    const std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key(
        d2i_PUBKEY(nullptr, &start, static_cast<long>(keyBytes.size())), &EVP_PKEY_free);
    if (!key || EVP_PKEY_get_id(key.get()) != EVP_PKEY_ED25519) return false;

    const std::string signatureBytes = FromBase64(signature);
    const std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> context(EVP_MD_CTX_new(),
                                                                          &EVP_MD_CTX_free);
    return EVP_DigestVerifyInit(context.get(), nullptr, nullptr, nullptr, key.get()) == 1 &&
           EVP_DigestVerify(context.get(), bytesOf(signatureBytes), signatureBytes.size(),
                            reinterpret_cast<const unsigned char*>(text.data()), text.size()) == 1;
}

}  // namespace engine
