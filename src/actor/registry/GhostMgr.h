#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <tuple>
#include <vector>

#include "actor/registry/GhostRegistry.h"
#include "engine/base/Delegate.h"
#include "engine/base/Math.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class Material;
}

namespace game {

class AnimatorHelper;
class DataPacket;
class GhostBase;
class GhostMonster;
class GhostPlayer;
class MsgPacket;
class PlayerMoveControl;
struct MsgEntityMoveNotify;
struct MsgMapMeetMonsterNotify;
struct MsgMapMeetPlayerNotifyEx;
struct MsgMapMeetSkillNotify;
struct MsgMapSelfEnterNotify;
struct MsgSyncEntityLevelupNotify;

/// The actor manager, on the scene object "GhostMgr". It turns the server's scene messages into
/// actors, finds them by entity id (eid) and kind, and removes them. A lookup gives null for an
/// unknown id, and an update for one does nothing. Positions called `cell` are server cells, with
/// the cell's y in z.
class GhostMgr : public engine::Component {
public:
    /// Gets a new flying object and a packet of the skill id (int) and the step (short).
    using FlyingObjCallback = engine::Delegate<void(engine::SceneObject*, std::int32_t)>;

    /// There is always one. It hears the server once start-up has enabled it.
    static GhostMgr& Instance();

    void OnStarted() override;
    void OnDestroyed() override;

    // ---- registry and lookups (GhostMgr.cpp) ----

    /// 0 while the player is in no scene.
    static std::int32_t PlayerEid() { return playerEid_; }
    static void SetPlayerEid(std::int32_t eid) { playerEid_ = eid; }
    /// The local player. It outlives `ClearAllGhost`, which only unregisters it.
    Ghost* Player();
    PlayerMoveControl* PlayerDerive();
    Ghost* FindPlayer() const;

    /// The local player for its id, else a monster, else an actor of any other kind.
    Ghost* GetGhost(std::int32_t id);
    Ghost* GetGhostByID(std::int32_t id) { return GetGhost(id); }
    Ghost* GetGhostWithType(std::int32_t id, GhostType ghostType) const;
    /// Never the local player.
    GhostBase* GetGhostBaseByID(std::int32_t id);
    engine::SceneObject* GetGhostObjByID(std::int32_t id);
    /// A new list, in the order of arrival.
    std::vector<engine::Handle<Ghost>> GetGhostsByType(GhostType ghostType) const;
    /// The same list on every call, filled anew: copy it before calling out.
    const std::vector<engine::Handle<Ghost>>& GetGhosts();
    const GhostRegistry& m_Ghosts() const { return ghosts_; }
    bool CheckHasGhostBySid(std::int32_t sid, GhostType ghosttype) const;
    static bool IsGhostMyself(std::int32_t eid) { return eid == playerEid_; }
    /// True for other players only.
    bool IsGhostPlayer(std::int32_t eid);
    /// True for bosses too.
    bool IsGhostMonster(std::int32_t eid);
    bool CheckGhostIsPet(std::int32_t eid);

    // These call `action(Ghost*)` for each live actor that is registered when they start. The
    // action may add and remove actors. They allocate nothing.
    template <class F>
    void ForeachGhost(const F& action) {
        ghosts_.Foreach(std::nullopt, nullptr, action);
    }
    template <class F>
    void ForeachGhostWithType(GhostType ghostType, const F& action) {
        ghosts_.Foreach(ghostType, nullptr, action);
    }
    template <class F>
    void ForeachGhostWithoutPlayer(const F& action) {
        ghosts_.Foreach(std::nullopt, Player(), action);
    }
    template <class F>
    void ForeachGhostWithTypeWithoutPlayer(GhostType ghostType, const F& action) {
        ghosts_.Foreach(ghostType, Player(), action);
    }

    /// False when an actor of that kind has the id already; the caller still owns `ghost` then.
    bool AddGhost(std::int32_t eid, Ghost* ghost);
    /// Unregisters the actor, which stays visible for `time` seconds.
    void RemoveGhost(std::int32_t id, float time);
    void DelGhost(std::int32_t id, float time) { RemoveGhost(id, time); }
    /// These two only drop the registry's entry.
    void RemoveGhostWithType(std::int32_t id, GhostType ghostType);
    void JustRemoveGhost(GhostType ghostType, std::int32_t eid);
    /// Destroys all actors but the local player, without the events of a removal.
    void ClearAllGhost();
    /// `ClearAllGhost`, and the monster pool and the model bundles too.
    void clear();
    /// Whether this is the bundle of an actor's model, which `clear` unloads.
    bool HasModel(const std::string& bundle) const { return modelBundles_.contains(bundle); }
    /// Shows who is the local player's friend, after a change on the player's side.
    void MarkFriends();
    /// Puts actors and portals on the ground, once the map's heights have loaded.
    void updateGhostPosY();
    static void UpdateGhostPosFunc(Ghost* ghost);

    // ---- server messages (GhostMgr.Messages.cpp) ----

    void HandleMessage_MC_Scene(MsgPacket& netParam);
    void HandleMessage_MC_Quest(MsgPacket& netParam);

    // ---- creation (GhostMgr.Creation.cpp, GhostMgr.LocalPlayer.cpp) ----

    /// For the scripts, which read the server's message about an NPC. `dir` is in degrees.
    void SetMapMeetNPCNotify(const std::string& modelName, std::int32_t staticid, std::int32_t eid,
                             std::int16_t dir, float x, float y);
    /// Gives a monster that has none the model of its kind, at once.
    void LoadMonsterModel(GhostMonster& monster);
    /// The item appears at the boss's cell and flies to its own.
    void CreateDropItem(std::int32_t eid, std::int32_t staticid, std::int16_t count, float posx,
                        float posy, bool isboss, std::int32_t color, float bossposx,
                        float bossposy);
    /// The packet stays the caller's. Its cells: effect (string), target x, y, z (floats), owner
    /// (object, a scene object), skill id (int), step (short).
    void CreateFlyingObj(engine::SceneObject* src, const FlyingObjCallback& func,
                         std::int32_t dataPacketIdx);
    /// Places the local player on a cell.
    void OnLoadPlayerModelComp(std::int16_t x, std::int16_t y, std::int16_t dir);
    /// The server has put the local player on another cell. If the entry into the scene is still to
    /// be carried out, it leads there.
    void RedirectEntry(std::int16_t x, std::int16_t y);
    /// The local player has entered a scene, and still stands where he was in the one before.
    bool IsEntryPending() const;

    // ---- updates by entity id (GhostMgr.Updates.cpp) ----

    void UpdateGhostOutLookByID(std::int32_t id, std::int32_t itemType, std::int32_t sid,
                                std::int32_t status);
    void UpdateGhostSpeedByID(std::int32_t id, std::int32_t speed);
    /// Sets an entity property.
    void UpdateGhostEffectByID(std::int32_t eid, std::int32_t key, std::int64_t data);
    void UpdateGhostEffectByID(std::int32_t id, std::int32_t key, const std::string& effect);
    void UpdateGhostLvLById(std::int32_t id, std::int16_t lvl);
    void UpdateGhostPosByID(std::int32_t id, engine::Vector3 cell, std::int16_t dir);
    void UpdateGhostPosByID(std::int32_t id, std::int32_t dir);
    void UpdateGhostDashPosByID(std::int32_t id, engine::Vector3 cell);
    void UpdateGhostFlyPosByID(std::int32_t id, engine::Vector3 cell);
    void UpdateGhostMonsterPosByID(std::int32_t id, engine::Vector3 cell);
    void UpdateGhostTeleportPosByID(std::int32_t id, engine::Vector3 cell);
    void UpdateGhostAttackByID(std::int32_t skillid, std::int32_t eidsrc, std::int32_t eidtgt,
                               std::int32_t x, std::int32_t y, std::int32_t fuwen, std::int16_t dir,
                               std::int16_t rand);
    void UpdateSummonAttackByID(std::int32_t skillid, std::int32_t eidsrc, std::int32_t eidtgt,
                                std::int16_t rand);
    /// Has the pets and the summon of an actor read its attack speed again.
    void UpdateGhostAtkSpeedByID(std::int32_t id, std::int16_t atkSpeed);
    void CheckSkillWarn(std::int32_t eidSrc, std::int32_t eidtgt, std::int32_t skillid,
                        std::int16_t tx, std::int16_t ty);
    void CreateSkillRange(std::int32_t eidSrc, std::int32_t eidtgt, std::int32_t skillid,
                          std::int32_t shape, std::int16_t tx, std::int16_t ty);
    void UpdateGhostMpById(std::int32_t id, std::int32_t mp);
    void UpdataLastAttackEid(std::int32_t eid, std::int32_t tar_eid);
    void UpdateGhostRealHpById(std::int32_t id, std::int64_t hp);
    /// Shows one hit of the attacker `sid`.
    void UpdateGhostHpByID(std::int32_t id, std::int16_t hitType, float damage, std::int32_t sid,
                           std::int32_t skillid);
    void UpdateGhostMaxHpById(std::int32_t id, std::int64_t maxhp, std::int64_t hp);
    void UpdateGhostMaxMpById(std::int32_t id, std::int32_t maxmp, std::int32_t mp);
    void RefreshNpcTaskState();
    static void RefreshNpcTaskFunc(Ghost* npc);
    /// Sets the style of a damage number. A key of -1 drops all rules below the keys before it.
    void SetFlyNumberInfo(std::int32_t srcGhostType, std::int32_t tarGhostType,
                          std::int32_t attackType, std::int32_t flynumberType);
    /// -1 without a rule.
    std::int32_t GetFlyNumberInfo(std::int32_t srcGhostType, std::int32_t tarGhostType,
                                  std::int32_t attackType) const;

    // ---- visibility (GhostMgr.Visibility.cpp) ----

    void SetVisiblePlayer(bool visible);
    void SetVisibleMonster(bool visible);
    void SetOtherEffectsVisibility(bool isVisible);
    void AddToOtherEffects(engine::SceneObject* go);
    void RemoveFromOtherEffects(engine::SceneObject* go);
    /// The layer of a world effect: it is hidden with the actor that it is bound to, and with the
    /// effects of others, if it is one.
    void ChooseEffectLayer(engine::SceneObject& effect) const;
    /// The object and its direct children only.
    static void RecursivelySetLayer(engine::SceneObject& go, int layer);
    AnimatorHelper* GetAnimarorHelperByEid(std::int32_t eid);
    engine::SceneObject* GetGhostShowModel(std::int32_t eid);

    // ---- quest flight and monster search (GhostMgr.Quests.cpp) ----

    void FlyQuest(std::int32_t sid);
    /// After a flight, which ends with a movement message or with the load of another map.
    void GoOnWithQuest();
    void onSubmitQuest(std::int32_t mQuestSid);
    bool CheckShowFly(std::int32_t sid);
    /// The player has agreed to pay for the flight.
    void CheckDiamondToFly();
    void OnFuncDataResp(const std::shared_ptr<DataPacket>& packet);
    /// `tb` is "npcs" or "monsters".
    bool IsSameTargetPos(std::int32_t Ghostid, const std::string& tb, std::int32_t type);
    std::int32_t FindBestMonsterID();
    void gotoBestMonsterPos();
    void gotoBestMonsterPosByLvlAndDef();
    std::int32_t getGhostAtMapID(std::int32_t Ghostid, const std::string& tb);
    bool checkMonsterInMapExist(std::int32_t Ghostid, const std::string& tb);

    /// The player's settings; new actors are created with them.
    static inline bool IsHidePlayer = false;
    static inline bool IsHideMonster = false;

    engine::Handle<engine::Material> m_MaterialCorpseDissolve;
    engine::Handle<engine::SceneObject> m_AttackTargetIndicator;
    /// Kept for the scripts, who fill the table; the client reads neither.
    std::shared_ptr<engine::LuaTable> itemEidHash;
    engine::Action actionFetch;

    /// The quest that waits to fly; 0 for none.
    std::int32_t nWaitFlySid = 0;
    /// The quest that `GoOnWithQuest` hands to the scripts; 0 for none.
    std::int32_t flySid = 0;
    // The type of that quest, and the map and cell of its target.
    std::int32_t type = 0;
    std::int32_t mapid = 0;
    std::int32_t nPosX = 0;
    std::int32_t nPosY = 0;

private:
    /// Where the server's last enter message puts the local player.
    struct Placement {
        std::int16_t x = 0, y = 0, dir = 0;
    };

    void ExecuteFly();
    void EndFlight();
    void OnBye(std::int32_t eid);
    static float RemovalDelay(Ghost& ghost);
    void OnMove(const MsgEntityMoveNotify& move);
    void OnSpecialMove(const MsgEntityMoveNotify& move);
    template <class Message>
    void OnUseSkill(const Message& use);
    template <class Message>
    void OnHpChange(const Message& change);
    bool ReadHitRates(std::int32_t skill);
    void OnLevelUp(const MsgSyncEntityLevelupNotify& up);

    bool Admit(std::int32_t eid, GhostType kind);
    engine::SceneObject* NewActorObject(const char* tag);
    void MeetPlayer(const MsgMapMeetPlayerNotifyEx& met);
    /// Whoever is back at once is there only once.
    void EndFormerFigure(const GhostPlayer& player);
    void MeetMonster(const MsgMapMeetMonsterNotify& met);
    void MeetSkill(const MsgMapMeetSkillNotify& met);
    using ModelLoaded = std::function<void(engine::Object* asset)>;
    void LoadModel(const std::string& path, bool isCompUnload, ModelLoaded done);
    void LoadMonsterCallBack(engine::Object* obj, GhostMonster& monster, std::int32_t animation);
    static void LoadNpcCallBack(engine::Object* obj, GhostBase& npc);
    std::int32_t NewFlyingObjId();
    /// What every actor starts from; null while its bundle cannot be read.
    engine::SceneObject* ActorTemplate();

    void EnterScene(const MsgMapSelfEnterNotify& entered);
    void CreateLocalPlayer(std::int32_t eid);
    void OnLocalBodyLoaded(engine::SceneObject* body);
    void PlaceLocalPlayer();

    static inline engine::Handle<GhostMgr> instance_;
    static inline std::int32_t playerEid_ = 0;

    GhostRegistry ghosts_;
    engine::Handle<Ghost> player_;
    std::vector<engine::Handle<Ghost>> allGhosts_;
    std::vector<engine::Handle<GhostPlayer>> leavingPlayers_;  // their figures linger
    engine::Handle<engine::SceneObject> actorTemplate_;
    std::set<std::string> modelBundles_;
    Placement entry_;              // where the server wants the local player in this scene
    std::vector<float> hitRates_;  // of the health change that is being handled
    /// By attacker's kind, victim's kind and attack type.
    std::map<std::tuple<std::int32_t, std::int32_t, std::int32_t>, std::int32_t> numberStyles_;
    std::vector<engine::Handle<engine::SceneObject>> otherEffects_;
    bool isFlying_ = false;  // until the server has answered, or the connection is lost
    bool areEffectsVisible_ = true;
};

}  // namespace game
