#include <limits>
#include <string>
#include <vector>

#include "engine/draw/assets/RenderTexture.h"
#include "engine/ui/CanvasDrawer.h"
#include "tests/engine/ui/WidgetTest.h"

namespace engine {
namespace {

constexpr Color kRed{1, 0, 0, 1};
constexpr Color kGreen{0, 1, 0, 1};
constexpr Color kBlue{0, 0, 1, 1};
constexpr Color kBlack{0, 0, 0, 1};

class CanvasTest : public WidgetTest {};

TEST_F(CanvasTest, AnchorsFollowTheParent) {
    const struct {
        const char* name;
        Vector2 min, max, pivot, position, size;
        Rect inParent;       // of 100 x 60, with its corner at 0
        Rect inLargeParent;  // of 200 x 100
    } cases[] = {
        {"in the middle",
         {0.5f, 0.5f},
         {0.5f, 0.5f},
         {0.5f, 0.5f},
         {5, 0},
         {20, 10},
         {45, 25, 20, 10},
         {95, 45, 20, 10}},
        {"by its right end at a corner",
         {1, 1},
         {1, 1},
         {1, 0.5f},
         {-2, -10},
         {20, 10},
         {78, 45, 20, 10},
         {178, 85, 20, 10}},
        {"stretched with a margin",
         {0, 0},
         {1, 1},
         {0.5f, 0.5f},
         {0, 0},
         {-10, -20},
         {5, 10, 90, 40},
         {5, 10, 190, 80}},
        {"stretched over the left half, from its foot",
         {0, 0},
         {0.5f, 1},
         {0, 0},
         {0, 0},
         {0, 0},
         {0, 0, 50, 60},
         {0, 0, 100, 100}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        auto& parent = Add<RectTransform>("parent", {50, 30}, {100, 60});
        SceneObject& child = SceneObject::Create("child", &parent.GetTransform());
        auto& rect = child.Add<RectTransform>();
        rect.SetAnchorMin(c.min);
        rect.SetAnchorMax(c.max);
        rect.SetPivot(c.pivot);
        rect.SetSizeDelta(c.size);
        rect.SetAnchoredPosition(c.position);
        const auto place = [&] {
            const Rect own = rect.Rect();
            const Vector2 corner = Vector2(child.GetTransform().Position()) + Vector2(own.x, own.y);
            return Rect{corner.x, corner.y, own.width, own.height};
        };
        EXPECT_EQ(place(), c.inParent);
        parent.SetSizeDelta({200, 100});
        parent.SetAnchoredPosition({100, 50});
        EXPECT_EQ(place(), c.inLargeParent);
        EXPECT_EQ(rect.AnchoredPosition(), c.position);
        EXPECT_EQ(rect.OffsetMax() - rect.OffsetMin(), c.size);

        // The offsets alone lead to the same place.
        const Vector2 min = rect.OffsetMin();
        const Vector2 max = rect.OffsetMax();
        rect.SetSizeDelta({1, 2});
        rect.SetOffsetMax(max);
        rect.SetOffsetMin(min);
        EXPECT_EQ(place(), c.inLargeParent);

        // Copies hang there as their source does, and so does one that comes from outside.
        Transform& copy = Instantiate(child, &parent.GetTransform()).GetTransform();
        EXPECT_EQ(copy.Position(), child.GetTransform().Position());
        copy.SetParent(nullptr, false);
        copy.SetParent(&parent.GetTransform(), false);
        EXPECT_EQ(copy.Position(), child.GetTransform().Position());
        DestroyNow(&parent.Owner());
    }
}

TEST_F(CanvasTest, WidgetsAreDrawnFromTheBackToTheFront) {
    Image& red = AddBox("red", {50, 50}, {40, 40}, kRed);
    Image& green = AddBox("green", {70, 50}, {40, 40}, kGreen);
    Engine::RunFrame();
    EXPECT_EQ(Pixel(40, 50), kRed);
    EXPECT_EQ(Pixel(60, 50), kGreen);
    EXPECT_EQ(Pixel(95, 50), kBlack);
    EXPECT_EQ(Drawing::LastCounts().calls, 1);

    red.GetTransform().SetSiblingIndex(5);
    Engine::RunFrame();
    EXPECT_EQ(Pixel(60, 50), kRed);

    auto& own = green.Owner().Add<Canvas>();
    own.overrideSorting = true;
    own.sortingOrder = 3;
    Engine::RunFrame();
    EXPECT_EQ(Pixel(60, 50), kGreen);

    green.GetTransform().SetLocalScale({0, 1, 0});
    Engine::RunFrame();
    EXPECT_EQ(Pixel(60, 50), kRed);
    EXPECT_EQ(Pixel(80, 50), kBlack);

    DestroyNow(&red.Owner());
    Engine::RunFrame();
    EXPECT_EQ(Pixel(60, 50), kBlack);
}

TEST_F(CanvasTest, OneCallDrawsWhatLooksAlikeUnlessOthersLieBetween) {
    const auto makeSprite = [] {
        Texture& texture = Asset::Make<Texture>("white", 2, 2);
        for (int i = 0; i < 4; ++i) texture.SetPixel(i % 2, i / 2, {});
        texture.Apply();
        return &Asset::Make<Sprite>("white", texture);
    };
    Sprite* first = makeSprite();
    Sprite* second = makeSprite();
    // Slots, each with a picture on it.
    for (int i = 0; i < 8; ++i) {
        const Vector2 middle(20 + 20 * i, 50);
        AddBox("slot", middle, {18, 18}, kRed).SetSprite(first);
        AddBox("picture", middle, {9, 9}, kGreen).SetSprite(second);
    }
    Engine::RunFrame();
    EXPECT_EQ(Drawing::LastCounts().calls, 2);
    EXPECT_EQ(Pixel(20, 50), kGreen);
    EXPECT_EQ(Pixel(20, 57), kRed);

    // Over one of the pictures.
    AddBox("cover", {40, 50}, {6, 6}, kRed).SetSprite(first);
    Engine::RunFrame();
    EXPECT_EQ(Drawing::LastCounts().calls, 3);
    EXPECT_EQ(Pixel(40, 50), kRed);

    DestroyNow(second);
    Engine::RunFrame();
    EXPECT_EQ(Pixel(20, 50), kGreen);  // its texture still lives
    DestroyNow(first->texture.get());
    Engine::RunFrame();
    EXPECT_EQ(Pixel(20, 57), kBlack);
}

TEST_F(CanvasTest, MasksCutAndGroupsFade) {
    Image& window = AddBox("window", {60, 50}, {60, 40}, kRed);
    auto& mask = window.Owner().Add<Mask>();
    Image& wide = Add<Image>("wide", window.GetTransform(), {30, 20}, {200, 10});
    wide.SetColor(kGreen);
    Engine::RunFrame();
    EXPECT_EQ(Pixel(31, 50), kGreen);
    EXPECT_EQ(Pixel(89, 50), kGreen);
    EXPECT_EQ(Pixel(28, 50), kBlack);
    EXPECT_EQ(Pixel(92, 50), kBlack);
    EXPECT_EQ(PointerTarget::At({80, 50}), &wide);
    EXPECT_EQ(PointerTarget::At({92, 50}), nullptr);

    mask.showGraphic = false;
    Engine::RunFrame();
    EXPECT_EQ(Pixel(60, 40), kBlack);
    EXPECT_EQ(Pixel(60, 50), kGreen);

    auto& group = window.Owner().Add<CanvasGroup>();
    group.alpha = 0.4f;
    wide.SetFadeAlpha(0.5f);
    Engine::RunFrame();
    EXPECT_NEAR(Pixel(60, 50).g, 0.2f, 0.01f);
    group.blocksPointer = false;
    EXPECT_EQ(PointerTarget::At({80, 50}), nullptr);

    // Turned, it cuts along its own sides.
    group.alpha = 1;
    window.GetTransform().SetLocalEulerDegrees({0, 0, 90});
    Engine::RunFrame();
    EXPECT_NEAR(Pixel(60, 78).g, 0.5f, 0.01f);
    EXPECT_EQ(Pixel(60, 82), kBlack);
}

TEST_F(CanvasTest, PartsThatChangePlacesKeepTheirMasks) {
    // Each overlaps the next one by ten pixels, and cuts off the ends of its stripe.
    std::vector<Transform*> parts, stripes;
    for (const Color& color : {kRed, kGreen, kBlue}) {
        const float left = 20 + 30 * static_cast<float>(parts.size());
        parts.push_back(&Add<Mask>("part", {left + 20, 50}, {40, 40}).GetTransform());
        auto& stripe = Add<Image>("stripe", *parts.back(), {20, 20}, {70, 20});
        stripe.SetColor(color);
        stripes.push_back(&stripe.GetTransform());
    }
    const auto row = [] {
        Engine::RunFrame();
        std::string letters;
        for (const int x : {15, 25, 55, 70, 85, 105, 125}) {
            const Color color = Pixel(x, 50);
            letters += color == kRed ? 'r' : color == kGreen ? 'g' : color == kBlue ? 'b' : '-';
        }
        return letters;
    };
    EXPECT_EQ(row(), "-rggbb-");
    parts[0]->SetSiblingIndex(2);
    EXPECT_EQ(row(), "-rrgbb-");
    parts[2]->SetSiblingIndex(0);
    EXPECT_EQ(row(), "-rrggb-");
    stripes[0]->SetParent(parts[2], /*keepWorld=*/false);
    EXPECT_EQ(row(), "--gggr-");
    stripes[2]->SetSiblingIndex(1);
    parts[1]->SetSiblingIndex(0);
    EXPECT_EQ(row(), "--ggbb-");
    parts[1]->SetParent(parts[0], /*keepWorld=*/false);
    EXPECT_EQ(row(), "----bb-");
}

TEST_F(CanvasTest, ANestedCanvasKeepsItsPlaceAndTheMasksAndGroupsAbove) {
    Image& window = AddBox("window", {100, 50}, {200, 100}, kRed);
    Transform& layer =
        Add<Canvas>("layer", window.GetTransform(), {100, 50}, {200, 100}).GetTransform();
    Add<Image>("bar", layer, {100, 50}, {200, 10}).SetColor(kGreen);
    AddBox("cover", {100, 50}, {20, 20}, kRed);  // would share a call with the window
    Engine::RunFrame();
    EXPECT_EQ(Pixel(10, 50), kGreen);
    EXPECT_EQ(Pixel(100, 50), kRed);

    auto& mask = Add<Mask>("mask", {30, 50}, {20, 100});
    auto& group = mask.Owner().Add<CanvasGroup>();
    layer.SetParent(&mask.GetTransform());
    Engine::RunFrame();
    EXPECT_EQ(Pixel(10, 50), kRed);
    EXPECT_EQ(Pixel(30, 50), kGreen);

    // Neither touches anything of the nested canvas.
    group.alpha = 0.5f;
    Engine::RunFrame();
    EXPECT_NEAR(Pixel(30, 50).g, 0.5f, 0.01f);
    mask.SetEnabled(false);
    Engine::RunFrame();
    EXPECT_NEAR(Pixel(10, 50).g, 0.5f, 0.01f);

    DestroyNow(&layer.Owner());
    Engine::RunFrame();
    EXPECT_EQ(Pixel(30, 50), kRed);
}

TEST_F(CanvasTest, WhatGoesOnInAClosedWindowCostsNothing) {
    Image& window = AddBox("window", {100, 50}, {60, 60}, kRed);
    Image& clock = Add<Image>("clock", window.GetTransform(), {20, 20}, {20, 20});
    clock.Owner().Add<Mask>();
    window.Owner().Add<CanvasGroup>();
    const auto meshesBuilt = [] {
        const unsigned before = CanvasDrawer::MeshesBuilt();
        Engine::RunFrame();
        return CanvasDrawer::MeshesBuilt() - before;
    };
    meshesBuilt();
    window.GetTransform().SetLocalScale({0, 1, 1});
    EXPECT_EQ(meshesBuilt(), 1u);
    clock.GetTransform().Translate(kUp);
    EXPECT_EQ(meshesBuilt(), 0u);
    clock.SetColor(kGreen);
    clock.Owner().Get<RectTransform>()->SetSize({30, 30});
    window.Owner().Get<CanvasGroup>()->alpha = 0.5f;
    EXPECT_EQ(meshesBuilt(), 0u);

    window.GetTransform().SetLocalScale(Vector3(1));
    window.Owner().Get<CanvasGroup>()->alpha = 1;
    EXPECT_EQ(meshesBuilt(), 1u);
    EXPECT_EQ(Pixel(100, 50), kGreen) << "as it has become meanwhile";
}

TEST_F(CanvasTest, AChangeRebuildsOnlyTheMeshOfItsOwnCanvas) {
    Transform& layer = Add<Canvas>("layer", {100, 50}, {200, 100}).GetTransform();
    Image& plate = Add<Image>("plate", layer, {20, 20}, {10, 10});
    Add<Image>("other plate", layer, {40, 20}, {10, 10});
    Image& button = AddBox("button", {150, 50}, {20, 20});
    const auto meshesBuilt = [] {
        const unsigned before = CanvasDrawer::MeshesBuilt();
        Engine::RunFrame();
        return CanvasDrawer::MeshesBuilt() - before;
    };
    EXPECT_EQ(meshesBuilt(), 2u);
    EXPECT_EQ(meshesBuilt(), 0u);
    plate.GetTransform().Translate(kUp);
    EXPECT_EQ(meshesBuilt(), 1u);
    plate.GetTransform().SetSiblingIndex(1);
    EXPECT_EQ(meshesBuilt(), 1u);
    plate.Owner().SetActive(false);
    EXPECT_EQ(meshesBuilt(), 1u);
    button.SetColor(kRed);
    EXPECT_EQ(meshesBuilt(), 1u);
}

TEST_F(CanvasTest, WhatIsOffTheScreenIsNotSent) {
    Image& box = AddBox("box", {-11, 50}, {20, 20}, kRed);
    Engine::RunFrame();
    EXPECT_EQ(Drawing::LastCounts().calls, 0);
    box.GetTransform().Translate({3, 0, 0});
    Engine::RunFrame();
    EXPECT_EQ(Pixel(1, 50), kRed);
}

TEST_F(CanvasTest, ACanvasBeforeACameraFillsItsPicture) {
    for (const bool isFlat : {true, false}) {
        SCOPED_TRACE(isFlat);
        eye->orthographic = isFlat;
        eye->GetTransform().SetPosition({3, 4, 5});
        eye->GetTransform().SetEulerDegrees({10, 20, 0});
        canvas->mode = Canvas::Mode::Camera;
        canvas->worldCamera = eye;
        canvas->referenceSize = {100, 50};
        Image& box = AddBox("box", {90, 40}, {20, 20}, kRed);
        // A thing in the world stands before the widgets that it is nearer than.
        Place(Mesh::Square(), &MakeMaterial("Unlit", kGreen), eye->ScreenToWorld({190, 90, 50}), 0,
              Vector3(3))
            .GetTransform()
            .SetRotation(eye->GetTransform().Rotation());
        Engine::RunFrame();
        EXPECT_EQ(canvas->ScaleFactor(), 2);
        EXPECT_EQ(Pixel(162, 62), kRed);
        EXPECT_EQ(Pixel(158, 62), kBlack);
        EXPECT_EQ(Pixel(190, 90), kGreen);
        EXPECT_EQ(PointerTarget::At({162, 62}), &box);
        EXPECT_EQ(PointerTarget::At({158, 62}), nullptr);
        const Vector2 middle = box.Middle().value_or(Vector2(0));
        EXPECT_NEAR(middle.x, 180, 0.01f);
        EXPECT_NEAR(middle.y, 80, 0.01f);
        DestroyNow(&box.Owner());
        DestroyNow(SceneObject::Find("Square"));
    }
}

TEST_F(CanvasTest, ACanvasInTheWorldStandsWhereItsObjectDoes) {
    canvas->mode = Canvas::Mode::World;
    canvas->Owner().SetTag("board");
    eye->Owner().SetTag("MainCamera");
    canvas->Owner().Get<RectTransform>()->SetSizeDelta({4, 2});
    canvas->GetTransform().SetLocalScale(Vector3(1));
    canvas->GetTransform().SetPosition({0, 0, 10});
    Image& box = AddBox("box", {2, 1}, {1, 1}, kRed);
    Engine::RunFrame();
    EXPECT_EQ(Pixel(100, 50), kRed);
    EXPECT_EQ(PointerTarget::At({100, 50}), &box);
    canvas->GetTransform().SetPosition({2, 0, 10});
    Engine::RunFrame();
    EXPECT_EQ(Pixel(100, 50), kBlack);
    EXPECT_EQ(PointerTarget::At({100, 50}), nullptr);
}

TEST_F(CanvasTest, ATapInTheWorldHitsWhatIsSeenThere) {
    eye->Owner().SetTag("MainCamera");
    const auto addSign = [&](const char* name, float distance, const Color& color) -> Image& {
        SceneObject& object = SceneObject::Create(name);
        object.Add<Canvas>().mode = Canvas::Mode::World;
        object.GetTransform().SetPosition({0, 0, distance});
        object.Get<RectTransform>()->SetSizeDelta({4, 2});
        Image& box = Add<Image>("box", object.GetTransform(), {2, 1}, {4, 2});
        box.SetColor(color);
        return box;
    };
    Image& near = addSign("near", 5, kRed);
    Image& far = addSign("far", 10, kGreen);  // later in the tree
    const auto expectSeen = [&](Image* box) {
        Engine::RunFrame();
        EXPECT_EQ(Pixel(100, 50), box == &near ? kRed : box == &far ? kGreen : kBlack);
        EXPECT_EQ(PointerTarget::At({100, 50}), box);
    };
    expectSeen(&near);
    auto& nearCanvas = *near.Owner().GetInParents<Canvas>();
    auto& farCanvas = *far.Owner().GetInParents<Canvas>();
    nearCanvas.sortingOrder = 20'000;
    farCanvas.sortingOrder = 30'000;
    expectSeen(&far);
    nearCanvas.sortingOrder = farCanvas.sortingOrder = std::numeric_limits<int>::max();
    expectSeen(&near);
    nearCanvas.GetTransform().SetPosition({0, 0, -5});
    expectSeen(&far);
    EXPECT_FALSE(near.Middle());
    farCanvas.GetTransform().SetPosition({0, 0, -10});
    expectSeen(nullptr);

    farCanvas.GetTransform().SetPosition({0, 0, 10});
    eye->targetTexture = &Asset::Make<RenderTexture>("monitor", 200, 100, 24);
    Engine::RunFrame();
    EXPECT_EQ(PointerTarget::At({100, 50}), nullptr) << "it is not on the screen";
}

}  // namespace
}  // namespace engine
