#pragma once

#include <cstdint>
#include <string>

#include "actor/GhostEnums.h"
#include "engine/base/Math.h"

namespace engine {
class SceneObject;
class Sprite;
}  // namespace engine

namespace game {

class Ghost;

/// The content of a name plate belongs to the hot-update module. Each operation calls the method
/// of the same name in its class "Hotfix.HeadTitleFacade".
class HeadTitleFacade {
public:
    static void SetRandomMsg(Ghost* ghost, const std::string& val);
    static void SetNameObjActive(Ghost* ghost, bool active);
    static void SetName(Ghost* ghost, const std::string& name);
    static void SetOffLineState(Ghost* ghost, bool isShow);
    static void SetNameColor(Ghost* ghost, engine::Color color);
    static void SetHeadPosition(Ghost* ghost, const std::string& title,
                                const std::string& playername, std::int32_t color1);
    static void ShowScore(Ghost* ghost, std::int32_t score, const std::string& icon);
    static void SetGuildName(Ghost* ghost, const std::string& name, bool show);
    static void SetGuildNameState(Ghost* ghost, bool state);
    static void SetDesignation(Ghost* ghost, const std::string& name);
    static void SetDesignationState(Ghost* ghost, bool state);
    static void SetBossOwner(Ghost* ghost, bool isOwner);
    /// Asks the module to look again at what the actor shows. The sample's derives that from the
    /// actor itself and ignores the type; another game's may heed it.
    static void SetShowType(Ghost* ghost, HeadTitleShowType type);
    static void RevertShowType(Ghost* ghost);
    static void SetDeduction(Ghost* ghost, const std::string& txt, bool show);
    static void ShowItemName(Ghost* ghost);
    static void SetNameFontSize(Ghost* ghost, std::int32_t fontSize);
    static void OnPressNpcTalk(Ghost* ghost, engine::SceneObject* npc);
    static void SetServerName(Ghost* ghost, const std::string& svrName);
    /// The fill of the health bar, from 0 to 1.
    static void SetHpAmount(Ghost* ghost, float rate);
    static void SetShowObjName(Ghost* ghost, const std::string& name);
    static void SetNpcShowState(Ghost* ghost, engine::Sprite* spr);
};

}  // namespace game
