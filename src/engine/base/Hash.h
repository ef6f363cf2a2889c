#pragma once

#include <memory>
#include <string>
#include <string_view>

namespace engine {

/// The MD5 digest as 32 lower-case hexadecimal digits, for services and tables that ask for it. It
/// protects nothing. Any thread.
std::string Md5(std::string_view bytes);

/// The SHA-256 digest of bytes that come in pieces.
class Sha256 {
public:
    Sha256();
    ~Sha256();

    void Add(std::string_view bytes);
    /// Returns it as 64 lower-case hexadecimal digits. The next piece begins a new one.
    std::string Take();

private:
    struct Context;
    std::unique_ptr<Context> context_;
};

}  // namespace engine
