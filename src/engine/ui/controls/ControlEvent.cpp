#include "engine/ui/controls/ControlEvent.h"

#include <fmt/format.h>

#include "engine/base/Log.h"

namespace engine {

void CheckBound(const std::vector<BoundCall>& calls) {
    for (const BoundCall& call : calls) {
        if (!call.target) continue;
        const Class& type = call.target->GetClass();
        if (type.FindMember(call.method, Member::Kind::Method, call.argument.IsNull() ? 0 : 1) ==
            nullptr) {
            Log::Error(fmt::format("{} has no method {}{}", type.Name(), call.method,
                                   call.argument.IsNull() ? "" : " with an argument"));
        }
    }
}

void RunBound(const std::vector<BoundCall>& calls) {
    const std::vector<BoundCall> running = calls;
    for (const BoundCall& call : running) {
        Component* target = call.target.get();
        if (target == nullptr) continue;
        const bool isAlone = call.argument.IsNull();
        try {
            target->GetClass().Call(static_cast<Object*>(target), call.method,
                                    std::span(&call.argument, isAlone ? 0 : 1));
        } catch (const std::exception& e) {
            Log::Error(fmt::format("{}: {}", call.method, e.what()), target);
        }
    }
}

}  // namespace engine
