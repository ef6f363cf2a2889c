#pragma once

#include <string>

#include "engine/scene/Component.h"
#include "engine/ui/Label.h"

namespace game {

/// The cool-down of a pet's button. The button's second child shows the seconds, and its third is
/// hidden from the first cool-down on.
class PetItemUI final : public engine::Component {
public:
    /// `index` names the timer. Does nothing during a cool-down.
    void beginTimer(int index);
    void showTime(const std::string& name, float time);

    void OnCreated() override;
    void OnFrame() override;
    void OnDestroyed() override;

    float coolTime = 5;  // seconds
    float curTime = 0;   // the seconds left; 0 when it is ready

private:
    void ShowChild(std::size_t index, bool isShown) const;
    void SetReady(bool isReady) const;

    engine::Handle<engine::Label> seconds_;
    std::string timer_;
};

}  // namespace game
