/*
 * Holds up to two native proxies and passes calls out and answers back. Initialize() makes the
 * receiving scene object, then the WUK proxy on every platform and the other one only on Pyx, and
 * ties each proxy's multicast to its parser. Outgoing calls test for their proxy first, so before
 * the start, or where it does not exist, they are dropped or give a default. Answers arrive as
 * text in the two OnMsg methods, which log them and fire the multicast.
 */
#include "platform/proxy/SDKProxyManager.h"

#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "platform/SdkManager.h"
#include "platform/proxy/AndroidSDKProxy.h"
#include "platform/proxy/AndroidSDKWUKProxy.h"
#include "platform/proxy/ProxyEvent.h"
#include "platform/proxy/SDKCommonProxyEvent.h"

namespace game {

void SDKProxyManager::Initialize() {
    // A second run would replace the live proxies and add the parsers to the multicasts once more.
    if (go_) return;
    engine::SceneObject& made = engine::SceneObject::Create("SDKProxyManager");
    made.Add<SDKProxyManager>();
    // A change of scene must not take the receiver away, because the native side finds it by its
    // name.
    made.KeepAcrossScenes();
    go_ = &made;

    m_SDKWUKProxy_ = std::make_unique<AndroidSDKWUKProxy>(NativeLayer::current());
    m_SDKWUKProxy_->InitializeHandler();
    onMsgFromSDKWUKProxy.Add(
        Callbacks::Callback::To<&SDKCommonProxyEvent::CallBackMsgFromCommonSDKProxy>());
    if (SdkManager::Platform() == PlatformExt::Pyx) {
        m_SDKProxy_ = std::make_unique<AndroidSDKProxy>(NativeLayer::current());
        m_SDKProxy_->InitializeHandler();
        onMsgFromSDKProxy.Add(Callbacks::Callback::To<&ProxyEvent::CallBackMsgFromSDKProxy>());
    }
}

engine::SceneObject* SDKProxyManager::go() { return go_.get(); }

void SDKProxyManager::OnDestroyed() {
    // The process ends.
    m_SDKProxy_.reset();
    m_SDKWUKProxy_.reset();
    onMsgFromSDKProxy.Clear();
    onMsgFromSDKWUKProxy.Clear();
}

void SDKProxyManager::Send(const JsonObject& jsonMsg) {
    // The message is serialized only when there is a proxy to take it.
    if (m_SDKProxy_) m_SDKProxy_->Send(jsonMsg.Serialize());
}

std::string SDKProxyManager::Get(const std::string& key) {
    return m_SDKProxy_ ? m_SDKProxy_->Get(key) : std::string();
}

void SDKProxyManager::Set(const std::string& key, const std::string& value) {
    if (m_SDKProxy_) m_SDKProxy_->Set(key, value);
}

void SDKProxyManager::WukSet(const std::string& key) {
    if (m_SDKWUKProxy_) m_SDKWUKProxy_->Set(key);
}

void SDKProxyManager::WukSet(const std::string& key, const std::string& value) {
    if (m_SDKWUKProxy_) m_SDKWUKProxy_->Set(key, value);
}

std::string SDKProxyManager::WukGet(const std::string& key) {
    return m_SDKWUKProxy_ ? m_SDKWUKProxy_->Get(key) : std::string();
}

void SDKProxyManager::WukSend(const std::string& key, const JsonObject& json) {
    if (m_SDKWUKProxy_) m_SDKWUKProxy_->Send(key, json.Serialize());
}

std::string SDKProxyManager::GetSDKByteData(const std::string& key) {
    return m_SDKWUKProxy_ ? m_SDKWUKProxy_->GetSDKByteData(key) : std::string();
}

bool SDKProxyManager::GetData(const std::string& key, const std::string& value) {
    return m_SDKWUKProxy_ ? m_SDKWUKProxy_->GetData(key, value) : true;
}

void SDKProxyManager::OnMsgFromSDKProxy(const std::string& strMsg) {
    // Only the log gets the filtered text; the parsers need the whole message and get strMsg
    // itself.
    engine::Log::Info("SDKProxyManager=====OnMsgFromSDKProxy===>" +
                      JsonObject::WithoutSecrets(strMsg));
    onMsgFromSDKProxy(strMsg);
}

void SDKProxyManager::OnMsgFromSDKWUKProxy(const std::string& strMsg) {
    engine::Log::Info("SDKWUKProxyManager=====onMsgFromSDKWUKProxy===>" +
                      JsonObject::WithoutSecrets(strMsg));
    onMsgFromSDKWUKProxy(strMsg);
}

}  // namespace game
