#include "localserver/web/Signature.h"

#include <openssl/evp.h>

#include <array>
#include <nlohmann/json.hpp>

#include "localserver/Text.h"

namespace game::server {

std::string Md5(std::string_view text) {
    std::array<unsigned char, 16> hash{};
    EVP_Digest(text.data(), text.size(), hash.data(), nullptr, EVP_md5(), nullptr);
    return ToHex(hash);
}

bool IsSigned(const nlohmann::ordered_json& parameters, std::string_view salt) {
    if (!parameters.is_object() || parameters.empty()) return false;
    const auto sign = std::prev(parameters.end());
    if (sign.key() != "sign" || !sign->is_string()) return false;

    std::string text;
    for (auto one = parameters.begin(); one != sign; ++one) {
        text += one.key();
        if (one->is_string()) {
            text += one->get<std::string>();
        } else if (!one->is_null()) {
            text += one->dump();
        }
    }
    text += salt;
    return Md5(text) == sign->get<std::string>();
}

}  // namespace game::server
