#include <benchmark/benchmark.h>

#include <array>
#include <string>
#include <vector>

#include "bench/engine/Stage.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/MeshEffect.h"
#include "tests/engine/text/SampleFont.h"

namespace engine {
namespace {

/// A window with a canvas.
class Board : BenchWindow {
public:
    Board() : BenchWindow(1280, 720) {
        canvas_ = &SceneObject::Create().Add<Canvas>();
        for (Sprite*& sprite : sprites_) {
            Texture& texture = Asset::Make<Texture>("atlas", 8, 12);
            texture.Apply();
            sprite = &Asset::Make<Sprite>("sprite", texture);
        }
    }

    Transform& Root() { return canvas_->GetTransform(); }

    static SceneObject& AddPlace(Transform& parent, Vector2 place, Vector2 size) {
        SceneObject& object = SceneObject::Create("widget", &parent);
        auto& rect = object.Add<RectTransform>();
        rect.SetSizeDelta(size);
        rect.SetAnchoredPosition(place);
        return object;
    }
    Image& AddImage(Transform& parent, Vector2 place, Vector2 size, std::size_t sprite) {
        auto& image = AddPlace(parent, place, size).Add<Image>();
        image.SetSprite(sprites_[sprite]);
        return image;
    }

    /// Frames in which `change` is all that happens.
    template <class F>
    void Run(benchmark::State& state, const F& change) {
        for (int i = 0; i < 3; ++i) Engine::RunFrame();
        int frame = 0;
        for (auto _ : state) {
            change(frame++);
            Canvas::UpdateAll();
            static DrawList& list = *new DrawList;
            list.Start({});
            list.AddSources();
            list.Draw();
        }
        DrawList::TakeCounts();
        Engine::RunFrame();
        state.counters["calls"] = Drawing::LastCounts().calls;
        state.counters["triangles"] = Drawing::LastCounts().triangles;
    }

private:
    Canvas* canvas_ = nullptr;
    std::array<Sprite*, 2> sprites_{};
};

/// 150 slots, each with a bar on it. Returns the bars.
std::vector<Image*> AddHud(Board& board) {
    std::vector<Image*> bars;
    for (int i = 0; i < 150; ++i) {
        const Vector2 place(i % 15 * 80 - 560, i / 15 * 60 - 270);
        Image& slot = board.AddImage(board.Root(), place, {70, 50}, 0);
        bars.push_back(&board.AddImage(slot.GetTransform(), {0, 0}, {60, 40}, 1));
        bars.back()->SetKind(Image::Kind::Filled);
    }
    return bars;
}

/// 300 widgets, of which so many change their looks and size in each frame.
void BM_Hud(benchmark::State& state) {
    Board board;
    const std::vector<Image*> bars = AddHud(board);
    const auto changing = static_cast<std::size_t>(state.range(0));
    board.Run(state, [&](int frame) {
        for (std::size_t i = 0; i < changing; ++i) {
            bars[i]->SetFillAmount(static_cast<float>(frame % 100) / 100);
        }
    });
}
BENCHMARK(BM_Hud)->ArgName("changing")->Arg(0)->Arg(10)->Unit(benchmark::kMicrosecond);

/// 300 name plates under a HUD, of which so many are on the screen. Each has three images in one
/// layer, and an outlined name and guild in another. All move in each frame and change their order
/// ten times in a second.
void BM_NamePlates(benchmark::State& state) {
    constexpr int kPlates = 300;
    const auto onScreen = static_cast<int>(state.range(0));
    Board board;
    Font& font = LoadSampleFont();
    const auto addLayer = [&]() -> Transform& {
        return Board::AddPlace(board.Root(), {0, 0}, {100, 100}).Add<Canvas>().GetTransform();
    };
    const auto addText = [&](Transform& plate, float y, const std::string& text) {
        auto& label = Board::AddPlace(plate, {0, y}, {160, 20}).Add<Label>();
        label.Set<&TextSettings::font>(&font);
        label.Set<&TextSettings::anchor>(TextAnchor::MiddleCenter);
        label.SetContent(text);
        label.Owner().Add<Outline>();
    };
    Transform& back = addLayer();
    Transform& front = addLayer();
    AddHud(board);
    std::vector<std::array<Transform*, 2>> plates;
    const auto place = [&](int plate, int frame) {
        const int left = plate < onScreen ? -600 : 800;
        return Vector3(left + plate * 97 % 1150 + frame % 50, plate * 61 % 640 - 330, 0);
    };
    for (int i = 0; i < kPlates; ++i) {
        Transform& images = Board::AddPlace(back, {0, 0}, {100, 100}).GetTransform();
        Transform& texts = Board::AddPlace(front, {0, 0}, {100, 100}).GetTransform();
        for (int j = 0; j < 3; ++j) board.AddImage(images, {0, j * 12}, {80, 10}, 0);
        addText(texts, 0, "Warrior " + std::to_string(i));
        addText(texts, 16, "[Lanterns]");
        plates.push_back({&images, &texts});
    }
    board.Run(state, [&](int frame) {
        for (int i = 0; i < kPlates; ++i) {
            for (Transform* layer : plates[static_cast<std::size_t>(i)]) {
                layer->SetLocalPosition(place(i, frame));
                if (frame % 6 == 0)
                    layer->SetSiblingIndex(static_cast<std::size_t>(i * 7 % kPlates));
            }
        }
    });
    // Two for each of at least 18 letters.
    if (Drawing::LastCounts().triangles < onScreen * 36) state.SkipWithError("names are missing");
}
BENCHMARK(BM_NamePlates)->ArgName("shown")->Arg(300)->Arg(100)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
