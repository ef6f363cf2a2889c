/*
 * Builds whole screens from widgets, works them with touches and typed text, saves pictures of
 * them and checks what can be told in numbers. The Put functions build on one another: Put places
 * an object, PutImage and PutText give it something to show, and PutButton and PutWindow combine
 * these. Shoot runs a frame before it saves, so the picture has the latest changes. BagList makes
 * a long list out of a few rows, which it moves and fills again whenever the scroll view reports a
 * change.
 */
#include <filesystem>

#include "engine/base/Text.h"
#include "engine/ui/MeshEffect.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/InputField.h"
#include "engine/ui/controls/ScrollView.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/layout/ContentFitter.h"
#include "engine/ui/layout/LayoutElement.h"
#include "engine/ui/layout/LineGroup.h"
#include "tests/engine/text/SampleFont.h"
#include "tests/engine/ui/Skin.h"
#include "tests/engine/ui/WidgetTest.h"

namespace engine {
namespace {

constexpr Vector2 kUpperLeft{0, 1};
constexpr Vector2 kUpper{0.5f, 1};
constexpr Vector2 kUpperRight{1, 1};
constexpr Vector2 kMiddle{0.5f, 0.5f};
constexpr Vector2 kLower{0.5f, 0};
constexpr Vector2 kLowerLeft{0, 0};
constexpr Vector2 kLowerRight{1, 0};

/// Pictures to look at, in out/pictures/.
class WidgetPictures : public WidgetTest {
protected:
    WidgetPictures() : WidgetTest(1280, 720) {
        Font::SetDefault(&LoadSampleFont());
        // Equal to the window's size, so a canvas unit is a pixel here and touches can be given in
        // the units of the layout.
        canvas->referenceSize = {1280, 720};
        eye->backgroundColor = Skin::Rgb(0x5E7F8F);
    }

    static void Shoot(const std::string& name) {
        Engine::RunFrame();
        const std::filesystem::path folder = "out/pictures";
        std::filesystem::create_directories(folder);
        Window::SaveScreenshot(folder / (name + ".png"));
    }

    /// A widget whose corner, side or middle stands at the same one of its parent, but for the way.
    template <class T>
    static T& Put(Transform& parent, Vector2 corner, Vector2 way, Vector2 size) {
        SceneObject& object = SceneObject::Create("widget", &parent);
        auto& rect = object.Add<RectTransform>();
        // With anchors and pivot at the same corner, the way is the distance between like points.
        // At kUpperRight, {-14, -14} puts the widget's upper right corner 14 units to the left of
        // its parent's and 14 below it.
        rect.SetAnchorMin(corner);
        rect.SetAnchorMax(corner);
        rect.SetPivot(corner);
        rect.SetSizeDelta(size);
        rect.SetAnchoredPosition(way);
        // T may be RectTransform, which the object has by now, so it is looked for before it is
        // added.
        return object.GetOrAdd<T>();
    }
    static Image& PutImage(Transform& parent, Sprite* sprite, Vector2 corner, Vector2 way,
                           Vector2 size) {
        Image& image = Put<Image>(parent, corner, way, size);
        image.SetSprite(sprite);
        image.SetKind(Image::Kind::Sliced);
        return image;
    }
    static Label& PutText(Transform& parent, const char* text, int size, Vector2 corner,
                          Vector2 way, Vector2 room, TextAnchor anchor = TextAnchor::MiddleCenter) {
        Label& label = Put<Label>(parent, corner, way, room);
        TextSettings settings;
        settings.size = size;
        settings.anchor = anchor;
        label.SetSettings(settings);
        label.SetContent(text);
        // Text lies over its button or field. If it took the pointer, a press would end at the
        // text and not reach the control behind it.
        label.takesPointer = false;
        return label;
    }
    static Button& PutButton(Transform& parent, Sprite* sprite, const char* text, Vector2 corner,
                             Vector2 way, Vector2 size) {
        Image& face = PutImage(parent, sprite, corner, way, size);
        // The text's room is as large as the face, so it stays centred at whatever size the button
        // has.
        Label& label = PutText(face.GetTransform(), text, 24, kMiddle, {0, 1}, size);
        label.Owner().Add<DropShadow>().SetDistance({0, -2});
        return face.Owner().Add<Button>();
    }
    /// A framed window with its name.
    Image& PutWindow(const char* title, Vector2 corner, Vector2 way, Vector2 size) {
        Image& window = PutImage(canvas->GetTransform(), skin.panel, corner, way, size);
        Label& name = PutText(window.GetTransform(), title, 30, kUpper, {0, -14}, {size.x, 40});
        name.SetColor(Skin::Rgb(0xF6DFA8));
        auto& rim = name.Owner().Add<Outline>();
        rim.SetColor(Skin::Rgb(0x101828));
        rim.SetDistance({1.5f, 1.5f});
        Button& close =
            PutButton(window.GetTransform(), skin.quiet, "×", kUpperRight, {-14, -14}, {40, 40});
        // The closure keeps a handle, which turns empty when the object is gone, where a plain
        // reference would dangle.
        close.onClick.Add(Action::Closure(
            [window = Handle<SceneObject>(&window.Owner())] { DestroyNow(window.get()); }));
        return window;
    }

    Skin skin;
};

/// A list of many rows made of few: each row that leaves the view comes back at the other end.
class BagList : public Component {
public:
    static constexpr int kColumns = 6;
    static constexpr int kItems = 500;
    static constexpr float kPitch = 88;

    // The argument is there for the delegate's sake; the content's own offset decides. At an
    // offset of 1000 the first row in view is 11, since 1000 / 88 = 11.4. Seven rectangles then
    // show rows 11 to 17, chosen by remainder: 11 goes to rows[4] and 14 to rows[0]. Numbers in
    // sequence have different remainders, so no two rows claim the same rectangle. One row further
    // on, just the rectangle of row 11 moves, to become row 18.
    void Fill(Vector2) {
        const float top = content->AnchoredPosition().y;
        // Content pulled down past its start has a negative offset, and a negative row would make
        // a bad index.
        const int first = std::max(ToInt(std::floor(top / kPitch)), 0);
        const int count = static_cast<int>(rows.size());
        for (int row = first; row < first + count; ++row) {
            RectTransform& rect = *rows[static_cast<std::size_t>(row % count)];
            const Vector2 place(0, -kPitch * static_cast<float>(row));
            // A row that is in place keeps its content. In the first pass the position proves
            // nothing: row 0 belongs at the origin, where new rectangles stand, and without
            // isFilled it would stay blank.
            if (rect.AnchoredPosition() == place && isFilled) continue;
            rect.SetAnchoredPosition(place);
            show(rect, row);
        }
        isFilled = true;
    }

    Handle<RectTransform> content;
    std::vector<Handle<RectTransform>> rows;
    // Has to be set before the first Fill, as calling an empty std::function throws.
    std::function<void(RectTransform&, int)> show;
    bool isFilled = false;
};

TEST_F(WidgetPictures, ABagOfManyItemsScrolls) {
    Image& window = PutWindow("Bag", kMiddle, {0, 0}, {620, 600});
    PutText(window.GetTransform(), "500 / 500", 20, kLowerLeft, {26, 20}, {200, 36},
            TextAnchor::MiddleLeft);
    PutButton(window.GetTransform(), skin.button, "Sort", kLowerRight, {-24, 18}, {130, 44});
    Image& view = PutImage(window.GetTransform(), skin.slot, kUpper, {0, -66}, {572, 460});
    auto& port = Put<RectTransform>(view.GetTransform(), kMiddle, {0, 0}, {548, 444});
    port.Owner().Add<Mask>();
    auto& scroll = view.Owner().Add<ScrollView>();
    // 500 items in rows of 6 need 84 rows, the last one not full, so the content is 84 * 88 = 7392
    // units high. It has the height of the whole list although few rows exist.
    auto& content = Put<RectTransform>(
        port.GetTransform(), kUpper, {0, 0},
        {548, BagList::kPitch * std::ceil(float{BagList::kItems} / BagList::kColumns)});
    scroll.content = &content;
    scroll.viewport = &port;
    scroll.horizontal = false;

    auto& list = content.Owner().Add<BagList>();
    list.content = &content;
    const std::array icons{skin.potion, skin.gem, skin.sword, skin.leaf};
    const std::array colors{0xFFFFFFu, 0x6FD06Bu, 0x5AA7F0u, 0xC07CF0u, 0xF5A742u};
    // The view is 444 / 88 = 5.05 rows high, so when it begins near the end of a row it touches
    // seven. With fewer there would be a gap at the bottom.
    for (int row = 0; row < 7; ++row) {
        auto& rect = Put<RectTransform>(content.GetTransform(), kUpperLeft, {0, 0}, {548, 88});
        for (int column = 0; column < BagList::kColumns; ++column) {
            const Vector2 way(8 + 90 * column, -6);
            Image& slot = PutImage(rect.GetTransform(), skin.quiet, kUpperLeft, way, {82, 82});
            // The order of the next three counts, because list.show finds picture, glow and number
            // as children 0, 1 and 2.
            PutImage(slot.GetTransform(), nullptr, kMiddle, {0, 2}, {60, 60})
                .SetKind(Image::Kind::Simple);
            PutImage(slot.GetTransform(), skin.glow, kMiddle, {0, 0}, {82, 82});
            PutText(slot.GetTransform(), "", 17, kLowerRight, {-8, 4}, {70, 22},
                    TextAnchor::LowerRight)
                .Owner()
                .Add<Outline>()
                .SetColor({0, 0, 0, 0.8f});
        }
        list.rows.emplace_back(&rect);
    }
    // Refers to the icons and colors of this test, so it must not be called after the test's body
    // has ended.
    list.show = [&](RectTransform& rect, int row) {
        for (int column = 0; column < BagList::kColumns; ++column) {
            const int item = row * BagList::kColumns + column;
            Transform& slot = *rect.GetTransform().Child(static_cast<std::size_t>(column));
            // Row 83 begins with item 498 and has two slots to show. Its other slots, and rows
            // past the end, are hidden.
            slot.Owner().SetActive(item < BagList::kItems);
            const auto part = [&](std::size_t i) -> SceneObject& { return slot.Child(i)->Owner(); };
            // Picture and colour follow from the item's number alone, so an item looks the same
            // when its row comes back.
            part(0).Get<Image>()->SetSprite(icons[static_cast<std::size_t>(item * 7 % 4)]);
            part(1).Get<Image>()->SetColor(
                Skin::Rgb(colors[static_cast<std::size_t>(item * 11 / 3 % 5)]));
            part(2).Get<Label>()->SetContent(std::to_string(item + 1));
        }
    };
    // The first filling is done by hand; later ones come from the scroll view.
    list.Fill({});
    scroll.onChanged.Add(Delegate<void(Vector2)>::To<&BagList::Fill>(&list));
    Shoot("bag");

    // Thrown twice, and held in the middle of the way.
    for (int i = 0; i < 2; ++i) {
        Touch(TouchPhase::Began, {640, 200});
        // Eight steps of 40 pull the list up by 320 units, and the frames after the release let it
        // run on.
        for (int step = 1; step <= 8; ++step) Touch(TouchPhase::Moved, {640, 200 + 40 * step});
        Touch(TouchPhase::Ended, {640, 520});
        for (int frame = 0; frame < 20; ++frame) Engine::RunFrame();
    }
    scroll.StopMovement();
    Shoot("bag-scrolled");
    const float top = content.AnchoredPosition().y;
    // The two pulls make up 640 units, so the rest must come from the run after the release.
    EXPECT_GT(top, 1000);
    int seen = 0;
    for (const auto& row : list.rows) {
        const int number = ToInt(-row->AnchoredPosition().y / BagList::kPitch + 0.5f);
        const auto* label = row->GetTransform().Child(0)->Owner().GetInChildren<Label>();
        // A rectangle that was moved but not filled again would still have the number of its
        // former row. Row 12, for one, must begin with 12 * 6 + 1 = 73.
        EXPECT_EQ(label->Content(), std::to_string(number * BagList::kColumns + 1));
        // How far the row's upper edge is below that of the view. A row is seen if any part of its
        // 88 units lies within the 444, which holds for six or seven rows.
        const float below = number * BagList::kPitch - top;
        seen += below > -BagList::kPitch && below < 444 ? 1 : 0;
    }
    EXPECT_GE(seen, 6);
    // The 42 slots take their pictures from the skin's one texture, which lets many of them share
    // a call.
    EXPECT_LE(Drawing::LastCounts().calls, 12);
}

TEST_F(WidgetPictures, AChatHasColoursLinksAndPictures) {
    Image& window = PutWindow("World chat", kLowerLeft, {30, 30}, {560, 560});
    auto& port = Put<RectTransform>(window.GetTransform(), kUpper, {0, -66}, {516, 410});
    port.Owner().Add<Mask>();
    // The content stands on the lower edge of the view and grows upwards, so the last message
    // stays at the bottom.
    auto& content = Put<RectTransform>(port.GetTransform(), kLowerLeft, {0, 0}, {516, 10});
    auto& lines = content.Owner().Add<LineGroup>();
    lines.spacing = 8;
    lines.expandChildHeight = false;
    content.Owner().Add<ContentFitter>();
    const char* texts[] = {
        "<color=#8FD3FF>[Mira]</color> Has anybody seen the <color=#C07CF0>[Lantern of the "
        "Marsh]</color>? I have been looking for it since the <b>rain</b> began.",
        "<color=#FFC56B>[Oskar]</color> Try the old mill <quad name=smile size=24 width=1 /> but "
        "take a friend along.",
        "<color=#7BE08A>[Guild]</color> <size=26>The gate opens at eight!</size>",
        "<color=#8FD3FF>[Mira]</color> 谢谢！ <quad name=leaf size=24 width=1 /> See you at "
        "<color=#6FD06B>[Heron Bridge 120, 48]</color>",
        "<color=#FFC56B>[Oskar]</color> <i>waves</i> <quad name=smile size=24 width=1 />"};
    std::vector<Label*> labels;
    for (const char* text : texts) {
        Image& bubble = PutImage(content.GetTransform(), skin.plain, kUpperLeft, {}, {516, 40});
        bubble.SetColor(Skin::Rgb(0x0F1626, 0.55f));
        // Height is passed upwards: the text asks for its lines, the bubble adds 8 + 10 of
        // padding, and the content's fitter takes the sum of the bubbles and four gaps of 8. The
        // sizes given to bubble and label are overwritten on the way.
        auto& around = bubble.Owner().Add<LineGroup>();
        around.padding = {14, 14, 8, 10};
        Label& label = PutText(bubble.GetTransform(), text, 20, kUpperLeft, {}, {10, 10},
                               TextAnchor::UpperLeft);
        labels.push_back(&label);
    }
    Image& field = PutImage(window.GetTransform(), skin.slot, kLowerLeft, {22, 20}, {400, 48});
    auto& input = field.Owner().Add<InputField>();
    input.label =
        &PutText(field.GetTransform(), "", 20, kMiddle, {0, 0}, {372, 30}, TextAnchor::MiddleLeft);
    PutButton(window.GetTransform(), skin.button, "Send", kLowerRight, {-22, 20}, {106, 48});
    // Characters get their places in this frame, and the loop below reads them.
    Engine::RunFrame();

    // The pictures stand where the texts have left room for them, and lines below the links.
    for (Label* label : labels) {
        const std::string text = label->Content();
        for (std::size_t at = text.find("<quad"); at != std::string::npos;
             at = text.find("<quad", at + 1)) {
            // Characters are counted in UTF-16 units, but find counts bytes. The three Chinese
            // characters before the leaf take nine bytes and three units, so a byte offset would
            // point six places too far.
            const std::size_t unit = ToUtf16(text.substr(0, at)).size();
            const TextGenerator::Character& place = label->Generator().Characters()[unit];
            // The name starts 11 characters after the beginning of its quad. A smile found
            // anywhere else belongs to a later one.
            Image& image = PutImage(label->GetTransform(),
                                    text.find("smile", at) == at + 11 ? skin.smile : skin.leaf,
                                    kUpperLeft, {place.cursor.x, place.cursor.y - 1}, {24, 24});
            image.SetKind(Image::Kind::Simple);
            EXPECT_NEAR(place.width, 24, 1);
        }
    }
    // The field reaches from 52 to 452 across and from 50 to 98 upwards, so this tap gives it the
    // focus for the text that follows.
    Tap({200, 74});
    Input::PostText("On my way!");
    Engine::RunFrame();
    Shoot("chat");
    EXPECT_GT(content.Size().y, 250);
    // The view is 410 units high, and the mask would cut off a taller chat.
    EXPECT_LT(content.Size().y, 410);
}

TEST_F(WidgetPictures, ALoginForm) {
    Image& window = PutImage(canvas->GetTransform(), skin.panel, kMiddle, {0, -20}, {460, 430});
    Label& title = PutText(canvas->GetTransform(), "Quennadrel", 76, kUpper, {0, -34}, {800, 110});
    title.SetColor(Skin::Rgb(0xFFF1CE));
    title.Owner().Add<DropShadow>().SetDistance({0, -4});
    Transform& form = window.GetTransform();
    std::vector<InputField*> fields;
    const char* names[] = {"Account", "Password"};
    for (int i = 0; i < 2; ++i) {
        PutText(form, names[i], 20, kUpperLeft, {44, -28 - 98 * i}, {200, 28},
                TextAnchor::MiddleLeft)
            .SetColor(Skin::Rgb(0xB9C8E4));
        Image& box = PutImage(form, skin.slot, kUpper, {0, -60 - 98 * i}, {376, 50});
        auto& field = box.Owner().Add<InputField>();
        field.label = &PutText(box.GetTransform(), "", 22, kMiddle, {0, 0}, {344, 32},
                               TextAnchor::MiddleLeft);
        Label& hint = PutText(box.GetTransform(), "at least six letters", 22, kMiddle, {0, 0},
                              {344, 32}, TextAnchor::MiddleLeft);
        hint.SetColor(Skin::Rgb(0x6D7F9F));
        // Hint and text stand in the same place, so the field has to know which of them is the
        // placeholder.
        field.placeholder = &hint;
        fields.push_back(&field);
    }
    fields[1]->kind = InputField::Kind::Password;
    Image& box = PutImage(form, skin.slot, kUpperLeft, {42, -232}, {32, 32});
    auto& toggle = box.Owner().Add<Toggle>();
    Image& mark = PutImage(box.GetTransform(), skin.plain, kMiddle, {0, 0}, {16, 16});
    mark.SetColor(Skin::Rgb(0xF2B544));
    toggle.mark = &mark;
    PutText(form, "Remember me", 20, kUpperLeft, {86, -232}, {200, 32}, TextAnchor::MiddleLeft);
    Image& track = PutImage(form, skin.slot, kUpperRight, {-44, -240}, {120, 16});
    auto& slider = track.Owner().Add<Slider>();
    // 104 of the track's 120 units, which leaves 8 at either end for the handle to stand out.
    auto& room = Put<RectTransform>(track.GetTransform(), kMiddle, {0, 0}, {104, 10});
    Image& fill = PutImage(room.GetTransform(), skin.plain, kMiddle, {0, 0}, {0, 0});
    fill.SetColor(Skin::Rgb(0x5AA7F0));
    // Anchored to both corners and without a size of its own, the fill takes its extent from the
    // room around it.
    fill.Rectangle().SetAnchorMin({0, 0});
    fill.Rectangle().SetAnchorMax({1, 1});
    Image& handle = PutImage(room.GetTransform(), skin.button, kMiddle, {0, 0}, {26, 26});
    slider.fill = &fill.Rectangle();
    slider.handle = &handle.Rectangle();
    slider.SetValue(0.6f);
    Button& enter = PutButton(form, skin.button, "Enter the world", kLower, {0, 78}, {376, 58});
    Button& guest = PutButton(form, skin.quiet, "Play as a guest", kLower, {0, 20}, {376, 46});
    guest.SetInteractable(false);
    Shoot("login-empty");

    // The controls passed in sit on the same object as their image, and the image knows its middle
    // on the screen.
    const auto middle = [](const Component& control) {
        return control.Owner().Get<Image>()->Middle().value_or(Vector2(0));
    };
    Tap(middle(*fields[1]));
    Input::PostText("secret");
    // The text must arrive while the password field has the focus, so a frame runs before the next
    // tap.
    Engine::RunFrame();
    Tap(middle(toggle));
    Tap(middle(*fields[0]));
    Input::PostText("Wanderer");
    Engine::RunFrame();
    // The touch is not ended, so that the picture shows the button held down. Focus comes after
    // it, as a press elsewhere can take the focus from the field.
    Touch(TouchPhase::Began, middle(enter), 1);
    fields[0]->Focus();
    Shoot("login");
    // The field itself is asked for the password, because its label need not show what was typed.
    EXPECT_EQ(fields[1]->Content(), "secret");
    EXPECT_TRUE(toggle.IsOn());
    EXPECT_EQ(fields[0]->label->Content(), "Wanderer");
}

TEST_F(WidgetPictures, AWindowFitsEveryScreen) {
    const struct {
        const char* name;
        int width, height;
        float notch;  // pixels at the left
    } screens[] = {{"16-9", 1280, 720, 0}, {"20-9", 1600, 720, 80}, {"4-3", 1024, 768, 0}};
    for (const auto& screen : screens) {
        SCOPED_TRACE(screen.name);
        Window::SetSize(screen.width, screen.height);
        // The widgets below are built at once, so the canvas has to take over the new size before
        // the next frame.
        Canvas::UpdateAll();

        // All widgets keep away from the notch.
        SceneObject& safe = SceneObject::Create("safe", &canvas->GetTransform());
        auto& area = safe.Add<RectTransform>();
        // As a share of the width the notch needs no conversion into canvas units: 80 / 1600 =
        // 0.05. The anchors span the rest of the screen, and a size of zero adds nothing to them.
        area.SetAnchorMin({screen.notch / static_cast<float>(screen.width), 0});
        area.SetAnchorMax({1, 1});
        area.SetSizeDelta({0, 0});
        area.SetAnchoredPosition({0, 0});
        Transform& root = safe.GetTransform();

        Image& face = PutImage(root, skin.panel, kUpperLeft, {16, -16}, {300, 92});
        PutImage(face.GetTransform(), skin.smile, kUpperLeft, {14, -14}, {64, 64});
        PutText(face.GetTransform(), "Wanderer", 20, kUpperLeft, {92, -10}, {190, 26},
                TextAnchor::MiddleLeft);
        const std::uint32_t colors[] = {0xE0485A, 0x4FB8E0};
        for (int i = 0; i < 2; ++i) {
            Image& back = PutImage(face.GetTransform(), skin.plain, kUpperLeft, {92, -42 - 20 * i},
                                   {190, 14});
            back.SetColor(Skin::Rgb(0x0F1626));
            Image& bar = PutImage(back.GetTransform(), nullptr, kMiddle, {0, 0}, {180, 8});
            bar.SetColor(Skin::Rgb(colors[i]));
            bar.SetKind(Image::Kind::Filled);
            bar.SetFillMethod(Image::Fill::Horizontal);
            // The filled parts are 0.72 * 180 = 129.6 and 0.4 * 180 = 72 units long.
            bar.SetFillAmount(i == 0 ? 0.72f : 0.4f);
        }
        for (int i = 0; i < 4; ++i) {
            // The skills stand on an arc of 200 units around a point near the lower right corner.
            // It goes from 1.62 radians, almost straight above that point, to 3.12, almost level
            // with it on the left.
            const float angle = 1.62f + 0.5f * static_cast<float>(i);
            const Vector2 way(-30 + 200 * std::cos(angle), 30 + 200 * std::sin(angle));
            Image& skill = PutImage(root, skin.quiet, kLowerRight, way, {76, 76});
            Sprite* icons[] = {skin.sword, skin.gem, skin.leaf, skin.potion};
            PutImage(skill.GetTransform(), icons[i], kMiddle, {0, 0}, {54, 54});
            Image& wait = PutImage(skill.GetTransform(), skin.plain, kMiddle, {0, 0}, {72, 72});
            wait.SetColor({0, 0, 0, 0.55f});
            wait.SetKind(Image::Kind::Filled);
            wait.SetFillOrigin(2);
            wait.SetFillsClockwise(false);
            // With 0, 0.28, 0.56 and 0.84 the first skill has no dark cover and the last is mostly
            // under one.
            wait.SetFillAmount(0.28f * static_cast<float>(i));
        }
        // The window's parent is the canvas and not the safe area, so its middle must be that of
        // the whole screen, notch included.
        Image& window = PutWindow("A letter", kMiddle, {0, 0}, {560, 380});
        PutText(window.GetTransform(),
                "The ferry leaves at dawn. Bring warm clothes, a lamp, and nothing that you could "
                "not bear to lose.\n\nM.",
                24, kUpper, {0, -84}, {480, 200}, TextAnchor::UpperLeft);
        PutButton(window.GetTransform(), skin.button, "I will come", kLower, {-120, 26}, {216, 54});
        PutButton(window.GetTransform(), skin.quiet, "Not today", kLower, {120, 26}, {216, 54});
        Shoot(std::string("window-") + screen.name);
        const Vector2 middle = window.Middle().value_or(Vector2(0));
        EXPECT_EQ(middle, Vector2(screen.width, screen.height) / 2.0f);
        // Nothing may catch a touch 8 pixels inside the corner of the safe area: the face begins
        // 16 units in, and the area itself has nothing to press.
        EXPECT_EQ(PointerTarget::At({screen.notch + 8, screen.height - 8}), nullptr);
        // The screens share one canvas, so both parts have to go before the next size is built.
        DestroyNow(&safe);
        DestroyNow(&window.Owner());
    }
}

}  // namespace
}  // namespace engine
