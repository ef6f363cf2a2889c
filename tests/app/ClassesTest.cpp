#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <iterator>
#include <regex>
#include <set>
#include <string>

#include "app/Classes.h"

namespace game {
namespace {

// A description that nobody calls at the start is missing here, and in the game.
TEST(Classes, EveryDescriptionInTheSourcesIsInTheList) {
    DescribeClasses();
    const std::string list = ClassList();
    std::set<std::string> shown;  // "## Class", and members with "." or ":" before them
    const std::regex entry(R"(## \w+|[.:]\w+)");
    for (std::sregex_iterator match(list.begin(), list.end(), entry), end; match != end; ++match) {
        shown.insert(match->str());
    }
    const std::regex line(
        R"re(Describe\w*<[\w:<>]+>(?: \w+)?\(\s*"(\w+)"|\.(?:Method|Static|Field|Property|StaticProperty|Enumerator)(?:<[^;"]*?>)?\(\s*"(\w+)")re");
    int found = 0;
    for (const auto& source : std::filesystem::recursive_directory_iterator("src")) {
        if (!source.path().filename().string().ends_with("Bindings.cpp")) continue;
        std::ifstream file(source.path());
        const std::string text(std::istreambuf_iterator(file), {});
        for (std::sregex_iterator match(text.begin(), text.end(), line), end; match != end;
             ++match, ++found) {
            const bool isClass = (*match)[1].matched;
            const std::string name = (*match)[isClass ? 1 : 2];
            const bool isShown = isClass ? shown.contains("## " + name)
                                         : shown.contains("." + name) || shown.contains(":" + name);
            EXPECT_TRUE(isShown) << source.path() << ": " << name;
        }
    }
    EXPECT_GT(found, 500);
}

TEST(Classes, ParametersHaveTheNamesOfTheirOwnOverload) {
    DescribeClasses();
    const std::string list = ClassList();
    for (const char* line : {":FindUnit(id: integer)", ":FindUnit(name: string)"}) {
        EXPECT_NE(list.find(line), std::string::npos) << line;
    }
}

TEST(Classes, NoTypeHasItsNameInCpp) {
    DescribeClasses();
    const std::string list = ClassList();
    EXPECT_EQ(list.find("::"), std::string::npos) << list.substr(list.find("::") - 60, 120);
    EXPECT_NE(list.find("`.onEndEdit: event(string)`"), std::string::npos);
}

}  // namespace
}  // namespace game
