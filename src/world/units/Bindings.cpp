#include "world/units/Bindings.h"

#include <utility>

#include "engine/lua/Describe.h"
#include "engine/scene/SceneObject.h"
#include "world/units/DynamicUnit.h"
#include "world/units/UnitGizmos.h"
#include "world/units/UnitType.h"

namespace game {

using engine::Describe;
using engine::Vector3;

namespace {

// The scene relies on these, so scripts only read them.
int IdOf(const GameObjectUnit& unit) { return unit.createID; }
bool IsVisible(const GameObjectUnit& unit) { return unit.visible; }
bool IsStatic(const GameObjectUnit& unit) { return unit.isStatic; }
bool IsDestroyed(const GameObjectUnit& unit) { return unit.destroyed; }
engine::SceneObject* InstanceOf(const GameObjectUnit& unit) { return unit.ins.get(); }
DynamicState RoleOf(const DynamicUnit& unit) { return unit.mDynState; }

void FindPathMove(DynamicUnit& unit, Vector3 goal, float speed, bool retries, int retryTicks) {
    unit.FindPathMove(goal, speed, retries, retryTicks, /*sysInvoke=*/false);
}
bool IsWayBlocked(DynamicUnit& unit, Vector3 goal) { return unit.TryMove(goal); }
/// The point, and whether the way is blocked.
std::pair<Vector3, bool> TryMove(DynamicUnit& unit, Vector3 goal, bool doneAvoid) {
    bool isBlocked = false;
    const Vector3 point = unit.TryMove(goal, isBlocked, doneAvoid);
    return {point, isBlocked};
}

void DescribeDynamicUnit() {
    Describe<DynamicState>("DynamicState")
        .Enumerator("NULL", DynamicState::None)
        .Enumerator("LINK_PARENT", DynamicState::LINK_PARENT)
        .Enumerator("LINK_CHILD", DynamicState::LINK_CHILD)
        .Enumerator("LINK_PARENT_CHILD", DynamicState::LINK_PARENT_CHILD);
    Describe<DynamicUnit>("DynamicUnit")
        .Extends<GameObjectUnit>()
        .Property<&DynamicUnit::moveListener>("moveListener")
        .Property<&DynamicUnit::pathStartPointListener>("pathStartPointListener")
        .Property<&DynamicUnit::pathNextPointListener>("pathNextPointListener")
        .Property<&DynamicUnit::pathInterruptedListener>("pathInterruptedListener")
        .Property<&DynamicUnit::pathEndListener>("pathEndListener")
        .Property<&DynamicUnit::speed>("speed")
        .Property<&DynamicUnit::moving>("moving")
        .Property<&DynamicUnit::isBreak>("isBreak")
        .Property<&DynamicUnit::pathFindEnd>("pathFindEnd")
        .Property<&DynamicUnit::dontComputeCollision>("dontComputeCollision")
        .Property<&DynamicUnit::autoComputeDynCollision>("autoComputeDynCollision")
        .Property<&DynamicUnit::CanMoveHeight>("CanMoveHeight")
        .Property<&DynamicUnit::ModelHeight>("ModelHeight")
        .Property<&DynamicUnit::tryMoveTarget>("tryMoveTarget")
        .Property<&DynamicUnit::underwater>("underwater")
        .Property<&DynamicUnit::MoveType>("MoveType")
        .Property<&DynamicUnit::startMove>("startMove")
        .Property<&DynamicUnit::endMove>("endMove")
        .Property<&RoleOf>("mDynState")
        .Method<&DynamicUnit::AsMainUint>("AsMainUint")
        .Method<&DynamicUnit::SetCollision>("SetCollision")
        .Method<&DynamicUnit::SetCustomCollision>("SetCustomCollision")
        .Method<&DynamicUnit::SetCullingDistance>("SetCullingDistance")
        .Method<&DynamicUnit::SetDynamicLink>("SetDynamicLink")
        .Method<&DynamicUnit::RemoveLinkDynamic>("RemoveLinkDynamic")
        .Method<&DynamicUnit::RemoveAllLinkDynamic>("RemoveAllLinkDynamic")
        .Method<&DynamicUnit::OnLocation>("OnLocation")
        .Method<&DynamicUnit::Move>("Move", true)
        .Method<&DynamicUnit::Move2>("Move2")
        .Method<&DynamicUnit::MoveImmediately>("MoveImmediately")
        .Method<&DynamicUnit::EaseMove>("EaseMove")
        .Method<&DynamicUnit::Stop>("Stop")
        .Method<&FindPathMove>("FindPathMove", true, 0)
        .Method<&IsWayBlocked>("TryMove")
        .Method<&TryMove>("TryMove")
        .Method<&DynamicUnit::TryMoveIgnoreCollision>("TryMoveIgnoreCollision")
        .Method<&DynamicUnit::TryMoveTo>("TryMoveTo");
}

}  // namespace

void DescribeSceneUnits() {
    Describe<UnitType>("UnitType")
        .Static<&UnitType::GetType>("GetType")
        .Static<&UnitType::GetTypeByComponent>("GetTypeByComponent")
        .Static<&UnitType::GetTypeName>("GetTypeName");
    Describe<UnitGizmos>("UnitGizmos").Field<&UnitGizmos::iconFileName>("iconFileName");
    Describe<GameObjectUnitProp>("GameObjectUnitProp");
    Describe<GameObjectUnit>("GameObjectUnit")
        .Property<&IdOf>("createID")
        .Property<&IsVisible>("visible")
        .Property<&IsStatic>("isStatic")
        .Property<&IsDestroyed>("destroyed")
        .Property<&InstanceOf>("ins")
        .Property<&GameObjectUnit::prePath>("prePath")
        .Property<&GameObjectUnit::type>("type")
        .Property<&GameObjectUnit::position>("position")
        .Property<&GameObjectUnit::center>("center")
        .Property<&GameObjectUnit::rotation>("rotation")
        .Property<&GameObjectUnit::localScale>("localScale")
        .Property<&GameObjectUnit::near>("near")
        .Property<&GameObjectUnit::far>("far")
        .Property<&GameObjectUnit::radius>("radius")
        .Property<&GameObjectUnit::collisionSize>("collisionSize")
        .Property<&GameObjectUnit::isCollider>("isCollider")
        .Property<&GameObjectUnit::needSampleHeight>("needSampleHeight")
        .Property<&GameObjectUnit::genRipple>("genRipple")
        .Property<&GameObjectUnit::mouseEnable>("mouseEnable")
        .Property<&GameObjectUnit::createInsListener>("createInsListener")
        .Property<&GameObjectUnit::destroyInsListener>("destroyInsListener")
        .Property<&GameObjectUnit::activeListener>("activeListener")
        .Property<&GameObjectUnit::bornEffectPrePath, &GameObjectUnit::SetBornEffectPrePath>(
            "bornEffectPrePath")
        .Method<&GameObjectUnit::LookAt>("LookAt")
        .Method<&GameObjectUnit::RotaionY>("RotaionY")
        .Method<&GameObjectUnit::SetRotation>("SetRotation");
    DescribeDynamicUnit();
}

}  // namespace game
