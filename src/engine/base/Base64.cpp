/*
 * Decodes a whole padded text with OpenSSL in one call, then cuts off the bytes that its padding
 * made.
 */
#include "engine/base/Base64.h"

#include <openssl/evp.h>

#include <cstddef>

namespace engine {

std::string FromBase64(const std::string& text) {
    std::string bytes(text.size() / 4 * 3, '\0');
    const int size = EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()),
                                     reinterpret_cast<const unsigned char*>(text.data()),
                                     static_cast<int>(text.size()));
    if (size <= 0) return {};
    // The padding comes out as zeros.
    const std::size_t padding = text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0;
    // "TQ==" decodes to 3 bytes, of which 2 are padding, so 1 remains: "M".
    bytes.resize(static_cast<std::size_t>(size) - padding);
    return bytes;
}

}  // namespace engine
