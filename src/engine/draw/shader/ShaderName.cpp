/*
 * Numbers texts in the order of their first use and finds them again by number.
 */
#include "engine/draw/shader/ShaderName.h"

#include <deque>
#include <unordered_map>

namespace engine {

namespace {

struct Names {
    // A deque does not move its elements when it grows at the end, so the views that serve as keys
    // below stay valid.
    std::deque<std::string> texts{""};  // by number
    std::unordered_map<std::string_view, int> numbers{{"", 0}};
};

Names& All() {
    static Names& all = *new Names;
    return all;
}

}  // namespace

ShaderName::ShaderName(std::string_view text) {
    Names& all = All();
    const auto known = all.numbers.find(text);
    if (known != all.numbers.end()) {
        number_ = known->second;
        return;
    }
    number_ = static_cast<int>(all.texts.size());
    all.numbers.emplace(all.texts.emplace_back(text), number_);
}

const std::string& ShaderName::Text() const {
    const auto& texts = All().texts;
    const auto number = static_cast<std::size_t>(number_);
    // A number that was never given out, a negative one included, yields text 0.
    return texts[number < texts.size() ? number : 0];
}

}  // namespace engine
