#include "json/Places.h"

#include <algorithm>
#include <iterator>
#include <nlohmann/json.hpp>
#include <set>
#include <utility>

namespace jsonplaces {

using nlohmann::json;

namespace {

constexpr std::string_view kTwice = "the object has this key already";

/// Hands a text to the parser and remembers how far it has read.
struct CountingIterator {
    using iterator_category = std::input_iterator_tag;
    using value_type = char;
    using difference_type = std::ptrdiff_t;
    using pointer = const char*;
    using reference = const char&;

    reference operator*() const { return *at; }
    CountingIterator& operator++() {
        *last = at++;
        return *this;
    }
    bool operator==(const CountingIterator& other) const { return at == other.at; }

    pointer at;
    pointer* last;
};

/// Lists the values of a JSON text. Where it is no JSON, it ends there.
class PlaceReader {
public:
    explicit PlaceReader(std::string_view text)
        : counted_(text.data()), last_(text.data()), end_(text.data() + text.size()) {}

    void Run() {
        json::sax_parse(CountingIterator{last_, &last_}, CountingIterator{end_, &last_}, this);
    }
    /// That of the last character that was read.
    std::size_t Line() {
        line_ += static_cast<std::size_t>(std::count(counted_, last_, '\n'));
        counted_ = last_;
        return line_;
    }

    // What the parser calls.
    bool null() { return Add(); }
    bool boolean(bool) { return Add(); }
    bool number_integer(json::number_integer_t) { return Add(); }
    bool number_unsigned(json::number_unsigned_t) { return Add(); }
    bool number_float(json::number_float_t, const std::string&) { return Add(); }
    bool string(std::string& text) { return Add(text); }
    bool binary(json::binary_t&) { return Add(); }
    bool start_object(std::size_t) { return Open(false); }
    bool start_array(std::size_t) { return Open(true); }
    bool key(std::string& name) {
        open_.back().key = name;
        return true;
    }
    bool end_object() { return Close(); }
    bool end_array() { return Close(); }
    bool parse_error(std::size_t, const std::string&, const json::exception&) { return false; }

    std::vector<Place> places;

private:
    struct Container {
        std::string pointer;
        bool isArray;
        std::size_t count = 0;
        std::string key = {};
    };

    bool Add(std::string text = {}) {
        std::string pointer;
        if (!open_.empty()) {
            Container& in = open_.back();
            pointer = (json::json_pointer(in.pointer) /
                       (in.isArray ? std::to_string(in.count++) : in.key))
                          .to_string();
        }
        places.push_back({std::move(pointer), std::move(text), Line()});
        return true;
    }
    bool Open(bool isArray) {
        Add();
        open_.push_back({places.back().pointer, isArray});
        return true;
    }
    bool Close() {
        open_.pop_back();
        return true;
    }

    const char* counted_;  // up to here the lines are counted
    const char* last_;
    const char* end_;
    std::size_t line_ = 1;
    std::vector<Container> open_;
};

}  // namespace

std::vector<Place> PlacesIn(std::string_view text) {
    PlaceReader places(text);
    places.Run();
    return std::move(places.places);
}

json Parse(std::string_view text) {
    std::vector<std::set<std::string>> keys;  // of the objects that are open
    bool isTwice = false;
    json parsed = json::parse(text, [&](int, json::parse_event_t event, json& value) {
        if (event == json::parse_event_t::object_start) keys.emplace_back();
        if (event == json::parse_event_t::object_end) keys.pop_back();
        if (event == json::parse_event_t::key) {
            isTwice |= !keys.back().insert(value.get<std::string>()).second;
        }
        return true;
    });
    if (!isTwice) return parsed;
    std::set<std::string> known;
    for (const Place& place : PlacesIn(text)) {
        if (known.insert(place.pointer).second) continue;
        throw Fault(parsed.at(json::json_pointer(place.pointer)), std::string(kTwice));
    }
    return parsed;
}

Mistake Explain(std::string_view text, const std::exception& error) {
    // "[json.exception.type_error.302] (/children/0) type must be string, but is number"
    std::string_view what(error.what());
    const bool isSyntax = what.starts_with("[json.exception.parse_error");
    const bool isTooLarge = what.starts_with("[json.exception.out_of_range.406");
    what.remove_prefix(std::min(what.find("] ") + 2, what.size()));
    if (isSyntax || isTooLarge) {
        // The last character that was read is the first one that does not fit.
        PlaceReader sound(text);
        sound.Run();
        if (isSyntax) what.remove_prefix(std::min(what.find(": ") + 2, what.size()));
        return {std::string(what), sound.Line()};
    }
    std::string_view pointer;
    if (what.starts_with("(/")) {
        pointer = what.substr(1, what.find(") ") - 1);
        what.remove_prefix(pointer.size() + 3);
    }
    std::vector<Place> places = PlacesIn(text);
    if (what == kTwice) std::ranges::reverse(places);  // the second one is reported
    const auto place = std::ranges::find(places, pointer, &Place::pointer);
    return {std::string(what), place != places.end() ? place->line : 0};
}

}  // namespace jsonplaces
