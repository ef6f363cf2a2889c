#pragma once

#include <memory>
#include <string>

#include "engine/scene/Component.h"
#include "platform/proxy/ISDKProxy.h"
#include "platform/proxy/ISDKWUKProxy.h"
#include "platform/proxy/JsonObject.h"

namespace game {

/// All that goes to and comes from the native side passes here. Calls take the proxy that they are
/// for; without it they do nothing. Answers come to the scene object "SDKProxyManager", by the
/// names of the two methods below, and go on to the parsers.
class SDKProxyManager : public engine::Component {
public:
    using Callbacks = engine::Multicast<void(const std::string& strMsg)>;

    static inline Callbacks onMsgFromSDKProxy;
    static inline Callbacks onMsgFromSDKWUKProxy;

    /// Once in a process.
    static void Initialize();
    /// The object that gets the answers; null before the start.
    static engine::SceneObject* go();

    // The framework's proxy, which only one platform has.
    static void Send(const JsonObject& jsonMsg);
    static std::string Get(const std::string& key);
    static void Set(const std::string& key, const std::string& value);

    // The company's proxy. The keys are names of methods.
    static void WukSet(const std::string& key);
    static void WukSet(const std::string& key, const std::string& value);
    static std::string WukGet(const std::string& key);
    static void WukSend(const std::string& key, const JsonObject& json);
    static std::string GetSDKByteData(const std::string& key);
    /// True without a proxy: then nothing is forbidden.
    static bool GetData(const std::string& key, const std::string& value);

    void OnMsgFromSDKProxy(const std::string& strMsg);
    void OnMsgFromSDKWUKProxy(const std::string& strMsg);

    void OnDestroyed() override;

private:
    static inline engine::Handle<engine::SceneObject> go_;
    static inline std::unique_ptr<ISDKProxy> m_SDKProxy_;
    static inline std::unique_ptr<ISDKWUKProxy> m_SDKWUKProxy_;
};

}  // namespace game
