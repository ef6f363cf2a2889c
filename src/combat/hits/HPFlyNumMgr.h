#pragma once

#include <memory>
#include <string_view>

#include "actor/GhostEnums.h"
#include "core/frame/Manager.h"

namespace game {

class HPFlyNumCommon;

/// The damage numbers that rise from actors.
class HPFlyNumMgr : public Manager<HPFlyNumMgr> {
public:
    void Init(GameManager&) override { Initialize(); }
    void Initialize();
    void Dispose() override;

    /// Whether a window is shown that wants no numbers.
    bool IsSomeNoFlyPanelAlive() const;
    /// True while the screen is full of numbers. Further hits are not worth an effect either.
    bool IsFull() const;
    /// `dir` is the direction of the blow on the screen, in radians. While such a window is shown
    /// or a map loads, the number is dropped.
    void showHPFlyNum(FontType type, std::string_view text, int target, float dir);

private:
    friend class Singleton<HPFlyNumMgr>;
    HPFlyNumMgr();
    ~HPFlyNumMgr() override;

    std::unique_ptr<HPFlyNumCommon> panel_;
};

}  // namespace game
