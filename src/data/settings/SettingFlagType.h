#pragma once

namespace game {

/// The numbers of the settings that the client itself reads or writes. Scripts may use any other.
class SettingFlagType {
public:
    enum Number : int {
        QualityLevel = 1,  // in memory only: `SystemSetting::quality`
        MusicOn = 101,
        EffectsOn = 102,
        MusicVolume = 103,
        EffectsVolume = 104,
        Performance = 105,  // 1 low, 3 middle, 5 high
        JoystickFollows = 110,
        IsHairScreen = 120,  // the screen has a notch

        // For each character.
        BlockOtherPlayers = 108,
        BlockSmallMonsters = 109,
        BlockOtherPets = 111,
        BlockOtherWings = 112,
        BlockOtherHeadTitle = 113,
        BlockOtherGuildName = 114,
        BlockBossSkillEff = 115,
        BlockLowHpWarning = 116,
        ConfigMaxFps = 117,
        MaxPlayerInScreen = 118
    };
};

}  // namespace game
