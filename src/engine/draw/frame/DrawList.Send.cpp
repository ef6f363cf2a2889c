#include "engine/draw/frame/DrawList.h"

#include <GLES3/gl32.h>

#include <algorithm>
#include <bit>
#include <optional>
#include <utility>

#include "engine/draw/assets/GlName.h"
#include "engine/draw/assets/Mesh.h"
#include "engine/draw/assets/Texture.h"
#include "engine/draw/assets/VertexLayout.h"
#include "engine/draw/frame/ShadowMap.h"
#include "engine/draw/shader/ShaderProgram.h"
#include "engine/post/Graphics.h"
#include "engine/system/Window.h"

namespace engine {

namespace {

constexpr int kBoneTextureWidth = 3 * 256;  // shaders/include/Transform.glsl counts on it
/// A software renderer transforms vertices on the calling thread, and its other threads fill no
/// pixel before a flush. With one after so many triangles they work at the same time.
constexpr int kTrianglesPerFlush = 12'000;

/// Things in the drawing context that all lists use in turn, and counts over all of them.
struct Shared {
    GlName instances{GlName::Kind::Buffer};
    GlName bones{GlName::Kind::Texture};
    int boneTextureHeight = 0;
    DrawList::Counts counts;
    bool isEmpty = false;
};

Shared& TheShared() {
    static Shared& shared = *new Shared;
    return shared;
}

/// Gives the mesh that is bound its instances, from that place in their buffer on.
void BindInstances(std::size_t start) {
    constexpr int kStride = VertexLayout::kInstanceCount * sizeof(Vector4);
    const unsigned buffer = TheShared().instances.get();
    if (Graphics::Features().vertexBindings) {
        glBindVertexBuffer(VertexLayout::kInstance, buffer, static_cast<GLintptr>(start), kStride);
        return;
    }
    glBindBuffer(GL_ARRAY_BUFFER, buffer);
    for (unsigned i = 0; i < VertexLayout::kInstanceCount; ++i) {
        glVertexAttribPointer(VertexLayout::kInstance + i, 4, GL_FLOAT, GL_FALSE, kStride,
                              reinterpret_cast<const void*>(start + i * sizeof(Vector4)));
    }
}

}  // namespace

void DrawList::SendInstances() {
    instances_.clear();
    for (const Key& key : order_) instances_.push_back(items_[key.item].instance);
    glBindBuffer(GL_ARRAY_BUFFER, TheShared().instances.Make());
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(instances_.size() * sizeof(Instance)),
                 instances_.data(), GL_STREAM_DRAW);
}

void DrawList::SendBones() {
    if (boneRows_.empty()) return;
    Shared& shared = TheShared();
    const auto width = static_cast<std::size_t>(kBoneTextureWidth);
    const int height = static_cast<int>((boneRows_.size() + width - 1) / width);
    boneRows_.resize(width * static_cast<std::size_t>(height));
    const bool isNew = !shared.bones;
    glActiveTexture(GL_TEXTURE0 + ShaderProgram::kBoneUnit);
    glBindTexture(GL_TEXTURE_2D, shared.bones.Make());
    if (isNew || height > shared.boneTextureHeight) {
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
        shared.boneTextureHeight = static_cast<int>(std::bit_ceil(static_cast<unsigned>(height)));
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA32F, kBoneTextureWidth, shared.boneTextureHeight, 0,
                     GL_RGBA, GL_FLOAT, nullptr);
    }
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, kBoneTextureWidth, height, GL_RGBA, GL_FLOAT,
                    boneRows_.data());
}

void DrawList::Draw(std::function<void()> afterSky) {
    const auto passSky = [&] {
        if (afterSky) std::exchange(afterSky, nullptr)();
    };
    if (items_.empty()) return passSky();
    std::sort(order_.begin(), order_.end());
    uniforms_.Send();
    SendInstances();
    SendBones();
    if (view_.shadows != nullptr) view_.shadows->Bind(ShaderProgram::kShadowUnit);
    // What a mesh without these has.
    glVertexAttrib4f(VertexLayout::kNormal, 0, 1, 0, 0);
    glVertexAttrib4f(VertexLayout::kColor, 1, 1, 1, 1);

    const Call* last = nullptr;
    std::optional<DrawState> applied;
    bool isReady = false;  // the program, with the material's values
    for (std::size_t begin = 0, end = 0; begin < order_.size(); begin = end) {
        const Item& item = items_[order_[begin].item];
        const Call& call = item.call;
        if (order_[begin].first >> 63 != 0) passSky();
        end = begin + 1;
        while (end < order_.size() && items_[order_[end].item].call == call) ++end;
        if (last == nullptr || last->program != call.program ||
            last->materialKey != call.materialKey || last->texture != call.texture) {
            isReady = call.program->Use() && call.program->SetValues(*item.material, call.texture);
        }
        last = &call;
        if (!isReady) continue;
        if (call.lightmap != nullptr && !call.lightmap->Bind(ShaderProgram::kLightmapUnit))
            continue;
        DrawState state = call.program->State();
        if (call.isTwoSided) state.cull = DrawState::Cull::Off;
        if (applied != state) (applied = state)->Apply();
        DrawCall(call, begin, end - begin);
    }
    glBindVertexArray(0);
    DrawState().Apply();
    passSky();
}

void DrawList::DrawCall(const Call& call, std::size_t first, std::size_t count) {
    Mesh& mesh = *call.mesh;
    mesh.Bind();
    const std::vector<Mesh::Part>& parts = call.isCoarse ? mesh.coarseParts_ : mesh.parts_;
    if (call.part >= parts.size()) return;  // dropped, and the window is another one
    const Mesh::Part& part = parts[call.part];
    if (part.indexes == 0) return;
    static_assert(sizeof(Instance) == VertexLayout::kInstanceCount * sizeof(Vector4));
    BindInstances(first * sizeof(Instance));
    Shared& shared = TheShared();
    glFrontFace(call.isMirrored ? GL_CCW : GL_CW);
    glDrawElementsInstanced(GL_TRIANGLES, shared.isEmpty ? 0 : part.indexes,
                            mesh.hasWideIndexes_ ? GL_UNSIGNED_INT : GL_UNSIGNED_SHORT,
                            reinterpret_cast<const void*>(part.begin), static_cast<int>(count));
    ++shared.counts.calls;
    const int flushes = shared.counts.triangles / kTrianglesPerFlush;
    shared.counts.triangles += part.indexes / 3 * static_cast<int>(count);
    if (shared.counts.triangles / kTrianglesPerFlush > flushes && Window::IsSoftwareRenderer()) {
        glFlush();
    }
}

DrawList::Counts DrawList::TakeCounts() { return std::exchange(TheShared().counts, {}); }
void DrawList::SetEmpty(bool on) { TheShared().isEmpty = on; }

}  // namespace engine
