#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <typeindex>
#include <utility>
#include <variant>
#include <vector>

#include "engine/base/Delegate.h"
#include "engine/base/Math.h"
#include "engine/base/Object.h"

namespace engine {

class Class;
class LuaFunction;
class LuaTable;
class Value;

/// A value was read as a kind that it does not hold.
class BadValue : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

/// A number that came from a script or a text file: it has no width of its own, and every numeric
/// read that can hold it takes it.
struct ScriptNumber {
    double real = 0;
    std::int64_t whole = 0;
    bool isWhole = false;

    static ScriptNumber Whole(std::int64_t value) {
        return {static_cast<double>(value), value, true};
    }
    static ScriptNumber Real(double value) { return {value, 0, false}; }

    friend bool operator==(const ScriptNumber& a, const ScriptNumber& b) {
        return a.isWhole && b.isWhole ? a.whole == b.whole : a.real == b.real;
    }
};

/// A value of an enumeration; it knows its type.
struct EnumValue {
    std::type_index type;
    std::int32_t number;

    friend bool operator==(const EnumValue&, const EnumValue&) = default;
};

/// A record that both sides share and change.
struct SharedRecord {
    std::shared_ptr<void> data;
    const Class* type = nullptr;

    friend bool operator==(const SharedRecord& a, const SharedRecord& b) {
        return a.data == b.data;
    }
};

/// An argument array: whoever holds it sees the changes of the others.
using ValueList = std::vector<Value>;
using Args = std::shared_ptr<ValueList>;
/// Named values in their written order, as template files hold them.
using ValueMap = std::vector<std::pair<std::string, Value>>;

namespace detail {

template <class T, class Variant>
inline constexpr bool kIsKind = false;
template <class T, class... Kinds>
inline constexpr bool kIsKind<T, std::variant<Kinds...>> = (std::is_same_v<T, Kinds> || ...);

}  // namespace detail

/// One boxed value. It keeps the exact kind that was put in: a 16-bit int is not a 32-bit int, and
/// reading it as one is an error. Only script numbers adapt.
class Value {
public:
    using Storage =
        std::variant<std::monostate, bool, char16_t, std::int8_t, std::uint8_t, std::int16_t,
                     std::uint16_t, std::int32_t, std::uint32_t, std::int64_t, std::uint64_t, float,
                     double, ScriptNumber, std::string, Vector2, Vector3, Vector4, Quaternion,
                     Color, EnumValue, Handle<Object>, SharedRecord, Action, Args,
                     std::shared_ptr<const ValueMap>, std::shared_ptr<LuaFunction>,
                     std::shared_ptr<LuaTable>>;

    /// Whether `T` is one of the kinds.
    template <class T>
    static constexpr bool kHolds = detail::kIsKind<T, Storage>;

    Value() = default;
    Value(std::nullptr_t) {}
    Value(const char* text) : storage_(std::string(text)) {}
    Value(std::string_view text) : storage_(std::string(text)) {}
    template <class T>
        requires(std::is_enum_v<T>)
    Value(T value) : storage_(EnumValue{typeid(T), static_cast<std::int32_t>(value)}) {}
    template <class T>
        requires(std::is_base_of_v<Object, T>)
    Value(T* object) : storage_(Handle<Object>(object)) {}
    template <class T>
    Value(const Handle<T>& object) : storage_(Handle<Object>(object)) {}
    /// Exactly one of the kinds above: nothing is widened or turned into something else.
    template <class T>
        requires(kHolds<T>)
    Value(T value) : storage_(std::in_place_type<T>, std::move(value)) {}

    static Value List(ValueList values) { return std::make_shared<ValueList>(std::move(values)); }

    /// Nothing, and also an object that is gone.
    bool IsNull() const;

    template <class T>
    bool Is() const {
        return std::holds_alternative<T>(storage_);
    }

    /// The value when it is of exactly this kind.
    template <class T>
    const T* If() const& {
        return std::get_if<T>(&storage_);
    }
    /// The pointer would outlive a temporary.
    template <class T>
    const T* If() const&& = delete;

    /// The number as `T` when it is a `T`, or a script number that `T` can hold. Throws `BadValue`.
    template <class T>
    T Number() const;

    /// How the value reads in texts: plain decimals, "True" and "False", an object's own text.
    std::string Text() const;

    /// The name of the kind, for messages.
    std::string_view KindName() const;

    const Storage& Raw() const { return storage_; }

    friend bool operator==(const Value& a, const Value& b);

private:
    Storage storage_;
};

/// Decimal text with up to 7 significant digits, or 15; never by locale.
std::string NumberText(float value);
std::string NumberText(double value);

/// A decimal integer as texts from outside hold it: white space around it and one sign are allowed.
/// Nothing when it is anything else, or does not fit.
std::optional<std::int32_t> ParseInt(std::string_view text);
std::optional<std::int64_t> ParseLong(std::string_view text);
std::optional<float> ParseFloat(std::string_view text);

}  // namespace engine
