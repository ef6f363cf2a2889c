#pragma once

#include <SDL_image.h>

#include <functional>
#include <glm/geometric.hpp>
#include <memory>
#include <string>

#include "tests/engine/draw/SampleScene.h"
#include "tests/engine/draw/Shapes.h"

namespace engine {

/// The stage of the picture tests: the three heroes before the gate, in blue dusk and between warm
/// lanterns.
class DuskScene : public SampleScene {
protected:
    /// A picture as it was saved.
    class Picture {
    public:
        explicit Picture(const std::string& path)
            : surface_(IMG_Load(path.c_str()), &SDL_FreeSurface) {}

        /// From the lower left.
        Color At(int x, int y) const {
            const auto* pixel = static_cast<const std::uint8_t*>(surface_->pixels) +
                                (surface_->h - 1 - y) * surface_->pitch + x * 3;
            return Rgb(unsigned{pixel[0]} << 16 | unsigned{pixel[1]} << 8 | pixel[2]);
        }
        /// Where the camera shows that point of the world.
        Color At(const Camera& camera, Vector3 point) const {
            const Vector3 pixel = camera.WorldToScreen(point);
            return At(std::clamp(ToInt(pixel.x), 0, surface_->w - 1),
                      std::clamp(ToInt(pixel.y), 0, surface_->h - 1));
        }
        SDL_Surface* Surface() const { return surface_.get(); }

    private:
        std::shared_ptr<SDL_Surface> surface_;
    };
    struct Pair {
        Picture off;
        Picture on;
    };

    DuskScene() : SampleScene(960, 540) {
        clearing = &Add("Model/Scene/Clearing");
        AddHeroes();
        Look(*eye, {0.5f, 1.9f, -5.2f}, {0, 1.7f, 3});
        eye->fieldOfView = 50;

        sun->GetTransform().SetEulerDegrees({32, 58, 0});
        sun->color = Rgb(0xB4C4FF);
        sun->intensity = 0.42f;
        sun->shadows = LightShadows::Soft;
        RenderSettings& settings = RenderSettings::Current();
        settings.ambientLight = Rgb(0x5468B0);
        settings.ambientEquator = Rgb(0x4C5288);
        settings.ambientGround = Rgb(0x34304C);
        settings.fogStart = 14;
        settings.fogEnd = 210;
        settings.fogColor = Rgb(0x4A5596);
        settings.sky = &settings.sky->Copy();
        settings.sky->SetColor("_TopColor", Rgb(0x101A46));
        settings.sky->SetColor("_HorizonColor", Rgb(0x8A78B4));
        settings.sky->SetColor("_SunColor", Rgb(0xDCE4FF));
    }

    /// Draws a frame, calls `switchOn`, draws another, and saves both side by side as
    /// out/pictures/NAME.png.
    static Pair ShootPair(const std::string& name, const std::function<void()>& switchOn) {
        const std::string path = "out/pictures/" + name + ".png";
        Shoot(name);
        const Picture off(path);
        switchOn();
        Shoot(name);
        const Picture on(path);

        constexpr int kGap = 8;
        SDL_Rect right{off.Surface()->w + kGap, 0, 0, 0};
        SDL_Surface* both = SDL_CreateRGBSurfaceWithFormat(
            0, right.x + on.Surface()->w, on.Surface()->h, 24, SDL_PIXELFORMAT_RGB24);
        SDL_BlitSurface(off.Surface(), nullptr, both, nullptr);
        SDL_BlitSurface(on.Surface(), nullptr, both, &right);
        IMG_SavePNG(both, path.c_str());
        SDL_FreeSurface(both);
        return {off, on};
    }

    /// Stands a plain grey wall upright so far behind that point, facing the camera. What is
    /// measured at the point then does not depend on the sample's scenery.
    void AddWall(Vector3 subject, float metresBehind, Vector2 size) {
        const Vector3 from = eye->GetTransform().Position();
        const Vector3 middle = subject + glm::normalize(subject - from) * metresBehind;
        const Vector3 foot = middle - kUp * (size.y / 2);
        SceneObject& wall =
            Place(Shapes().Box({size.x, size.y, 0.1f}, Rgb(0x6C6A70)).Make("Plain wall"),
                  &MakeMaterial("Corvane/Diffuse"), foot);
        wall.GetTransform().LookAt({2 * foot.x - from.x, foot.y, 2 * foot.z - from.z});
    }

    Handle<SceneObject> clearing;
};

}  // namespace engine
