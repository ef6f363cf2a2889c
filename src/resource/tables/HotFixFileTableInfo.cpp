#include "resource/tables/HotFixFileTableInfo.h"

#include <algorithm>
#include <array>
#include <cstddef>
#include <optional>
#include <utility>

#include "core/config/UpdateKey.h"
#include "engine/base/Hash.h"
#include "engine/base/Text.h"
#include "engine/base/Value.h"
#include "engine/system/Address.h"

namespace game {

namespace {

constexpr std::string_view kVersion = "version=";

/// The first line of a table, "version=11 check=<hash> signature=<signature>". Any of these words
/// may be missing.
struct Head {
    explicit Head(std::string_view content) : line(content.substr(0, content.find('\n'))) {
        for (const std::string_view word : engine::Split(line, ' ')) {
            const auto take = [word](std::string_view name, auto& value) {
                if (word.starts_with(name)) value = word.substr(name.size());
            };
            take(kVersion, version);
            take("check=", check);
            take("signature=", signature);
        }
    }

    std::string_view line;
    std::string_view version;
    std::optional<std::string_view> check;
    std::string_view signature;
};

}  // namespace

bool HotFixFileTableInfo::IsIntact(std::string_view content) {
    const Head head(content);
    if (!head.check) return !content.empty();
    const std::size_t lines = head.line.size() + 1;
    return lines <= content.size() && head.check == BundleHash(content.substr(lines));
}

bool HotFixFileTableInfo::IsSigned(std::string_view content) {
    const Head head(content);
    std::string text(kVersion);
    text.append(head.version).append(content.substr(head.line.size()));
    return UpdateKey::HasSigned(text, std::string(head.signature));
}

std::int32_t HotFixFileTableInfo::VersionOf(std::string_view content) {
    return engine::ParseInt(Head(content).version).value_or(-1);
}

HotFixFileTableInfo::HotFixFileTableInfo(std::string_view content) : version_(VersionOf(content)) {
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
    thread_local engine::Sha256 hash;
    hash.Add(fileBytes);
    return hash.Take().substr(0, 32);
}

}  // namespace game
