#include <gtest/gtest.h>

#include "app/Classes.h"
#include "engine/base/Time.h"
#include "tests/support/ClientTest.h"
#include "tests/support/Isolation.h"

int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    engine::Time::Start(1.0f / 64);  // for tests that start no client
    game::DescribeClasses();
    if (game::ClientTest::SamplePackage().empty()) return 1;  // the packer has said why
    return RunTestsIsolated();
}
