/*
 * Builds the scene that the battlefield benchmarks draw: lit and fogged ground with props, and on
 * request warriors, name plates and particle effects. The constructor sets up camera, light and
 * scenery, and the Add methods put more on top. The renderers of tiles and warriors are kept in
 * tiles_ and bodies_, on which baking, plates and the counts of what must be visible rely, so
 * warriors have to be added before their plates. Places come from random_ with a fixed seed, so
 * the same calls in the same order give the same scene. The destructor unloads the bundles and
 * resets the global render settings.
 */
#include "bench/engine/Battlefield.h"

#include <algorithm>
#include <array>
#include <glm/geometric.hpp>

#include "engine/Bindings.h"
#include "engine/anim/StateMachine.h"
#include "engine/asset/Bundle.h"
#include "engine/base/Time.h"
#include "engine/draw/Light.h"
#include "engine/draw/RenderSettings.h"
#include "engine/draw/SkinnedMeshRenderer.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/MeshEffect.h"
#include "engine/ui/RectTransform.h"
#include "tests/engine/draw/Ground.h"
#include "tests/engine/text/SampleFont.h"

namespace engine {

namespace {

// Turns 120 degrees and runs 2 units in a second, so a round takes 3 seconds and 6 units. That is
// a circle with a radius of about 1, which keeps a warrior within about 2 units of its starting
// place.
struct Runner : Component {
    void OnFrame() override {
        Transform& place = GetTransform();
        degrees += 120 * Time::Frame();
        place.SetEulerDegrees({0, degrees, 0});
        place.SetPosition(place.Position() + place.Forward() * (2 * Time::Frame()));
    }
    float degrees = 0;
};

/// On the plate's images; its texts are in another layer.
struct NamePlate : Component {
    void OnLateFrame() override {
        const Vector3 pixel = camera->WorldToScreen(owner->Position() + kUp * 2.2f);
        // The depth that WorldToScreen returns is dropped, to keep the plate flat on the canvas.
        GetTransform().SetPosition({pixel.x, pixel.y, 0});
        // A local position can be copied because AddNamePlates sets up both layers alike under the
        // same root.
        texts->SetLocalPosition(GetTransform().LocalPosition());
    }
    Handle<Camera> camera;
    Handle<Transform> owner;
    Handle<Transform> texts;
};

SceneObject& AddWidget(Transform& parent, Vector2 place, Vector2 size) {
    SceneObject& widget = SceneObject::Create("widget", &parent);
    auto& rect = widget.Add<RectTransform>();
    rect.SetSizeDelta(size);
    rect.SetAnchoredPosition(place);
    return widget;
}

}  // namespace

Battlefield::Battlefield() {
    // Describes the engine's types once in the process, however many battlefields are built.
    [[maybe_unused]] static const bool isDescribed = (DescribeEngine(), true);
    camera_ = &SceneObject::Create("camera").Add<Camera>();
    camera_->fieldOfView = 45;
    camera_->farPlane = 150;
    camera_->GetTransform().SetPosition({0, 15, -21});
    camera_->GetTransform().LookAt({0, 0, 0});
    AddLight();
    AddScenery();
}

Battlefield::~Battlefield() {
    for (const Handle<Bundle>& bundle : bundles_) bundle->Unload(true);
    // The settings are global and refer to this field's sun and lightmap, so they must not outlive
    // it.
    RenderSettings::Current() = {};
}

SceneObject& Battlefield::Load(const std::string& path) {
    bundles_.emplace_back(Bundle::OpenFile("out/package/hot_fix_file/ResFile/" + path + ".velt3d"));
    return *bundles_.back()->Load<SceneObject>(path.substr(path.rfind('/') + 1));
}

// The farthest corner, 12 to the side and 16 ahead, is 20 from the middle. AddScenery keeps its
// tall props out of just that circle, so a change here concerns the radius there too.
Vector3 Battlefield::SomewhereInSight() {
    return {random_.Range(-12.0f, 12.0f), 0, random_.Range(-5.0f, 16.0f)};
}

void Battlefield::AddLight() {
    Light& sun = SceneObject::Create("sun").Add<Light>();
    sun.kind = LightKind::Directional;
    sun.shadows = LightShadows::Soft;
    sun.GetTransform().SetEulerDegrees({45, 40, 0});
    // The sun does not shine as a light of its own; the settings get it as the baked one below.
    sun.SetEnabled(false);
    RenderSettings& settings = RenderSettings::Current();
    settings.bakedSun = &sun;
    settings.ambientMode = AmbientMode::Flat;
    settings.ambientLight = {1, 1, 1, 1};
    settings.lightmaps = {&Ground::Paint(
        256, [](Vector2 at) { return Vector4(0.4f + 0.1f * at.x, 0.45f, 0.5f, 1); })};
    settings.lightmaps[0]->SetFilter(TextureFilter::Linear);
    settings.fog = true;
    settings.fogMode = FogMode::Linear;
    settings.fogStart = 30;
    // The same as the camera's far plane, so things have faded into the fog about where they are
    // cut off. The middle of the field is some 26 from the camera and so lies before the fog's
    // start.
    settings.fogEnd = 150;
    for (int i = 0; i < 8; ++i) {
        SceneObject::Create("lantern").Add<Light>().GetTransform().SetPosition(SomewhereInSight() +
                                                                               kUp * 2.0f);
    }
}

void Battlefield::AddScenery() {
    const auto lightmap = [&](Renderer& renderer) {
        renderer.lightmapIndex = 0;
        // Each renderer gets a tenth of the lightmap in both directions. Offsets end at 0.9, so
        // that the piece stays within the texture.
        renderer.lightmapScaleOffset = {0.1f, 0.1f, random_.Range(0.0f, 0.9f),
                                        random_.Range(0.0f, 0.9f)};
        renderer.OwnMaterial()->SetFloat("_Brightness", 1);  // as after a cutscene
    };
    const Material& layers = Ground::MakeLayers();
    for (int i = 0; i < 25; ++i) {
        const Vector3 place(i % 5 - 2, 0, i / 5 - 2);
        // Leaves out the four corners of the five by five grid: (2, 2) is 2.83 from the middle,
        // while (2, 1) with 2.24 stays. This makes 21 tiles.
        if (glm::length(place) > 2.5f) continue;
        lightmap(*tiles_.emplace_back(&Ground::AddTile(place * Ground::kSide, layers)));
    }
    const Transform& clearing = Load("Model/Scene/Clearing").GetTransform();
    const std::array kinds{"Grass1", "Flowers1", "Grass1", "Boulder1", "Pine1", "Oak1"};
    for (std::size_t i = 0; i < 1000; ++i) {
        const Vector3 place(random_.Range(-70.0f, 70.0f), 0, random_.Range(-70.0f, 70.0f));
        const bool isOnField = glm::length(place) < 20;
        // Within 20 of the middle only the first three kinds are used, so no boulder or tree hides
        // a warrior. Prop 4 is a pine outside, but flowers on the field, since 4 % 3 is 1.
        SceneObject& prop =
            Instantiate(clearing.FindChild(kinds[i % (isOnField ? 3 : kinds.size())])->Owner());
        prop.GetTransform().SetPosition(place);
        lightmap(*prop.Get<MeshRenderer>());
    }
}

void Battlefield::BakeGround() {
    // Works on the tiles that AddScenery has kept; the props are left as they are.
    for (const Handle<Renderer>& tile : tiles_) Ground::Bake(*tile, 512);
}

void Battlefield::DropCoarseForms() {
    // The warriors are copies of one object and share its mesh, so changing the first one's is
    // enough. There must be a warrior already. FewestTriangles counts the full triangles from then
    // on.
    Mesh& body = *bodies_.front()->GetMesh();  // of all of them
    body.coarseTriangles.clear();
    body.Apply();
}

void Battlefield::AddWarriors(int count) {
    SceneObject& warrior = Load("Model/Player/Warrior");
    SceneObject& axe = Load("Model/Weapon/Axe");
    SceneObject& shadow = Load("Effect/SimpleShadow");
    for (int i = 0; i < count; ++i) {
        SceneObject& actor = Instantiate(warrior);
        Transform& place = actor.GetTransform();
        place.SetPosition(SomewhereInSight());
        actor.Add<Runner>().degrees = random_.Range(0.0f, 360.0f);
        actor.Get<StateMachine>()->SetBool(StateMachine::Hash("move"), true);
        // Starts at a random point of the clip, so that the warriors are not all in the same pose.
        actor.Get<StateMachine>()->Play("run", -1, random_.Range(0.0f, 1.0f));
        // The axe hangs from a node of the hand and so follows the animation. The path has to
        // match the bones of the warrior's asset.
        Instantiate(axe,
                    place.FindChild(
                        "Hips/Spine/Chest/Shoulder_R/UpperArm_R/LowerArm_R/Hand_R/RightHandNode"));
        Instantiate(shadow, &place);
        // Keeps the first skinned renderer as the warrior's body and gives it its own material, so
        // that the rim below can differ from one warrior to the next.
        Material& own =
            *bodies_.emplace_back(actor.AllInChildren<SkinnedMeshRenderer>().front().get())
                 ->OwnMaterial();
        own.SetColor("_RimColor", {1, 1, 1, 1});
        own.SetFloat("_RimArea", random_.Range(2.0f, 10.0f));
    }
}

void Battlefield::AddNamePlates() {
    Font& font = LoadSampleFont();
    Transform& root = SceneObject::Create("plates").Add<Canvas>().GetTransform();
    // Two layers keep the images of all plates together and the texts together, instead of
    // alternating them plate by plate.
    Transform& imageLayer = AddWidget(root, {0, 0}, {0, 0}).Add<Canvas>().GetTransform();
    Transform& textLayer = AddWidget(root, {0, 0}, {0, 0}).Add<Canvas>().GetTransform();
    for (std::size_t i = 0; i < bodies_.size(); ++i) {
        Transform& images = AddWidget(imageLayer, {0, 0}, {100, 30}).GetTransform();
        Transform& texts = AddWidget(textLayer, {0, 0}, {100, 30}).GetTransform();
        auto& plate = images.Owner().Add<NamePlate>();
        plate.camera = camera_;
        // The root is the actor that Runner moves; the body itself is only a part below it.
        plate.owner = &bodies_[i]->GetTransform().Root();
        plate.texts = &texts;
        AddWidget(images, {0, 0}, {60, 6}).Add<Image>().SetColor({0.1f, 0.1f, 0.1f, 0.8f});
        // Taken about their centres, the bar reaches from -29 to 19 on a background from -30 to
        // 30, so it looks like a health bar that is not quite full.
        AddWidget(images, {-5, 0}, {48, 4}).Add<Image>().SetColor({0.8f, 0.2f, 0.2f, 1});
        SceneObject& name = AddWidget(texts, {0, 14}, {100, 24});
        auto& label = name.Add<Label>();
        label.Set<&TextSettings::font>(&font);
        label.Set<&TextSettings::anchor>(TextAnchor::MiddleCenter);
        label.SetContent("Warrior " + std::to_string(i));
        name.Add<Outline>();
    }
}

void Battlefield::AddEffects(int count) {
    Texture& glow = Ground::Paint(
        32, [](Vector2 at) { return Vector4(1, 1, 1, 1 - 2 * glm::distance(at, Vector2(0.5f))); });
    struct Layer {
        const char* shader;
        Color tint;
        float rate;
        float size;
    };
    // Flames, sparks and smoke, in this order. With a count of 60 they make 180 particle systems,
    // and the systems of a layer share one material.
    for (const Layer& layer : {Layer{"Additive", {1, 0.5f, 0.1f, 1}, 20, 0.8f},
                               Layer{"Additive", {1, 0.9f, 0.5f, 1}, 15, 0.15f},
                               Layer{"Effect/Alpha Blended", {0.2f, 0.2f, 0.2f, 0.5f}, 5, 1.2f}}) {
        Material& material = Asset::Make<Material>("effect", Shader::Find(layer.shader));
        material.SetMainTexture(&glow);
        material.SetColor("_TintColor", layer.tint);
        // This also makes the places independent of what was added before. Whatever is placed
        // after the effects goes on from this sequence.
        random_ = Random(2);  // the layers stand at the same places
        for (int i = 0; i < count; ++i) {
            auto& particles = SceneObject::Create("effect").Add<ParticleSystem>();
            particles.GetTransform().SetPosition(SomewhereInSight() + kUp);
            particles.SetSharedMaterial(&material);
            particles.loop = true;
            particles.rate = layer.rate;
            particles.size = {layer.size, layer.size};
            particles.speed = {1, 2};
            particles.Restart();
        }
    }
}

int Battlefield::VisibleWarriors() const {
    return static_cast<int>(
        std::ranges::count_if(bodies_, [](const auto& body) { return body->IsVisible(); }));
}

int Battlefield::FewestTriangles() const {
    // Without warriors there is no mesh to look at, and nothing has to be drawn.
    if (bodies_.empty()) return 0;
    const Mesh& body = *bodies_.front()->GetMesh();
    // A warrior may be drawn in its coarse form, so that is what counts if there is one. The lists
    // hold three indices per triangle: 300 bodies with 1,500 indices need at least 150,000
    // triangles. Further lists of the mesh are not counted, which keeps this a lower bound.
    const auto& triangles = body.HasCoarseForm() ? body.coarseTriangles : body.triangles;
    return static_cast<int>(bodies_.size() * triangles.at(0).size() / 3);
}

}  // namespace engine
