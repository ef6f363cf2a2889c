#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/base/SharedBytes.h"
#include "world/map/MapRecords.h"
#include "world/map/jobs/MapJobHelper.h"

namespace game {

struct LoadHeightInfo {
    std::int32_t sceneID = 0;
    engine::SharedBytes bytes;
    // The columns and rows that the file must have; -1 takes what it has.
    std::int16_t logicwidth = -1;
    std::int16_t logicheight = -1;
    std::string path{};
};

struct LoadHeightOutInfo {
    std::int32_t sceneID = 0;
    std::shared_ptr<HeightGrid> heights;
    std::shared_ptr<BlockGrid> heightsEx;
    std::string path;
};

/// Reads a map's height file, in which cells are numbered row by row. It lists either runs of cells
/// with one height, or single cells; all others have the height 0.
class ThreadLoadHeightEvent : public BaseThreadEvent {
public:
    /// A map of 1024 by 1024 units. The header alone must not be able to ask for more memory.
    static constexpr std::int64_t kMaxCells = std::int64_t{4096} * 4096;

    /// The first number of a file that lists runs.
    static constexpr std::int32_t kRunFormTag = 1000001;

    bool OnUpdate() override;

    /// Throws `engine::DataError` for a damaged file.
    static LoadHeightOutInfo Load(const LoadHeightInfo& info);
    static std::string ErrorLine(const LoadHeightInfo& info, const char* reason);
};

class ThreadLoadHeightEventHelper
    : public MapJobHelper<ThreadLoadHeightEvent, ThreadLoadHeightEventHelper, LoadHeightInfo,
                          LoadHeightOutInfo> {};

}  // namespace game
