/*
 * Runs script callbacks after some frames or seconds, as coroutines hosted by a component. The
 * functions that return a `Routine` only describe the waiting and calling; the others start such
 * routines. Those given an object use its `StartDelayAction` as host, which is what lets
 * `EX_StopAllDelayAction` stop them together.
 */
#include "script/extensions/VeltExtend.h"

#include <utility>

#include "script/extensions/StartDelayAction.h"

namespace game::VeltExtend {

using engine::Action;
using engine::Component;
using engine::Routine;
using engine::SceneObject;
using engine::Wait;

namespace {

Routine EndWith(engine::RoutineHandle started) {
    co_await Wait::Until([started] { return !started.IsRunning(); });
}

// The host runs the work itself; the caller gets a second routine that merely waits until the
// first has stopped running.
RoutinePointer Started(Component& host, Routine routine) {
    return std::make_shared<Routine>(EndWith(host.StartRoutine(std::move(routine))));
}

Component& HostOf(SceneObject& obj) { return *StartDelayAction::Get(&obj); }

Routine Repeat(engine::Handle<Component> host, float time, Action action,
               std::shared_ptr<EX_StartInvokeSwitch> goesOn) {
    co_await Wait::Seconds(time);
    // Read after the wait, so a switch turned off in the meantime also holds back the action that
    // was due.
    if (!goesOn->Switch) co_return;
    action();
    // Each round is a new routine. The host is tested because the action may have destroyed it.
    if (host) EX_StartInvoke(*host, time, action, goesOn);
}

}  // namespace

Routine EX_WaitFrame(Action action, Action endBackCall, int nFrameNum) {
    action();
    for (int i = 0; i < nFrameNum; ++i) co_await Wait::NextFrame();
    endBackCall();
}

Routine EX_WaitFrame(int nCirNum, Action action, Action endBackCall, int nFrameNum) {
    // With an `nCirNum` of 3 and an `nFrameNum` of 2, the action runs at frames 0, 2 and 4 and
    // `endBackCall` at frame 6. An empty action goes straight to `endBackCall`.
    for (int i = 0; action && i < nCirNum; ++i) {
        action();
        for (int frame = 0; frame < nFrameNum; ++frame) co_await Wait::NextFrame();
    }
    endBackCall();
    co_await Wait::NextFrame();
}

Routine EX_DelayAction(float time, Action action) {
    co_await Wait::Seconds(time);
    action();
}

Routine EX_DelayAction(float time, engine::Value obj, ValueAction action) {
    co_await Wait::Seconds(time);
    action(obj);
}

void EX_FrameAction(SceneObject& obj, int nCirNum, Action actionCirFunc, Action endBackCall,
                    int nFrameNum) {
    HostOf(obj).StartRoutine(
        EX_WaitFrame(nCirNum, std::move(actionCirFunc), std::move(endBackCall), nFrameNum));
}

RoutinePointer EX_FrameAction(SceneObject& obj, Action action, Action endBackCall, int nFrameNum) {
    Routine routine = EX_WaitFrame(std::move(action), std::move(endBackCall), nFrameNum);
    Component& host = HostOf(obj);
    // An inactive host isn't given the routine; the caller receives the work itself instead of a
    // routine that waits for it.
    if (host.IsActive()) return Started(host, std::move(routine));
    return std::make_shared<Routine>(std::move(routine));
}

RoutinePointer EX_StartDelayAction(SceneObject* obj, float time, Action action) {
    return EX_StartDelayAction(static_cast<Component*>(StartDelayAction::Get(obj)), time,
                               std::move(action));
}

RoutinePointer EX_StartDelayAction(Component* host, float time, Action action) {
    // Null tells the caller that nothing was started and that the action won't run.
    if (host == nullptr || !host->Owner().ActiveInHierarchy()) return nullptr;
    return Started(*host, EX_DelayAction(time, std::move(action)));
}

RoutinePointer EX_StartDelayAction(Component* host, float time, engine::Value obj,
                                   ValueAction action) {
    if (host == nullptr || !host->Owner().ActiveSelf()) return nullptr;
    return Started(*host, EX_DelayAction(time, std::move(obj), std::move(action)));
}

void EX_StopAllDelayAction(SceneObject& obj) { HostOf(obj).StopRoutines(); }

void EX_StartInvoke(Component& host, float time, Action action,
                    std::shared_ptr<EX_StartInvokeSwitch> Swich) {
    // `Repeat` comes back here each round, so an object that has been deactivated by then ends the
    // chain.
    if (!Swich || !Swich->Switch || !host.Owner().ActiveSelf()) return;
    host.StartRoutine(Repeat(&host, time, std::move(action), std::move(Swich)));
}

void Ex_AddTimeInterval(TimeMgr& timer, const Text& name, float time, TimeInterval call_func,
                        bool frame, float sec) {
    timer.AddTimeInterval(name,
                          std::make_shared<TimerStruct>(time, frame, std::move(call_func), sec));
}

}  // namespace game::VeltExtend
