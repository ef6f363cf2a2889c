#include "data/player/Bindings.h"

#include "data/player/ClientDefine.h"
#include "data/player/EntityPKClass.h"
#include "data/player/OfflineManager.h"
#include "data/player/PlayerInfoMgr.h"
#include "data/player/RedNodeManager.h"
#include "data/player/RedNotifyManager.h"
#include "data/player/ShenqiMgrFacade.h"
#include "engine/lua/Describe.h"
#include "net/messages/Records.h"

// `getExp` has three results.
using LevelAndExperience = std::pair<std::int32_t, std::pair<std::int64_t, std::int64_t>>;
template <>
inline constexpr int engine::detail::kResults<LevelAndExperience> = 3;

namespace game {

using engine::Describe;

namespace {

using EntityPK = EntityPKClass::EntityPK;

template <class Key>
std::int64_t Attribute(PlayerInfoMgr& player, Key key) {
    return player.getEntityPAttr(key);
}

LevelAndExperience Experience(const PlayerInfoMgr& player) {
    const auto [level, current, next] = player.getExp();
    return {level, {current, next}};
}

std::vector<EntityPK> PkModes() {
    return {EntityPKClass::pkMode.begin(), EntityPKClass::pkMode.end()};
}

void DescribePlayerInfoMgr() {
    using Player = PlayerInfoMgr;
    Describe<Player::InfoChange>("InfoChange")
        .Enumerator("HealthChanged", Player::HealthChanged)
        .Enumerator("DungeonMoney", Player::DungeonMoney)
        .Enumerator("LevelAndExp", Player::LevelAndExp)
        .Enumerator("GeneRemoved", Player::GeneRemoved)
        .Enumerator("MoneyChanged", Player::MoneyChanged)
        .Enumerator("LevelChanged", Player::LevelChanged);
    Describe<Player>("PlayerInfoMgr")
        .StaticProperty<&Player::Instance>("Instance")
        .Static<&Player::getWorldTime>("getWorldTime")
        .Property<&Player::mPlayer, &Player::setPlayer>("mPlayer")
        .Property<&Player::mModelPrefab, &Player::SetModelPlayer>("mModelPrefab")
        .Property<&Player::mPid>("mPid")
        .Property<&Player::mTargetNpc>("mTargetNpc")
        .Property<&Player::InNpcRangeID>("InNpcRangeID")
        .Property<&Player::CanOpenNpcWindow>("CanOpenNpcWindow")
        .Property<&Player::IsCameraAnimation>("IsCameraAnimation")
        .Property<&Player::Attr_Cross_Token>("Attr_Cross_Token")
        .Property<&Player::showPlayer>("showPlayer")
        .Property<&Player::mMoney>("mMoney")
        .Property<&Player::mDiamonds>("mDiamonds")
        .Property<&Player::mBindDiamonds>("mBindDiamonds")
        .Property<&Player::mDesignationIcon>("mDesignationIcon")
        .Method<&Attribute<std::int32_t>>("getEntityPAttr")
        .Method<&Attribute<const std::string&>>("getEntityPAttr")
        .Method<&Experience>("getExp")
        .Method<&Player::getPlayerInfo>("getPlayerInfo")
        .Method<&Player::setPlayerInfo>("setPlayerInfo")
        .Method<&Player::getName>("getName")
        .Method<&Player::getPid>("getPid")
        .Method<&Player::getClass>("getClass")
        .Method<&Player::setPlayerName>("setPlayerName")
        .Method<&Player::getServerName>("getServerName")
        .Method<&Player::getServerId>("getServerId")
        .Method<&Player::setPlayer>("setPlayer")
        .Method<&Player::SetModelPlayer>("SetModelPlayer")
        .Method<&Player::SetShowState>("SetShowState")
        .Method<&Player::getActionAttack>("getActionAttack")
        .Method<&Player::getCurPetID>("getCurPetID")
        .Method<&Player::setCurrentPetId>("setCurrentPetId")
        .Method<&Player::getPetSkills>("getPetSkills")
        .Method<&Player::setEntityAttr>("setEntityAttr")
        .Method<&Player::getEntityAttr>("getEntityAttr")
        .Method<&Player::GetEntityPropId>("GetEntityPropId")
        .Method<&Player::hasEffectBuff>("hasEffectBuff")
        .Method<&Player::setCombatData>("setCombatData")
        .Method<&Player::setEntityStrAttr>("setEntityStrAttr")
        .Method<&Player::GetEntityAttrStr>("GetEntityAttrStr")
        .Method<&Player::GetCombatProp>("GetCombatProp")
        .Method<&Player::GetItemCDTimeByType>("GetItemCDTimeByType")
        .Method<&Player::setSp>("setSp")
        .Method<&Player::setExp>("setExp")
        .Method<&Player::getLvl>("getLvl")
        .Method<&Player::addSceneProp>("addSceneProp")
        .Method<&Player::getSceneProp>("getSceneProp")
        .Method<&Player::AddScenePropStr>("AddScenePropStr")
        .Method<&Player::GetSceneStrProp>("GetSceneStrProp")
        .Method<&Player::clearSceneProp>("clearSceneProp")
        .Method<&Player::getEventData>("getEventData")
        .Method<&Player::addGene>("addGene")
        .Method<&Player::addGeneData>("addGeneData")
        .Method<&Player::rmvGene>("rmvGene")
        .Method<&Player::rmvGeneData>("rmvGeneData")
        .Method<&Player::clearGene>("clearGene")
        .Method<&Player::clearGeneData>("clearGeneData")
        .Method<&Player::ClearGenePartData>("ClearGenePartData")
        .Method<&Player::getGeneTimeById>("getGeneTimeById")
        .Method<&Player::getGeneDataById>("getGeneDataById")
        .Method<&Player::getGeneList>("getGeneList")
        .Method<&Player::OnUpdate>("OnUpdate")
        .Method<&Player::getWorldSignTime>("getWorldSignTime")
        .Method<&Player::GetVoiceUrl>("GetVoiceUrl")
        .Method<&Player::GetRootDownUrl>("GetRootDownUrl")
        .Method<&Player::Init>("Init")
        .Method<&Player::clear>("clear");
}

void DescribePkModes() {
    Describe<EntityPK>("EntityPK")
        .Open()
        .Enumerator("pk_Peace", EntityPK::pk_Peace)
        .Enumerator("pk_Team", EntityPK::pk_Team)
        .Enumerator("pk_Guild", EntityPK::pk_Guild)
        .Enumerator("pk_Red", EntityPK::pk_Red)
        .Enumerator("pk_Any", EntityPK::pk_Any)
        .Enumerator("pk_Faction", EntityPK::pk_Faction)
        .Enumerator("pk_FactionMOnly", EntityPK::pk_FactionMOnly)
        .Enumerator("pk_FactionPOnly", EntityPK::pk_FactionPOnly)
        .Enumerator("pk_GuildMOnly", EntityPK::pk_GuildMOnly)
        .Enumerator("pk_GuildPOnly", EntityPK::pk_GuildPOnly)
        .Enumerator("pk_RedAndDog", EntityPK::pk_RedAndDog)
        .Enumerator("pk_RedOnly", EntityPK::pk_RedOnly)
        .Enumerator("pk_GuildAlly", EntityPK::pk_GuildAlly)
        .Enumerator("pk_QiangZhi", EntityPK::pk_QiangZhi)
        .Enumerator("pk_Server", EntityPK::pk_Server);
    Describe<EntityPKClass>("EntityPKClass")
        .Type<EntityPK>("EntityPK")
        .StaticProperty<&PkModes>("pkMode")
        .Static<&EntityPKClass::PKModeToIdx>("PKModeToIdx")
        .Static<&EntityPKClass::IdxToPKMode>("IdxToPKMode");
}

void DescribeBridges() {
    Describe<OfflineManager>("OfflineManager")
        .Static<&OfflineManager::pressUsePropBtn>("pressUsePropBtn")
        .Static<&OfflineManager::getOfflineTimeText>("getOfflineTimeText");
    Describe<RedNodeManager>("RedNodeManager").Static<&RedNodeManager::SetTran>("SetTran");
    Describe<RedCheckManager>("RedCheckManager");
    Describe<RedNotifyManager>("RedNotifyManager")
        .Static<&RedNotifyManager::config>("config", RedNotifyManager::kDefaultType,
                                           engine::Vector2(0));
    Describe<ShenqiMgrFacade>("ShenqiMgrFacade").Static<&ShenqiMgrFacade::Clear>("Clear");
}

}  // namespace

void DescribePlayerData() {
    DescribePlayerInfoMgr();
    DescribePkModes();
    DescribeBridges();
    Describe<ClientDefine>("ClientDefine").StaticProperty<&ClientDefine::JOB_NAME>("JOB_NAME");
}

}  // namespace game
