#pragma once

#include <cstdint>
#include <map>

#include "core/frame/Singleton.h"
#include "engine/base/Value.h"
#include "engine/scene/SceneObject.h"

namespace game {

/// For developers: brings what has changed in scripts and windows into the running client. Scripts
/// tell it with what they have shown each window, and call it once per frame for the key F5, which
/// reloads only with `--developer`.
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

    std::map<std::uint64_t, engine::Args> dicAllShowParam_;  // by the ids of handles
};

}  // namespace game
