#include <benchmark/benchmark.h>

#include <array>
#include <vector>

#include "bench/engine/Stage.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"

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
        Engine::RunFrame();
        state.counters["calls"] = Drawing::LastCounts().calls;
    }

private:
    Canvas* canvas_ = nullptr;
    std::array<Sprite*, 2> sprites_{};
};

/// 300 widgets, of which so many change their looks and size in each frame.
void BM_Hud(benchmark::State& state) {
    Board board;
    std::vector<Image*> bars;
    for (int i = 0; i < 150; ++i) {
        const Vector2 place(i % 15 * 80 - 560, i / 15 * 60 - 270);
        Image& slot = board.AddImage(board.Root(), place, {70, 50}, 0);
        bars.push_back(&board.AddImage(slot.GetTransform(), {0, 0}, {60, 40}, 1));
        bars.back()->SetKind(Image::Kind::Filled);
    }
    const auto changing = static_cast<std::size_t>(state.range(0));
    board.Run(state, [&](int frame) {
        for (std::size_t i = 0; i < changing; ++i) {
            bars[i]->SetFillAmount(static_cast<float>(frame % 100) / 100);
        }
    });
}
BENCHMARK(BM_Hud)->ArgName("changing")->Arg(0)->Arg(10)->Unit(benchmark::kMicrosecond);

/// 300 name plates of two layers, one with three pictures and one with two, which all move in each
/// frame and change their order ten times in a second.
void BM_NamePlates(benchmark::State& state) {
    constexpr int kPlates = 300;
    Board board;
    Transform& back = Board::AddPlace(board.Root(), {0, 0}, {100, 100}).GetTransform();
    Transform& front = Board::AddPlace(board.Root(), {0, 0}, {100, 100}).GetTransform();
    std::vector<std::array<Transform*, 2>> plates;
    const auto place = [](int plate, int frame) {
        return Vector3(plate * 97 % 1200 - 600 + frame % 50, plate * 61 % 660 - 330, 0);
    };
    for (int i = 0; i < kPlates; ++i) {
        Transform& pictures = Board::AddPlace(back, {0, 0}, {100, 100}).GetTransform();
        Transform& letters = Board::AddPlace(front, {0, 0}, {100, 100}).GetTransform();
        for (int j = 0; j < 3; ++j) board.AddImage(pictures, {0, j * 12}, {80, 10}, 0);
        for (int j = 0; j < 2; ++j) {
            Image& text = board.AddImage(letters, {0, j * 14}, {80, 12}, 1);
            text.SetKind(Image::Kind::Tiled);  // as many squares as a name has letters
        }
        plates.push_back({&pictures, &letters});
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
}
BENCHMARK(BM_NamePlates)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
