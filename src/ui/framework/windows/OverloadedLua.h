#pragma once

#include <cstdint>
#include <map>
#include <vector>

#include "core/frame/GameStateMgr.h"
#include "core/frame/Singleton.h"
#include "engine/base/Value.h"
#include "engine/scene/SceneObject.h"

namespace game {

class BaseUI;

/// For developers: brings what has changed in scripts and windows into the running client. Windows
/// open anew with what they were opened with last, unless scripts have said better. Scripts call it
/// once per frame for the key F5, which reloads only with `--developer`.
class OverloadedLua : public Singleton<OverloadedLua> {
public:
    void AddParam(const engine::SceneObject* go, engine::Args param);
    void RemoveParam(const engine::SceneObject* go);
    engine::Args GetParams(const engine::SceneObject* go) const;

    void OnUpdate();
    /// Scripts first, then all windows.
    void Overloader();
    void OverloaderLogic();
    void OverloaderUI();
    /// Makes one window anew, and shows it.
    void ReloadTargetUI(int uiname);

private:
    friend class Singleton<OverloadedLua>;
    OverloadedLua() = default;

    /// How a window was opened.
    struct Opened {
        engine::Handle<BaseUI> window;
        int index;
        int mode;
        engine::Args param;
    };
    Opened AsOpened(BaseUI& window) const;
    static void Reopen(const Opened& opened);

    // What a mistake has kept from opening anew: the next reload tries it again, if the game is
    // still in the same state.
    std::vector<Opened> missing_;
    GameState missingIn_{};

    std::map<std::uint64_t, engine::Args> dicAllShowParam_;  // by the ids of handles
};

}  // namespace game
