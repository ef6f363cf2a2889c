#pragma once

#include <array>
#include <initializer_list>
#include <string>

#include "debug/gm/GMChildPanelBase.h"
#include "engine/scene/SceneObject.h"

namespace game {

/// The page of the GM panel whose buttons each send a fixed batch of commands, to equip a test
/// character. The item ids and command words are the server's.
class GMSuitPanel final : public GMChildPanelBase {
public:
    void OnCreated() override;
    void OnEnabled() override { OnHide(); }
    void OnShow() {}
    /// Ends the wait between two kits.
    void OnHide();

    // After one of these, all of them are refused for three seconds.
    void OnClickHorse() { SendKit({{40600, 40622}, {40014, 40021}, {40104, 40111}}, 10); }
    void OnClickPet() { SendKit({{50002, 50018}}, 10); }
    void OnClickTreasure() { SendKit({{30000, 30036}}, 10); }
    void OnClickWingMat() { SendKit({{40052, 40055}}, 10); }
    void OnClickWing_Zhanshi() { SendKit({{14010101, 14010101}}, 2); }
    void OnClickWing_Fashi() { SendKit({{14010102, 14010102}}, 2); }
    void OnClickWing_Cike() { SendKit({{14010103, 14010103}}, 2); }
    void OnClickSuit_Zhanshi() { SendKit({{11014821, 11014837}}, 1); }
    void OnClickSuit_Fashi() { SendKit({{12014821, 12014837}}, 1); }
    void OnClickSuit_Cike() { SendKit({{13014821, 13014837}}, 1); }

    void OnClickGetSoul();
    void OnClickOpenPet();
    void OnClickOpenHorse();
    void OnClickGodMonster();
    /// Makes a complete high-level character, in three steps over five seconds.
    void OnClickMakeRole();

    static void SendMsgByFuncid(const std::string& funcid, int datax, int datay);
    engine::Routine WaitClick();

    engine::Handle<engine::SceneObject> horse, pet, treasure, wingmat;
    engine::Handle<engine::SceneObject> wing_zhanshi, wing_fashi, wing_cike;
    engine::Handle<engine::SceneObject> suit_zhanshi, suit_fashi, suit_cike;
    engine::Handle<engine::SceneObject> make_role, get_soul, open_horse, open_pet, get_godmonster;
    engine::Handle<engine::Label> tips;
    bool isClick = false;  // while kits are refused
    std::array<int, 3> jobWeaponId{14010301, 14010302, 14010303};

private:
    struct ItemRange {
        int first;
        int last;
    };

    void SendKit(std::initializer_list<ItemRange> items, int count);
    void Tell(const char* text) const;
};

}  // namespace game
