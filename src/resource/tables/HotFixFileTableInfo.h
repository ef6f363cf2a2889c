#pragma once

#include <atomic>
#include <cstdint>
#include <deque>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace game {

/// One copy of the resource table: what the bundles of the game should be, and in which resource
/// pack each one comes. What it says never changes, so workers may share it.
class HotFixFileTableInfo {
public:
    struct Bundle {
        std::string path;
        std::string hash;
        std::optional<std::int32_t> memory;  // size in bytes
        std::optional<std::int32_t> zipID;
        /// The file that was found to have this hash last, so that it need not be hashed again.
        mutable std::atomic<std::uint64_t> goodFile = 0;
    };

    /// False for an empty text, and for one whose first line gives another hash than that of the
    /// rest. A first line without a hash is accepted.
    static bool IsIntact(std::string_view content);
    /// Whether those who make the updates have signed the version and all bundles.
    static bool IsSigned(std::string_view content);
    /// The data version that a table describes; -1 when it does not tell. Only a signed one is to
    /// be believed.
    static std::int32_t VersionOf(std::string_view content);

    /// Lines that make no sense are left out, and so are second ones for the same bundle.
    explicit HotFixFileTableInfo(std::string_view content);
    HotFixFileTableInfo(const HotFixFileTableInfo&) = delete;
    HotFixFileTableInfo& operator=(const HotFixFileTableInfo&) = delete;

    /// See `VersionOf`.
    std::int32_t Version() const { return version_; }

    /// Null for a bundle that is not listed.
    const Bundle* Find(std::string_view bundlePath) const;
    /// In the order of the file.
    const std::deque<Bundle>& Bundles() const { return bundles_; }
    bool IsContainBundle(std::string_view bundlePath) const { return Find(bundlePath) != nullptr; }
    /// Empty for a bundle that is not listed.
    std::string GetHashMD5(std::string_view bundlePath) const;
    /// 0 without a size.
    std::int32_t GetMemory(std::string_view bundlePath) const;
    /// -1 for a bundle that is in no pack.
    std::int32_t GetZipID(std::string_view bundlePath) const;

    /// The bundles of each pack, in the order of the file.
    const std::map<std::int32_t, std::vector<std::string>>& ZipData() const { return zipData_; }
    /// Null for a pack that has none.
    const std::vector<std::string>* GetZipList(std::int32_t zipID) const;
    /// The highest pack; 0 when there is none above it.
    std::int32_t MaxZipID() const { return maxZipID_; }

private:
    std::int32_t version_;
    std::deque<Bundle> bundles_;
    std::unordered_map<std::string_view, const Bundle*> byPath_;
    std::map<std::int32_t, std::vector<std::string>> zipData_;
    std::int32_t maxZipID_ = 0;
};

/// What the table lists as the hash of a bundle: the first 32 hexadecimal digits of the file's
/// SHA-256. Any thread.
std::string BundleHash(std::string_view fileBytes);

}  // namespace game
