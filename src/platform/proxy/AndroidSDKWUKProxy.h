#pragma once

#include "platform/proxy/ISDKWUKProxy.h"
#include "platform/proxy/NativeLayer.h"

namespace game {

class AndroidSDKWUKProxy : public ISDKWUKProxy {
public:
    static constexpr const char* kClass = "com.velt3d.player.VeltPlayer";

    explicit AndroidSDKWUKProxy(NativeLayer& native) : native_(native) {}

    /// The activity stands as long as the process does, so there is nothing to prepare.
    void InitializeHandler() override {}
    void Set(const std::string& key, const std::string& value) override;
    void Set(const std::string& key) override;
    std::string Get(const std::string& key) override;
    void Send(const std::string& key, const std::string& strJson) override;
    std::string GetSDKByteData(const std::string& key) override;
    bool GetData(const std::string& key, const std::string& value) override;

private:
    NativeLayer& native_;
};

}  // namespace game
