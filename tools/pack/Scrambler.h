#pragma once

#include <string>

namespace game::pack {

/// Makes scripts and bundles unreadable for whoever lacks the key. The same file always comes out
/// the same.
class Scrambler {
public:
    /// 19 ASCII characters; without a key everything stays as it is.
    explicit Scrambler(std::string fileKey = {}) : fileKey_(std::move(fileKey)) {}

    std::string Text(const std::string& utf8) const;
    std::string Bundle(const std::string& bytes) const;
    /// The bytes that `Bundle` was given; any others as they are.
    std::string PlainBundle(const std::string& scrambled) const;

private:
    std::string fileKey_;
};

}  // namespace game::pack
