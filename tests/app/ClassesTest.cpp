#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <iterator>
#include <regex>

#include "app/Classes.h"

namespace game {
namespace {

// A description that nobody calls at the start is missing here, and in the game.
TEST(Classes, EveryDescriptionInTheSourcesIsInTheList) {
    DescribeClasses();
    const std::string list = ClassList();
    const std::regex line(
        R"re(Describe\w*<[\w:<>]+>(?: \w+)?\(\s*"(\w+)"|\.(?:Method|Static|Field|Property|StaticProperty|Enumerator)(?:<[^;"]*?>)?\(\s*"(\w+)")re");
    int found = 0;
    for (const auto& entry : std::filesystem::recursive_directory_iterator("src")) {
        if (!entry.path().filename().string().ends_with("Bindings.cpp")) continue;
        std::ifstream file(entry.path());
        const std::string text(std::istreambuf_iterator(file), {});
        for (std::sregex_iterator match(text.begin(), text.end(), line), end; match != end;
             ++match, ++found) {
            const bool isClass = (*match)[1].matched;
            const std::string name = (*match)[isClass ? 1 : 2];
            const std::regex shown(isClass ? "\n## " + name + "\n" : "[.:]" + name + "\\b");
            EXPECT_TRUE(std::regex_search(list, shown)) << entry.path() << ": " << name;
        }
    }
    EXPECT_GT(found, 500);
}

}  // namespace
}  // namespace game
