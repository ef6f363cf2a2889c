/*
 * Passes each call of ISDKProxy to a static method of the class named by `kClass`, through the
 * native layer.
 */
#include "platform/proxy/AndroidSDKProxy.h"

namespace game {

bool AndroidSDKProxy::InitializeHandler() {
    const engine::Value started = native_.CallStatic(kClass, "InitSDKProxy", {});
    // Only the boolean true means started; the text "true" is not what is asked for.
    return started == engine::Value(true);
}

std::string AndroidSDKProxy::Get(const std::string& key) {
    return native_.CallStatic(kClass, "GetSDKValue", {key}).Text();
}

void AndroidSDKProxy::Set(const std::string& key, const std::string& value) {
    native_.CallStatic(kClass, "SetSDKValue", {key, value});
}

void AndroidSDKProxy::Send(const std::string& strJson) {
    native_.CallStatic(kClass, "SendToSDKProxy", {strJson});
}

}  // namespace game
