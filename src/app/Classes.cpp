#include "app/Classes.h"

#include <fmt/format.h>

#include <map>
#include <string>
#include <string_view>
#include <utility>

#include "actor/Bindings.h"
#include "actor/anim/Bindings.h"
#include "actor/bridge/BridgeBindings.h"
#include "actor/bridge/ExtFacadeBindings.h"
#include "actor/looks/Bindings.h"
#include "actor/registry/Bindings.h"
#include "actor/showcase/Bindings.h"
#include "actor/titles/Bindings.h"
#include "audio/Bindings.h"
#include "combat/auto/Bindings.h"
#include "combat/commands/Bindings.h"
#include "combat/hits/Bindings.h"
#include "combat/quests/Bindings.h"
#include "combat/skills/Bindings.h"
#include "control/Bindings.h"
#include "core/Bindings.h"
#include "data/Bindings.h"
#include "data/player/Bindings.h"
#include "data/world/Bindings.h"
#include "debug/Bindings.h"
#include "engine/Bindings.h"
#include "engine/base/Class.h"
#include "engine/base/Text.h"
#include "net/Bindings.h"
#include "platform/Bindings.h"
#include "render/effects/Bindings.h"
#include "render/environment/Bindings.h"
#include "render/materials/Bindings.h"
#include "render/materials/afterimages/Bindings.h"
#include "render/post/Bindings.h"
#include "resource/Bindings.h"
#include "script/Bindings.h"
#include "session/Bindings.h"
#include "ui/framework/Bindings.h"
#include "ui/screens/Bindings.h"
#include "update/Bindings.h"
#include "world/authoring/Bindings.h"
#include "world/map/Bindings.h"
#include "world/scene/Bindings.h"
#include "world/triggers/Bindings.h"
#include "world/units/Bindings.h"

namespace game {

namespace {

/// The names of the parameters of "Class.member/count", or of ".member/count" where several classes
/// are described at once. Overloads with as many parameters follow one another in the order of
/// their descriptions.
constexpr std::pair<std::string_view, std::string_view> kParameterNames[] = {
#include "app/ParameterNames.inc"
};

std::string_view ParameterNames(std::string_view function, int overload) {
    std::string_view names;
    for (const auto& [name, itsNames] : kParameterNames) {
        if (name == function && overload-- >= 0) names = itsNames;
    }
    return names;
}

/// "(eid: integer, force: boolean) -> string"
std::string SignatureWithNames(const engine::Class& type, const engine::Member& member,
                               int overload) {
    std::string signature = member.Signature();
    const std::string function = fmt::format(".{}/{}", member.name, member.Parameters());
    std::string_view names = ParameterNames(type.Name() + function, overload);
    if (names.empty()) names = ParameterNames(function, overload);
    if (names.empty()) return signature;
    std::size_t begin = 1;
    for (const std::string_view name : engine::Split(names, ',')) {
        signature.insert(begin, fmt::format("{}: ", name));
        begin = signature.find(", ", begin) + 2;
    }
    return signature;
}

/// As a script writes it: `object:Method(eid: integer) -> string`, `Class.Static(name: string)`,
/// `object.field: number`.
std::string MemberLine(const engine::Class& type, const engine::Member& member, int overload) {
    using Kind = engine::Member::Kind;
    const bool isValue = member.kind == Kind::Property || member.kind == Kind::StaticProperty;
    std::string signature =
        isValue ? member.Signature() : SignatureWithNames(type, member, overload);
    if (signature.ends_with(" -> nil")) signature.resize(signature.size() - 7);
    switch (member.kind) {
        case Kind::Method:
            return fmt::format("- `:{}{}`\n", member.name, signature);
        case Kind::Static:
            return fmt::format("- `{}.{}{}`\n", type.Name(), member.name, signature);
        case Kind::Property:
        case Kind::StaticProperty:
            return fmt::format("- `{}.{}: {}`{}\n",
                               member.kind == Kind::StaticProperty ? type.Name() : "", member.name,
                               signature, member.assign ? "" : ", to read");
        case Kind::Constructor:
            return fmt::format("- `{}{}`\n", type.Name(), signature);
    }
    return {};
}

}  // namespace

void DescribeClasses() {
    static bool isDone = false;
    if (std::exchange(isDone, true)) return;
    engine::DescribeEngine();
    DescribeCore();
    DescribeResource();
    DescribeScript();
    DescribeNet();
    DescribeWindows();
    DescribeData();
    DescribeSession();
    DescribePlayerData();
    DescribeWorldData();
    DescribeAudio();
    DescribeControl();
    DescribeMaterialSwitches();
    DescribeAfterimages();
    DescribeEffects();
    DescribeEnvironment();
    DescribeGameScene();
    DescribeSceneUnits();
    DescribeSceneTriggers();
    DescribePostEffects();
    DescribeMap();
    DescribeAuthoring();
    DescribeActor();
    DescribeActorAnim();
    DescribeActorRegistry();
    DescribeHeadTitles();
    DescribeHotfixBridge();
    DescribeExtFacade();
    DescribeActorLooks();
    DescribeActorShowcase();
    DescribeCombatCommands();
    DescribeCombatAutoBattle();
    DescribeCombatQuests();
    DescribeSkills();
    DescribeHits();
    DescribePlatform();
    DescribeScreens();
    DescribeUpdate();
    DescribeDebugTools();
}

std::string ClassList() {
    std::string list = "# Classes that scripts reach\n";
    for (const engine::Class* type : engine::Class::All()) {
        list += fmt::format("\n## {}\n\n", type->Name());
        if (type->Base() != nullptr) {
            list += fmt::format("Has all that `{}` has.\n\n", type->Base()->Name());
        }
        std::map<std::pair<std::string, int>, int> overloads;  // by name and number of parameters
        for (const engine::Member& member : type->Members()) {
            list += MemberLine(*type, member, overloads[{member.name, member.Parameters()}]++);
        }
        for (const auto& [name, number] : type->Enumerators()) {
            list += fmt::format("- `{}.{}` = {}\n", type->Name(), name, number);
        }
    }
    return list;
}

}  // namespace game
