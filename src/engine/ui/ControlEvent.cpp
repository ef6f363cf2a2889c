#include "engine/ui/ControlEvent.h"

#include <fmt/format.h>

#include "engine/base/Log.h"

namespace engine {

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
