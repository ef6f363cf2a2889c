#include "tests/support/ClientTest.h"
#include "ui/framework/text/UIDataMgr.h"

namespace game {
namespace {

using UIDataTest = ClientTest;

TEST_F(UIDataTest, TheServersTagsBecomeMarkup) {
    const std::pair<const char*, const char*> cases[] = {
        {" a[emoticons:e01]b ", "a<quad name=e01 size=28 width=1 />b"},
        {"[videoicons:v]", "<quad name=v size=0 width=1 />"},
        {"[item:1,3][position:2]", "<a\u00A0hrefI=1,3></a><a\u00A0hrefP=2></a>"},
        {"[requestteam:A##B##]", "<a\u00A0hrefT=A##B##></a>"},
        {"[words:warn,no][words:warn,no]",
         "<color=#E8554EFF>no</color><color=#E8554EFF>no</color>"},
        {"[words:warn,two words]", "<a\u00A0hrefW=warn,two words></a>"},
        {"[words:a.b,page]", "<a\u00A0hrefW=a.b,page></a>"},
        {"[words:open", "[words:open"}};
    for (const auto& [tags, markup] : cases) {
        EXPECT_EQ(UIDataMgr::SToCNormalWordsChange(tags), markup);
    }
    EXPECT_EQ(UIDataMgr::SToCNormalWordsChange("see [item:1"), "");
    EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(UIDataTest, NumbersAndTimesAsScriptsGetThem) {
    const std::pair<const char*, const char*> cases[] = {
        {".GetMemoryString(0)", "0K"},
        {".GetMemoryString(500)", "1K"},
        {".GetMemoryString(1048575)", "1023K"},
        {".GetMemoryString(1572864)", "1.5M"},
        {".timeToString(3725, 0)", "01:02"},
        {".timeToString(3725, 1)", "02:05"},
        {".timeToString(90000, 2)", "01:00:00"},
        {".timeToString(3725, true)", "1h"},
        {".timeToStringStr(3725, 1)", "1 h 2 min"},
        {".Instance:GetCoinNumValue(9999, 2)", "9999"},
        {".Instance:GetCoinNumValue(10050, 2)", "1.01 x10k"},
        {".Instance:GetCoinNumValue(19999, 0)", "2 x10k"},
        {".Instance:GetCoinNumValue(250000000, 1)", "2.5 x100M"},
        {".LoginNameChange('一二三四五六七八九十')", "一二三四五六七八"},
        {".CheckWordIsMaskWord('hello')", "False"}};
    for (const auto& [call, result] : cases) {
        EXPECT_EQ(Eval(std::string("Core.UIDataMgr") + call), result) << call;
    }
    EXPECT_EQ(Eval("select(2, Core.UIDataMgr.CheckWordIsMaskWord('a slughead'))"), "a ********");
}

}  // namespace
}  // namespace game
