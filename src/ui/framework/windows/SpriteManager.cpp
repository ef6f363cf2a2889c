#include "ui/framework/windows/SpriteManager.h"

#include <optional>
#include <utility>

#include "core/util/Debuger.h"
#include "core/util/QFileUtils.h"
#include "engine/scene/SceneObject.h"
#include "engine/system/FileAccess.h"
#include "resource/bundles/ResLoadDataManager.h"
#include "resource/bundles/ResourceManager.h"
#include "resource/tables/BigImageSpriteTableManager.h"
#include "resource/tables/SpriteTableManager.h"

namespace game {

engine::Sprite* SpriteManager::GetSprite(const std::string& strSpriteName) {
    const SpriteTableInfo* info = SpriteTableManager::Instance().GetSpriteInfo(strSpriteName);
    if (info == nullptr) {
        Debuger::LogErrorFormat("没有图片{0}", strSpriteName);
        return nullptr;
    }
    const Sprites* sprites = Load(strSpriteName, info->templateName);
    if (sprites == nullptr) return nullptr;
    if (info->index >= 0 && std::cmp_less(info->index, sprites->size())) {
        return (*sprites)[static_cast<std::size_t>(info->index)].get();
    }
    Debuger::LogErrorFormat("预制体{0}中没有图片{0}，请查看是否都是最新", info->templateName);
    return nullptr;
}

const SpriteManager::Sprites* SpriteManager::Load(const std::string& spriteName,
                                                  const std::string& templateName) {
    const auto known = dicAllSprite_.find(templateName);
    if (known != dicAllSprite_.end()) return &known->second;
    if (!setTriedTemplate_.insert(templateName).second) return nullptr;
    engine::Object* asset =
        ResourceManager::Instance().LoadBundle("ResFile/Images/" + templateName);
    if (asset == nullptr) {
        Debuger::LogErrorFormat("图片{0}关联的预制体{1}不存在", spriteName, templateName);
        return nullptr;
    }
    const auto* list = dynamic_cast<const engine::SceneObject*>(asset);
    if (list == nullptr) {
        Debuger::LogErrorFormat("未知错误，图片{0},预制体名{1}", spriteName, templateName);
        return nullptr;
    }
    const auto* node = list->Get<SpriteManager_Node>();
    if (node == nullptr) {
        Debuger::LogErrorFormat("未知错误，图片{0},预制体名{1},预制体生成有误", spriteName,
                                templateName);
        return nullptr;
    }
    return &(dicAllSprite_[templateName] = node->SpriteList);
}

engine::Texture* SpriteManager::GetTexture2D(const std::string& strSpriteName) {
    const auto known = dicAllBigSprite_.find(strSpriteName);
    if (known != dicAllBigSprite_.end() && known->second) return known->second.get();
    const std::string path =
        BigImageSpriteTableManager::Instance().GetSpritePath(strSpriteName).value_or("");
    if (path.empty()) {
        Debuger::LogError("大图的路径获取不到 pic name is :" + strSpriteName);
        return nullptr;
    }
    auto* texture = ResourceManager::Instance().LoadBundle<engine::Texture>(path);
    if (texture == nullptr) {
        Debuger::LogError("大图资源获取失败 检查路径 path：" + path);
        return nullptr;
    }
    dicAllBigSprite_[strSpriteName] = texture;
    return texture;
}

void SpriteManager::RmvTexture2D(const std::string& strSpriteName) {
    if (!dicAllBigSprite_.contains(strSpriteName)) return;
    const auto path = BigImageSpriteTableManager::Instance().GetSpritePath(strSpriteName);
    if (!path || path->empty()) return;
    ResLoadDataManager::Instance().Unload(BundlePath::Of(*path), true);
    dicAllBigSprite_.erase(strSpriteName);
}

engine::Texture& SpriteManager::GetTexture2DByPath(const std::string& filePath) {
    auto& texture = engine::Asset::Make<engine::Texture>(filePath, 1, 1);
    const bool isAllowed = engine::FileAccess::IsAllowed(filePath);
    if (const auto bytes = isAllowed ? QFileUtils::ReadBinary(filePath) : std::nullopt) {
        texture.LoadImage(*bytes);
    } else {
        Debuger::PrintLog("GetTexture2DByPath bytes is null==>" + filePath);
    }
    return texture;
}

}  // namespace game
