#include "combat/commands/ILActionDerive.h"

#include <memory>
#include <utility>

#include "script/hotfix/HotfixDomain.h"
#include "script/lua/ScriptCalls.h"

namespace game {

namespace {

/// Stands for a command of the hot-update module, and forwards the operations that it overrides.
class ActionDeriveAdaptorImp : public ILActionDerive {
public:
    explicit ActionDeriveAdaptorImp(HotfixObject instance)
        : ILActionDerive(ActionKey::Uninitialized, -1), instance_(std::move(instance)) {}

    void Execute() override { execute_(instance_); }
    void Update() override { update_.Once(instance_); }
    void Dispose() override {
        ILActionDerive::Dispose();
        dispose_.Once(instance_);
    }
    std::string Text() const override { return instance_.Text(); }

private:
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
