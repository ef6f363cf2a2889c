#include "ui/framework/motion/ImageNum.h"

#include <fmt/format.h>

#include <algorithm>
#include <string_view>
#include <utility>

#include "resource/bundles/ResourceManager.h"
#include "script/extensions/VeltExtend.h"
#include "ui/framework/windows/SpriteManager.h"

namespace game {

using engine::Image;
using engine::RectTransform;
using engine::SceneObject;
using engine::Vector2;
using engine::Vector3;

namespace {

std::vector<std::string> UnitsOf(std::string_view text) {
    std::vector<std::string> units;
    while (!text.empty()) {
        const std::size_t end = text.front() == '<' ? text.find('>') : std::string_view::npos;
        if (end != std::string_view::npos) {
            units.emplace_back(text.substr(1, end - 1));
            text.remove_prefix(end + 1);
            continue;
        }
        std::size_t length = 1;
        while (length < text.size() && (text[length] & 0xC0) == 0x80) ++length;
        units.emplace_back(text.substr(0, length));
        text.remove_prefix(length);
    }
    return units;
}

/// The part of a sprite's name that represents the character.
std::string SpriteKey(const std::string& unit) {
    static constexpr std::pair<std::string_view, const char*> kNames[] = {
        {"折", "zhe"},      {"万", "wan"},     {"亿", "yi"},   {"级", "Lv"},     {"阶", "step"},
        {"倍", "multiple"}, {"千", "qianwan"}, {"绑", "bind"}, {"钻", "diamond"}};
    if (unit == "/") return "~";
    for (const auto& [letter, name] : kNames) {
        if (unit.starts_with(letter)) return name;
    }
    return unit;
}

}  // namespace

ImageNum* ImageNum::Get(SceneObject* obj) { return VeltExtend::EX_GAComponent<ImageNum>(obj); }

void ImageNum::SetValue(std::string value) {
    value_ = std::move(value);
    Ref();
}

void ImageNum::SetType(const std::string& type) {
    if (type_ == type) return;
    type_ = type;
    Ref();
}

void ImageNum::Ref(std::string value, std::string type, LineType lineType) {
    value_ = std::move(value);
    type_ = std::move(type);
    lineType_ = lineType;
    Ref();
}

void ImageNum::MakeRow() {
    if (row_) return;
    engine::Transform* content = GetTransform().FindChild("Content");
    SceneObject& row =
        content != nullptr ? content->Owner() : SceneObject::Create("Content", &GetTransform());
    row_ = &row.GetOrAdd<RectTransform>();
    VeltExtend::EX_ClearChild(row.GetTransform(), 0);
}

int ImageNum::ParseCount(const std::string& st) { return static_cast<int>(UnitsOf(st).size()); }

std::string ImageNum::ParseChar(const std::string& st, int index) {
    const std::vector<std::string> units = UnitsOf(st);
    return index >= 0 && index < std::ssize(units) ? units[static_cast<std::size_t>(index)] : "";
}

void ImageNum::SetPivotLeft(RectTransform& rect) {
    rect.SetAnchorMin({0, 0.5f});
    rect.SetAnchorMax({0, 0.5f});
    rect.SetPivot(Vector2(0.5f));
}

int ImageNum::CheackLenght() {
    const int units = ParseCount(value_);
    const auto count = static_cast<std::size_t>(units);
    MakeRow();
    engine::Transform& row = row_->GetTransform();
    VeltExtend::EX_HideChild(row, units);
    if (row.ChildCount() >= count) return units;
    const auto* source = ResourceManager::Instance().LoadBundle<SceneObject>(
        "ResFile/UI/UIComponentPrefab/Image", /*isHotRes=*/true, /*isCompUnload=*/false);
    while (source != nullptr && row.ChildCount() < count) {
        engine::Transform& made = Instantiate(*source, &row).GetTransform();
        made.SetLocalRotation(engine::kNoRotation);
        made.SetLocalScale(Vector3(1));
        made.SetLocalPosition(Vector3(0));
    }
    return units;
}

void ImageNum::Ref() {
    const std::vector<std::string> units = UnitsOf(value_);
    CheackLenght();
    const engine::Transform& row = row_->GetTransform();
    width_ = height_ = 0;
    for (std::size_t i = 0; i < std::min(units.size(), row.ChildCount()); ++i) {
        constexpr float kBlank = 10;  // in place of a missing image
        SceneObject& object = row.Child(i)->Owner();
        const float taken = ShowImage(object, units[i], width_);
        object.SetActive(taken > 0);
        width_ += (taken > 0 ? taken : kBlank) + (i + 1 < units.size() ? fSpace : 0);
    }
    ChangeLineType(lineType_);
}

float ImageNum::ShowImage(SceneObject& object, const std::string& unit, float x) {
    const std::string name = fmt::format("num_{}_{}", type_, SpriteKey(unit));
    object.SetName(name);
    engine::Sprite* sprite = unit != " " ? SpriteManager::Instance().GetSprite(name) : nullptr;
    if (sprite == nullptr) return 0;
    auto& image = object.GetOrAdd<Image>();
    image.SetSprite(sprite);
    image.SetNativeSize();
    image.SetMaterial(MyMaterial.get());
    image.SetColor(color);
    image.takesPointer = false;
    const Vector2 size = image.Rectangle().Size();
    object.GetTransform().SetLocalPosition({x + size.x / 2, 0, 0});
    height_ = std::max(height_, size.y);
    return size.x;
}

void ImageNum::ChangeLineType(LineType type) {
    MakeRow();
    row_->SetAnchorMin(Vector2(0.5f));
    row_->SetAnchorMax(Vector2(0.5f));
    row_->SetPivot(Vector2(0.5f));
    const RectTransform* own = MainRectTrans();
    const float half = own != nullptr ? own->SizeDelta().x / 2 : 0;
    switch (type) {
        case LineType::Left:
            return row_->SetAnchoredPosition({-half, 0});
        case LineType::Middle:
            return row_->SetAnchoredPosition({-width_ / 2, 0});
        case LineType::Right:
            return row_->SetAnchoredPosition({half - width_, 0});
    }
}

void ImageNum::ResetRotate(const Vector3& euler) {
    for (std::size_t i = 0; row_ && i < row_->GetTransform().ChildCount(); ++i) {
        row_->GetTransform().Child(i)->SetLocalEulerDegrees(euler);
    }
}

std::optional<ImageNum::Images> ImageNum::GetShowImg() {
    if (CheackLenght() == 0) return std::nullopt;
    Images images;
    const engine::Transform& row = row_->GetTransform();
    for (std::size_t i = 0; i < row.ChildCount(); ++i) {
        if (auto* image = row.Child(i)->Owner().Get<Image>()) images.push_back(image);
    }
    return images;
}

std::string ImageNum::ToScoreString(std::int64_t numA, std::int64_t numB) {
    return fmt::format("{}~{}", numA, numB);
}

std::string ImageNum::ToConvertString(std::int64_t numA, int /*digits*/) {
    return std::to_string(numA);
}

}  // namespace game
