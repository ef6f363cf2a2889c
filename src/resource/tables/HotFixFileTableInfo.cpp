#include "resource/tables/HotFixFileTableInfo.h"

#include <openssl/evp.h>

#include <algorithm>
#include <array>
#include <memory>

#include "engine/base/Text.h"
#include "engine/base/Value.h"
#include "engine/system/Address.h"

namespace game {

bool HotFixFileTableInfo::IsIntact(std::string_view content) {
    constexpr std::string_view kMark = "check=";
    if (!content.starts_with(kMark)) return !content.empty();
    const std::size_t end = content.find('\n');
    return end != std::string_view::npos &&
           content.substr(kMark.size(), end - kMark.size()) == BundleHash(content.substr(end + 1));
}

HotFixFileTableInfo::HotFixFileTableInfo(std::string_view content) {
    bool isHeader = true;
    for (const std::string_view line : engine::Split(content, '\n')) {
        if (std::exchange(isHeader, false)) continue;
        const auto fields = engine::Split(line, '|');
        if (fields.size() != 3) continue;
        const auto [path, state, zipID] = std::array{fields[0], fields[1], fields[2]};
        const auto parts = engine::Split(state, '@');
        // Paths become files, so none may lead out of the folder.
        if (parts.size() < 2 || byPath_.contains(path) || !engine::IsPathInside(path)) continue;

        const Bundle& bundle =
            bundles_.emplace_back(std::string(path), std::string(parts[0]),
                                  engine::ParseInt(parts[1]), engine::ParseInt(zipID));
        byPath_[bundle.path] = &bundle;
        if (!bundle.zipID) continue;
        zipData_[*bundle.zipID].push_back(bundle.path);
        maxZipID_ = std::max(maxZipID_, *bundle.zipID);
    }
}

const HotFixFileTableInfo::Bundle* HotFixFileTableInfo::Find(std::string_view bundlePath) const {
    const auto found = byPath_.find(bundlePath);
    return found != byPath_.end() ? found->second : nullptr;
}

std::string HotFixFileTableInfo::GetHashMD5(std::string_view bundlePath) const {
    const Bundle* bundle = Find(bundlePath);
    return bundle != nullptr ? bundle->hash : std::string();
}

std::int32_t HotFixFileTableInfo::GetMemory(std::string_view bundlePath) const {
    const Bundle* bundle = Find(bundlePath);
    return bundle != nullptr ? bundle->memory.value_or(0) : 0;
}

std::int32_t HotFixFileTableInfo::GetZipID(std::string_view bundlePath) const {
    const Bundle* bundle = Find(bundlePath);
    return bundle != nullptr ? bundle->zipID.value_or(-1) : -1;
}

const std::vector<std::string>* HotFixFileTableInfo::GetZipList(std::int32_t zipID) const {
    const auto found = zipData_.find(zipID);
    return found != zipData_.end() ? &found->second : nullptr;
}

std::string BundleHash(std::string_view fileBytes) {
    struct Free {
        void operator()(EVP_MD* kind) const { EVP_MD_free(kind); }
        void operator()(EVP_MD_CTX* context) const { EVP_MD_CTX_free(context); }
    };
    // Finding the algorithm takes longer than hashing a small file.
    static const std::unique_ptr<EVP_MD, Free> kind(EVP_MD_fetch(nullptr, "SHA256", nullptr));
    thread_local const std::unique_ptr<EVP_MD_CTX, Free> context(EVP_MD_CTX_new());

    std::array<unsigned char, EVP_MAX_MD_SIZE> digest{};
    if (EVP_DigestInit_ex(context.get(), kind.get(), nullptr) != 1 ||
        EVP_DigestUpdate(context.get(), fileBytes.data(), fileBytes.size()) != 1 ||
        EVP_DigestFinal_ex(context.get(), digest.data(), nullptr) != 1) {
        return {};
    }
    constexpr std::string_view kDigits = "0123456789abcdef";
    std::string hash;
    for (int i = 0; i < 16; ++i) {
        const unsigned char byte = digest[static_cast<std::size_t>(i)];
        hash += kDigits[byte >> 4];
        hash += kDigits[byte & 15];
    }
    return hash;
}

}  // namespace game
