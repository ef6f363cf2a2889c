#pragma once

#include <string>

namespace game {

/// The host activity of the application. The keys are the names of its methods.
class ISDKWUKProxy {
public:
    virtual ~ISDKWUKProxy() = default;

    virtual void InitializeHandler() = 0;
    virtual void Set(const std::string& key, const std::string& value) = 0;
    virtual void Set(const std::string& key) = 0;
    virtual std::string Get(const std::string& key) = 0;
    virtual void Send(const std::string& key, const std::string& strJson) = 0;
    virtual std::string GetSDKByteData(const std::string& key) = 0;
    virtual bool GetData(const std::string& key, const std::string& value) = 0;
};

}  // namespace game
