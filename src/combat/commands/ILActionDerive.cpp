#include "combat/commands/ILActionDerive.h"

#include <memory>
#include <utility>

#include "core/util/Attempt.h"
#include "script/hotfix/HotfixDomain.h"
#include "script/lua/ScriptCalls.h"

namespace game {

namespace {

/// Stands for a command of the hot-update module, and forwards the operations that it overrides.
class ActionDeriveAdaptorImp : public ILActionDerive {
public:
    explicit ActionDeriveAdaptorImp(HotfixObject instance)
        : ILActionDerive(ActionKey::Uninitialized, -1), instance_(std::move(instance)) {}

    void Execute() override {
        EndOnError([this] { execute_(instance_); });
    }
    void Update() override {
        EndOnError([this] { update_.Once(instance_); });
    }
    void Dispose() override {
        ILActionDerive::Dispose();
        Attempt([this] { dispose_.Once(instance_); });
    }
    std::string Text() const override { return instance_.Text(); }

private:
    /// Otherwise a command that fails would hold up the queue, and fail again in each frame.
    template <class F>
    void EndOnError(const F& call) {
        const bool hasRun = Attempt([&] {
            call();
            return true;
        });
        if (!hasRun) setState(ActionState::Compelte);
    }

    HotfixObject instance_;
    HotfixMethod<void()> execute_{"Execute"};
    HotfixMethod<void()> update_{"Update"};
    HotfixMethod<void()> dispose_{"Dispose"};
};

}  // namespace

void ILActionDerive::RegisterAdaptor() {
    HotfixDomain::RegisterAdaptor("ILActionDerive", [](const HotfixObject& instance) {
        return std::make_unique<ActionDeriveAdaptorImp>(instance);
    });
}

}  // namespace game
