#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/scene/Routine.h"

namespace game {

enum class TestLogType : std::int32_t {
    EventManager = 0,
    EventConnLua = 1,
    NetHandle = 2,
    GameDataLoad = 3
};

/// The performance log: sums what events, messages and queries cost, and posts each figure with the
/// player's id to a collector. Without a character nothing is posted, and nothing is retried.
class TestLogInfo {
public:
    using Form = std::vector<std::pair<std::string, std::string>>;

    struct TestLogObject {
        std::string m_LogName;
        TestLogType m_Type = TestLogType::EventManager;
        double m_CostTime = 0;  // milliseconds
        std::int32_t m_Count = 0;
    };

    static void AddTestLog(TestLogType type, const std::string& name, double costtime, int cnt);
    /// Posts all figures and forgets them.
    static void TestLogCycleSend();
    /// Posts one figure now.
    static void SendTestLogInfo(TestLogType type, const std::string& name, double cost, int cnt);
    static engine::Routine SendHttpMsgInfo(std::string url, Form form);

    /// The first id above 0 stays for the rest of the process.
    static std::optional<std::int64_t> PlayerId();
    /// The build setting "test_log_url".
    static std::string TestLogUrl();

    static inline std::map<std::string, std::map<TestLogType, TestLogObject>> DataRecord;

private:
    static inline std::optional<std::int64_t> playerId_;
};

}  // namespace game
