#include <benchmark/benchmark.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdint>
#include <string>
#include <thread>

#include "engine/base/Time.h"
#include "engine/scene/SceneObject.h"
#include "net/messages/MessageFields.h"
#include "net/messages/NetMsgEventManager.h"
#include "net/messages/SceneMessages.h"
#include "net/socket/NetManager.h"

namespace game {
namespace {

MsgMapMeetPlayerNotifyEx SomePlayer() {
    return {.eid = 7, .level = 80, .maxhp = 12000, .hp = 9000, .name = "Ann of Lanternfall"};
}
MsgMeetEntityExDataNotify SomeExtras() {
    MsgMeetEntityExDataNotify message{.eid = 7};
    MsgMeetEntityExDataNotify::VisitFields(message, [](auto& field) {
        if constexpr (requires { field.resize(5); }) field.resize(5);
    });
    return message;
}

// ---- reading a message costs at most twice a plain copy of its fields ----

template <auto Make>
void CopyOfTheFields(benchmark::State& state) {
    const auto message = Make();
    for (auto _ : state) {
        auto copy = message;
        benchmark::DoNotOptimize(copy);
    }
}
template <auto Make>
void Reading(benchmark::State& state) {
    MsgPacket packet;
    packet.PushBegin(MC_Scene, 1);
    Push(packet, Make());
    for (auto _ : state) {
        packet.BeginReadData();
        auto message = Pop<decltype(Make())>(packet);
        benchmark::DoNotOptimize(message);
    }
}
BENCHMARK(CopyOfTheFields<SomePlayer>);
BENCHMARK(Reading<SomePlayer>);
BENCHMARK(CopyOfTheFields<SomeExtras>);
BENCHMARK(Reading<SomeExtras>);

// ---- a burst is spread over frames ----

/// Sends the same bytes to whoever connects first.
class Sender {
public:
    explicit Sender(std::string bytes) : listener_(socket(AF_INET, SOCK_STREAM, 0)) {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof(address);
        bind(listener_, reinterpret_cast<sockaddr*>(&address), size);
        listen(listener_, 1);
        getsockname(listener_, reinterpret_cast<sockaddr*>(&address), &size);
        port = ntohs(address.sin_port);
        thread_ = std::thread([this, text = std::move(bytes)] {
            const int peer = accept(listener_, nullptr, nullptr);
            for (std::size_t at = 0; at < text.size();) {
                const ssize_t count = send(peer, text.data() + at, text.size() - at, MSG_NOSIGNAL);
                if (count <= 0) break;
                at += static_cast<std::size_t>(count);
            }
            close(peer);
        });
    }
    ~Sender() {
        thread_.join();
        close(listener_);
    }

    std::uint16_t port = 0;

private:
    int listener_;
    std::thread thread_;
};

/// 20,000 players come into view at once, and each costs 20 µs.
void Burst(benchmark::State& state) {
    constexpr int kMessages = 20000;
    engine::Time::Start();
    MsgPacket packet;
    packet.PushBegin(MC_Scene, MsgMapMeetPlayerNotifyEx::Id);
    Push(packet, SomePlayer());
    packet.UpdateLen();
    std::string bytes;
    for (int i = 0; i < kMessages; ++i) bytes += packet.Bytes();

    int met = 0;
    const auto handler = NetMsgEventHandler::Closure([&](MsgPacket& message) {
        using Clock = std::chrono::steady_clock;
        const Clock::time_point end = Clock::now() + std::chrono::microseconds(20);
        if (Pop<MsgMapMeetPlayerNotifyEx>(message).level == 80) ++met;
        while (Clock::now() < end) {
        }
    });
    NetMsgEventManager::Instance().RegistEvent(MC_Scene, "bench", handler);
    engine::SceneObject& object = engine::SceneObject::Create("GameMain");
    NetManager& net = object.Add<NetManager>();
    double longest = 0;
    int frames = 0;
    for (auto _ : state) {
        met = 0;
        const Sender sender(bytes);
        net.StartConnect("127.0.0.1", sender.port);
        do {
            const int before = met;
            const auto start = std::chrono::steady_clock::now();
            net.OnFrame();
            const std::chrono::duration<double, std::milli> took =
                std::chrono::steady_clock::now() - start;
            longest = std::max(longest, took.count());
            if (met > before) ++frames;
        } while (net.Current() != nullptr);
        if (met != kMessages) state.SkipWithError("messages are lost");
    }
    state.counters["longest frame, ms"] = longest;
    state.counters["frames"] = benchmark::Counter(frames, benchmark::Counter::kAvgIterations);
    NetMsgEventManager::Instance().RemoveEvent(MC_Scene, "bench", handler);
    engine::DestroyNow(&object);
}
BENCHMARK(Burst)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace game
