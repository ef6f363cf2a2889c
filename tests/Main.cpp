#include <gtest/gtest.h>

#include "engine/Bindings.h"
#include "engine/base/Time.h"
#include "tests/support/Isolation.h"

// Tests run on the fixed clock: a frame takes as long as they say, and nothing sleeps.
int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    engine::Time::Start(1.0f / 64);
    engine::DescribeEngine();
    return RunTestsIsolated();
}
