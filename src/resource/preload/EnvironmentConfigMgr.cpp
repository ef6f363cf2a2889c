/*
 * Runs the start steps one after another and reports their joint progress. `Init` adds up the
 * weights and hooks into the updater; each update then polls the front step, until the list is
 * empty and completion is announced.
 */
#include "resource/preload/EnvironmentConfigMgr.h"

#include <array>
#include <cstddef>

#include "core/events/EventManager.h"
#include "core/events/EventNameDefine.h"
#include "core/frame/Updater.h"
#include "resource/ResourceDoors.h"

namespace game {

void EnvironmentConfigMgr::Init() {
    ResourceDoors::startPanel(true);
    Updater::Instance().AddUpdate("EnvironmentConfigMgr",
                                  engine::Action::To<&EnvironmentConfigMgr::OnUpdate>(this));
    // With no steps the list stays empty, and the first update completes the start.
    if (ResourceDoors::startSteps == nullptr) return;
    for (IProgressStep* step : ResourceDoors::startSteps()) {
        listAllStep_.push_back(step);
        totalSteps_ += step->TotalStep();
    }
}

std::int32_t EnvironmentConfigMgr::GetMaxStep(eEnvironmentConfigStep type) {
    constexpr std::array<std::int32_t, 7> kWeights = {5, 12, 1, 7, 4, 5, 1};
    // A negative value becomes huge here and so gets weight 0, like one past the end.
    const auto place = static_cast<std::size_t>(type);
    return place < kWeights.size() ? kWeights[place] : 0;
}

void EnvironmentConfigMgr::OnUpdate() {
    if (listAllStep_.empty()) {
        CompConfig();
        return;
    }
    IProgressStep& step = *listAllStep_.front();
    std::int32_t units = step.CurStep();
    if (units >= step.TotalStep()) {
        listAllStep_.pop_front();
        doneSteps_ += step.TotalStep();
        // Its units are now in `doneSteps_`. With weights 5 and 12, progress goes from 3 of 17 to
        // 5 of 17, not 10.
        units = 0;
    }
    EventManager::Instance().SendEvent(EventNameDefine::EVENT_STARTUP_PROGRESS_CHANGE,
                                       doneSteps_ + units, totalSteps_);
}

void EnvironmentConfigMgr::CompConfig() {
    // Without this the empty list would announce completion at each update.
    Updater::Instance().RemoveUpdate("EnvironmentConfigMgr",
                                     engine::Action::To<&EnvironmentConfigMgr::OnUpdate>(this));
    EventManager::Instance().SendEvent(EventNameDefine::EVENT_CONFIG_ENVIRON_COMP);
    ResourceDoors::startPanel(false);
}

}  // namespace game
