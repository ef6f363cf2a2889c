#include "engine/base/Value.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>

#include "engine/base/Class.h"
#include "engine/base/Text.h"

namespace engine {

namespace {

template <class... F>
struct Overloaded : F... {
    using F::operator()...;
};
template <class... F>
Overloaded(F...) -> Overloaded<F...>;

template <class T>
std::string FloatText(T value, int digits) {
    if (std::isnan(value)) return "NaN";
    if (std::isinf(value)) return value > 0 ? "Infinity" : "-Infinity";
    if (value == 0) return "0";
    return fmt::format("{:.{}G}", value, digits);
}

template <class T>
std::optional<T> ParseNumber(std::string_view text) {
    text = Trimmed(text);
    if (text.starts_with('+')) {
        text.remove_prefix(1);
        if (text.starts_with('-')) return std::nullopt;
    }
    T value{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return value;
}

constexpr std::string_view kKindNames[] = {
    "nil",    "bool",    "char",    "int8",    "uint8",      "int16",    "uint16",
    "int32",  "uint32",  "int64",   "uint64",  "float",      "double",   "number",
    "string", "Vector2", "Vector3", "Vector4", "Quaternion", "Color",    "enumeration",
    "object", "record",  "action",  "list",    "map",        "function", "table"};
static_assert(std::size(kKindNames) == std::variant_size_v<Value::Storage>);

}  // namespace

bool Value::IsNull() const {
    if (const auto* object = If<Handle<Object>>()) return !*object;
    return Is<std::monostate>();
}

template <class T>
T Value::Number() const {
    if (const T* exact = If<T>()) return *exact;
    if (const auto* number = If<ScriptNumber>()) {
        if constexpr (std::is_floating_point_v<T>) {
            // Finite, like a float parameter of a described function.
            constexpr auto kMax = static_cast<double>(std::numeric_limits<T>::max());
            const double clamped = std::clamp(number->real, -kMax, kMax);
            if (!std::isnan(clamped)) return static_cast<T>(clamped);
        } else {
            if (number->isWhole && std::in_range<T>(number->whole)) {
                return static_cast<T>(number->whole);
            }
            // 2^63 is the first double beyond an int64; below it the cast is exact for whole
            // values.
            if (!number->isWhole && std::trunc(number->real) == number->real &&
                std::abs(number->real) < 9223372036854775808.0 &&
                std::in_range<T>(static_cast<std::int64_t>(number->real))) {
                return static_cast<T>(number->real);
            }
        }
    }
    throw BadValue(fmt::format("{} {} is not a {}", KindName(), Text(), Value(T()).KindName()));
}

template std::int8_t Value::Number() const;
template std::uint8_t Value::Number() const;
template std::int16_t Value::Number() const;
template std::uint16_t Value::Number() const;
template std::int32_t Value::Number() const;
template std::uint32_t Value::Number() const;
template std::int64_t Value::Number() const;
template std::uint64_t Value::Number() const;
template float Value::Number() const;
template double Value::Number() const;

std::string Value::Text() const {
    const auto vector = [](const auto& v, int size) {
        std::string text = "(";
        for (int i = 0; i < size; ++i) text += (i ? ", " : "") + NumberText(v[i]);
        return text + ")";
    };
    return std::visit(
        Overloaded{
            [](std::monostate) { return std::string(); },
            [](bool value) { return std::string(value ? "True" : "False"); },
            [](char16_t value) { return std::to_string(static_cast<unsigned>(value)); },
            [](float value) { return NumberText(value); },
            [](double value) { return NumberText(value); },
            [](const ScriptNumber& value) {
                return value.isWhole ? std::to_string(value.whole) : NumberText(value.real);
            },
            [](const std::string& value) { return value; },
            [&](const Vector2& value) { return vector(value, 2); },
            [&](const Vector3& value) { return vector(value, 3); },
            [&](const Vector4& value) { return vector(value, 4); },
            [](const Quaternion& value) {
                return fmt::format("({}, {}, {}, {})", NumberText(value.x), NumberText(value.y),
                                   NumberText(value.z), NumberText(value.w));
            },
            [](const Color& value) {
                return fmt::format("RGBA({}, {}, {}, {})", NumberText(value.r), NumberText(value.g),
                                   NumberText(value.b), NumberText(value.a));
            },
            [](const EnumValue& value) { return Class::EnumText(value); },
            [](const Handle<Object>& value) { return value ? value->Text() : std::string(); },
            [&](const auto& value) {
                if constexpr (std::is_integral_v<std::decay_t<decltype(value)>>) {
                    return std::to_string(value);
                } else {
                    return std::string(KindName());
                }
            }},
        storage_);
}

std::string_view Value::KindName() const { return kKindNames[storage_.index()]; }

bool operator==(const Value& a, const Value& b) {
    if (a.IsNull() || b.IsNull()) return a.IsNull() && b.IsNull();
    return a.storage_ == b.storage_;
}

std::string NumberText(float value) { return FloatText(value, 7); }
std::string NumberText(double value) { return FloatText(value, 15); }

std::optional<std::int32_t> ParseInt(std::string_view text) {
    return ParseNumber<std::int32_t>(text);
}
std::optional<std::int64_t> ParseLong(std::string_view text) {
    return ParseNumber<std::int64_t>(text);
}
std::optional<float> ParseFloat(std::string_view text) { return ParseNumber<float>(text); }

}  // namespace engine
