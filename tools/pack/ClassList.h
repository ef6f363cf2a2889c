#pragma once

#include <map>
#include <set>
#include <string>
#include <string_view>

namespace game::pack {

/// The names in what `client --classes` prints. How types are written may differ between clients.
class ClassList {
public:
    explicit ClassList(const std::string& text);

    bool HasClass(std::string_view name) const { return classes_.contains(name); }
    /// Whether any class has it.
    bool HasMember(std::string_view name) const { return members_.contains(name); }
    /// Whether that class has it, or takes it from another one.
    bool HasMember(std::string_view type, std::string_view name) const;

private:
    using Names = std::set<std::string, std::less<>>;
    struct Type {
        std::string base;
        Names members;
    };

    std::map<std::string, Type, std::less<>> classes_;
    Names members_;
};

}  // namespace game::pack
