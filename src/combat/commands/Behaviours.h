#pragma once

#include <cstdint>

#include "core/events/DataPacket.h"
#include "engine/base/Object.h"

namespace game {

/// The kinds of commands. Scripts, and so the commands themselves, pass kinds and states as plain
/// numbers.
struct ActionKey {
    enum Number : std::int32_t {
        Uninitialized = 0,
        FindTarget = 1,
        AttackTarget = 2,
        AutoGuaji = 3,
        HandleQuest = 4,
        Execute = 5,
        TestIlr = 6
    };
};
struct ActionState {
    enum Number : std::int32_t { UnStart = 5, Compelte = 10, OnAction = 20, WaitingLine = 30 };
};
/// Cell 0 of `EVENT_PLAYER_BEHAVIOURS_HANDLE`.
struct ActionType {
    enum Number : std::int32_t { ReceiveCmd = 0, CmdStateChanged = 1, StopCmd = 2 };
};
/// Cell 1 after `CmdStateChanged`; the command's kind and state follow.
struct ActionStateChangeType {
    enum Number : std::int32_t { Request = 0, Notify = 1 };
};

/// A command: an action of the local player that may take many frames. `HandleBehaviours` owns the
/// commands and runs one at a time. A command ends itself by `setState(ActionState::Compelte)`.
class Behaviours : public engine::Object {
public:
    /// Takes over the argument packet.
    Behaviours(int key, int dpIdx) { Initialize(key, dpIdx); }
    void Initialize(int key, int dpIdx);

    /// Acts on the new state and reports it. A command that has completed stays so.
    virtual void setState(int state);
    virtual int getState() { return state_; }
    virtual int getKey();
    /// Runs on completion.
    void Dispose() override;
    virtual void StopAllCmd();
    /// Runs when the command starts, and again after a pause.
    virtual void Execute() {}
    /// Runs in every frame while this is the current command.
    virtual void Update() {}

    /// `setState`, for the current command only.
    void SafeSetState(int key, int state);
    bool CheckCurrentActionCanHandle(int key, int state);
    /// Lets go of a command that never started: releases its packet and tells nobody.
    void Discard();

    int mKey() const { return key_; }
    /// Unique among all commands.
    int KeyNumber() const { return number_; }

    /// The argument packet in `DataPacketPool`.
    int ActionDPIdx = 0;

protected:
    /// False, with a warning, when the command was created under another key.
    bool CheckKey(int expected) const;
    void Complete() { setState(ActionState::Compelte); }

private:
    void HandleState();
    void SendStateChangeEvent(int state) const;
    void ReceiveBehavious(const DataPacket::Pointer& packet);

    int state_ = ActionState::UnStart;
    int key_ = ActionKey::Uninitialized;
    int number_ = -1;
    bool isObserving_ = false;
};

}  // namespace game
