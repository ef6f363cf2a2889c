/*
 * Turns JSON text into boxed values from the parser's events. Opening a list or map pushes a
 * container onto a stack, finished values go into the innermost one, and closing pops it and adds
 * it to its parent the same way. A value that arrives with nothing open is the result. Malformed
 * text and too deep nesting throw BadValue.
 */
#include "engine/base/Json.h"

#include <cstddef>
#include <nlohmann/json.hpp>
#include <string>
#include <utility>
#include <vector>

namespace engine {

namespace {

/// Puts the values together as the parser meets them, without a document in between.
class ValueBuilder final : public nlohmann::json_sax<nlohmann::json> {
public:
    Value Result() { return std::move(result_); }

    bool null() override { return Add({}); }
    bool boolean(bool value) override { return Add(value); }
    bool number_integer(number_integer_t value) override { return Add(ScriptNumber::Whole(value)); }
    bool number_unsigned(number_unsigned_t value) override {
        // Whole numbers beyond the signed 64-bit range become reals: 9223372036854775807 stays
        // whole, 9223372036854775808 does not.
        if (std::in_range<std::int64_t>(value)) {
            return Add(ScriptNumber::Whole(static_cast<std::int64_t>(value)));
        }
        return Add(ScriptNumber::Real(static_cast<double>(value)));
    }
    bool number_float(number_float_t value, const string_t&) override {
        return Add(ScriptNumber::Real(value));
    }
    bool string(string_t& value) override { return Add(std::move(value)); }
    bool binary(binary_t&) override { return false; }  // never in a text

    bool start_object(std::size_t) override { return Open(true); }
    bool key(string_t& value) override {
        // The key waits with an empty value, which the next Add at this level replaces. A repeated
        // key gets a second entry.
        open_.back().map.emplace_back(std::move(value), Value());
        return true;
    }
    bool end_object() override {
        return Close(std::make_shared<const ValueMap>(std::move(open_.back().map)));
    }
    bool start_array(std::size_t) override { return Open(false); }
    bool end_array() override { return Close(Value::List(std::move(open_.back().list))); }

    bool parse_error(std::size_t, const std::string&,
                     const nlohmann::detail::exception& error) override {
        // "[json.exception.parse_error.101] parse error at line 1, column 2: ..."
        std::string_view message = error.what();
        for (const std::string_view before : {"] ", "parse error at "}) {
            const std::size_t at = message.find(before);
            if (at != std::string_view::npos) message.remove_prefix(at + before.size());
        }
        throw BadValue(std::string(message));
    }

private:
    // Destroying and walking values is recursive.
    static constexpr std::size_t kDeepest = 200;

    struct Container {
        bool isMap;
        ValueMap map;
        ValueList list;
    };

    bool Open(bool isMap) {
        if (open_.size() == kDeepest) throw BadValue("nested too deeply");
        open_.push_back({isMap, {}, {}});
        return true;
    }
    bool Close(Value container) {
        // The content was already moved into `container`. The pop has to come before Add, or the
        // value would land in the container being closed instead of its parent.
        open_.pop_back();
        return Add(std::move(container));
    }
    bool Add(Value value) {
        if (open_.empty()) {
            result_ = std::move(value);
        } else if (open_.back().isMap) {
            open_.back().map.back().second = std::move(value);
        } else {
            open_.back().list.push_back(std::move(value));
        }
        return true;
    }

    std::vector<Container> open_;
    Value result_;
};

}  // namespace

Value ParseJson(std::string_view json) {
    ValueBuilder builder;
    // The returned flag can be ignored, because parse_error throws instead of returning false.
    nlohmann::json::sax_parse(json, &builder);
    return builder.Result();
}

}  // namespace engine
