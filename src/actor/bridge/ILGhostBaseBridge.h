#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "actor/GhostBase.h"
#include "script/hotfix/HotfixObject.h"

namespace game {

/// An actor whose behaviour is a class of the hot-update module: NPCs, drops, pets, flying and
/// ground skill objects. The overrides call the method of that name on the module's object, with a
/// callback that runs the base's operation. Without such a method the base's runs at once.
class ILGhostBaseBridge : public GhostBase {
public:
    /// The first cells of the creation packet. Each class reads further ones of its own.
    struct Creation {
        std::int32_t eid = 0;
        std::int32_t staticId = 0;
        std::string name;
        engine::Vector3 position{0};
        std::int32_t dir = -1;  // -1 keeps the object's rotation
        RemoveFromList remove{};

        /// Returns the handle of a new packet of `DataPacketPool`, which the class releases.
        std::int32_t ToPacket() const;
    };

    /// Creates the module's object and has it initialise the actor from a creation packet. Throws
    /// for a class that is missing or has no "SetGhostBase".
    void InitializeDerive(const std::string& className, std::int32_t dataPacketIdx);
    void InitializeBase(std::int32_t dataPacketIdx);
    /// Empty before `InitializeDerive`.
    const HotfixObject& ILGhostBase() const { return instance_; }

    std::string ShowName() override;
    void OnGhostDestroy() override;
    void playAction(GhostActionType type) override;
    bool IgnoreClick() override;
    void OnModelLoaded(engine::SceneObject* model) override;
    bool AddHeadTitle() override;
    void DestroyWithTime(float i) override;
    void OnClickMe() override;

private:
    using Function = std::shared_ptr<engine::LuaFunction>;
    /// The module's method for one operation, and the callback that it is given. A method that
    /// fails is replaced by the base's operation, unless that has run already.
    struct Override {
        Function method, base;
        int baseCalls = 0;
    };

    template <auto Base, class R, class... A>
    R Forward(Override& slot, const char* name, A... arguments);

    GhostBase& BaseOf(Override& operation) {
        ++operation.baseCalls;
        return *this;
    }
    void BaseDestroyWithTime(float seconds) {
        BaseOf(beforeDispose_).GhostBase::DestroyWithTime(seconds);
    }
    void BaseOnGhostDestroy() { GhostBase::OnGhostDestroy(); }
    void BasePlayAction(GhostActionType type) { BaseOf(playAction_).GhostBase::playAction(type); }
    bool BaseIgnoreClick() { return BaseOf(ignoreClick_).GhostBase::IgnoreClick(); }
    void BaseOnModelLoaded(engine::SceneObject* model) {
        BaseOf(onModelLoaded_).GhostBase::OnModelLoaded(model);
    }
    bool BaseAddHeadTitle() { return BaseOf(addHeadTitle_).GhostBase::AddHeadTitle(); }
    void BaseOnClickMe() { BaseOf(onClickMe_).GhostBase::OnClickMe(); }

    HotfixObject instance_;
    Function dispose_, destroy_, showName_;
    Override beforeDispose_, playAction_, ignoreClick_, onModelLoaded_, addHeadTitle_, onClickMe_;
};

}  // namespace game
