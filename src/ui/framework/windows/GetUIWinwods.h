#pragma once

#include <map>
#include <utility>

#include "core/frame/Singleton.h"
#include "engine/scene/SceneObject.h"

namespace game {

/// The objects of all windows that were made, those of pages apart from the others. One that is
/// gone reads as null.
class GetUIWinwods : public Singleton<GetUIWinwods> {
public:
    engine::SceneObject* SetUIObj(int idx, engine::SceneObject* obj, bool isChild) {
        allWindows_[{isChild, idx}] = obj;
        return obj;
    }
    /// Forgets it, and gives it back.
    engine::SceneObject* SetUIObj(int idx, bool isChild) {
        const auto entry = allWindows_.extract({isChild, idx});
        return entry ? entry.mapped().get() : nullptr;
    }
    engine::SceneObject* GetObsj(int idx, bool isChild) const {
        const auto found = allWindows_.find({isChild, idx});
        return found != allWindows_.end() ? found->second.get() : nullptr;
    }

private:
    friend class Singleton<GetUIWinwods>;
    GetUIWinwods() = default;

    std::map<std::pair<bool, int>, engine::Handle<engine::SceneObject>> allWindows_;
};

}  // namespace game
