#include <stdexcept>

#include "core/Upcall.h"
#include "tests/support/ClientTest.h"

namespace game {
namespace {

struct StartTest : ClientTest {
    StartTest() : ClientTest(Stage::NotStarted) {}
};

TEST_F(StartTest, TheClientRefusesToStartWithAnUpcallThatIsNotSet) {
    static const Upcall<void()> forgotten{"Test::forgotten"};
    try {
        Start();
        FAIL() << "it has started";
    } catch (const std::runtime_error& refusal) {
        EXPECT_TRUE(
            std::string(refusal.what()).ends_with("these upcalls are not set: Test::forgotten"))
            << refusal.what();
    }
}

}  // namespace
}  // namespace game
