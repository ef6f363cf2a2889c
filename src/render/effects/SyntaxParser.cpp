#include "render/effects/SyntaxParser.h"

#include <fmt/format.h>

#include <algorithm>
#include <optional>
#include <stdexcept>

#include "actor/Ghost.h"
#include "engine/base/Text.h"
#include "render/effects/EffectMgr.h"
#include "render/materials/SwitchBodyMaterial.h"

namespace game {

using engine::Transform;

namespace {

constexpr std::size_t kMaxFields = 255;  // of an entry, with its name
constexpr float kUnitsPerRandOff = 0.25f;

/// What follows the prefix; nothing when the token starts otherwise.
std::optional<std::string_view> After(std::string_view token, std::string_view prefix) {
    if (!token.starts_with(prefix)) return std::nullopt;
    return token.substr(prefix.size());
}

int NumberOf(std::string_view suffix, std::string_view token) {
    if (const auto number = engine::ParseInt(suffix)) return *number;
    throw std::invalid_argument(
        fmt::format("the effect token {} does not end in an integer", token));
}

void ReadToken(std::string_view token, EffectOptions& entry) {
    if (const auto milliseconds = engine::ParseInt(token)) {
        entry.deltaTime = static_cast<float>(*milliseconds) / 1000;
    } else if (token == "true") {
        entry.isBounding = true;
        entry.boundingBone.clear();
    } else if (const auto reach = After(token, "RandOff")) {
        entry.isRandOff = true;
        entry.randOffset = reach->empty()
                               ? EffectOptions().randOffset
                               : static_cast<float>(NumberOf(*reach, token)) * kUnitsPerRandOff;
    } else if (token == "RandDir") {
        entry.isRandDir = true;
    } else if (const auto variants = After(token, "RandName")) {
        entry.isRandName = true;
        entry.randRange = variants->empty() ? 1 : NumberOf(*variants, token);
    } else if (const auto bone = After(token, "Bounding_")) {
        entry.isBounding = true;
        entry.boundingBone = *bone;
    } else if (token == "Ind") {
        entry.isIndependant = true;
    } else if (token == "NoMove") {
        entry.isMove = false;
    } else if (token == "NoRot") {
        entry.isRot = false;
    } else if (token == "NoScale") {
        entry.isScale = false;
    } else if (const auto clip = After(token, "Shake_")) {
        entry.isShake = true;
        entry.shakeName = *clip;
    }
}

Transform* BoundNode(const SwitchBodyMaterial* body, std::string_view name, bool mustBeActive) {
    Transform* node = body != nullptr ? body->GetBoundNode(name) : nullptr;
    return node != nullptr && mustBeActive && !node->Owner().ActiveSelf() ? nullptr : node;
}

}  // namespace

std::vector<SyntaxParser::EffectDetails> SyntaxParser::ParseEffect(std::string_view str) {
    std::vector<EffectDetails> entries;
    for (const std::string_view text : engine::Split(str, ',')) {
        const std::vector<std::string_view> fields = engine::Split(text, '#');
        EffectDetails& entry = entries.emplace_back();
        entry.name = fields.front();
        if (const EffectMgr* manager = EffectMgr::Instance.get()) entry.owner = &manager->Owner();
        for (std::size_t i = 1; i < std::min(fields.size(), kMaxFields); ++i) {
            ReadToken(fields[i], entry);
        }
    }
    return entries;
}

Transform* SyntaxParser::FindBone(const Transform& target, std::string_view boneName,
                                  bool includeInactive, bool /*equalName*/) {
    const Ghost* ghost = target.Owner().Get<Ghost>();
    if (ghost == nullptr) return nullptr;
    return BoundNode(ghost->m_SwitchBodyMaterial(), boneName, includeInactive);
}

Transform* SyntaxParser::FindObjBone(const Transform* target, std::string_view boneName,
                                     bool includeInactive, bool /*equalName*/) {
    if (target == nullptr) return nullptr;
    return BoundNode(target->Owner().GetInChildren<SwitchBodyMaterial>(), boneName,
                     includeInactive);
}

Transform* SyntaxParser::FindBone_old(const Transform& target, std::string_view boneName,
                                      bool includeInactive, bool equalName) {
    for (const auto& node : target.Owner().AllInChildren<Transform>(includeInactive)) {
        const std::string& name = node->Owner().Name();
        if (equalName ? name == boneName : name.starts_with(boneName)) return node.get();
    }
    return nullptr;
}

}  // namespace game
