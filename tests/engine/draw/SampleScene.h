/*
 * Sets up a noon scene from the sample's packed models, with helpers to place figures, aim cameras
 * and save pictures. Load is at the centre: it finds or opens the bundle of an asset, and the
 * other helpers instantiate what it returns. The scene keeps each bundle it opens until its
 * destructor unloads them, so instances must not be used beyond that. The colour functions in
 * front serve tests that compare pixels.
 */
#pragma once

#include <algorithm>
#include <filesystem>
#include <string>
#include <vector>

#include "engine/asset/Bundle.h"
#include "engine/draw/Light.h"
#include "tests/engine/asset/Pack.h"
#include "tests/engine/draw/DrawingTest.h"

namespace engine {

inline Color Rgb(unsigned rgb, float alpha = 1) {
    // Takes one byte and scales it to 0 to 1: 0xFFF0CC becomes 1, 240/255 = 0.94 and 204/255 =
    // 0.8.
    const auto part = [&](int shift) { return static_cast<float>(rgb >> shift & 255) / 255; };
    return {part(16), part(8), part(0), alpha};
}

/// The sum over red, green and blue.
inline float Difference(const Color& a, const Color& b) {
    // Ranges from 0 to 3 for colours within 0 to 1, so limits in tests are for the three channels
    // together. Alpha does not count.
    return std::abs(a.r - b.r) + std::abs(a.g - b.g) + std::abs(a.b - b.b);
}

inline float Brightness(const Color& color) { return (color.r + color.g + color.b) / 3; }

/// The sample's models in the light of noon. What is drawn goes to out/pictures/ below the folder
/// of the project, where the tests are started: look at it.
class SampleScene : public DrawingTest {
protected:
    explicit SampleScene(int width = 1280, int height = 720) : DrawingTest(width, height) {
        sun = &SceneObject::Create("Sun").Add<Light>();
        sun->GetTransform().SetEulerDegrees({40, 38, 0});
        sun->kind = LightKind::Directional;
        sun->color = Rgb(0xFFF0CC);
        sun->intensity = 0.82f;
        RenderSettings& settings = RenderSettings::Current();
        settings.ambientLight = Rgb(0x9DB3D6);
        settings.ambientEquator = Rgb(0x9A96A2);
        settings.ambientGround = Rgb(0x80746C);
        // Loading works this early because the members, bundles_ among them, are ready before the
        // body of the constructor runs.
        settings.sky = Load<Material>("Model/Scene/Sky");
        settings.fog = true;
        settings.fogMode = FogMode::Linear;
        settings.fogStart = 25;
        settings.fogEnd = 330;
        settings.fogColor = Rgb(0xC3DAEA);
        eye->clearFlags = ClearFlags::Sky;
    }
    ~SampleScene() override {
        // Runs before the base class takes down its part, as a derived destructor goes first.
        for (const Handle<Bundle>& bundle : bundles_) bundle->Unload(true);
    }

    /// An asset that is called like its bundle.
    template <class T>
    T* Load(const std::string& path) {
        // Packed on first use and kept for the whole run, though once for each type T, since every
        // instance of a template has its own static.
        static const std::string package = PackSample();
        const std::string resource = "ResFile/" + path;
        // "Model/Scene/Sky" gives the name "Sky" and is looked up as
        // "ResFile/Model/Scene/Sky/Sky". A path without a slash is its own name, as npos + 1 is 0.
        const std::string name = path.substr(path.rfind('/') + 1);
        // Avoids opening a bundle a second time. An asset of another type than T gives null here,
        // which callers that dereference the result must not let happen.
        if (Object* known = Bundle::Find(resource + "/" + name)) return dynamic_cast<T*>(known);
        bundles_.emplace_back(Bundle::OpenFile(package + "/hot_fix_file/" + resource + ".velt3d"));
        return bundles_.back()->template Load<T>(name);
    }

    SceneObject& Add(const std::string& path) { return Instantiate(*Load<SceneObject>(path)); }

    /// With a shadow of that size.
    SceneObject& AddActor(const std::string& path, Vector3 position, float turn, float size = 1) {
        Transform& actor = Add("Model/" + path).GetTransform();
        actor.SetPosition(position);
        actor.SetEulerDegrees({0, turn, 0});
        // As a child of the actor, the shadow follows when the actor is moved.
        SceneObject& shadow = Instantiate(*Load<SceneObject>("Effect/SimpleShadow"), &actor);
        shadow.GetTransform().SetLocalScale(Vector3(size));
        return actor.Owner();
    }

    static Transform& Hand(const SceneObject& figure, const std::string& side) {
        // "Right" gives "R" and a path that ends in "Hand_R/RightHandNode". The figure must have
        // these bones, as the result is dereferenced unchecked.
        const std::string s = side.substr(0, 1);
        return *figure.GetTransform().FindChild("Hips/Spine/Chest/Shoulder_" + s + "/UpperArm_" +
                                                s + "/LowerArm_" + s + "/Hand_" + s + "/" + side +
                                                "HandNode");
    }

    /// A player with the weapons that belong to the body.
    SceneObject& AddHero(const std::string& body, Vector3 position, float turn) {
        // Any body other than Warrior and Mage gets a dagger; the Assassin gets a second one for
        // the left hand.
        const std::string weapon = body == "Warrior" ? "Axe" : body == "Mage" ? "Staff" : "Dagger";
        SceneObject& hero = AddActor("Player/" + body, position, turn);
        Instantiate(*Load<SceneObject>("Model/Weapon/" + weapon), &Hand(hero, "Right"));
        if (body == "Assassin")
            Instantiate(*Load<SceneObject>("Model/Weapon/Dagger"), &Hand(hero, "Left"));
        return hero;
    }

    /// All three, side by side before the gate.
    void AddHeroes() {
        // Tests pick heroes by index, so the order counts: Warrior, Mage, Assassin.
        heroes = {&AddHero("Warrior", {-1.35f, 0, 0.2f}, 165), &AddHero("Mage", {0, 0, 0.9f}, 180),
                  &AddHero("Assassin", {1.3f, 0, 0}, 200)};
    }

    static void Look(Camera& camera, Vector3 from, Vector3 to) {
        // The position comes first, as the direction to the target depends on it.
        camera.GetTransform().SetPosition(from);
        camera.GetTransform().LookAt(to);
    }

    static Camera& AddCamera(Vector3 from, Vector3 to) {
        Camera& camera = SceneObject::Create("Camera").Add<Camera>();
        Look(camera, from, to);
        return camera;
    }

    static void Shoot(const std::string& name) {
        // Draws a fresh frame, so changes made just before are in the picture. The path is
        // relative to the folder the tests run in.
        Engine::RunFrame();
        std::filesystem::create_directories("out/pictures");
        Window::SaveScreenshot("out/pictures/" + name + ".png");
    }

    Handle<Light> sun;
    std::vector<Handle<SceneObject>> heroes;

private:
    std::vector<Handle<Bundle>> bundles_;
};

}  // namespace engine
