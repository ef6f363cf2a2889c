/*
 * Hands out writers for triangles built for one picture, and enters each new part of the dynamic
 * mesh in the list.
 */
#include "engine/draw/DrawList.h"

#include "engine/draw/Material.h"
#include "engine/draw/RenderQueue.h"
#include "engine/draw/ShaderProgram.h"

namespace engine {

std::optional<DynamicGeometry::Writer> DrawList::AddDynamic(Material* material) {
    // The same variant that Add takes without bones, so no part is opened that Add would turn
    // away.
    const ShaderProgram* program = material != nullptr ? material->Program(/*variant=*/0) : nullptr;
    if (program == nullptr) return std::nullopt;
    const bool isShared = program->State().blend == DrawState::Blend::Add ||
                          material->Queue() == RenderQueue::kEffectBody;
    const auto [part, isNew] =
        dynamic_.FindOrAdd({isShared ? material : nullptr, place_.sortingOrder});
    if (isNew) Add(dynamic_.GetMesh(), part, material, Matrix4(1));
    return dynamic_.Write(part);
}

}  // namespace engine
