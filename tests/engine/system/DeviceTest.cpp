/*
 * Checks what the device layer tells about the machine and what it refuses: addresses that are not
 * for a browser, and override values it does not know. Overrides outlast the call that sets them,
 * so the test takes back each one it makes.
 */
#include <gtest/gtest.h>

#include <fstream>
#include <string>

#include "engine/base/Log.h"
#include "engine/system/Device.h"

namespace engine {
namespace {

TEST(Device, OnlyWebAddressesReachTheBrowser) {
    const struct {
        const char* address;
        bool opens;
    } cases[] = {
        {"http://example.org/?a=1&b=2", true},
        {"HTTPS://example.org", true},
        {"https://", false},
        {"file:///etc/passwd", false},
        {"javascript:alert('http://')", false},
        {" http://example.org", false},
        {"--help", false},
        {"", false},
    };
    LogCapture log;
    for (const auto& c : cases) EXPECT_EQ(Device::OpenUrl(c.address), c.opens) << c.address;
    // Six of the eight addresses are refused, with one log line each.
    EXPECT_EQ(log.Take().size(), 6u);
}

TEST(Device, TheIdKeepsTheMachinesOwnIdSecret) {
    std::string machine;
    std::ifstream("/etc/machine-id") >> machine;
    // The file may be missing or empty, for instance in a container, and the id is then empty too.
    if (machine.empty()) {
        EXPECT_EQ(Device::Id(), "");
    } else {
        EXPECT_EQ(Device::Id().size(), 32u);
        EXPECT_NE(Device::Id(), machine);
        EXPECT_EQ(Device::Id(), Device::Id());
    }
}

TEST(Device, OverridesCountUntilTheyAreTakenBack) {
    const Reachability real = Device::Network();
    EXPECT_TRUE(Device::Override("network", "mobile"));
    EXPECT_FALSE(Device::Override("network", "fast"));
    EXPECT_FALSE(Device::Override("colour", "red"));
    // The two refused calls in between have left the earlier override in place.
    EXPECT_EQ(Device::Network(), Reachability::Mobile);
    EXPECT_TRUE(Device::Override("network", ""));
    EXPECT_EQ(Device::Network(), real);

    EXPECT_TRUE(Device::Override("orientation", "4"));
    EXPECT_FALSE(Device::Override("orientation", "7"));
    EXPECT_EQ(Device::Turned(), Orientation::LandscapeRight);
    // An empty value takes the override back, which returns the orientation to LandscapeLeft.
    EXPECT_TRUE(Device::Override("orientation", ""));
    EXPECT_EQ(Device::Turned(), Orientation::LandscapeLeft);
}

}  // namespace
}  // namespace engine
