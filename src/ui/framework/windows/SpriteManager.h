#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "core/frame/Singleton.h"
#include "engine/draw/assets/Texture.h"
#include "engine/scene/Component.h"
#include "engine/ui/Sprite.h"

namespace game {

/// Holds the sprites of a list, which is a template in "ResFile/Images/".
class SpriteManager_Node : public engine::Component {
public:
    std::vector<engine::Handle<engine::Sprite>> SpriteList;
};

/// Images for windows by their plain names: small ones out of lists, which stay once they are
/// loaded, and large ones. What is missing gives a log line and null.
class SpriteManager : public Singleton<SpriteManager> {
public:
    engine::Sprite* GetSprite(const std::string& strSpriteName);

    engine::Texture* GetTexture2D(const std::string& strSpriteName);
    void RmvTexture2D(const std::string& strSpriteName);
    /// A new one from a PNG or JPEG file; blank when that cannot be read.
    static engine::Texture& GetTexture2DByPath(const std::string& filePath);

private:
    friend class Singleton<SpriteManager>;
    using Sprites = std::vector<engine::Handle<engine::Sprite>>;

    SpriteManager() = default;
    const Sprites* Load(const std::string& spriteName, const std::string& templateName);

    std::map<std::string, Sprites> dicAllSprite_;  // by template
    std::set<std::string> setTriedTemplate_;
    std::map<std::string, engine::Handle<engine::Texture>> dicAllBigSprite_;
};

}  // namespace game
