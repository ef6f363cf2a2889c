/*
 * Collects what one picture shows, sorts it and sends it to OpenGL ES in few calls. Start empties
 * the list, Add appends an item and a sort key that holds its number, and Draw sorts the keys,
 * uploads view, instances and bones, and makes one call for each run of alike items. Instances are
 * written in sorted order, so a place among the keys is also a place in the instance buffer. The
 * buffers, the bone texture, the sources and the counts belong to all lists together, so each Draw
 * writes its data over that of the one before.
 */
#include "engine/draw/DrawList.h"

#include <GLES3/gl32.h>

#include <algorithm>
#include <array>
#include <bit>
#include <glm/geometric.hpp>
#include <glm/matrix.hpp>
#include <memory>
#include <optional>
#include <utility>

#include "engine/base/Time.h"
#include "engine/draw/Frustum.h"
#include "engine/draw/GlName.h"
#include "engine/draw/Light.h"
#include "engine/draw/Material.h"
#include "engine/draw/Mesh.h"
#include "engine/draw/RenderSettings.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/ShaderProgram.h"
#include "engine/draw/VertexLayout.h"
#include "engine/scene/SceneObject.h"

namespace engine {

namespace {

constexpr int kBoneTextureWidth = 1024;

/// Things in the drawing context that all lists use in turn, and counts over all of them.
struct Shared {
    GlName view{GlName::Kind::Buffer};
    GlName instances{GlName::Kind::Buffer};
    GlName bones{GlName::Kind::Texture};
    int boneTextureHeight = 0;
    std::vector<DrawList::Source> sources;
    DrawList::Counts counts;
    bool isEmpty = false;
};

Shared& TheShared() {
    // Never destroyed, so no GL name is released at exit, when the drawing context may be gone.
    static Shared& shared = *new Shared;
    return shared;
}

/// The block of the same name in shaders/include/View.glsl, byte by byte.
struct ViewBlock {
    Matrix4 worldToClip;
    Matrix4 clipToWorld;
    // Eye and time fill 16 bytes together, so the vectors after them stay on multiples of 16; a
    // field put in between would shift all that follows.
    Vector3 eye;
    float time;
    Vector4 sunWay{0};
    Vector4 sunLight{0};
    Vector4 skyLight;
    Vector4 sideLight;
    Vector4 groundLight;
    Vector4 fogColor{0};
    Vector4 fogShape{0, 0, 1, 0};
};

/// How much light there is where a picture shows this colour.
Vector4 LightOf(const Color& color, float intensity) {
    // Squaring approximates the gamma curve of a screen: a colour of 0.5 gives a quarter of the
    // light of 1.
    return Vector4(color.r * color.r, color.g * color.g, color.b * color.b, 0) * intensity;
}

void FillLight(ViewBlock& block, unsigned layers) {
    const RenderSettings& settings = RenderSettings::Current();
    const bool isFlat = settings.ambientMode != AmbientMode::Trilight;
    const auto ambient = [&](const Color& color) {
        return LightOf(isFlat ? settings.ambientLight : color, settings.ambientIntensity);
    };
    block.skyLight = ambient(settings.ambientLight);
    block.sideLight = ambient(settings.ambientEquator);
    block.groundLight = ambient(settings.ambientGround);
    // Without a sun for these layers its way and light stay zero. The way points towards the sun,
    // against its Forward.
    if (const Light* sun = Light::Sun(layers)) {
        block.sunWay = Vector4(-sun->GetTransform().Forward(), 0);
        block.sunLight = LightOf(sun->color, sun->intensity);
    }
}

void FillFog(ViewBlock& block) {
    const RenderSettings& settings = RenderSettings::Current();
    if (!settings.fog) return;
    const Color& color = settings.fogColor;
    block.fogColor = {color.r, color.g, color.b, 0};
    constexpr float kBase = 1.442695f;  // of powers of e to powers of 2
    const float density = settings.fogDensity;
    switch (settings.fogMode) {
        case FogMode::Linear: {
            // Start 100 and end 300 give 1.5 and 0.005: 1.5 - 0.005 * distance is 1 at the start
            // and 0 at the end. The lower bound keeps equal ends from dividing by zero.
            const float length = std::max(settings.fogEnd - settings.fogStart, 0.001f);
            block.fogShape = {0, 0, settings.fogEnd / length, 1 / length};
            break;
        }
        case FogMode::Exponential:
            block.fogShape.x = density * kBase;
            break;
        case FogMode::ExponentialSquared:
            block.fogShape.y = density * density * kBase;
            break;
    }
}

/// A triangle that covers the whole picture.
Mesh& SkyMesh() {
    static const std::unique_ptr<Mesh>& mesh = *new std::unique_ptr<Mesh>([] {
        auto made = std::make_unique<Mesh>();
        made->vertices = {{-1, -1, 0}, {-1, 3, 0}, {3, -1, 0}};
        made->triangles = {{0, 1, 2}};
        made->Apply();
        return made;
    }());
    return *mesh;
}

}  // namespace

void DrawList::Start(const View& view) {
    view_ = view;
    items_.clear();
    order_.clear();
    boneRows_.clear();
    dynamic_.Clear();
    place_ = {};
}

void DrawList::AddSky(Material& material) {
    static const Matrix4 kNowhere(1);
    Add(SkyMesh(), 0, &material, kNowhere);
}

void DrawList::AddRenderers() {
    const Frustum frustum(view_.worldToClip);
    for (Renderer* renderer : Renderer::active_) {
        if ((view_.layers >> renderer->Owner().Layer() & 1) == 0) continue;
        const Bounds bounds = renderer->WorldBounds();
        if (!frustum.Touches(bounds)) continue;
        renderer->isSeen_ = true;
        // Renderer::Draw adds through Add, which reads place_, so it is set first. The last
        // renderer's place stays afterwards; a source that needs another calls SetPlace.
        place_ = {.sortingOrder = renderer->SortingOrder(),
                  .distance = glm::dot(bounds.center - view_.eye, view_.forward)};
        renderer->Draw(*this);
    }
}

void DrawList::AddSource(Source source) {
    std::vector<Source>& sources = TheShared().sources;
    if (std::ranges::find(sources, source) == sources.end()) sources.push_back(source);
}

void DrawList::AddSources() {
    for (const Source source : TheShared().sources) source(*this);
}

void DrawList::AddBone(const Matrix4& toWorld) {
    // Matrices are stored by columns; transposing gives the rows, of which the fourth, 0 0 0 1,
    // need not be sent. Each bone thus takes three texels.
    const Matrix4 rows = glm::transpose(toWorld);
    boneRows_.insert(boneRows_.end(), {rows[0], rows[1], rows[2]});
}

void DrawList::Add(Mesh& mesh, std::size_t part, Material* material, const Matrix4& toWorld,
                   int firstBone) {
    if (material == nullptr || part >= mesh.PartCount()) return;
    ShaderProgram* program = material->Program(firstBone >= 0);
    if (program == nullptr) return;
    const auto number = static_cast<std::uint32_t>(items_.size());
    const bool isMirrored = glm::determinant(glm::mat3(toWorld)) < 0;
    items_.push_back({&mesh, part, material, nullptr, program, &toWorld, firstBone, isMirrored});

    const auto in = [](int value, int bits) {
        return static_cast<std::uint64_t>(std::clamp(value, 0, (1 << bits) - 1));
    };
    // Bit 63 parts the two kinds, so everything up to the sky sorts before everything transparent.
    // In the first kind queue, program and material follow from high bits to low. The material's
    // number becomes unsigned before it is widened, since a negative one would otherwise fill the
    // upper bits with ones.
    Key key{0, 0, number};
    const int queue = place_.queue < 0 ? material->Queue() : place_.queue;
    if (queue <= RenderQueue::kSky) {
        // Equal ones together, and as few changes as can be between the others.
        key.first = in(queue, 15) << 48 | in(program->Number(), 16) << 32 |
                    static_cast<std::uint32_t>(material->InstanceId());
        key.second = std::uint64_t{static_cast<std::uint32_t>(mesh.InstanceId())} << 32 |
                     part << 1 | (isMirrored ? 1 : 0);
    } else {
        // The farthest first. Among positive numbers the bits of floats rise with their values.
        const auto near = ~std::bit_cast<std::uint32_t>(std::max(place_.distance, 0.0f));
        // Adding 16384 lets negative orders fit: -1 becomes 16383 and 0 becomes 16384. Distances 1
        // and 2 have the inverted bits 0xC07FFFFF and 0xBFFFFFFF, so 2 comes first.
        key.first = std::uint64_t{1} << 63 | in(place_.sortingOrder + (1 << 14), 15) << 48 |
                    in(queue, 16) << 32 | near;
        // Equal ones keep the order of their adding, which the sort alone does not promise.
        key.second = number;
    }
    order_.push_back(key);
}

void DrawList::Add(Mesh& mesh, std::size_t part, Material* material, const Matrix4& toWorld,
                   Texture* texture) {
    // Add may turn the thing away; then the last item is another one and must keep its texture.
    const std::size_t count = items_.size();
    Add(mesh, part, material, toWorld);
    if (items_.size() > count) items_.back().texture = texture;
}

bool DrawList::IsSameCall(const Item& a, const Item& b) {
    return a.mesh == b.mesh && a.part == b.part && a.material == b.material &&
           a.texture == b.texture && a.program == b.program && a.isMirrored == b.isMirrored;
}

void DrawList::SendView() const {
    ViewBlock block{.worldToClip = view_.worldToClip,
                    .clipToWorld = glm::inverse(view_.worldToClip),
                    .eye = view_.eye,
                    .time = Time::Game(),
                    .skyLight = {},
                    .sideLight = {},
                    .groundLight = {}};
    FillLight(block, view_.layers);
    FillFog(block);
    glBindBufferBase(GL_UNIFORM_BUFFER, ShaderProgram::kViewBlock, TheShared().view.Make());
    glBufferData(GL_UNIFORM_BUFFER, sizeof(block), &block, GL_STREAM_DRAW);
}

void DrawList::SendInstances() {
    instances_.clear();
    for (const Key& key : order_) {
        const Item& item = items_[key.item];
        const Matrix4 rows = glm::transpose(*item.toWorld);
        instances_.push_back(
            {{rows[0], rows[1], rows[2]}, Vector4(static_cast<float>(item.firstBone), 0, 0, 0)});
    }
    glBindBuffer(GL_ARRAY_BUFFER, TheShared().instances.Make());
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(instances_.size() * sizeof(Instance)),
                 instances_.data(), GL_STREAM_DRAW);
}

void DrawList::SendBones() {
    if (boneRows_.empty()) return;
    Shared& shared = TheShared();
    const auto width = static_cast<std::size_t>(kBoneTextureWidth);
    const int height = static_cast<int>((boneRows_.size() + width - 1) / width);
    // The upload reads whole rows, so the last one is filled up. 400 bones make 1200 texels, which
    // is two rows, and the vector grows to 2048.
    boneRows_.resize(width * static_cast<std::size_t>(height));
    const bool isNew = !shared.bones;
    glActiveTexture(GL_TEXTURE0 + ShaderProgram::kBoneUnit);
    glBindTexture(GL_TEXTURE_2D, shared.bones.Make());
    if (isNew || height > shared.boneTextureHeight) {
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
        // Rounded up to a power of two, so that a few more bones do not need new storage each
        // time: 5 rows reserve 8. It does not shrink.
        shared.boneTextureHeight = static_cast<int>(std::bit_ceil(static_cast<unsigned>(height)));
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA32F, kBoneTextureWidth, shared.boneTextureHeight, 0,
                     GL_RGBA, GL_FLOAT, nullptr);
    }
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, kBoneTextureWidth, height, GL_RGBA, GL_FLOAT,
                    boneRows_.data());
}

void DrawList::Draw(std::function<void()> afterSky) {
    const auto passSky = [&] {
        // Runs at most once, as the exchange leaves it empty: at the first transparent run, or at
        // the end when there is none. Another list drawn in it would overwrite the shared view and
        // instances that the remaining calls read.
        if (afterSky) std::exchange(afterSky, nullptr)();
    };
    if (items_.empty()) return passSky();
    std::ranges::sort(order_, {}, [](const Key& key) { return std::pair(key.first, key.second); });
    SendView();
    SendInstances();
    SendBones();
    glDepthFunc(GL_LEQUAL);
    // What a mesh without these has.
    glVertexAttrib4f(VertexLayout::kNormal, 0, 1, 0, 0);
    glVertexAttrib4f(VertexLayout::kColor, 1, 1, 1, 1);

    const Item* last = nullptr;
    std::optional<DrawState> state;
    bool isReady = false;  // the program, with the material's values
    for (std::size_t begin = 0, end = 0; begin < order_.size(); begin = end) {
        const Item& item = items_[order_[begin].item];
        if (order_[begin].first >> 63 != 0) passSky();
        for (end = begin + 1; end < order_.size(); ++end) {
            if (!IsSameCall(item, items_[order_[end].item])) break;
        }
        if (last == nullptr || last->program != item.program || last->material != item.material ||
            last->texture != item.texture) {
            isReady = item.program->Use() && item.program->SetValues(*item.material, item.texture);
        }
        // Set for an item that failed too, so that the next ones with the same program, material
        // and texture are skipped without another try.
        last = &item;
        if (!isReady) continue;
        // The state starts empty, so the first run applies its own whatever was set before.
        if (state != item.program->State()) (state = item.program->State())->Apply();
        DrawCall(item, begin, end - begin);
    }
    // Keeps later bindings of index buffers from changing the last mesh's vertex array.
    glBindVertexArray(0);
    DrawState().Apply();
    passSky();
}

void DrawList::DrawCall(const Item& item, std::size_t first, std::size_t count) {
    item.mesh->Bind();
    if (item.part >= item.mesh->PartCount()) return;  // dropped, and the window is another one
    const Mesh::Part& part = item.mesh->parts_[item.part];
    if (part.indexes == 0) return;
    Shared& shared = TheShared();
    // The pointers take the buffer that is bound now. This kind of call has no first instance, so
    // they start at the run instead: instance 10, vector 2 lies at 640 + 32 = 672 bytes.
    glBindBuffer(GL_ARRAY_BUFFER, shared.instances.get());
    for (unsigned i = 0; i < VertexLayout::kInstanceCount; ++i) {
        const std::size_t start = first * sizeof(Instance) + i * sizeof(Vector4);
        glVertexAttribPointer(VertexLayout::kInstance + i, 4, GL_FLOAT, GL_FALSE, sizeof(Instance),
                              reinterpret_cast<const void*>(start));
    }
    // A mirroring matrix, such as a scale of -1 on one axis, turns the order of the corners round,
    // so the front side has to change with it.
    glFrontFace(item.isMirrored ? GL_CCW : GL_CW);
    // With isEmpty the call goes out without indexes, yet the counts below rise as if it were
    // drawn.
    glDrawElementsInstanced(GL_TRIANGLES, shared.isEmpty ? 0 : part.indexes,
                            item.mesh->hasWideIndexes_ ? GL_UNSIGNED_INT : GL_UNSIGNED_SHORT,
                            reinterpret_cast<const void*>(part.begin), static_cast<int>(count));
    ++shared.counts.calls;
    shared.counts.triangles += part.indexes / 3 * static_cast<int>(count);
}

DrawList::Counts DrawList::TakeCounts() { return std::exchange(TheShared().counts, {}); }
void DrawList::SetEmpty(bool on) { TheShared().isEmpty = on; }

}  // namespace engine
