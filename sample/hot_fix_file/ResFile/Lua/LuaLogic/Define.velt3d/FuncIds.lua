-- Function ids: the numbers by which the server, the scripts and the client name the same thing. The
-- client asks for them by table and name. Within a table each one is different, and none that names
-- a property or a kind of item is 0.

-- What the server keeps of every actor.
EntityProp = {
    attr_behaviorforbid_data = 1,
    attr_horse_level = 2,
    attr_faction_id = 3,
    attr_effect_data = 4,
    attr_horse_ride_state = 5,
    attr_horse_use_modle = 6,
    attr_team_id = 7,
    attr_guild_id = 8,
    attr_move_speed = 9,
    attr_pkstate = 10,
    dog_model = 11,
    attr_attack_speed = 12,
    ZJ_sx_fs = 13,
    attr_m_adjust_level = 14,
    attr_m_job = 15,
    attr_m_revive_monster_id = 16,
    attr_combat_data_num = 17,
    attr_headposition_level = 18,
    attr_title_pic_on = 19,
    attr_event_in = 20,
    attr_shengqi_lib = 21,
    EquipAutoFetch = 22,
    attr_sync_areaid = 23,
    attr_shengqi_star_lib = 24,
    attr_item_owner_eid_1 = 25,
    attr_item_owner_eid_end = 26,
    attr_item_loot_mode = 27,
    attr_shengqi_NvShen_lib = 28,
    attr_shengqi_Mingwang_lib = 29,
    player_animation = 30,
    player_no_show_skill_eff = 31,
    attr_cross_token = 32,
    attr_clientForbidtome_data_ex = 33,
    attr_shenqi_develop_use_idx = 34,
    attr_pkmode = 35,
    attr_pet_eid = 36,
    attr_suit_effect_id = 37,
    attr_job_jieduan_finish = 38,
    attr_pet_model_id = 39,
    attr_m_cant_be_selected = 40,
    player_animation_id = 41,
    attack_not_lookat_player = 42,
    attr_bagslot = 43,
    attr_create_role_time = 44,
    attr_goddess_use_stage = 45,
    attr_guild_house_intergration = 46,
    attr_identify = 47,
    attr_is_hookrobot = 48,
    attr_m_cloth = 49,
    attr_m_donot_face_attacker = 50,
    attr_m_revive_monster_time = 51,
    attr_m_weapon = 52,
    attr_m_weapon2 = 53,
    attr_pkvalue = 54,
    attr_player_cloth = 55,
    attr_player_weapon = 56,
    attr_player_weapon2 = 57,
    attr_player_wings = 58,
    attr_skill_sp = 59,
    attr_vip_level = 60,
    player_animation_lib = 61,
    sceneForcePkMode = 62,
    attr_intergration = 63,
    attr_guild_contribution = 64,
    attr_fruit_elite_num = 65,
    attr_fruit_fragment_num = 66,
    attr_fruit_magic_crystal_num = 67,
    revive_window_3 = 68,
    attr_guild_name = 80,  -- these two are texts
    attr_title_name = 81,
    EP_mapunlockeff = 82,
    guide_steps = 83,
    attr_pet_level = 84,
}

-- Where a skill stands on the bar; how it finds its targets (Skill_...); what it does (exetype_...).
SkillProp = {
    skillPositionType_base1 = 1,
    skillPositionType_base3 = 3,
    skillPositionType_role1 = 4,
    skillPositionType_role10 = 13,
    skillPositionType_role14 = 17,
    skillPositionType_end = 18,
    skillPositionType_fly = 19,
    skillPositionType_transform = 20,
    skillPositionType_transform_base1 = 21,
    skillPositionType_transform_base3 = 23,
    skillPositionType_transform_role1 = 24,
    skillPositionType_transform_role3 = 26,
    skillPositionType_transform_end = 27,
    Skill_Lightning = 40,
    exetype_revive = 41,
    Skill_Area = 42,
    Skill_Around = 43,
    Skill_FrontCircular = 44,
    Skill_Rectangle = 45,
    Skill_RectangleAndArea = 46,
    Skill_Sector = 47,
    Skill_Self = 48,
    Skill_SelfCircular = 49,
    Skill_Single = 50,
    exetype_addhp = 51,
    exetype_crit = 52,
    exetype_gene_addhp = 53,
    exetype_gene_damage = 54,
    exetype_miss = 55,
    exetype_damage = 56,
}

-- Kinds of scenes, and how an actor moves.
SceneProp = {
    Avatar_Walk = 1,
    Avatar_Run = 2,
    Avatar_Fly = 3,
    Avatar_FS_Teleport = 4,
    Avatar_ZS_Teleport = 5,
    Avatar_CK_Teleport = 11,
    Avatar_HitBack = 12,
    Avatar_Teleport = 13,
    scene_cancel_guaji = 6,
    scene_2_Client = 7,
    scene_activates_boss = 8,
    sePortal = 9,
    seWorldScene = 10,
    scene_count_down = 20,
}

-- What forbids an actor something, and what the bars show.
CombatProp = {
    Forbid_Move = 1,
    Forbid_UseItem = 2,
    Client_Forbid_cant_be_beattack_EX = 3,
    Forbid_BaseSkill = 4,
    Forbid_MPSkill = 5,
    prop_show_def = 6,
    prop_show_hp = 7,
    prop_show_maxhp = 8,
    prop_show_maxmp = 9,
    prop_show_maxnp = 10,
    prop_show_mp = 11,
    prop_show_np = 12,
}

-- Things that are counted but lie in no bag, bags, and kinds of items. The client also knows the three
-- currencies and the skill points by their numbers, so those are fixed.
ItemProp = {
    Things_exp = 1,
    Things_money = 2,
    Things_diamonds = 3,
    Things_bindDiamonds = 4,
    Things_intergration = 5,
    Things_contribution = 8,
    Things_fruit_elite = 9,
    Things_fruit_fragment = 10,
    Things_fruit_magic_crystal = 11,
    Things_guild_house_intergration = 12,
    Things_skill_sp = 13,
    ItemType_Equip_Wing = 6,
    ItemType_Equip_Cloth = 14,
    ItemType_Equip_Weapon = 15,
    ItemType_Equip_Weapon2 = 16,
    loot_none = 17,
    Bag_Player = 18,
}

-- Requests and notices that go by number (messages 5/378 and 5/381).
FuncProp = {
    EquipBase_SendAutoFetchEids = 1,
    FlyToMap = 2,
    FlyToMapPos = 3,
    HorseRide = 4,
    mapunlockeff = 5,
    save_player_animation_lib = 6,
    popus_SettlementWindows = 7,
    save_guide_step = 20,
    feed_pet = 21,
    sold_for_room = 22,    -- the item, how many, and for how many coins
    PET_changeModel = 30,  -- these three are for game masters
    HorseSetModel = 31,
    PayingMountUnlock = 32,
}

-- Whom a player may attack.
EntityPK = {
    pk_Peace = 0,
    pk_Any = 4,
    pk_QiangZhi = 13,
    pk_Server = 14,
}

-- What a buff shows.
BuffEffectType = {
    BuffEffectType_PlayClip = 1,
    BuffEffectType_PlayEffect = 2,
    BuffEffectType_Sheep = 3,
    BuffEffectType_Stone = 4,
    BuffEffectType_Transform = 5,
}

-- Shapes of the ground that a skill hits.
FuncEnum = {
    Skill_Shape_Circular = 0,
    Skill_Shape_Rectangle = 1,
    Skill_Shape_Sector = 2,
    Skill_Shape_Triangle = 3,
    Skill_Shape_SelfCircular = 4,
}

-- Milliseconds, and distances in cells.
CombatDefine = {
    ClickRange = 5,  -- cells round a tap in which an actor is picked
    SeekerRange = 60,
    AvatarFSTeleportDuration = 300,
}

-- Effects that the client shows by itself.
gdEffectID = {
    effect_daze = 1,
    effect_offline = 2,
}

-- What can be done with an item.
ItemFuncProp = {
    splite_item = 1,
}

-- Scenes that the client knows.
MapID = {
    zxjq01 = 1002,
}
