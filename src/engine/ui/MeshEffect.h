#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/VertexBuilder.h"

namespace engine {

/// Changes the finished mesh of the graphic on its object; several work in the order of adding.
class MeshEffect : public Component {
public:
    virtual void ModifyMesh(VertexBuilder& builder) = 0;

    void OnEnabled() override { Changed(); }
    void OnDisabled() override { Changed(); }

protected:
    /// The mesh is made anew before the next frame.
    void Changed();
};

class DropShadow : public MeshEffect {
public:
    Vector2 Distance() const { return distance_; }
    void SetDistance(Vector2 distance);
    const engine::Color& Color() const { return color_; }
    void SetColor(const engine::Color& color);

    void ModifyMesh(VertexBuilder& builder) override;

protected:
    /// Copies what stands there, in one colour, behind it.
    void AddBehind(VertexBuilder& builder, const std::vector<Vector2>& offsets) const;

private:
    Vector2 distance_{1, -1};
    engine::Color color_{0, 0, 0, 0.5f};
};

/// A rim of one colour around the graphic.
class Outline : public DropShadow {
public:
    void ModifyMesh(VertexBuilder& builder) override;
};

}  // namespace engine
