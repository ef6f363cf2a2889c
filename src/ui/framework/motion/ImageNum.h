#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/draw/assets/Material.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"

namespace game {

/// Shows a number or a short text as a row of images. Each character, or each name between "<" and
/// ">", is the sprite "num_TYPE_CHARACTER".
class ImageNum final : public engine::Component {
public:
    enum class LineType { Left = 0, Middle = 1, Right = 2 };
    using Images = std::vector<engine::Image*>;

    /// Adds it where it is missing; null for no object.
    static ImageNum* Get(engine::SceneObject* obj);

    // What the next build shows.
    float fSpace = -3;  // between two images
    engine::Color color;
    engine::Handle<engine::Material> MyMaterial;

    const std::string& Value() const { return value_; }
    /// Builds the row anew, also for the same text.
    void SetValue(std::string value);
    /// The style of the images.
    const std::string& type() const { return type_; }
    void SetType(const std::string& type);
    LineType CurLineType() const { return lineType_; }
    void SetLineType(LineType type) { lineType_ = type; }
    void Ref(std::string value, std::string type, LineType lineType);
    void Ref();

    /// Of the row.
    float width() const { return width_; }
    float hight() const { return height_; }
    /// The row, which hangs below this object.
    engine::RectTransform* rectTrans() const { return row_.get(); }
    engine::RectTransform* MainRectTrans() const { return Owner().Get<engine::RectTransform>(); }

    void ResetRotate(const engine::Vector3& euler);
    /// All images that the row has by now, hidden ones too; nothing for an empty text.
    std::optional<Images> GetShowImg();

    /// Hides the images that the text does not need and adds those that it lacks. Returns the
    /// number of units.
    int CheackLenght();
    /// Aligns the row; `CurLineType` stays as it is.
    void ChangeLineType(LineType type);
    /// Has no effect.
    void FontSizeChange() {}

    // A unit is a character, or the name between "<" and ">".
    static int ParseCount(const std::string& st);
    /// Empty when there is no such unit.
    static std::string ParseChar(const std::string& st, int index);
    static void SetPivotLeft(engine::RectTransform& rect);
    static std::string ToScoreString(std::int64_t numA, std::int64_t numB);
    static std::string ToConvertString(std::int64_t numA, int digits);

    void OnCreated() override { MakeRow(); }

private:
    void MakeRow();
    /// Returns the width that it takes, 0 for one without a sprite.
    float ShowImage(engine::SceneObject& object, const std::string& unit, float x);

    std::string value_;
    std::string type_ = "a";
    LineType lineType_ = LineType::Left;
    engine::Handle<engine::RectTransform> row_;
    float width_ = 0;
    float height_ = 0;
};

}  // namespace game
