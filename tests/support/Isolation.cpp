#include "tests/support/Isolation.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <gtest/gtest.h>
#include <sys/prctl.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <map>
#include <random>
#include <string>
#include <thread>
#include <vector>

#include "tests/TemporaryFolder.h"

namespace {

constexpr rlim_t kProcessorSeconds = 300;  // a busy machine ends no test that goes on
constexpr unsigned kClockSeconds = 1200;   // ends those that wait for ever

/// Returns whether fewer threads want to run than there are cores.
bool HasIdleCore() {
    std::ifstream file("/proc/loadavg");  // such as "4.02 3.50 2.10 5/310 4711"
    std::string average;
    file >> average >> average >> average;
    unsigned runnable = 0;  // with this one
    return file >> runnable && runnable <= std::thread::hardware_concurrency();
}

/// Returns the full names of the tests that the filter selects.
std::vector<std::string> SelectedTests() {
    // Listing applies the filter and runs nothing.
    testing::internal::CaptureStdout();
    GTEST_FLAG_SET(list_tests, true);
    static_cast<void>(RUN_ALL_TESTS());
    GTEST_FLAG_SET(list_tests, false);
    testing::internal::GetCapturedStdout();

    std::vector<std::string> names;
    const testing::UnitTest& all = *testing::UnitTest::GetInstance();
    for (int i = 0; i < all.total_test_suite_count(); ++i) {
        const testing::TestSuite& suite = *all.GetTestSuite(i);
        for (int j = 0; j < suite.total_test_count(); ++j) {
            const testing::TestInfo& test = *suite.GetTestInfo(j);
            if (test.should_run()) names.push_back(fmt::format("{}.{}", suite.name(), test.name()));
        }
    }
    return names;
}

/// Returns the process, which writes all its output to a file named by its number.
pid_t Fork(const std::string& test, const std::string& outputFolder) {
    std::fflush(nullptr);
    if (const pid_t child = fork(); child != 0) return child;
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    const rlimit processorTime{.rlim_cur = kProcessorSeconds, .rlim_max = RLIM_INFINITY};
    setrlimit(RLIMIT_CPU, &processorTime);
    alarm(kClockSeconds);
    const std::string file = fmt::format("{}/{}", outputFolder, getpid());
    std::filesystem::create_directory(file + ".tmp");
    setenv("TEST_TMPDIR", (file + ".tmp/").c_str(), 1);  // what `testing::TempDir` returns
    const int output = open(file.c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0600);
    dup2(output, STDOUT_FILENO);
    dup2(output, STDERR_FILENO);
    std::setvbuf(stdout, nullptr, _IOLBF, BUFSIZ);
    unsetenv("GTEST_TOTAL_SHARDS");  // the test was chosen already
    unsetenv("GTEST_SHARD_INDEX");
    GTEST_FLAG_SET(filter, test);
    GTEST_FLAG_SET(repeat, 1);
    std::exit(RUN_ALL_TESTS());
}

/// Prints the output of the tests that fail, and returns their names.
std::vector<std::string> RunForked(const std::vector<std::string>& tests) {
    const TemporaryFolder outputs;
    // Half of the cores are for the other test programs, as long as these use them.
    const std::size_t cores = std::max(std::thread::hardware_concurrency(), 1U);
    const std::size_t ownCores = (cores + 1) / 2;
    std::map<pid_t, std::string> running;
    std::vector<std::string> failed;
    for (auto next = tests.begin(); next != tests.end() || !running.empty();) {
        const bool hasRoom = running.size() < ownCores || (running.size() < cores && HasIdleCore());
        if (next != tests.end() && hasRoom) {
            const pid_t child = Fork(*next, outputs.Path());
            if (child < 0) failed.push_back(*next + " (no process)");
            if (child > 0) running[child] = *next;
            ++next;
            continue;
        }
        int status = 0;
        const auto ended = running.extract(wait(&status));
        if (ended.empty() || status == 0) continue;
        fmt::print("---- {}\n{}\n", ended.mapped(), outputs.Read(std::to_string(ended.key())));
        failed.push_back(WIFSIGNALED(status)
                             ? fmt::format("{} ({})", ended.mapped(), strsignal(WTERMSIG(status)))
                             : ended.mapped());
    }
    return failed;
}

}  // namespace

int RunTestsIsolated() {
    if (GTEST_FLAG_GET(list_tests)) return RUN_ALL_TESTS();
    const std::vector<std::string> selected = SelectedTests();
    std::vector<std::string> tests;
    for (int i = 0; i < GTEST_FLAG_GET(repeat); ++i) {
        tests.insert(tests.end(), selected.begin(), selected.end());
    }
    if (tests.size() <= 1) return RUN_ALL_TESTS();
    if (GTEST_FLAG_GET(shuffle)) {
        std::ranges::shuffle(tests,
                             std::mt19937(static_cast<unsigned>(GTEST_FLAG_GET(random_seed))));
    }

    const std::vector<std::string> failed = RunForked(tests);
    fmt::print("[  PASSED  ] {} tests.\n", tests.size() - failed.size());
    for (const std::string& name : failed) fmt::print("[  FAILED  ] {}\n", name);
    return failed.empty() ? 0 : 1;
}
