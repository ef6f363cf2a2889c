/*
 * Answers native calls from a JSON script instead of a real platform. The constructor turns the
 * script into a table, the call methods choose the entry and the receiver of its message, and Give
 * returns the value and starts a coroutine for the message. Cutout queries and the crash agent are
 * served by code of this process. Values that the game sets go into the same table, so they change
 * later answers. Calls are written to the log, if there is one, before they are answered.
 */
#include "platform/standin/ScriptedNativeLayer.h"

#include "core/frame/Coroutine_Runner.h"
#include "core/util/QFileUtils.h"
#include "engine/base/Json.h"
#include "engine/scene/SceneObject.h"
#include "engine/system/Device.h"
#include "platform/proxy/AndroidSDKProxy.h"
#include "platform/proxy/JsonObject.h"
#include "platform/proxy/SDKProxyManager.h"
#include "platform/services/InitPralix.h"
#include "platform/standin/LocalCrashAgent.h"
#include "ui/framework/pointer/SafeAreaHelper.h"

namespace game {

namespace {

/// The answers of the safe-area class for the device's cutout.
engine::Value CutoutAnswer(std::string_view method) {
    // Only the first method tells whether there is a cutout. The getters pick a side by their
    // place in the list, so "getPaddingTop" reads index 1; without a cutout, or for another
    // method, the answer is an empty value.
    const auto cutout = engine::Device::Cutout();
    if (method == "updateCutoutRect") return cutout.has_value();
    constexpr std::array kSides = {"getPaddingLeft", "getPaddingTop", "getPaddingRight",
                                   "getPaddingButtom"};
    for (std::size_t side = 0; cutout && side < kSides.size(); ++side) {
        if (method == kSides[side]) return (*cutout)[side];
    }
    return {};
}

// Methods not named here, such as "SetDebugMode", have no effect on the agent. Values set by
// "Start" before "HandleExceptions" installs the handlers are kept for the reports.
void CallCrashAgent(std::string_view method, const NativeLayer::Arguments& arguments) {
    if (method == "Start") {
        LocalCrashAgent::SetValue("AppId", arguments.at(0));
    } else if (method == "AddSceneValue") {
        LocalCrashAgent::SetValue(arguments.at(0), arguments.at(1));
    } else if (method == "HandleExceptions") {
        LocalCrashAgent::Watch(engine::Device::PersistentPath() + "/crashes");
    }
}

}  // namespace

// Each key is a name that Give looks up: a method, the event name inside a "SendToSDKProxy"
// message, or a value for "GetSDKValue". "returns" goes back to the caller at once, "callback" is
// sent later as a message. There is no login entry, so a login request gets an empty value and no
// message.
const char* const ScriptedNativeLayer::kDesktop = R"({
    "LogoutRequest": {"callback": {"eventName": "logout", "code": "success"}},
    "SwitchAccount": {"callback": {"eventName": "switchaccount", "code": "success"}},
    "ExitRequest": {"callback": {"eventName": "exit", "code": "success"}},
    "Logout": {"callback": {"eventName": "exit", "code": "success"}},
    "CheckHasPermission": {"returns": true},
    "InitSDKProxy": {"returns": true},
    "doLogout": {"callback": {"eventName": "doLogout", "eventData": {"code": "100"}}},
    "doExit": {"callback": {"eventName": "doExit", "eventData": {"code": "100"}}}
})";

// Contains every entry of the desktop script and adds, among others, logins that succeed as
// "phone" and fixed channel and device ids. The "do…" entries nest their code in "eventData",
// where the others have it at the top level, so an added entry has to follow the shape of its
// family.
const char* const ScriptedNativeLayer::kPhone = R"({
    "OnChannelId":
        {"callback": {"eventName": "channel", "channelId": 9999, "channelSign": "local"}},
    "OnGetDeviceID": {"returns": "stand-in"},
    "OnMonitorBatteryState": {"returns": "100"},
    "LoginRequest": {"callback": {
        "eventName": "login", "code": "success",
        "uid": "phone", "userName": "phone", "pwd": "phone"}},
    "Login": {"callback": {
        "eventName": "login", "code": "success",
        "uid": "phone", "userName": "phone", "pwd": "phone"}},
    "LogoutRequest": {"callback": {"eventName": "logout", "code": "success"}},
    "SwitchAccount": {"callback": {"eventName": "switchaccount", "code": "success"}},
    "ExitRequest": {"callback": {"eventName": "exit", "code": "success"}},
    "Logout": {"callback": {"eventName": "exit", "code": "success"}},
    "CheckHasPermission": {"returns": true},
    "HandRequest": {"callback": {"eventName": "handrequest", "code": "cancel"}},
    "UlvaHand": {"callback": {"eventName": "handrequest", "code": "cancel"}},
    "MoreHand": {"callback": {"eventName": "handrequest", "code": "cancel"}},
    "RoskHand": {"callback": {"eventName": "handrequest", "code": "cancel"}},
    "BoruxHandRequest": {"callback": {"eventName": "handrequest", "code": "cancel"}},
    "TesmikHandRequest": {"callback": {"eventName": "handrequest", "code": "cancel"}},
    "InitSDKProxy": {"returns": true},
    "ChannelCode": {"returns": "stand-in"},
    "DeviceID": {"returns": "stand-in"},
    "doCheckRequisitePermissions": {"callback": {
        "eventName": "doCheckRequisitePermissions", "eventData": {"code": "100"}}},
    "doLogin": {"callback": {
        "eventName": "doLogin",
        "eventData": {"code": "100", "obj": {"userId": "phone", "token": "phone"}}}},
    "doLogout": {"callback": {"eventName": "doLogout", "eventData": {"code": "100"}}},
    "doExit": {"callback": {"eventName": "doExit", "eventData": {"code": "100"}}},
    "doPay": {"callback": {"eventName": "doPay", "eventData": {"code": "0"}}}
})";

ScriptedNativeLayer::ScriptedNativeLayer(const std::string& script, const std::string& logFile) {
    const JsonObject methods(script);
    for (const auto& [name, value] : methods.Members()) {
        const JsonObject given = methods.GetJsonObject(name);
        Answer& answer = answers_[name];
        answer.returns = given.Get("returns");
        // A file replaces whatever "returns" says, which keeps long answers out of the script. One
        // that cannot be read stops the construction instead of giving an empty answer later.
        if (const std::string file = given.GetString("file"); !file.empty()) {
            const auto content = QFileUtils::ReadBinary(file);
            if (!content) throw engine::BadValue("cannot read " + file);
            answer.returns = std::string(content->View());
        }
        answer.callback = given.GetString("callback");
        // Seconds before the message is sent; 0 when "after" is absent or not a number.
        answer.afterSeconds = engine::ParseFloat(given.GetString("after")).value_or(0);
    }
    if (!logFile.empty()) log_.open(logFile);
}

engine::Value ScriptedNativeLayer::CallStatic(const std::string& className,
                                              const std::string& method,
                                              const Arguments& arguments) {
    WriteDown(method, arguments);
    // An entry in the script comes before the device's own cutout, so a test can pretend to have
    // another one.
    if (className == SafeAreaHelper::kNativeClass && !answers_.contains(method)) {
        return CutoutAnswer(method);
    }
    // Does not return, so the script can still give an answer to the same method.
    if (className == InitPralix::kNativeClass) CallCrashAgent(method, arguments);
    if (className != AndroidSDKProxy::kClass) return Give(method, "OnMsgFromSDKWUKProxy");
    if (method == "SetSDKValue" && arguments.size() == 2) {
        // Changes only the value to return and keeps a callback of that entry. After "SetSDKValue"
        // with "a" and "1", "GetSDKValue" with "a" returns "1". Method names share this table, so
        // a value named like a method also changes what that method returns.
        answers_[arguments[0]].returns = arguments[1];
        return {};
    }
    if (method == "GetSDKValue" && arguments.size() == 1) return Give(arguments[0], "");
    // All events come through this one method, so the entry is chosen by the event name in the
    // JSON argument, not by the method.
    if (method == "SendToSDKProxy" && arguments.size() == 1) {
        return Give(JsonObject(arguments[0]).GetString("eventName"), "OnMsgFromSDKProxy");
    }
    return Give(method, "OnMsgFromSDKProxy");
}

engine::Value ScriptedNativeLayer::CallActivity(const std::string& method,
                                                const Arguments& arguments) {
    WriteDown(method, arguments);
    return Give(method, "OnMsgFromSDKWUKProxy");
}

void ScriptedNativeLayer::WriteDown(const std::string& method, const Arguments& arguments) {
    if (!log_.is_open()) return;
    log_ << method;
    for (const std::string& argument : arguments) {
        // An argument that starts with a brace is taken for JSON and goes through the filter for
        // secrets; others are written unchanged.
        log_ << ' '
             << (argument.starts_with('{')
                     ? JsonObject::WithoutSecrets(argument, /*withOrders=*/true)
                     : argument);
    }
    // Flushes each line, so the calls before a crash are already in the file.
    log_ << std::endl;
}

engine::Value ScriptedNativeLayer::Give(const std::string& name, const char* receiver) {
    const auto found = answers_.find(name);
    // An unknown name is no error: the caller gets an empty value and no message follows.
    if (found == answers_.end()) return {};
    const Answer& answer = found->second;
    if (!answer.callback.empty()) {
        Coroutine_Runner::Instance->StartRoutine(
            CallBack(receiver, answer.callback, answer.afterSeconds));
    }
    return answer.returns;
}

// The strings are taken by value, since the coroutine goes on after Give has returned and the
// table may have changed by then.
engine::Routine ScriptedNativeLayer::CallBack(std::string receiver, std::string message,
                                              float afterSeconds) {
    co_await engine::Wait::Seconds(afterSeconds);
    const engine::Value text = message;
    // The hub is looked up after the wait, not before, because it may come or go in between;
    // without one the message is dropped.
    if (engine::SceneObject* hub = SDKProxyManager::go()) hub->SendMessage(receiver, {&text, 1});
}

}  // namespace game
