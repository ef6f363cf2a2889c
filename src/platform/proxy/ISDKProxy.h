#pragma once

#include <string>

namespace game {

/// The maker's framework on the native side: messages, and values that it keeps under names.
class ISDKProxy {
public:
    virtual ~ISDKProxy() = default;

    virtual bool InitializeHandler() = 0;
    virtual std::string Get(const std::string& key) = 0;
    virtual void Set(const std::string& key, const std::string& value) = 0;
    virtual void Send(const std::string& strJson) = 0;
};

}  // namespace game
