#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "core/frame/Singleton.h"
#include "core/time/DateTime.h"
#include "engine/draw/Camera.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Sprite.h"

namespace game {

enum class EntityPKState {
    pks_white = 0,
    pks_yellow = 1,
    pks_gray = 2,
    pks_red = 3,
    pks_clear = 4
};

/// Small services that windows, notices and scripts share: fixed sprites, texts for numbers and
/// times, and the server's chat markup. The instance needs "UIRoot" and the scripts; the static
/// operations on plain texts need neither.
class UIDataMgr : public Singleton<UIDataMgr> {
public:
    using Sprites = std::vector<engine::Handle<engine::Sprite>>;

    static inline std::string ItemSpritePath = "Icon/itemicon/";
    static inline std::string SkillSpritePath = "Icon/skillicon/";
    static inline std::string EmotionSpritePath = "Icon/emotion/";

    Sprites ItemColorSprite;                  // the frames of items, by quality
    std::vector<std::string> CareerNameList;  // by job, from 1
    Sprites panelIconList;                    // for the scripts to fill
    Sprites mNpcStateImg;
    engine::Handle<engine::Sprite> mZS, mFS, mDZ;
    Sprites CareerIcon;
    Sprites CareenIconLogin;
    engine::Handle<engine::RectTransform> mUIRoot;
    DateTime utc;      // 1970-01-01 00:00
    DateTime dtStart;  // the same moment in local time

    engine::Camera* mMainCam() const;

    static engine::Sprite* LoadSprite(const std::string& sprName);
    static engine::Texture* LoadSpriteNew(const std::string& sprName);

    /// Turns the server's tags ([item:1001], [emoticons:e01], ...) into the markup of
    /// `LinkImageText`. A tag that is never closed costs a log line and the whole text.
    static std::string SToCNormalWordsChange(std::string_view msg);
    /// Whether the scripts' word filter changes the text, and what it makes of it.
    static std::pair<bool, std::string> CheckWordIsMaskWord(const std::string& Values);
    /// Cut to the width of 16 Latin letters; others count twice.
    static std::string LoginNameChange(std::string_view strContent);
    static std::string GetMD5(std::string_view sDataIn);

    /// "0K", "12K", "1.5M".
    static std::string GetMemoryString(std::int64_t bytes);
    /// From 10,000 on with a unit word and so many decimals.
    std::string GetCoinNumValue(std::int64_t num, int precision) const;
    std::string GetNumValue(std::int64_t num, int /*length*/) const {
        return GetCoinNumValue(num, 2);
    }

    /// Flag 0 gives hours:minutes, 1 minutes:seconds, any other all three.
    static std::string timeToString(std::int64_t time, int flag);
    /// The largest unit that is not 0, with its name.
    static std::string timeToString(std::int64_t time, bool isCn);
    /// Hours and minutes in words, for flag 1.
    static std::optional<std::string> timeToStringStr(std::int64_t time, std::int16_t flag);
    /// The local time of Unix seconds, as "HH:mm:ss" or as a date.
    std::string GetTime(std::int64_t timeStamp) const;
    DateTime GetTime(std::int64_t timeStamp, bool getTime) const;
    /// The Unix time now, in milliseconds or else in seconds.
    static std::int64_t GetMilliseconds(bool Milliseconds);

    engine::Color GetNameColor(EntityPKState pkstate) const;
    /// Does nothing; scripts call it.
    static void setCareerLightParam(int /*career*/, const engine::Value& /*light*/) {}

    /// Where a widget stands in the space of "UIRoot".
    engine::Vector2 GetItemPos(const engine::RectTransform& iconPos) const;
    /// The pointer, or a point of the screen, in the space of a widget.
    static engine::Vector2 GetRectPos(const engine::RectTransform& rectParent);
    static engine::Vector2 GetRectPos(const engine::RectTransform& rectParent,
                                      engine::Vector3 curPointPos);

private:
    friend class Singleton<UIDataMgr>;
    UIDataMgr();
};

}  // namespace game
