#pragma once

#include <array>
#include <string>
#include <vector>

#include "core/events/DataPacket.h"
#include "engine/base/Delegate.h"

namespace game {

class IProgressStep;

/// What loading and the start need of the layers above. `app` fills it before the first frame; an
/// empty door gives nothing and does nothing.
struct ResourceDoors {
    /// Asks the data module of the scripts, `GameDataLoad::GetDataForLua`.
    static inline engine::Delegate<DataPacket::Pointer(const std::string& query)> scriptData;

    /// The steps between the content update and the login window, in their order.
    static inline std::vector<IProgressStep*> (*startSteps)() = nullptr;
    /// Shows the progress of these steps, and takes it away at the end.
    static inline engine::Delegate<void(bool isShown)> startPanel;
    /// The pieces of `ScriptInitStep` and `NetWorkInitStep`, and who hears of each piece of the
    /// first.
    static inline std::array<engine::Action, 7> scriptInit;
    static inline std::array<engine::Action, 4> netWorkInit;
    static inline engine::Delegate<void(int piece)> scriptInitDone;

    /// Plays an effect from its start that the pool hands out once more.
    static inline engine::Delegate<void(engine::SceneObject&)> restartEffect;

    /// The class of the character that enters the game: 1, 2 or 3.
    static inline engine::Delegate<int()> characterClass;
};

}  // namespace game
