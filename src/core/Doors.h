#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Delegate.h"
#include "engine/base/Value.h"

namespace game {

class IManager;

/// The localised texts and the colours of texts, which the scripts hold. This one has none.
class Texts {
public:
    virtual ~Texts() = default;
    virtual std::string Get(int) const { return {}; }
    virtual std::string AddColor(std::string text, int) const { return text; }
};

/// What the core needs of the layers above. `app` fills it before the first frame; an empty door
/// does nothing.
struct Doors {
    /// Begins the start-up chain. Called once, by the entry component.
    static inline engine::Action startUp;

    /// The managers in the order in which `GameManager` starts, updates and disposes of them.
    static inline std::vector<IManager*> (*managers)() = nullptr;

    /// Tells the scripts the server's time in Unix seconds: the data query "LuaTimerCallback".
    static inline engine::Delegate<void(std::uint32_t)> luaTimerCallback;

    /// Main thread only, like all scripts.
    static inline std::unique_ptr<const Texts> texts = std::make_unique<const Texts>();

    /// A global value of the scripts; nothing while there is none.
    static inline engine::Delegate<engine::Value(const std::string& name)> scriptGlobal;

    /// A setting that the player keeps on this device; 0 while there is none.
    static inline engine::Delegate<int(int number)> globalSetting;

    /// Shows the notices that were held back while a scene was loading.
    static inline engine::Action showWaitNotify;
};

}  // namespace game
