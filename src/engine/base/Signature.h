#pragma once

#include <string>
#include <string_view>

namespace engine {

/// Whether a text was signed with the private half of an Ed25519 key. The public half is given as
/// `openssl pkey -pubout` writes it between its two marks, the signature in Base64. False for a key
/// or signature that makes no sense. Any thread.
bool IsSignedWith(const std::string& publicKey, std::string_view text,
                  const std::string& signature);

}  // namespace engine
