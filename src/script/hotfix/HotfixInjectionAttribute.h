#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace game {

/// Marks a field of a core class that the hot-update module may fill with a listener, and names it.
/// The module pairs these names with its own classes; see docs/scripting.md. An empty field means
/// that there is no listener.
class HotfixInjectionAttribute {
public:
    explicit HotfixInjectionAttribute(std::string value) : value_(std::move(value)) {}

    const std::string& Value() const { return value_; }
    void SetValue(std::string value) { value_ = std::move(value); }

    /// The described class and field that it marks; empty for one that a script made.
    const std::string& ClassName() const { return className_; }
    const std::string& FieldName() const { return fieldName_; }

    /// Called beside the description of the field.
    static void Mark(const std::string& className, const std::string& fieldName,
                     const std::string& value) {
        auto mark = std::make_shared<HotfixInjectionAttribute>(value);
        mark->className_ = className;
        mark->fieldName_ = fieldName;
        all_.push_back(std::move(mark));
    }
    static const std::vector<std::shared_ptr<HotfixInjectionAttribute>>& All() { return all_; }

private:
    std::string value_;
    std::string className_;
    std::string fieldName_;

    static inline std::vector<std::shared_ptr<HotfixInjectionAttribute>> all_;
};

/// The matching mark for a class of the hot-update module.
class HotfixImplAttribute {
public:
    explicit HotfixImplAttribute(std::string value) : value_(std::move(value)) {}

    const std::string& Value() const { return value_; }
    void SetValue(std::string value) { value_ = std::move(value); }

private:
    std::string value_;
};

}  // namespace game
