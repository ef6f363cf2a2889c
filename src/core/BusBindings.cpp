#include "core/BusBindings.h"

#include <fmt/args.h>

#include "core/Debuger.h"
#include "engine/lua/Describe.h"

namespace game {

namespace {

using engine::Describe;
using engine::Value;

// ---- the logger ----

void Silence() {}

void LogError(const Value& message, const engine::Object* context) {
    if (context != nullptr) {
        Debuger::LogError(message.Text(), *context);
    } else {
        Debuger::LogError(message.Text());
    }
}

void LogErrorFormat(const std::string& format, const engine::ValueList& arguments) {
    fmt::dynamic_format_arg_store<fmt::format_context> texts;
    for (const Value& argument : arguments) texts.push_back(argument.Text());
    Debuger::LogError(fmt::vformat(format, texts));
}

}  // namespace

void DescribeBuses() {
    Describe<Debuger> debuger("Debuger");
    for (const char* silent : {"Log", "LogFormat", "LogWarning", "LogWarningFormat", "LogException",
                               "Break", "Assert", "DrawLine", "DrawRay"}) {
        debuger.Static<&Silence>(silent);
    }
    debuger.Static<&LogError>("LogError", nullptr)
        .Static<&LogErrorFormat>("LogErrorFormat")
        .Static<&Debuger::PrintLog>("PrintLog")
        .Static<&Debuger::SaveLog>("SaveLog")
        .StaticProperty<&Debuger::LogSavePath>("LogSavePath")
        .StaticProperty<&Debuger::OnOff, &Debuger::SetOnOff>("OnOff")
        .StaticProperty<&Debuger::actionUpdown, &Debuger::SetActionUpdown>("actionUpdown")
        .StaticProperty<&Debuger::userName, &Debuger::SetUserName>("userName")
        .StaticProperty<&Debuger::charName, &Debuger::SetCharName>("charName")
        .StaticProperty<&Debuger::charID, &Debuger::SetCharID>("charID")
        .StaticProperty<&Debuger::channelID, &Debuger::SetChannelID>("channelID");
}

}  // namespace game
