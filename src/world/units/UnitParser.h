#pragma once

#include <memory>

#include "engine/base/Object.h"

namespace engine {
class SceneObject;
}

namespace game {

class BinaryReader;
class BinaryWriter;
class GameObjectUnit;

/// The part of a scene unit that depends on its type. This one, of general units, has no data.
/// Streaming calls only `Read` and `Destroy`; the rest serves authoring.
class UnitParser {
public:
    virtual ~UnitParser() = default;

    virtual void Read(BinaryReader&) {}
    virtual void Write(BinaryWriter&) const {}
    /// Takes over the settings of the unit's instance.
    virtual void Update(engine::SceneObject&) {}
    virtual void Destroy() { unit = nullptr; }
    virtual bool SpecialStorage() const { return false; }
    /// The copy belongs to no unit.
    virtual std::unique_ptr<UnitParser> Clone() const { return std::make_unique<UnitParser>(); }
    /// An instance from the object pool; null when the model is no scene object.
    virtual engine::SceneObject* InstantiatePool(engine::Object* model);

    engine::Handle<GameObjectUnit> unit;

protected:
    /// Gives the instance a sphere's mesh, by which an author can pick it.
    static void MakeSphere(engine::SceneObject& ins);
};

class EffectParser final : public UnitParser {
public:
    std::unique_ptr<UnitParser> Clone() const override { return std::make_unique<EffectParser>(); }
};

class NPCParser final : public UnitParser {
public:
    bool SpecialStorage() const override { return true; }
    std::unique_ptr<UnitParser> Clone() const override { return std::make_unique<NPCParser>(); }
};

class AmbienceSphereParser final : public UnitParser {
public:
    std::unique_ptr<UnitParser> Clone() const override {
        return std::make_unique<AmbienceSphereParser>();
    }
    /// Makes the instance a sphere with an `AmbienceSampler`.
    engine::SceneObject* InstantiatePool(engine::Object* model) override;
};

}  // namespace game
