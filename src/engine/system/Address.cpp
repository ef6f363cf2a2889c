#include "engine/system/Address.h"

#include <fmt/format.h>

#include <algorithm>
#include <cctype>

namespace engine {

namespace {

constexpr std::string_view kFile = "file://";
constexpr std::string_view kPackage = "jar:file://";
constexpr std::string_view kInPackage = "!/assets/";

std::string WithSlashes(std::string_view path) {
    std::string result(path);
    std::replace(result.begin(), result.end(), '\\', '/');
    return result;
}

}  // namespace

std::optional<std::string> FileOfAddress(std::string_view address) {
    if (address.find('\0') != std::string_view::npos) return std::nullopt;
    if (address.starts_with(kFile)) {
        const std::string path = WithSlashes(address.substr(kFile.size()));
        const std::size_t name = path.find_first_not_of('/');
        if (name == 0 || name == std::string::npos) return std::nullopt;
        return path.substr(name - 1);
    }
    const std::size_t inside = address.find(kInPackage);
    if (!address.starts_with(kPackage) || inside == std::string_view::npos) return std::nullopt;
    const std::string_view path = address.substr(inside + kInPackage.size());
    if (!IsPathInside(path)) return std::nullopt;
    const std::string_view folder = address.substr(kPackage.size(), inside - kPackage.size());
    return WithSlashes(folder) + "/" + WithSlashes(path);
}

bool IsPathInside(std::string_view path) {
    if (path.find('\0') != std::string_view::npos) return false;
    const std::string slashed = WithSlashes(path);
    if (slashed.starts_with('/')) return false;
    bool leadsBelow = false;
    for (std::size_t start = 0; start < slashed.size();) {
        const std::size_t end = std::min(slashed.find('/', start), slashed.size());
        const std::string_view part = std::string_view(slashed).substr(start, end - start);
        if (part == "..") return false;
        if (!part.empty() && part != ".") leadsBelow = true;
        start = end + 1;
    }
    return leadsBelow;
}

bool IsPathBelow(std::string_view folder, std::string_view path) {
    return path.starts_with(folder) && path.substr(folder.size()).starts_with('/') &&
           IsPathInside(path.substr(folder.size() + 1));
}

std::string EscapedPath(std::string_view path) {
    std::string escaped;
    for (const unsigned char byte : WithSlashes(path)) {
        const bool isPlain = byte < 0x80 && std::isalnum(byte) != 0;
        if (isPlain || std::string_view("/-._~").find(byte) != std::string_view::npos) {
            escaped += static_cast<char>(byte);
        } else {
            escaped += fmt::format("%{:02X}", byte);
        }
    }
    return escaped;
}

}  // namespace engine
