/*
 * Pairs C++ names with paths into the scripts' tables and lets such a pair be used as a number. An
 * entry starts with its path alone; the first read goes through FuncIDMgr, and a result is then
 * held in the entry itself. The entries are shared static objects, so a value stored by a lookup
 * or by Set is seen by every later reader. Read and Write give the same access through plain
 * functions, one pair for each entry.
 */
#pragma once

#include <cstdint>
#include <optional>
#include <string>

namespace game {

/// A function id by its path in the scripts' tables. It is asked for at its first use and then
/// kept. While the scripts do not have it, it is -1, which no id is; that is reported once.
class FuncId {
public:
    // Construction asks the scripts for nothing, so entries can exist before the scripts are up.
    // The pointer is kept, not the characters: pass a literal or a text that outlives the object.
    explicit FuncId(const char* path) : path_(path) {}

    // Implicit, so that an entry can stand where a number is expected. Such a use may run the
    // lookup and may give -1, so check for that before using the number as an index or key.
    operator std::int16_t() const { return Get(); }
    std::int16_t Get() const;
    // Replaces the lookup: from here on Get returns this value, even -1, without asking the
    // scripts.
    void Set(std::int16_t id) { id_ = id; }

    /// The id as plain functions, for descriptions.
    template <FuncId& Id>
    static std::int16_t Read() {
        // The entry is a template argument, not a captured value, so the function fits a plain
        // function pointer.
        return Id.Get();
    }
    // Takes a non-const reference to an object with static storage, as the entries of FuncIdDefine
    // are; a local FuncId cannot be used.
    template <FuncId& Id>
    static void Write(std::int16_t id) {
        Id.Set(id);
    }

private:
    const char* path_;
    // Empty until a lookup succeeds or Set is called, which is what makes Get try again. Mutable
    // because Get is const and fills it.
    mutable std::optional<std::int16_t> id_;
    // Stays true after the first failure, so repeated attempts do not flood the log.
    mutable bool isReported_ = false;
};

/// The function ids that the client itself works with: numbers by which server, scripts and client
/// name properties, kinds of skills, items, scenes and the like.
class FuncIdDefine {
public:
    // Being inline, each entry is one object for the whole program, however many sources include
    // this header. None is const, since Set and the templates need to change them.
    static inline FuncId EP_attr_behaviorforbid_data{"EntityProp.attr_behaviorforbid_data"};
    static inline FuncId EP_attr_horse_level{"EntityProp.attr_horse_level"};
    static inline FuncId EP_attr_faction_id{"EntityProp.attr_faction_id"};
    static inline FuncId EP_attr_effect_data{"EntityProp.attr_effect_data"};
    static inline FuncId EP_attr_horse_ride_state{"EntityProp.attr_horse_ride_state"};
    static inline FuncId EP_attr_horse_use_modle{"EntityProp.attr_horse_use_modle"};
    static inline FuncId EP_attr_team_id{"EntityProp.attr_team_id"};
    static inline FuncId EP_attr_guild_id{"EntityProp.attr_guild_id"};
    static inline FuncId EP_attr_move_speed{"EntityProp.attr_move_speed"};
    static inline FuncId EP_attr_pkstate{"EntityProp.attr_pkstate"};
    static inline FuncId EP_dog_model{"EntityProp.dog_model"};
    static inline FuncId EP_attr_attack_speed{"EntityProp.attr_attack_speed"};
    static inline FuncId EP_ZJ_sx_fs{"EntityProp.ZJ_sx_fs"};
    static inline FuncId EP_attr_m_adjust_level{"EntityProp.attr_m_adjust_level"};
    static inline FuncId EP_attr_m_job{"EntityProp.attr_m_job"};
    static inline FuncId EP_attr_m_revive_monster_id{"EntityProp.attr_m_revive_monster_id"};
    static inline FuncId EP_attr_combat_data_num{"EntityProp.attr_combat_data_num"};
    static inline FuncId EP_attr_headposition_level{"EntityProp.attr_headposition_level"};
    static inline FuncId EP_attr_title_pic_on{"EntityProp.attr_title_pic_on"};
    static inline FuncId EP_attr_event_in{"EntityProp.attr_event_in"};
    static inline FuncId EP_attr_shengqi_lib{"EntityProp.attr_shengqi_lib"};
    static inline FuncId EP_EquipAutoFetch{"EntityProp.EquipAutoFetch"};
    static inline FuncId EP_attr_sync_areaid{"EntityProp.attr_sync_areaid"};
    static inline FuncId EP_attr_shengqi_star_lib{"EntityProp.attr_shengqi_star_lib"};
    static inline FuncId EP_attr_item_owner_eid_1{"EntityProp.attr_item_owner_eid_1"};
    static inline FuncId EP_attr_item_owner_eid_end{"EntityProp.attr_item_owner_eid_end"};
    static inline FuncId EP_attr_item_loot_mode{"EntityProp.attr_item_loot_mode"};
    static inline FuncId EP_attr_shengqi_NvShen_lib{"EntityProp.attr_shengqi_NvShen_lib"};
    static inline FuncId EP_attr_shengqi_Mingwang_lib{"EntityProp.attr_shengqi_Mingwang_lib"};
    static inline FuncId EP_player_animation{"EntityProp.player_animation"};
    static inline FuncId EP_player_no_show_skill_eff{"EntityProp.player_no_show_skill_eff"};
    // Only the path takes part in the lookup; the C++ name may differ from it, as here in the case
    // of one letter.
    static inline FuncId EP_Attr_cross_token{"EntityProp.attr_cross_token"};
    static inline FuncId EP_attr_clientForbidtome_data_ex{
        "EntityProp.attr_clientForbidtome_data_ex"};
    static inline FuncId EP_attr_shenqi_develop_use_idx{"EntityProp.attr_shenqi_develop_use_idx"};
    static inline FuncId EP_attr_pkmode{"EntityProp.attr_pkmode"};
    static inline FuncId EP_attr_pet_eid{"EntityProp.attr_pet_eid"};
    static inline FuncId EP_attr_suit_effect_id{"EntityProp.attr_suit_effect_id"};
    static inline FuncId EP_attr_job_jieduan_finish{"EntityProp.attr_job_jieduan_finish"};
    static inline FuncId EP_attr_pet_model_id{"EntityProp.attr_pet_model_id"};
    static inline FuncId EP_attr_m_cant_be_selected{"EntityProp.attr_m_cant_be_selected"};
    static inline FuncId EP_player_animation_id{"EntityProp.player_animation_id"};
    // The prefix SP_ is used for two tables, SkillProp here and SceneProp below, so read the table
    // from the path and not from the prefix.
    static inline FuncId SP_Skill_Lightning{"SkillProp.Skill_Lightning"};
    static inline FuncId SP_skillPositionType_base1{"SkillProp.skillPositionType_base1"};
    static inline FuncId SP_skillPositionType_base3{"SkillProp.skillPositionType_base3"};
    static inline FuncId SP_exetype_revive{"SkillProp.exetype_revive"};
    static inline FuncId SP_skillPositionType_transform_base1{
        "SkillProp.skillPositionType_transform_base1"};
    static inline FuncId SP_scene_cancel_guaji{"SceneProp.scene_cancel_guaji"};
    static inline FuncId SP_Avatar_Walk{"SceneProp.Avatar_Walk"};
    static inline FuncId SP_Avatar_Run{"SceneProp.Avatar_Run"};
    static inline FuncId CP_Forbid_Move{"CombatProp.Forbid_Move"};
    static inline FuncId CP_Forbid_UseItem{"CombatProp.Forbid_UseItem"};
    static inline FuncId CP_Client_Forbid_cant_be_beattack_EX{
        "CombatProp.Client_Forbid_cant_be_beattack_EX"};
    static inline FuncId IP_loot_none{"ItemProp.loot_none"};
    static inline FuncId FP_EquipBase_SendAutoFetchEids{"FuncProp.EquipBase_SendAutoFetchEids"};
    // These are read from the table EntityPK, while EP_attr_pkmode and EP_attr_pkstate above come
    // from EntityProp.
    static inline FuncId PK_Mode_Peace{"EntityPK.pk_Peace"};
    static inline FuncId PK_Mode_Any{"EntityPK.pk_Any"};
    static inline FuncId PK_Mode_QiangZhi{"EntityPK.pk_QiangZhi"};
    static inline FuncId PK_Mode_Server{"EntityPK.pk_Server"};
};

}  // namespace game
