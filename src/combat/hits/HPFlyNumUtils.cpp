#include "combat/hits/HPFlyNumUtils.h"

#include <numbers>

#include "actor/Ghost.h"
#include "actor/registry/GhostMgr.h"
#include "combat/hits/BuffEffectType.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "script/queries/Query.h"

namespace game {

namespace {

constexpr int kUsualDirections = 8;
const std::string kFallbackAnimation = "BattleFont_Player";

std::string AnimationIn(const DataPacket::Pointer& answer) {
    return answer ? answer->GetString(0).value_or(kFallbackAnimation) : kFallbackAnimation;
}

int StyleCount() { return QueryInt("GetHPFlyTypeCount"); }

}  // namespace

void HPFlyNumUtils::LoadAnim() {
    const int directions = QueryInt("GetHPFlyDirectionCount");
    allDir = directions > 0 ? directions : kUsualDirections;
    defaultAnimations_.clear();
    animations_.clear();
    for (int dir = 0; dir < allDir; ++dir) {
        defaultAnimations_.push_back(AnimationIn(Query("GetHPFlyDefaultAnim", dir)));
    }
    for (int style = 0, styles = StyleCount(); style < styles; ++style) {
        for (int dir = 0; dir < allDir; ++dir) {
            animations_[FontType{style}].push_back(AnimationIn(Query("GetHPFlyAnim", style, dir)));
        }
    }
}

void HPFlyNumUtils::LoadFontTextDictionary() {
    if (std::exchange(hasGlyphs_, true)) return;
    LoadFontData(glyphs_, "");
    LoadFontData(transformedGlyphs_, "Trans");
}

void HPFlyNumUtils::LoadFontData(CharacterMaps& maps, const std::string& suffix) {
    for (int style = 0, styles = StyleCount(); style < styles; ++style) {
        const int pairs = QueryInt("GetHPFlyTypeDictionaryCount" + suffix, style);
        for (int pair = 1; pair <= pairs; ++pair) {
            if (const auto answer = Query("GetHPFlyTypeDictionary" + suffix, style, pair)) {
                maps[FontType{style}][static_cast<char16_t>(answer->GetInt(0))] =
                    static_cast<char16_t>(answer->GetInt(1));
            }
        }
    }
}

void HPFlyNumUtils::LoadOffsetDictionary() {
    for (int style = 0, styles = StyleCount(); style < styles; ++style) {
        if (const auto box = Query("GetHPFlyTypeOffset", style)) {
            offsets_[FontType{style}] = {box->GetFloat(0), box->GetFloat(1), box->GetFloat(2),
                                         box->GetFloat(3), box->GetFloat(4), box->GetFloat(5)};
        }
    }
}

std::u16string HPFlyNumUtils::changeFontTextByType(FontType type, std::string_view src) {
    auto map = glyphs_.find(type);
    if (map == glyphs_.end()) return {};
    if (const auto transformed = transformedGlyphs_.find(type);
        transformed != transformedGlyphs_.end()) {
        const Ghost* player = GhostMgr::Instance().Player();
        if (player != nullptr && player->ContainsEffectByType(BuffEffectType::Transform)) {
            map = transformed;
        }
    }
    std::u16string text = engine::ToUtf16(src);
    for (char16_t& unit : text) {
        const auto glyph = map->second.find(unit);
        unit = glyph != map->second.end() ? glyph->second : u' ';
    }
    return text;
}

int HPFlyNumUtils::dirToArrow(float dir) {
    constexpr float kPi = std::numbers::pi_v<float>;
    const auto directions = static_cast<float>(allDir);
    if (dir < 0) dir += 2 * kPi;
    dir += kPi / directions;
    if (dir > 2 * kPi) dir -= 2 * kPi;
    return engine::ToInt(dir / (2 * kPi) * directions);
}

const std::string& HPFlyNumUtils::getAnim(FontType type, int dir) {
    const auto own = animations_.find(type);
    const auto& names = own != animations_.end() ? own->second : defaultAnimations_;
    return dir >= 0 && dir < std::ssize(names) ? names[static_cast<std::size_t>(dir)]
                                               : kFallbackAnimation;
}

engine::Vector3 HPFlyNumUtils::GetOffset(FontType type) {
    const auto found = offsets_.find(type);
    if (found == offsets_.end()) return engine::Vector3(0);
    const Offset& box = found->second;
    engine::Random& dice = engine::Random::Shared();
    return {dice.Range(box.x1, box.x2), dice.Range(box.y1, box.y2), dice.Range(box.z1, box.z2)};
}

}  // namespace game
