#pragma once

#include "core/jobs/BaseThreadEvent.h"

namespace game {

/// The worker that parses large tables.
class ThreadTableParseEvent : public BaseThreadEvent {
public:
    bool OnUpdate() override;
};

}  // namespace game
