#pragma once

#include "core/frame/Singleton.h"
#include "resource/preload/IProgressStep.h"

namespace game {

/// Reads the small tables, one per frame.
class TablePreLoadStep : public Singleton<TablePreLoadStep>, public IProgressStep {
public:
    std::int32_t TotalStep() override;
    std::int32_t CurStep() override;

private:
    friend class Singleton<TablePreLoadStep>;
    TablePreLoadStep() = default;

    std::int32_t nCurStep_ = 0;
};

}  // namespace game
