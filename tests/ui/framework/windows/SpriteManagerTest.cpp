#include <gtest/gtest.h>

#include "tests/support/ClientTest.h"
#include "ui/framework/windows/SpriteManager.h"

namespace game {
namespace {

// One pixel.
constexpr std::string_view kPicture(
    "\x89\x50\x4e\x47\x0d\x0a\x1a\x0a\x00\x00\x00\x0d\x49\x48\x44\x52\x00\x00\x00\x01"
    "\x00\x00\x00\x01\x08\x06\x00\x00\x00\x1f\x15\xc4\x89\x00\x00\x00\x0b\x49\x44\x41"
    "\x54\x78\xda\x63\xf8\x0f\x04\x00\x09\xfb\x03\xfd\x68\xfa\x1c\xcc\x00\x00\x00\x00"
    "\x49\x45\x4e\x44\xae\x42\x60\x82",
    68);

struct SpriteManagerTest : ClientTest {
    SpriteManagerTest()
        : ClientTest(
              Stage::Title,
              {{"hot_fix_file/ResFile/UI/test.velt3d/sheet.png", std::string(kPicture)},
               {"hot_fix_file/ResFile/UI/test.velt3d/all.sprites.json",
                R"({"texture": "ResFile/UI/test/sheet", "sprites": {"tea": {"at": [0, 0, 1, 1]}}})"},
               {"hot_fix_file/ResFile/Images/test.json",
                R"({"components": [{"class": "SpriteManager_Node",
              "SpriteList": [{"$asset": "ResFile/UI/test/tea"}]}]})"},
               {"hot_fix_file/Res/Table/sprite_key_table.txt",
                "tea\ttest\t0\nafter\ttest\t1\nbefore\ttest\t-"
                "1\nlost\tnothing\t0\nlost2\tnothing\t0\n"}}) {}
};

TEST_F(SpriteManagerTest, FindsPicturesByTheirNames) {
    SpriteManager& pictures = SpriteManager::Instance();
    engine::Sprite* tea = pictures.GetSprite("tea");
    ASSERT_NE(tea, nullptr);
    EXPECT_TRUE(tea->texture);
    EXPECT_EQ(TakeErrors(), std::vector<std::string>());

    for (const char* name : {"after", "before", "unknown"}) {
        EXPECT_EQ(pictures.GetSprite(name), nullptr) << name;
        EXPECT_FALSE(TakeErrors().empty()) << name;
    }
    // A list that cannot be had is looked for once.
    EXPECT_EQ(pictures.GetSprite("lost"), nullptr);
    TakeErrors();
    EXPECT_EQ(pictures.GetSprite("lost2"), nullptr);
    EXPECT_EQ(TakeErrors(), std::vector<std::string>());
}

}  // namespace
}  // namespace game
