#include "app/Classes.h"

#include <fmt/format.h>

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

/// As a script writes it: `object:Method(integer) -> string`, `Class.Static(string)`,
/// `object.field: number`.
std::string MemberLine(const engine::Class& type, const engine::Member& member) {
    using Kind = engine::Member::Kind;
    std::string signature = member.Signature();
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
        for (const engine::Member& member : type->Members()) list += MemberLine(*type, member);
        for (const auto& [name, number] : type->Enumerators()) {
            list += fmt::format("- `{}.{}` = {}\n", type->Name(), name, number);
        }
    }
    return list;
}

}  // namespace game
