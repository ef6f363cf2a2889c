#pragma once

#include <vector>

#include "engine/draw/SkinnedMeshRenderer.h"
#include "render/materials/afterimages/FadInOut.h"

namespace game {

/// Owns all afterimages of the scene: it fades each one out and returns it to the object pool.
class CanYinControl final : public engine::Component {
public:
    /// The registered one; made when the scene's content brings none.
    static CanYinControl& Current();

    /// Whether there is room for an emitter to start.
    bool bCreateCanYinMesh() const;
    /// Returns an inactive pooled object that shows the renderer's present pose.
    engine::SceneObject* GetSkinedMeshObject(const engine::SkinnedMeshRenderer* smr);
    /// Places a pooled object and starts its fade. One that cannot be drawn goes back at once.
    void InitFadeInObj(engine::SceneObject* go, engine::Vector3 position,
                       const engine::Quaternion& rotation, float lifeCycle);
    void Remove(engine::SceneObject* go);
    void Clear();

    void OnCreated() override;
    void OnFrame() override;
    void OnDestroyed() override;

private:
    struct Afterimage {
        engine::Handle<engine::SceneObject> object;
        engine::Handle<FadInOut> fader;
    };

    std::vector<Afterimage>::iterator Find(const engine::SceneObject* object);
    void Release(std::vector<Afterimage>::iterator afterimage);

    engine::Handle<engine::SceneObject> snapshotTemplate_;
    std::vector<Afterimage> afterimages_;
};

}  // namespace game
