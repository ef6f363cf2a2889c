/*
 * Runs the channels of a frame in a fixed order and adds up the time they take. Named registration
 * sits on top of two of the channels: a set of names decides whether an action may enter or leave,
 * while the channel itself holds the action.
 */
#include "core/frame/Updater.h"

#include <utility>

#include "core/jobs/ThreadSynchronization.h"
#include "core/time/StopWatch.h"

namespace game {

namespace {

using Channel = Updater::Channel;

void RunTimed(const Channel& channel, float& total) {
    if (channel.Empty()) return;
    const StopWatch watch;
    channel();
    // Skipped when a callback throws, so the total covers complete runs only.
    total += watch.Seconds();
}

void AddAction(const std::string& type, engine::Action action, std::set<std::string>& names,
               Channel& channel) {
    // The insert comes last, so an empty action never takes up a name.
    if (!action || type.empty() || !names.insert(type).second) return;
    channel.Add(std::move(action));
}

// The name is forgotten even when another action was added under it.
void RemoveAction(const std::string& type, const engine::Action& action,
                  std::set<std::string>& names, Channel& channel) {
    if (!action || names.erase(type) == 0) return;
    channel.Remove(action);
}

}  // namespace

void Updater::OnUpdate() {
    ThreadSynchronization::Instance().ThreadSyncUpdate();
    // Called without timing, so its cost appears in none of the totals.
    onSysUpdate();
    RunTimed(onUpdate, totalUpdateTime);
    RunTimed(onGhostUpdate, totalGhostUpdateTime);
    RunTimed(onHPFlyNumUpdate, totalHPFlyNumUpdateTime);
    RunTimed(onNoticeUpdate, totalNoticeUpdateTime);
}

void Updater::OnLateUpdate() { RunTimed(onLateUpdate, totalLastUpdateTime); }

void Updater::AddUpdate(const std::string& type, engine::Action action) {
    AddAction(type, std::move(action), setUpdateList_, onUpdate);
}

void Updater::RemoveUpdate(const std::string& type, const engine::Action& action) {
    RemoveAction(type, action, setUpdateList_, onUpdate);
}

void Updater::AddLateUpdate(const std::string& type, engine::Action action) {
    AddAction(type, std::move(action), setLateUpdateList_, onLateUpdate);
}

void Updater::RemoveLateUpdate(const std::string& type, const engine::Action& action) {
    RemoveAction(type, action, setLateUpdateList_, onLateUpdate);
}

}  // namespace game
