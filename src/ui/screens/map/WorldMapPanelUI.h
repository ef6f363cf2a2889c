#pragma once

#include <cstdint>
#include <map>

#include "engine/scene/SceneObject.h"
#include "engine/tween/Tween.h"
#include "engine/ui/RectTransform.h"
#include "script/queries/MapWindowFunc.h"
#include "ui/framework/windows/BaseUI.h"

namespace game {

/// The world map: a block for each scene, and a marker that bobs over the player's. A tap on a
/// block says what it takes to go there, or asks; after a yes the marker travels, and then the
/// server is asked for the flight. Shown with (any, "PlayUnBlockEffect", map id) it plays that
/// block's unlock effect.
class WorldMapPanelUI final : public BaseUI {
public:
    static constexpr float tarMoveSpeed = 2;  // seconds of the marker's travel

    void OnShow(const engine::Args& param) override;
    void OnHide() override;

    void InitMap();
    void CreateWorldBlock();
    void SetMapBlock(std::int32_t mapKey, const engine::SceneObject* obj);
    void ClearMapData();

    void OnDownBlock(engine::SceneObject* go, engine::Vector2 position, int id);
    void OnExitBlock(engine::SceneObject* go, int id);
    void OnEnterBlock(engine::SceneObject* go, int id);
    void OnClickBlock(engine::SceneObject* go, int id = 0);

    /// Bobs to that height above the marker's rest, and from there to the opposite one.
    void MoveTarget(float offSetY);
    void SetTargetPosition();
    /// The marker's present rest for a scene without a block.
    engine::Vector2 GetTargetMapPosition(std::int32_t mapId) const;
    void GoMapFunc(std::int64_t intanceId);
    static void SendServerMessage(std::int16_t func_id, std::int64_t intanceId);

    // Of the template.
    engine::Handle<engine::RectTransform> MapBlockRoot_Img, MapBlockRoot_Txt;
    engine::Handle<engine::SceneObject> playerTarget;
    /// While set, the travel goes on with the current quest in place of a flight.
    bool NeenContineQuest = false;

private:
    struct Block {
        WorldMapDataInfo info;
        engine::Handle<engine::SceneObject> item, item_txt;
    };

    /// Returns false when there is nothing to play.
    bool PlayUnlockEffect(std::int32_t mapId);
    void DressBackground(const Block& block) const;
    void DressBlock(const Block& block) const;
    void PlaceMarker();
    void AskToTravel(const WorldMapDataInfo& info);
    void Arrive(std::int64_t mapId);
    void StopBobbing();

    std::map<std::int32_t, Block> blocks_;  // by map id
    engine::Vector2 markerRest_{0};
    engine::Tween::Pointer bobTween_;
    bool isTravelling_ = false;  // until the panel hides
    std::int32_t chosenMap_ = 0;
};

}  // namespace game
