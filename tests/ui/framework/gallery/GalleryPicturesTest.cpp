#include <filesystem>

#include "engine/system/Window.h"
#include "tests/ui/framework/gallery/GalleryTest.h"

namespace game {
namespace {

using engine::TouchPhase;

class GalleryPictures : public GalleryTest {
protected:
    explicit GalleryPictures(const std::string& file = "Gallery.json")
        : GalleryTest(/*isDrawn=*/true, file) {}

    static void Shoot(const std::string& name) {
        RunFrames();
        std::filesystem::create_directories("out/pictures");
        EXPECT_TRUE(engine::Window::SaveScreenshot("out/pictures/" + name + ".png"));
    }
};

struct TextGalleryPictures : GalleryPictures {
    TextGalleryPictures() : GalleryPictures("Texts.json") {}
};

TEST_F(TextGalleryPictures, EachTextWidget) {
    Shoot("gallery_texts");
    EXPECT_EQ(engine::PackColor(Get<engine::Label>("Compared").Color()),
              (engine::Color32{0xB0, 0x7B, 0xE8, 0xFF}));
    EXPECT_EQ(Get<engine::RectTransform>("Underlined/underline0").Size().x,
              Get<engine::Label>("Underlined").PreferredWidth());
}

TEST_F(GalleryPictures, AtRestAndInUse) {
    Shoot("gallery_at_rest");

    TapOn(Part("Tree/Content").GetTransform().Child(0)->FindChild("TitleItem")->Owner());
    TapOn(
        Part("Tree/Content").GetTransform().Child(0)->FindChild("ChildContent")->Child(1)->Owner());
    TapOn("Menu/Images/Content/1/TitleImageItem");
    TapOn("Menu/Images/Content/1/ImageChildContent/2");
    TapOn("Choices/B");
    Drag(MiddleOf("Layers"), {-330, 0});
    Drag(MiddleOf("Pad"), {50, 0});
    TapOn("DropDown");
    RunScript(R"(
        Fly(Core.FontType.Critical, "1234", 0)
        Core.ExpChange.Get(Part("Experience/Fill")):SetProcessData(0.9, 352, true, 0, 0.5)
        Core.ImageTween.Launch(Part("Tweened"), 0.2):AddInfo {"color", Core.Color(1, 0.4, 0.3, 1)}
        Core.RectTransformTween.Launch(Part("Tweened"), 0.2):AddInfo {"sizedelta", Core.Vector2(110, 110)}
    )");
    int finger = 0;
    for (const char* held : {"Shrinks", "Grows", "Bounces", "Pages/Content/First/Content/Row2"}) {
        Touch(TouchPhase::Began, MiddleOf(held), ++finger);
    }
    RunSeconds(0.25f);
    Shoot("gallery_in_use");
}

}  // namespace
}  // namespace game
