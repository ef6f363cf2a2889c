#include <deque>
#include <map>
#include <string>
#include <utility>

#include "core/jobs/BaseThreadEventHelper.h"
#include "engine/lua/Describe.h"
#include "engine/system/WebRequest.h"

// Linked into the client for the replay test: a kind of background job that scripts can use.
namespace game {
namespace {

/// Asks the web from its worker.
class ErrandJob : public BaseThreadEvent {
public:
    bool OnUpdate() override;
};

/// Three workers share the addresses; the answers come back on the main thread.
class Errands : public BaseThreadEventHelper<ErrandJob, Errands> {
public:
    using Callback = engine::Delegate<void(const std::string&)>;

    int eventNum() const override { return 3; }

    void Send(std::string address, Callback callback) {
        const std::lock_guard lock(lockObject);
        callbacks_[++last_] = std::move(callback);
        orders.emplace_back(last_, std::move(address));
        Register();
    }

    bool OnUpdateCheck() override {
        const std::lock_guard lock(lockObject);
        for (const auto& [number, answer] : std::exchange(answers, {})) {
            callbacks_.extract(number).mapped()(answer);
        }
        return !callbacks_.empty();
    }

    // Both with the number of the errand, and under the lock.
    std::deque<std::pair<int, std::string>> orders;
    std::deque<std::pair<int, std::string>> answers;

private:
    std::map<int, Callback> callbacks_;
    int last_ = 0;
};

bool ErrandJob::OnUpdate() {
    Errands& errands = Errands::Instance();
    std::pair<int, std::string> order;
    {
        const std::lock_guard lock(errands.lockObject);
        if (errands.orders.empty()) return false;
        order = std::move(errands.orders.front());
        errands.orders.pop_front();
    }
    std::string answer = engine::WebClient::Ask(engine::WebCall::Get(order.second)).bytes;
    const std::lock_guard lock(errands.lockObject);
    errands.answers.emplace_back(order.first, std::move(answer));
    return true;
}

[[maybe_unused]] const auto described = engine::Describe<Errands>("Errands")
                                            .StaticProperty<&Errands::Instance>("Instance")
                                            .Method<&Errands::Send>("Send");

}  // namespace
}  // namespace game
