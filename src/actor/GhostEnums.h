#pragma once

#include <cstdint>

// Scripts know these enumerations by their exact names, the misspelt ones too.
namespace game {

/// The kinds under which `GhostMgr` files actors.
enum class GhostType : std::int32_t {
    GHOST_TYPE_NPC = 500,
    GHOST_TYPE_PLAYER = 501,
    GHOST_TYPE_MONSTER = 502,
    GHOST_TYPE_MAP_ITEM = 503,
    GHOST_TYPE_SLAVE = 504,
    GHOST_TYPE_PLANT = 506,
    GHOST_TYPE_COLLECTION = 507,
    GHOST_TYPE_SKILL = 509,
    GHOST_TYPE_PET = 510,
    GHOST_TYPE_MINE = 511,
    GHOST_TYPE_SKILL_BIND = 512,
    GHOST_TYPE_MG = 513,         // a boss
    GHOST_TYPE_TOMBSTONE = 514,  // counts down to a boss's revival
    GHOST_TYPE_FLYINGOBJ = 515,
    GHOST_TYPE_SUMMON = 516,
    GHOST_TYPE_MY_PET = 517,
    GHOST_TYPE_SHENQI = 518,
    GHOST_TYPE_MY_SHENQI = 519,
    GHOST_TYPE_THIS = 999,  // the local player, only in the table of damage numbers
    GHOST_TYPE_UNKNOWN = 1000,
};

/// Bit numbers in `m_State`.
enum class GhostStateType : std::int32_t {
    Offline = 0,
    Hide = 1,
    Die = 2,
    Alive = 3,
    SkillCantMove = 4,
    Translate = 5,
    CancelAttack = 6,
    Collect = 7,
    Flying = 8,
    Invisible = 9,
    SettingHide = 10,
    PlayerDieHidePet = 11,
    Jumping = 12,
    BlockingInPut = 13,
    ChatWithNpc = 14,
};

/// Bit numbers in `m_CombatState`.
enum class CombatState : std::int32_t { Attacking = 0, Start = 1, Linked = 2 };

enum class GhostActionType : std::int32_t {
    Idle = 1,
    Run = 2,
    Attack = 3,
    Damage = 4,
    Die = 5,
    Hide = 6,
    Dize = 7,  // dazed
    Appear = 8,
    Ride = 9,
    Revive = 10,
    Other = 20,  // a buff plays its own clip
};

enum class GhostCantMoveReason : std::int32_t {
    OnSkill = 1,
    OnGuide = 2,
    OpenFunc = 3,
    DuplicatePre = 4,
    PlayerDie = 5,
    Dizziness = 6,
    OnFlyMap = 7,
    ConfirmQuitDup = 8,
    FirstChapter = 9,
    CameraAnim = 10,
    ShenqiOpen = 11,
    TransformCG = 12,
    Jumping = 13,
    Appear = 14,
};

enum class GhostShowType : std::int32_t { GameObject = 0, Model = 1, HeadTitle = 2, All = 3 };

enum class GhostCompType : std::int32_t {
    Invalid = -1,
    HeadTitleFunction = 1,
    ModelHide = 2,
    GhostCache = 3,
    CombatSys = 4,
    BufferEft = 5,
    BasicInfo = 6,
    AutoSelect = 7,
    AutoSeeker = 8,
    AutoChecker = 9,
    Animator = 10,
    Movememt = 11,
    Animation = 12,
    RandomMsg = 13,
    GhostLeap = 14,
    SeekerTarget = 15,
    HeadTitleBase = 16,
};

/// What drives an actor's state machine: parameters (`AnimComponent`) or clip names
/// (`AnimatorHelper`).
enum class AnimType : std::int32_t { AnimComp = 0, AnimHelper = 1 };

enum class HealthInfoType : std::int32_t {
    None = 0,
    RealHp = 1,
    RealMp = 2,
    RealNp = 3,
    MaxHp = 4,
    MaxMp = 5,
    MaxNp = 6,
    CacheHp = 7,
};

enum class MovementType : std::int32_t { None = 0, IDLE = 1, STATIC = 2, SEEKER = 3, MANUAL = 4 };

enum class ManualOperType : std::int32_t { Move = 0, UseSkill = 1, ClickTarget = 2 };

/// The styles of damage numbers.
enum class FontType : std::int32_t {
    Normal = 0,
    Critical = 1,
    DOT = 2,
    Damage = 3,
    Miss = 4,
    Heal = 5,
    Pet = 6,
};

enum class HeadTitleShowType : std::int32_t { None = 0, OnlyName = 1, OnlyHp = 2, All = 3 };

}  // namespace game
