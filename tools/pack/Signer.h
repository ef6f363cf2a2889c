#pragma once

#include <openssl/evp.h>

#include <filesystem>
#include <memory>
#include <string>

namespace game::pack {

/// Signs resource tables with an Ed25519 key, so that clients can tell updates from forgeries.
class Signer {
public:
    /// Reads a private key in PEM form, and asks for its pass phrase if it has one. Throws
    /// `SourceError`.
    explicit Signer(const std::filesystem::path& privateKey);

    /// The public half as clients know it, and the signature of a text. Both in Base64.
    std::string PublicKey() const;
    std::string Sign(const std::string& text) const;

private:
    std::unique_ptr<EVP_PKEY, void (*)(EVP_PKEY*)> key_;
};

}  // namespace game::pack
