/*
 * Reaches the maker's framework on Android by static calls on one class, with no state of its own.
 */
#pragma once

#include "platform/proxy/ISDKProxy.h"
#include "platform/proxy/NativeLayer.h"

namespace game {

class AndroidSDKProxy : public ISDKProxy {
public:
    // Found by name at run time, so it must match the class in the package exactly.
    static constexpr const char* kClass = "com.ZV.framework.SDKProxyManager";

    explicit AndroidSDKProxy(NativeLayer& native) : native_(native) {}

    bool InitializeHandler() override;
    std::string Get(const std::string& key) override;
    void Set(const std::string& key, const std::string& value) override;
    void Send(const std::string& strJson) override;

private:
    // Borrowed, not owned: it has to outlive the proxy.
    NativeLayer& native_;
};

}  // namespace game
