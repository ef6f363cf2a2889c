/*
 * Parses a message of the Borux edition and turns its `getORUXInfoAsync` event back into text,
 * while empty messages and standard exceptions end in the log.
 */
#include "platform/editions/SDKBoruxProxyEvent.h"

#include "core/util/Debuger.h"
#include "platform/proxy/JsonObject.h"

namespace game {

void SDKBoruxProxyEvent::CallBackMsgSDKProxy(const std::string& msg) {
    if (msg.empty()) {
        Debuger::PrintLog("BORUX CallBackMsgSDKProxy Error msg= ");
        return;
    }
    try {
        const JsonObject jsonData(msg);
        // A text that is no JSON object gets through the constructor and throws only here, at the
        // first read.
        if (jsonData.GetString("eventName") == "getORUXInfoAsync") GetORUXInfoAsync(jsonData);
    } catch (const std::exception& e) {
        Debuger::PrintLog(std::string("BORUX CallBackMsgSDKProxy Exception Error ") + e.what());
    }
}

std::string SDKBoruxProxyEvent::GetORUXInfoAsync(const JsonObject& jsonData) {
    return jsonData.Serialize();
}

}  // namespace game
