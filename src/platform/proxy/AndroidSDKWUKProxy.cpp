/*
 * Maps the keys of ISDKWUKProxy to methods of the host activity, with at most one text as argument
 * and the answer read as text or boolean.
 */
#include "platform/proxy/AndroidSDKWUKProxy.h"

namespace game {

void AndroidSDKWUKProxy::Set(const std::string& key, const std::string& value) {
    native_.CallActivity(key, {value});
}

void AndroidSDKWUKProxy::Set(const std::string& key) { native_.CallActivity(key, {}); }

std::string AndroidSDKWUKProxy::Get(const std::string& key) {
    return native_.CallActivity(key, {}).Text();
}

void AndroidSDKWUKProxy::Send(const std::string& key, const std::string& strJson) {
    // Unlike the other calls this one goes to a static method of `kClass`, not to the activity
    // object.
    native_.CallStatic(kClass, key, {strJson});
}

std::string AndroidSDKWUKProxy::GetSDKByteData(const std::string& key) {
    return native_.CallActivity(key, {}).Text();
}

bool AndroidSDKWUKProxy::GetData(const std::string& key, const std::string& value) {
    return native_.CallActivity(key, {value}) == engine::Value(true);
}

}  // namespace game
