#pragma once

#include <fstream>
#include <map>
#include <string>

#include "engine/scene/Routine.h"
#include "platform/proxy/NativeLayer.h"
#include "platform/standin/LoopbackVoiceSdk.h"

namespace game {

/// Stands in for the native side where there is none. A JSON object says what it answers, with a
/// member for each method, framework message or named value that it knows:
///
///     {"OnGetDeviceID": {"returns": "bench-7"},
///      "OnChannelId":   {"callback": {"eventName": "channel", "channelId": 1}, "after": 0.5}}
///
/// `returns` is what the call gives back at once, or `file` names the file that holds it;
/// `callback` is the message that follows, after seconds of game time, at the earliest in the next
/// frame.
class ScriptedNativeLayer : public NativeLayer {
public:
    // Without accounts, payment and permissions: leaving the game and its account always succeeds.
    static const char* const kDesktop;
    /// The same, and an account for everybody. Nothing can be bought or installed.
    static const char* const kPhone;

    /// Each call is written down in `logFile`, a line with the method and its arguments without
    /// secrets, unless the name is empty. Throws `BadValue` for a script that is no JSON object.
    explicit ScriptedNativeLayer(const std::string& script, const std::string& logFile = {});

    engine::Value CallStatic(const std::string& className, const std::string& method,
                             const Arguments& arguments) override;
    engine::Value CallActivity(const std::string& method, const Arguments& arguments) override;
    VoiceSdk& Voice() override { return voice_; }

private:
    struct Answer {
        engine::Value returns;
        std::string callback;  // empty for none
        float afterSeconds = 0;
    };

    void WriteDown(const std::string& method, const Arguments& arguments);
    /// `receiver` is the method that gets the callback.
    engine::Value Give(const std::string& name, const char* receiver);
    static engine::Routine CallBack(std::string receiver, std::string message, float afterSeconds);

    std::map<std::string, Answer> answers_;
    std::ofstream log_;
    LoopbackVoiceSdk voice_{*this};
};

}  // namespace game
