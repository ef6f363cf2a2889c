/*
 * Holds a JSON message as an ordered list of named values and converts it from and to text. A text
 * that is no JSON object does not fail while it is parsed: the object is marked as having no
 * members, and reading it throws later, inside the handler that can log it. Writing goes through
 * the JSON library, which keeps the members' order. A separate path makes a masked copy for the
 * log.
 */
#include "platform/proxy/JsonObject.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <unordered_map>

#include "core/config/SecretName.h"
#include "engine/base/Json.h"
#include "engine/base/Text.h"

namespace game {

using engine::Value;
using engine::ValueMap;

namespace {

using Json = nlohmann::ordered_json;

Json ToJson(const ValueMap& members);

Json ToJson(const Value& value) {
    if (value.IsNull()) return nullptr;
    if (const auto* flag = value.If<bool>()) return *flag;
    if (const auto* number = value.If<std::int32_t>()) return *number;
    if (const auto* number = value.If<std::int64_t>()) return *number;
    if (const auto* number = value.If<engine::ScriptNumber>()) {
        // A whole number from a script goes out as an integer, 3 and not 3.0.
        return number->isWhole ? Json(number->whole) : Json(number->real);
    }
    if (const auto* members = value.If<std::shared_ptr<const ValueMap>>()) return ToJson(**members);
    if (const auto* list = value.If<engine::Args>()) {
        Json array = Json::array();
        for (const Value& each : **list) array.push_back(ToJson(each));
        return array;
    }
    // Kinds without a JSON counterpart of their own, and plain texts, end up as strings.
    return value.Text();
}

Json ToJson(const ValueMap& members) {
    Json object = Json::object();
    // The library would search all members for each new one.
    auto& entries = object.get_ref<Json::object_t&>();
    // Also keeps the pointers in `byName` valid: without the reserved room a growing list would
    // move its entries.
    entries.reserve(members.size());
    std::unordered_map<std::string_view, Json*> byName;
    for (const auto& [name, value] : members) {
        // A repeated name keeps its first place and takes its last value: a=1, b=2, a=3 becomes
        // {"a":3,"b":2}.
        Json*& entry = byName[name];
        if (entry == nullptr) entry = &entries.emplace_back(name, nullptr).second;
        *entry = ToJson(value);
    }
    return object;
}

std::string Dump(const Json& json) {
    // On one line, with non-ASCII characters left as they are. Bytes that are not valid UTF-8 are
    // replaced; by default the library would throw on them.
    return json.dump(-1, ' ', false, Json::error_handler_t::replace);
}

/// One edition logs in with the user's name alone, so that is a secret, too. The channel's sign is
/// none: it is a part of the login's address.
bool IsSecret(const std::string& name) {
    return name != "channelSign" && (IsSecretName(name) || name == "userName");
}

/// With these fields of a payment anybody could claim it, so they are not logged.
bool IsOrder(const std::string& name) {
    return name == "callbackInfo" || name == "ctext" || name.find("order") != std::string::npos ||
           name.find("Order") != std::string::npos;
}

// Changes `json` in place and goes down into nested objects and arrays. With `withOrders` false,
// {"orderId":"A1"} becomes {"orderId":"***"}.
void HideSecrets(Json& json, bool withOrders) {
    for (auto& [name, value] : json.items()) {
        if (value.is_structured()) {
            // For an array items() gives the indexes as names, hence the test for an object in the
            // next branch.
            HideSecrets(value, withOrders);
        } else if (json.is_object() && (IsSecret(name) || (!withOrders && IsOrder(name)))) {
            value = "***";
        }
    }
}

}  // namespace

JsonObject::JsonObject(std::initializer_list<Member> members) {
    for (const Member& member : members) members_->emplace_back(member.name, member.value);
}

JsonObject JsonObject::Of(const Value& value) {
    JsonObject object;
    const auto* members = value.If<std::shared_ptr<const ValueMap>>();
    if (members == nullptr) {
        // No members at all means "not an object", which differs from an empty object: that one
        // can be read and has nothing in it.
        object.members_.reset();
    } else {
        object.members_ = **members;
    }
    return object;
}

JsonObject::JsonObject(std::string_view strJson) {
    try {
        *this = Of(engine::ParseJson(strJson));
    } catch (const engine::BadValue&) {
        members_.reset();
    }
}

const ValueMap& JsonObject::Members() const {
    // The one place where a message that is no object comes to light; Find, Serialize and ToValue
    // all pass through it.
    if (!members_) throw engine::BadValue("the message is not a JSON object");
    return *members_;
}

const Value* JsonObject::Find(std::string_view key) const {
    const ValueMap& members = Members();
    // Of members with one name the last counts.
    const auto found = std::find_if(members.rbegin(), members.rend(),
                                    [&](const auto& member) { return member.first == key; });
    return found == members.rend() ? nullptr : &found->second;
}

void JsonObject::Set(std::string_view key, Value value) {
    // Writing to a message that was no object makes it one, where reading would throw.
    if (!members_) members_.emplace();
    const auto found =
        std::ranges::find_if(*members_, [&](const auto& member) { return member.first == key; });
    if (found != members_->end()) {
        found->second = std::move(value);
    } else {
        members_->emplace_back(key, std::move(value));
    }
}

std::string JsonObject::Serialize() const { return Dump(ToJson(Members())); }

Value JsonObject::Get(std::string_view key) const {
    const Value* value = Find(key);
    // A missing key gives an empty value instead of an exception.
    return value == nullptr ? Value() : *value;
}

std::string JsonObject::GetString(std::string_view key) const {
    const Value* value = Find(key);
    // Missing and null both read as "", so a caller cannot tell them apart.
    if (value == nullptr || value->IsNull()) return {};
    // Nested objects and arrays come back as JSON text, which can be parsed again.
    const bool isNested = value->Is<std::shared_ptr<const ValueMap>>() || value->Is<engine::Args>();
    return isNested ? Dump(ToJson(*value)) : value->Text();
}

bool JsonObject::GetBool(std::string_view key) const {
    // Goes by the text, whatever its case and outer spaces: " True " is true, while "1", "yes" and
    // a missing key are false.
    return engine::Lowered(engine::Trimmed(GetString(key))) == "true";
}

JsonObject JsonObject::GetJsonObject(std::string_view key) const {
    const Value* value = Find(key);
    // A missing key gives a default object, but a value of another kind gives one whose reads
    // throw.
    return value == nullptr ? JsonObject() : Of(*value);
}

// Copies the members, so a later Set on this object does not reach the value handed out.
Value JsonObject::ToValue() const { return std::make_shared<const ValueMap>(Members()); }

// For the log only: the given text stays as it is, and what cannot be parsed is not quoted, as its
// secrets could not be found.
std::string JsonObject::WithoutSecrets(std::string_view strJson, bool withOrders) {
    const JsonObject message(strJson);
    if (!message.IsObject()) return "(no JSON object)";
    Json json = ToJson(*message.members_);
    HideSecrets(json, withOrders);
    return Dump(json);
}

}  // namespace game
