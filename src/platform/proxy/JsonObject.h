#pragma once

#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>

#include "engine/base/Value.h"

namespace game {

/// A text that scripts may leave out; it is sent as null then.
using SdkText = std::optional<std::string_view>;

/// A message to or from the native side. Its members keep their order.
class JsonObject {
public:
    struct Member {
        template <class T>
        Member(std::string_view memberName, const T& memberValue) : name(memberName) {
            if constexpr (std::is_same_v<T, SdkText>) {
                if (memberValue) value = *memberValue;
            } else {
                value = memberValue;
            }
        }

        std::string name;
        engine::Value value;
    };

    JsonObject() = default;
    JsonObject(std::initializer_list<Member> members);
    /// Of a text that is no JSON object, every read fails with `BadValue`.
    explicit JsonObject(std::string_view strJson);
    bool IsObject() const { return members_.has_value(); }

    void Set(std::string_view key, engine::Value value);
    std::string Serialize() const;

    // Of members that are missing: nothing, empty, false, an empty object.
    engine::Value Get(std::string_view key) const;
    std::string GetString(std::string_view key) const;
    /// True and the text "true" in any letters; a number never is.
    bool GetBool(std::string_view key) const;
    JsonObject GetJsonObject(std::string_view key) const;

    const engine::ValueMap& Members() const;
    /// As a member of another object.
    engine::Value ToValue() const;
    /// The same text with the values of secret members left out, for logs. A text that is no JSON
    /// object is not shown at all. Payments are told apart by `withOrders`, which is not for logs.
    static std::string WithoutSecrets(std::string_view strJson, bool withOrders = false);

private:
    static JsonObject Of(const engine::Value& value);

    /// Null when it is missing.
    const engine::Value* Find(std::string_view key) const;

    std::optional<engine::ValueMap> members_ = engine::ValueMap();
};

}  // namespace game
