/*
 * Expands a template's shorthands into plain component JSON and packs it as one bundle entry.
 * PackTemplate reads the template and then the theme, whose colours and text styles serve the
 * whole expansion. ObjectOf walks down the tree, hands "rect" to RectComponent and the components
 * to ComponentOf, and calls itself for the children. References and sprite names are gathered from
 * the expanded tree, so the expansion has to come first.
 */
#include <algorithm>
#include <array>
#include <map>
#include <nlohmann/json.hpp>
#include <sstream>
#include <utility>

#include "pack/Contents.h"
#include "pack/Inputs.h"
#include "pack/Kinds.h"
#include "pack/SourceFile.h"

namespace game::pack {

namespace {

// The client fills fields in the order in which they are written.
using Json = nlohmann::ordered_json;
using Anchors = std::array<double, 4>;  // min x, min y, max x, max y

// Heights count upwards, so "top" has y = 1. Where the two corners differ, the preset stretches
// along that axis: "fill-left" runs from (0, 0) to (0, 1), the whole left edge.
constexpr struct {
    std::string_view name;
    Anchors anchors;
} kPresets[] = {
    {"center", {0.5, 0.5, 0.5, 0.5}}, {"top", {0.5, 1, 0.5, 1}},     {"bottom", {0.5, 0, 0.5, 0}},
    {"left", {0, 0.5, 0, 0.5}},       {"right", {1, 0.5, 1, 0.5}},   {"top-left", {0, 1, 0, 1}},
    {"top-right", {1, 1, 1, 1}},      {"bottom-left", {0, 0, 0, 0}}, {"bottom-right", {1, 0, 1, 0}},
    {"fill", {0, 0, 1, 1}},           {"fill-top", {0, 1, 1, 1}},    {"fill-bottom", {0, 0, 1, 0}},
    {"fill-left", {0, 0, 0, 1}},      {"fill-right", {1, 0, 1, 1}},  {"fill-x", {0, 0.5, 1, 0.5}},
    {"fill-y", {0.5, 0, 0.5, 1}},
};

Json ReadJson(const std::filesystem::path& file) {
    const std::string text = ReadWhole(file);
    ParseObject(file, text);  // reports a syntax error with its line
    // Parsed again as `ordered_json`, since the written order of the keys must survive.
    return Json::parse(text);
}

Anchors AnchorsOf(const Json& anchor) {
    // Four numbers are taken as they stand; an element that is no number makes `get` throw a Json
    // exception.
    if (anchor.is_array() && anchor.size() == 4) return anchor.get<Anchors>();
    for (const auto& preset : kPresets) {
        if (anchor.is_string() && anchor.get<std::string>() == preset.name) return preset.anchors;
    }
    throw Fault(anchor, "there is no anchor preset " + anchor.dump());
}

// A pivot is one point, so just the presets whose corners coincide will do: "top-left" gives [0,
// 1], while "fill" is refused. Anything but a string is passed on unchecked.
Json PivotOf(const Json& pivot) {
    if (!pivot.is_string()) return pivot;
    const auto [x, y, maxX, maxY] = AnchorsOf(pivot);
    if (x != maxX || y != maxY) throw Fault(pivot, pivot.dump() + " is not a pivot");
    return {x, y};
}

/// Returns the `RectTransform` component that a "rect" stands for.
Json RectComponent(const Json& rect) {
    if (!rect.is_string() && !rect.is_object()) {
        throw Fault(rect, "rect must be a preset's name or an object");
    }
    for (const auto& [key, value] : rect.items()) {
        // A string iterates as one item with an empty key, which `is_object` keeps from being
        // refused here.
        if (rect.is_object() && key != "anchor" && key != "pivot" && key != "at" && key != "size") {
            throw Fault(value, "rect has no " + key);
        }
    }
    Json component = {{"class", "RectTransform"}};
    bool isStretched = false;
    if (rect.is_string() || rect.contains("anchor")) {
        const auto [minX, minY, maxX, maxY] = AnchorsOf(rect.is_string() ? rect : rect["anchor"]);
        component["anchorMin"] = {minX, minY};
        component["anchorMax"] = {maxX, maxY};
        // Both axes must stretch: "fill" counts, "fill-x" does not.
        isStretched = minX != maxX && minY != maxY;
    }
    if (rect.contains("pivot")) component["pivot"] = PivotOf(rect["pivot"]);
    if (rect.contains("at")) component["anchoredPosition"] = rect["at"];
    if (rect.contains("size")) {
        component["sizeDelta"] = rect["size"];
    } else if (isStretched) {
        // `sizeDelta` is added to the anchors' rectangle, so zeros make the component fill it.
        component["sizeDelta"] = {0, 0};
    }
    return component;
}

void Require(const Json& value, bool isRight, const char* text) {
    if (!isRight) throw Fault(value, text);
}

bool IsColor(const Json& value) {
    return value.is_array() && value.size() == 4 && std::ranges::all_of(value, &Json::is_number);
}

bool IsColorField(std::string_view name) { return name == "color" || name.ends_with("Color"); }

/// The names that templates may use for colours and for the fields of texts.
class Theme {
public:
    explicit Theme(const std::filesystem::path& file) {
        DeclareInput(file);
        if (!std::filesystem::exists(file)) {
            // A missing theme is no error yet. The reason is kept for the message that follows
            // once a template asks for a name.
            missing_ = ", since there is no " + file.string();
            return;
        }
        const Json theme = ReadJson(file);
        try {
            for (const auto& [key, value] : theme.items()) {
                if (key != "colors" && key != "textStyles")
                    throw Fault(value, "a theme has no " + key);
                Require(value, value.is_object(), "must be an object");
            }
            if (theme.contains("colors")) {
                for (const auto& [name, color] : theme["colors"].items()) {
                    Require(color, IsColor(color), "a colour is a list of 4 numbers");
                    colors_[name] = color;
                }
            }
            // After the colours, because WithColors looks them up; the order of the two in the
            // file does not matter.
            if (theme.contains("textStyles")) {
                for (const auto& [name, fields] : theme["textStyles"].items()) {
                    Require(fields, fields.is_object(), "a text style is an object");
                    textStyles_[name] = WithColors(fields);
                }
            }
        } catch (const Json::exception& e) {
            throw ErrorAt({file}, e);
        }
    }

    Json TextStyle(const Json& name) const {
        const auto style = textStyles_.find(name.get<std::string>());
        if (style == textStyles_.end())
            throw Fault(name, "there is no text style " + name.dump() + missing_);
        return style->second;
    }

    /// The same with numbers in the places of the colours' names.
    Json WithColors(const Json& fields) const {
        if (!fields.is_structured()) return fields;
        Json all = fields.is_array() ? Json::array() : Json::object();
        // In a list the names are indexes, so a string directly inside one stays as it is, even
        // below a key such as "color".
        for (const auto& [name, value] : fields.items()) {
            const bool isName = value.is_string() && IsColorField(name);
            Json made = isName ? ColorOf(value) : WithColors(value);
            fields.is_array() ? all.push_back(std::move(made)) : void(all[name] = std::move(made));
        }
        return all;
    }

private:
    /// "gold", or "gold 0.5" for another alpha. "#ffcc00" stays a text, which the component parses.
    Json ColorOf(const Json& value) const {
        const auto text = value.get<std::string>();
        if (text.empty() || text.starts_with('#')) return value;
        std::istringstream words(text);
        std::string name;
        words >> name;
        const auto found = colors_.find(name);
        if (found == colors_.end()) throw Fault(value, "there is no colour " + name + missing_);
        Json color = found->second;
        // At the end of the text there is no second word, so the colour keeps its own alpha. In
        // "gold 0.5" the stream stopped at the space and goes on to the number, which must end the
        // text.
        if (words.eof()) return color;
        double alpha = 0;
        if (!(words >> alpha) || !words.eof()) throw Fault(value, text + " has a bad alpha");
        color[3] = alpha;
        return color;
    }

    std::string missing_;  // says so when there is no theme
    std::map<std::string, Json> colors_;
    std::map<std::string, Json> textStyles_;
};

/// The component's own fields win over those of its text style.
Json ComponentOf(const Json& source, const Theme& theme) {
    Require(source, source.is_object(), "a component is an object");
    Json component = theme.WithColors(source);
    if (!source.contains("textStyle")) return component;
    Json fields = theme.TextStyle(source["textStyle"]);
    // `update` replaces whole values and does not merge nested ones. It also brings "textStyle"
    // over, which has done its work and is erased.
    fields.update(component);
    fields.erase("textStyle");
    return fields;
}

/// Replaces the shorthands of an object and of those below it with the components and fields that
/// the client reads.
Json ObjectOf(const Json& source, const Theme& theme) {
    Require(source, source.is_object(), "a part of a template is an object");
    Json object = Json::object();
    const auto addAll = [&](const Json& list, const std::string& key, const auto& make) {
        Require(list, list.is_array(), "must be a list");
        // Keeps a RectTransform that was put there before, so that it stays first in the list.
        Json& all = object[key] = object.value(key, Json::array());
        for (const Json& each : list) all.push_back(make(each, theme));
    };
    for (const auto& [key, value] : source.items()) {
        if (key == "components") {
            if (source.contains("rect")) object[key] = Json::array({RectComponent(source["rect"])});
            addAll(value, key, ComponentOf);
        } else if (key == "children") {
            addAll(value, key, ObjectOf);
        } else if (key != "rect") {
            // Other fields go through untouched: colour names are replaced inside components only.
            object[key] = value;
        }
    }
    // A "rect" alone still needs a list: {"rect": "fill"} becomes "components" with one
    // RectTransform from (0, 0) to (1, 1).
    if (source.contains("rect") && !source.contains("components")) {
        object["components"] = Json::array({RectComponent(source["rect"])});
    }
    return object;
}

/// The names of the images that a template gives out under their numbers.
std::vector<std::string> SpritesOf(const Json& root) {
    std::vector<std::string> sprites;
    for (const Json& component : root.value("components", Json::array())) {
        if (component.value("class", Json()) != "SpriteManager_Node") continue;
        for (const Json& sprite : component.value("SpriteList", Json::array())) {
            const std::string path = sprite.value("$asset", "");
            // Without a slash `rfind` gives npos, and npos + 1 is 0, so the whole path is kept. A
            // sprite without "$asset" adds an empty name, so that those after it keep their
            // numbers.
            sprites.push_back(path.substr(path.rfind('/') + 1));
        }
    }
    return sprites;
}

}  // namespace

Entries PackTemplate(const Source& source) {
    const Json root = ReadJson(source.file);
    // Outside the `try`, so that errors in the theme are reported with its own path and not with
    // the template's.
    const Theme theme(source.root / kThemeFile);
    try {
        const Json expanded = ObjectOf(root, theme);
        BundleEntry entry{"template", expanded.dump()};
        AddAssets(expanded, entry.references);
        entry.sprites = SpritesOf(expanded);
        return {{source.name, std::move(entry)}};
    } catch (const Json::exception& e) {
        throw ErrorAt({source.file}, e);
    }
}

}  // namespace game::pack
