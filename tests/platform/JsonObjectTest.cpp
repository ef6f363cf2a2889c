#include <gtest/gtest.h>

#include <string>

#include "platform/proxy/JsonObject.h"

namespace game {
namespace {

TEST(JsonObject, MembersKeepTheirOrderAndTheLastOfOneNameCounts) {
    EXPECT_EQ(JsonObject(R"({"b": 1, "a": {"z": [2], "y": null}, "b": "x"})").Serialize(),
              R"({"b":"x","a":{"z":[2],"y":null}})");
}

}  // namespace
}  // namespace game
