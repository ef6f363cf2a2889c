/*
 * Brings the local player into a scene when the server announces his entry: it starts the map
 * load, registers him under his actor id and puts him at the entry position. That position is kept
 * in `entry_`, which PlaceLocalPlayer reads at the moment it runs. A player who does not exist yet
 * is built from a template and placed when the request for his body is answered. An existing one
 * is kept, registered again and placed by a short timer.
 */
#include "actor/registry/GhostMgr.h"

#include "actor/looks/CastSimpleShadow.h"
#include "actor/looks/HorseInfoMgr.h"
#include "actor/looks/OutLookChange.h"
#include "actor/looks/WadingRipples.h"
#include "combat/skills/CameraZoomerForSkill.h"
#include "control/player/PlayerDeriveFacade.h"
#include "control/player/PlayerMoveControl.h"
#include "core/frame/GameStateMgr.h"
#include "core/time/TimeMgr.h"
#include "data/player/PlayerInfoMgr.h"
#include "engine/path/Seeker.h"
#include "engine/physics/Collider.h"
#include "net/messages/SceneMessages.h"
#include "net/socket/Session.h"
#include "net/web/HttpMsgUtils.h"
#include "render/materials/SwitchBodyMaterial.h"
#include "resource/bundles/BundleFile.h"
#include "script/queries/FuncIdDefine.h"
#include "session/GameMain.h"
#include "ui/framework/windows/UIMgr.h"
#include "ui/framework/windows/UINameEnum.h"
#include "world/map/GameMapManager.h"
#include "world/map/GameSceneManager.h"

namespace game {

namespace {

constexpr float kPlacementDelaySeconds = 0.1f;
constexpr const char* kPlacementTimer = "SwitchSceneMovePosition";

// A load in progress or an unchanged scene id needs no window. During a reconnect the window opens
// only if the session has flagged a closed socket that needs a reload; in other states a differing
// id is enough.
bool NeedsLoadingWindow(std::int32_t from, std::int32_t to) {
    const GameState state = GameStateMgr::getState();
    if (state == GameState::Loading || from == to) return false;
    const GameMain* session = GameMain::Instance();
    return state != GameState::Reconnect ||
           (session != nullptr && session->mCurSocketCloseAndNeedReLoad);
}

void StartMapLoad(std::int16_t sceneId) {
    GameSceneManager& scenes = GameSceneManager::Instance();
    const std::int32_t from = scenes.SceneId();
    // The old id is read before SetSceneId overwrites it, and the mode is settled from both ids
    // here, before it is fetched below.
    GameMapManager::checkSwitchSceneMode(from, sceneId);
    if (NeedsLoadingWindow(from, sceneId)) {
        UIMgr::Instance().Open(UINameEnum::LoadWindowUI, UIWindowShowMode::NoNeedBack_HideOther,
                               {sceneId});
    }
    const SwitchSceneMode mode = GameMapManager::getSwitchSceneMode();
    GameMapManager* map = GameMapManager::Instance();
    if (map == nullptr) return;
    // In any other mode the map and the stored scene id stay as they are.
    if (mode != SwitchSceneMode::NormalSwitch && mode != SwitchSceneMode::FastSwitch) return;
    map->mLoadMapFinish = false;
    // Before the scripts hear of the new map, for which they may make some.
    if (mode == SwitchSceneMode::NormalSwitch) map->DestroyInvisibleWalls();
    // LoadMap takes no argument, so the new id must be in place before the call.
    scenes.SetSceneId(sceneId);
    map->LoadMap();
    if (mode == SwitchSceneMode::FastSwitch) GameMapManager::KeepLoadedScene();
}

}  // namespace

void GhostMgr::EnterScene(const MsgMapSelfEnterNotify& entered) {
    if (GameMain* session = GameMain::Instance()) session->OnEnterScene();
    GameSceneManager& scenes = GameSceneManager::Instance();
    // Returns before the player's id, `entry_` or the login data are touched, so a refused scene
    // leaves the earlier registration as it was.
    if (scenes.IsMediationMap(entered.sceneid) || !scenes.CheckExistSceneRes(entered.sceneid)) {
        return;
    }
    StartMapLoad(entered.sceneid);
    // Once the id is the player's, nothing could find or remove another actor that has it.
    if (GetGhostBaseByID(entered.eid) != nullptr) RemoveGhost(entered.eid, 0);

    SetPlayerEid(entered.eid);
    // The remainder keeps the direction within -35 to 35: 40 becomes 4, and -1 stays -1.
    entry_ = {entered.posx, entered.posy, static_cast<std::int16_t>(entered.dir % 36)};
    PlayerInfoMgr& info = PlayerInfoMgr::Instance();
    Session::mLoginCharInfo->sceneid = entered.sceneid;
    info.setPlayerInfo(Session::mLoginCharInfo);
    HttpMsgUtils::PlayerID = Session::mLoginCharInfo->pid;

    // CreateLocalPlayer stores the new object with setPlayer, so later entries take the path
    // below. No timer is started here, because OnLocalBodyLoaded does the placing.
    if (info.mPlayer() == nullptr) return CreateLocalPlayer(entered.eid);
    if (auto* player = info.mPlayer()->Get<Ghost>()) {
        player->SetEID(entered.eid);
        AddGhost(entered.eid, player);
    }
    // The closure captures no position. A RedirectEntry that arrives during the delay therefore
    // decides where the player ends up.
    const auto place =
        TimeInterval::Closure([](const std::string&, float) { Instance().PlaceLocalPlayer(); });
    TimeMgr::Instance().AddTimeInterval(kPlacementTimer,
                                        TimerStruct::Once(kPlacementDelaySeconds, place));
}

void GhostMgr::CreateLocalPlayer(std::int32_t eid) {
    const engine::SceneObject* source = ActorTemplate();
    if (source == nullptr) return;
    engine::SceneObject& object = engine::Instantiate(*source);
    object.SetName("Hero");
    if (auto* collider = object.Get<engine::Collider>()) collider->SetEnabled(false);
    auto& looks = object.GetOrAdd<OutLookChange>();
    looks.UseMaterialForGame(/*withBody=*/true);
    object.Add<engine::Seeker>();
    PlayerInfoMgr::Instance().setPlayer(&object);

    // The pointer and the actor id are set before the Init calls, and the actor is registered
    // before MarkFriends and the body request.
    auto& player = object.Add<PlayerMoveControl>();
    player_ = &player;
    player.EID = eid;
    player.DefaultAnimType = AnimType::AnimComp;
    player.InitCommonComp();
    player.InitPlayer();
    AddGhost(eid, &player);
    MarkFriends();  // of those who were announced first
    object.Add<CameraZoomerForSkill>();
    object.GetOrAdd<CastSimpleShadow>().InitShadow(eid);
    object.Add<WadingRipples>();
    looks.initOutLookInGame(OutLookChange::Callback::To<&GhostMgr::OnLocalBodyLoaded>(this),
                            /*isAsync=*/true, /*isUI=*/false);
}

// Runs as the callback of initOutLookInGame. A null body still leads to the horse data and the
// placement, so the player gets his position even without a model.
void GhostMgr::OnLocalBodyLoaded(engine::SceneObject* body) {
    PlayerMoveControl* player = PlayerDerive();
    if (player == nullptr) return;
    if (body != nullptr) {
        PlayerInfoMgr& info = PlayerInfoMgr::Instance();
        body->GetTransform().SetParent(&player->GetTransform(), /*keepWorld=*/false);
        body->GetTransform().SetLocalPosition(engine::Vector3(0));
        player->SetSwitchBodyMaterial(body->Get<SwitchBodyMaterial>());
        info.SetModelPlayer(body);
        player->OnModelLoaded();
        const std::int64_t suit = info.getEntityPAttr(FuncIdDefine::EP_attr_suit_effect_id);
        OutLookChange::ChangeMaterial(&player->Owner(), static_cast<std::int32_t>(suit));
    } else {
        BundleFile::AskForRepair();  // the scripts name no body, without which he cannot act
    }
    HorseInfoMgr::Instance().InitHorseInfo(playerEid_);
    PlaceLocalPlayer();
}

// Replaces only the coordinates; the direction from the entry message is kept.
void GhostMgr::RedirectEntry(std::int16_t x, std::int16_t y) {
    entry_.x = x;
    entry_.y = y;
}

// Looks at the placement timer alone. Waiting for a first body does not count, as that path starts
// no timer.
bool GhostMgr::IsEntryPending() const {
    return TimeMgr::Instance().CheckHasTimeInterval(kPlacementTimer);
}

void GhostMgr::PlaceLocalPlayer() { OnLoadPlayerModelComp(entry_.x, entry_.y, entry_.dir); }

void GhostMgr::OnLoadPlayerModelComp(std::int16_t x, std::int16_t y, std::int16_t dir) {
    PlayerDeriveFacade::MovePlayerByNet(x, y, dir);
    if (GameStateMgr::getState() == GameState::Reconnect) {
        UIMgr::Instance().PushUIEx(UINameEnum::InGameUI, UIWindowShowMode::HideOther);
    }
}

}  // namespace game
