#include "pack/ClassList.h"

#include <algorithm>
#include <sstream>

namespace game::pack {

ClassList::ClassList(const std::string& text) {
    std::istringstream lines(text);
    Type* type = nullptr;
    for (std::string line; std::getline(lines, line);) {
        if (line.starts_with("## ")) type = &classes_[line.substr(3)];
        const std::size_t mark = line.find('`');
        if (type == nullptr || mark == std::string::npos) continue;
        std::string name = line.substr(mark + 1);
        if (!line.starts_with("- ")) {  // Has all that `Component` has.
            type->base = name.substr(0, name.find('`'));
            continue;
        }
        // `:Method(...)`, `.field: ...`, `Class.Static(...)`, `Class.Enumerator` or `Class(...)`
        name.resize(std::min(name.find_first_of("(:`", 1), name.size()));
        name.erase(0, name.find_last_of(".:") + 1);
        type->members.insert(name);
        members_.insert(std::move(name));
    }
}

bool ClassList::HasMember(std::string_view type, std::string_view name) const {
    const auto found = classes_.find(type);
    return found != classes_.end() &&
           (found->second.members.contains(name) || HasMember(found->second.base, name));
}

}  // namespace game::pack
