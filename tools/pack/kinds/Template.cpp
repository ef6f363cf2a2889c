#include <array>
#include <nlohmann/json.hpp>
#include <sstream>
#include <stdexcept>

#include "pack/Inputs.h"
#include "pack/Kinds.h"
#include "pack/SourceFile.h"

namespace game::pack {

namespace {

// The client fills fields in the order in which they are written.
using Json = nlohmann::ordered_json;
using Anchors = std::array<double, 4>;  // min x, min y, max x, max y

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
    return Json::parse(text);
}

Anchors AnchorsOf(const Json& anchor) {
    if (anchor.is_array() && anchor.size() == 4) return anchor.get<Anchors>();
    for (const auto& preset : kPresets) {
        if (anchor.is_string() && anchor.get<std::string>() == preset.name) return preset.anchors;
    }
    throw std::runtime_error("there is no anchor preset " + anchor.dump());
}

Json PivotOf(const Json& pivot) {
    if (!pivot.is_string()) return pivot;
    const auto [x, y, maxX, maxY] = AnchorsOf(pivot);
    if (x != maxX || y != maxY) throw std::runtime_error(pivot.dump() + " is no pivot");
    return {x, y};
}

/// Returns the `RectTransform` component that a "rect" stands for.
Json RectComponent(Json rect) {
    if (rect.is_string()) rect = {{"anchor", rect}};
    if (!rect.is_object()) throw std::runtime_error("rect must be a preset's name or an object");
    for (const auto& [key, value] : rect.items()) {
        if (key != "anchor" && key != "pivot" && key != "at" && key != "size") {
            throw std::runtime_error("rect has no " + key);
        }
    }
    Json component = {{"class", "RectTransform"}};
    if (rect.contains("anchor")) {
        const auto [minX, minY, maxX, maxY] = AnchorsOf(rect["anchor"]);
        component["anchorMin"] = {minX, minY};
        component["anchorMax"] = {maxX, maxY};
        if (minX != maxX && minY != maxY && !rect.contains("size")) rect["size"] = {0, 0};
    }
    if (rect.contains("pivot")) component["pivot"] = PivotOf(rect["pivot"]);
    if (rect.contains("at")) component["anchoredPosition"] = rect["at"];
    if (rect.contains("size")) component["sizeDelta"] = rect["size"];
    return component;
}

bool IsColorField(std::string_view name) { return name == "color" || name.ends_with("Color"); }

/// Replaces the shorthands of a template with the components and fields that the client reads.
class Expander {
public:
    explicit Expander(const Json& theme)
        : colors_(theme.value("colors", Json::object())),
          textStyles_(theme.value("textStyles", Json::object())) {}

    void ExpandObject(Json& object) const {
        if (!object.is_object()) return;
        try {
            if (object.contains("rect")) AddRect(object);
            if (const auto components = object.find("components"); components != object.end()) {
                for (Json& component : *components) {
                    if (component.contains("textStyle")) component = WithTextStyle(component);
                    ExpandColors(component);
                }
            }
        } catch (const std::exception& e) {
            throw std::runtime_error(object.value("name", "the root") + ": " + e.what());
        }
        if (const auto children = object.find("children"); children != object.end()) {
            for (Json& child : *children) ExpandObject(child);
        }
    }

private:
    static void AddRect(Json& object) {
        Json components = Json::array({RectComponent(object["rect"])});
        object.erase("rect");
        for (const Json& other : object.value("components", Json::array())) {
            components.push_back(other);
        }
        object["components"] = std::move(components);
    }

    /// The component's own fields win over those of the style.
    Json WithTextStyle(const Json& component) const {
        const std::string name = component["textStyle"];
        if (!textStyles_.contains(name)) throw std::runtime_error("there is no text style " + name);
        Json fields = textStyles_[name];
        fields.update(component);
        fields.erase("textStyle");
        return fields;
    }

    void ExpandColors(Json& fields) const {
        if (!fields.is_structured()) return;
        for (const auto& [name, value] : fields.items()) {
            if (value.is_string() && IsColorField(name)) value = ColorOf(value);
            ExpandColors(value);
        }
    }

    /// "gold", or "gold 0.5" for another alpha. "#ffcc00" is a text for whoever reads the field.
    Json ColorOf(const std::string& text) const {
        if (text.empty() || text.starts_with('#')) return text;
        std::istringstream words(text);
        std::string name;
        words >> name;
        if (!colors_.contains(name)) throw std::runtime_error("there is no colour " + name);
        Json color = colors_[name];
        if (words.eof()) return color;
        double alpha = 0;
        if (!(words >> alpha) || !words.eof()) throw std::runtime_error(text + " has a bad alpha");
        color[3] = alpha;
        return color;
    }

    Json colors_;
    Json textStyles_;
};

}  // namespace

Entries PackTemplate(const Source& source) {
    const std::filesystem::path themeFile = source.root / kThemeFile;
    DeclareInput(themeFile);
    const Json theme = std::filesystem::exists(themeFile) ? ReadJson(themeFile) : Json::object();
    Json root = ReadJson(source.file);
    try {
        Expander(theme).ExpandObject(root);
    } catch (const std::exception& e) {
        throw SourceError(source.file, 0, e.what());
    }
    return {{source.name, {"template", root.dump()}}};
}

}  // namespace game::pack
