/*
 * Gathers helpers for chat text, names, numbers, times, colours and screen positions around one
 * shared instance. A chat message runs through ConvertTags once for each kind of tag, then its
 * word anchors go through ColoredWords, and a failure on the way ends in a log entry and an empty
 * text. The time texts split their seconds with Duration, while clock times and dates are added to
 * a local epoch. The constructor loads sprites and career names once; later calls read these
 * members or ask the managers and scripts directly.
 */
#include "ui/framework/text/UIDataMgr.h"

#include <fmt/format.h>

#include <algorithm>
#include <chrono>

#include "core/util/Debuger.h"
#include "core/util/NumberForm.h"
#include "engine/base/Hash.h"
#include "engine/base/Text.h"
#include "engine/base/Time.h"
#include "engine/system/Input.h"
#include "engine/ui/Canvas.h"
#include "script/extensions/CheckPointerOverObject.h"
#include "script/queries/LanguageMnager.h"
#include "script/queries/Query.h"
#include "ui/framework/text/LinkMarkup.h"
#include "ui/framework/windows/SpriteManager.h"
#include "ui/framework/windows/UIRootManager.h"

namespace game {

namespace {

// Adds one entry per name in the given order, so callers can rely on the index, as the constructor
// does with CareerIcon.
UIDataMgr::Sprites LoadSprites(std::string_view prefix,
                               std::initializer_list<std::string_view> names) {
    UIDataMgr::Sprites sprites;
    for (const std::string_view name : names) {
        sprites.emplace_back(UIDataMgr::LoadSprite(fmt::format("{}{}", prefix, name)));
    }
    return sprites;
}

// With a local offset of two hours this is 1970-01-01 02:00, so adding Unix seconds gives local
// clock time. One offset serves whatever timestamp is added.
DateTime LocalEpoch() { return DateTime::FromUnixSeconds(engine::Time::LocalOffset({}).count()); }

/// One kind of the server's tags, and what stands before and behind its data afterwards.
struct ChatTag {
    std::string_view head, opening, closing;
    bool mayStayOpen = false;
};

// The data goes between opening and closing: [emoticons:e01] becomes <quad name=e01 size=28
// width=1 />. The no-break space in the anchors is part of the form that kWords looks for, so an
// ordinary space would not do.
constexpr ChatTag kChatTags[] = {{"[words:", "<a\u00A0hrefW=", "></a>", /*mayStayOpen=*/true},
                                 {"[emoticons:", "<quad name=", " size=28 width=1 />"},
                                 {"[videoicons:", "<quad name=", " size=0 width=1 />"},
                                 {"[position:", "<a\u00A0hrefP=", "></a>"},
                                 {"[item:", "<a\u00A0hrefI=", "></a>"},
                                 {"[requestteam:", "<a\u00A0hrefT=", "></a>"}};

std::string ConvertTags(std::string_view text, const ChatTag& tag) {
    std::string result;
    // Finished parts move to result and text shrinks past the bracket, so inserted data is not
    // searched again for the same kind of tag.
    for (std::size_t head; (head = text.find(tag.head)) != text.npos;) {
        const std::size_t data = head + tag.head.size();
        const std::size_t end = text.find(']', data);
        // An open tag of this kind stays in the text as written, with all that follows it.
        if (end == text.npos && tag.mayStayOpen) break;
        // SToCNormalWordsChange catches this and gives up the whole message.
        if (end == text.npos) throw engine::BadValue(fmt::format("{} is not closed", tag.head));
        result.append(text.substr(0, head)).append(tag.opening);
        result.append(text.substr(data, end - data)).append(tag.closing);
        text.remove_prefix(end + 1);
    }
    return result.append(text);
}

/// A web anchor whose address is a keyword with a colour is only coloured text.
std::optional<std::string> ColoredWords(const Anchor& anchor) {
    const std::string data = engine::ToUtf8(anchor.data);
    const std::vector<std::string_view> fields = engine::Split(data, ',');
    const std::string key(fields[0]);
    // The data reads keyword,label. Without a label or a colour for the keyword there is no
    // replacement text.
    if (fields.size() < 2 || !LuaColorManager::HasWordColor(key)) return std::nullopt;
    return LuaColorManager::StringAddColor(std::string(fields[1]),
                                           LuaColorManager::WordColorText(key));
}

// Days are split off, so hours stay below 24: 93784 seconds are 1 day, 2 hours, 3 minutes and 4
// seconds. The forms that show no days therefore start again after 24 hours.
struct Duration {
    explicit Duration(std::int64_t time)
        : days(time / 86400),
          hours(time / 3600 % 24),
          minutes(time % 3600 / 60),
          seconds(time % 60) {}

    std::int64_t days, hours, minutes, seconds;
};

std::string TwoDigits(std::int64_t number) {
    return (number < 10 ? "0" : "") + std::to_string(number);
}

}  // namespace

// The language texts are fetched here and kept, so a later change of language does not reach
// CareerNameList. Its empty first entry lets a job number from 1 serve as the index.
UIDataMgr::UIDataMgr()
    : ItemColorSprite(
          LoadSprites("itemcolor_icon_", {"white", "blue", "purple", "orange", "red", "pink"})),
      CareerNameList{"", LanguageMnager::Get(80021), LanguageMnager::Get(80022),
                     LanguageMnager::Get(80023), LanguageMnager::Get(89879)},
      mNpcStateImg(LoadSprites("maininterface_icon_npc", {"none", "submit", "get", "cantget"})),
      CareerIcon(LoadSprites("chaptericon_icon_loginselect_", {"zs", "fs", "ck"})),
      CareenIconLogin(LoadSprites("createrole_icon_", {"zs", "fs", "ck"})),
      mUIRoot(UIRootManager::Instance().UIRootRect()),
      utc(DateTime::FromUnixSeconds(0)),
      dtStart(LocalEpoch()) {
    // The indexes follow the order of the names given to CareerIcon above.
    mZS = CareerIcon[0];
    mFS = CareerIcon[1];
    mDZ = CareerIcon[2];
}

engine::Camera* UIDataMgr::mMainCam() const { return CheckPointerOverObject::mainCamera(); }

engine::Sprite* UIDataMgr::LoadSprite(const std::string& sprName) {
    return SpriteManager::Instance().GetSprite(sprName);
}

engine::Texture* UIDataMgr::LoadSpriteNew(const std::string& sprName) {
    return SpriteManager::Instance().GetTexture2D(sprName);
}

// ---- texts ----

std::string UIDataMgr::SToCNormalWordsChange(std::string_view msg) {
    constexpr AnchorForm kWords{u'W', u"\u00A0", /*dataMayHoldSpaces=*/false};
    try {
        std::string text(msg);
        // Each pass works on the result of the one before. The words tags must have become anchors
        // before ReplaceAnchors can find them.
        for (const ChatTag& tag : kChatTags) text = ConvertTags(text, tag);
        return std::string(engine::Trimmed(ReplaceAnchors(text, kWords, &ColoredWords)));
    } catch (const std::exception& failure) {
        Debuger::LogErrorFormat("SToCNormalWordsChange报错:{}\n{}", msg, failure.what());
        return {};
    }
}

std::pair<bool, std::string> UIDataMgr::CheckWordIsMaskWord(const std::string& Values) {
    const DataPacket::Pointer answer = Query("getFilterMask", Values);
    // Without an answer from the scripts the text counts as masked, so a filter that is not there
    // lets nothing through.
    if (!answer) return {true, ""};
    std::string filtered = answer->GetString(0).value_or("");
    // Braces evaluate from left to right, so the comparison is done before filtered is moved away.
    return {filtered != Values, std::move(filtered)};
}

std::string UIDataMgr::LoginNameChange(std::string_view strContent) {
    constexpr int kWidth = 16;
    std::u16string name = engine::ToUtf16(strContent);
    int width = 0;
    // The width grows as the search advances, and it stops at the first unit that would pass 16.
    // After seven wide units (14), two Latin letters still fit and a third is cut with all behind
    // it.
    name.erase(std::ranges::find_if(
                   name, [&](char16_t unit) { return (width += unit > 127 ? 2 : 1) > kWidth; }),
               name.end());
    // A character outside the basic plane has two units of width 2. With 14 used, its first half
    // fits and its second does not, and a lone half is no valid text.
    const bool endsInHalfAPair = !name.empty() && (name.back() & 0xFC00) == 0xD800;
    if (endsInHalfAPair) name.pop_back();
    return engine::ToUtf8(name);
}

std::string UIDataMgr::GetMD5(std::string_view sDataIn) { return engine::Md5(sDataIn); }

// ---- numbers ----

std::string UIDataMgr::GetMemoryString(std::int64_t bytes) {
    constexpr std::int64_t kMega = 1 << 20;
    if (bytes == 0) return "0K";
    // Sizes from 1 to 1023 bytes show as 1K, so that 0K is kept for nothing at all.
    if (bytes < kMega) return fmt::format("{}K", std::max<std::int64_t>(bytes / 1024, 1));
    // Whole megabytes and the rest are scaled apart, since bytes * 100 could overflow. 1572864
    // bytes give 100 + 50 = 150, shown as 1.5M; further decimals are cut off.
    const std::int64_t hundredths = bytes / kMega * 100 + bytes % kMega * 100 / kMega;
    return engine::NumberText(static_cast<float>(hundredths) / 100) + "M";
}

std::string UIDataMgr::GetCoinNumValue(std::int64_t num, int precision) const {
    if (num < 10'000) return std::to_string(num);
    const bool isHuge = num >= 100'000'000;
    // The unit texts begin with the brace that closes the number's form.
    const std::string unit = LanguageMnager::Get(isHuge ? 89882 : 89883);
    const std::size_t brace = unit.find('}');
    // A unit text without the brace cannot be taken apart, so the number appears in full.
    if (brace == unit.npos) return std::to_string(num);
    std::string amount = std::to_string(num);
    // Placing the point in the digits divides without floating-point loss: 12345 becomes 1.2345.
    // The limits above ensure at least one digit in front of it.
    amount.insert(amount.size() - (isHuge ? 8 : 4), ".");
    return FormNumber(amount, fmt::format("F{}", precision)) + unit.substr(brace + 1);
}

// ---- times ----

std::string UIDataMgr::timeToString(std::int64_t time, int flag) {
    const Duration parts(time);
    // For 3725 seconds, flag 0 gives 01:02, flag 1 gives 02:05 and flag 2 gives 01:02:05.
    std::string text = TwoDigits(parts.minutes);
    if (flag != 1) text = TwoDigits(parts.hours) + ":" + text;
    if (flag != 0) text += ":" + TwoDigits(parts.seconds);
    return text;
}

std::string UIDataMgr::timeToString(std::int64_t time, bool /*isCn*/) {
    const Duration parts(time);
    const std::pair<std::int64_t, int> units[] = {
        {parts.days, 89646}, {parts.hours, 90378}, {parts.minutes, 90004}, {parts.seconds, 89521}};
    // Runs from days down to seconds and stops at the first count that is not 0, so 3725 gives 1
    // with the name for hours. Zero seconds give an empty text.
    for (const auto& [count, name] : units) {
        if (count != 0) return std::to_string(count) + LanguageMnager::Get(name);
    }
    return {};
}

std::optional<std::string> UIDataMgr::timeToStringStr(std::int64_t time, std::int16_t flag) {
    if (flag != 1) return std::nullopt;
    const Duration parts(time);
    return parts.hours < 1 ? LanguageMnager::Format(89881, parts.minutes)
                           : LanguageMnager::Format(89880, parts.hours, parts.minutes);
}

std::string UIDataMgr::GetTime(std::int64_t timeStamp) const {
    return (dtStart + static_cast<double>(timeStamp)).Text("HH:mm:ss");
}

DateTime UIDataMgr::GetTime(std::int64_t timeStamp, bool /*getTime*/) const {
    // Asks for the local offset anew, while the overload above adds to dtStart, which was set at
    // construction.
    return LocalEpoch() + static_cast<double>(timeStamp);
}

std::int64_t UIDataMgr::GetMilliseconds(bool Milliseconds) {
    const auto now = engine::Time::Now().time_since_epoch();
    // Rounds to the nearest unit, so 1.6 seconds count as 2 and the result can be slightly ahead
    // of the clock.
    return Milliseconds ? std::chrono::round<std::chrono::milliseconds>(now).count()
                        : std::chrono::round<std::chrono::seconds>(now).count();
}

// ---- colours and places ----

engine::Color UIDataMgr::GetNameColor(EntityPKState pkstate) const {
    // White, gray and clear all end in green.
    return LuaColorManager::ColorX(pkstate == EntityPKState::pks_yellow ? LuaColorEnum::Orange
                                   : pkstate == EntityPKState::pks_red  ? LuaColorEnum::Red
                                                                        : LuaColorEnum::Green);
}

engine::Vector2 UIDataMgr::GetItemPos(const engine::RectTransform& iconPos) const {
    return mUIRoot->GetTransform().ToLocal(iconPos.GetTransform().Position());
}

engine::Vector2 UIDataMgr::GetRectPos(const engine::RectTransform& rectParent) {
    return GetRectPos(rectParent, {engine::Input::MousePosition(), 0});
}

engine::Vector2 UIDataMgr::GetRectPos(const engine::RectTransform& rectParent,
                                      engine::Vector3 curPointPos) {
    // The result of the conversion is not checked; (0, 0) stands if nothing is written to it.
    engine::Vector2 local(0);
    engine::PointerToLocal(rectParent, curPointPos, local);
    return local;
}

}  // namespace game
