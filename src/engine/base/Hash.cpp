#include "engine/base/Hash.h"

#include <fmt/format.h>
#include <openssl/evp.h>

#include <array>
#include <stdexcept>

namespace engine {

std::string Md5(std::string_view bytes) {
    std::array<unsigned char, 16> digest{};
    if (EVP_Digest(bytes.data(), bytes.size(), digest.data(), nullptr, EVP_md5(), nullptr) != 1) {
        throw std::runtime_error("the cryptographic library has no MD5");
    }
    return fmt::format("{:02x}", fmt::join(digest, ""));
}

}  // namespace engine
