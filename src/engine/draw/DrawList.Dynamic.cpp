#include "engine/draw/DrawList.h"

#include "engine/draw/Material.h"
#include "engine/draw/ShaderProgram.h"

namespace engine {

std::optional<DynamicGeometry::Writer> DrawList::AddDynamic(Material* material) {
    const ShaderProgram* program = material != nullptr ? material->Program(false) : nullptr;
    if (program == nullptr) return std::nullopt;
    const bool isShared = program->State().blend == DrawState::Blend::Add;
    const auto [part, isNew] =
        dynamic_.FindOrAdd({isShared ? material : nullptr, place_.sortingOrder});
    if (isNew) {
        // A shared part has no one distance: it goes over the blended things of its queue.
        if (isShared) place_.distance = 0;
        static const Matrix4 kInWorld(1);
        Add(dynamic_.GetMesh(), part, material, kInWorld);
    }
    return dynamic_.Write(part);
}

}  // namespace engine
