#pragma once

#include <map>
#include <string>

#include "core/frame/Singleton.h"
#include "engine/draw/Camera.h"
#include "engine/draw/assets/RenderTexture.h"
#include "engine/ui/RawImage.h"

namespace game {

/// Textures through which windows show what a camera sees.
class RenderTextureManager : public Singleton<RenderTextureManager> {
public:
    /// Made at the first use of the name.
    engine::RenderTexture& GetRenderTexture(const std::string& strMirrowClass);
    /// From now on the image shows what the camera sees. Nothing happens without both.
    void SetRenderTextrue(engine::RawImage* rawImage, engine::Camera* camera,
                          const std::string& strMirrowClass);
    /// Destroys them all.
    void Clear();

private:
    friend class Singleton<RenderTextureManager>;
    RenderTextureManager() = default;

    std::map<std::string, engine::Handle<engine::RenderTexture>> dicAllTexture_;
};

}  // namespace game
