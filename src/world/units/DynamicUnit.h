#pragma once

#include <map>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/asset/OwnedAsset.h"
#include "world/units/DynamicLinkUnit.h"
#include "world/units/GameObjectUnit.h"

namespace game {

/// A scene unit that scripts and tools make and move: it walks straight or along a path of the
/// scene's grid, blocks its cells for others, can carry other units, and makes ripples in water.
/// Actors are not of this kind.
///
/// With `GameScene::IsNewDynamicUnit` all of them walk on the floors of the walk grid, with heights
/// and headroom; otherwise on the flat path grid. A step is `speed` / `GameScene::fps`, however
/// long the frame takes.
class DynamicUnit final : public GameObjectUnit {
public:
    using Points = std::vector<engine::Vector3>;

    /// The main unit's materials with the second shader are replaced by ones with the first, which
    /// shows through walls.
    static constexpr const char* mainUnitShaderName = "Corvane/Bumped Specular Point Light ZTest";
    static constexpr const char* mainUnitOriShaderName = "Corvane/Bumped Specular Point Light";

    explicit DynamicUnit(int id);
    static DynamicUnit& Create(GameScene& scene, engine::Vector3 pos, int createID,
                               std::string prePath, float radius, float dynamiCullingDistance);

    void Update() override;
    /// Makes it ready to be used again.
    void Destroy() override;

    void AsMainUint();
    /// Blocks or frees the square of cells round it.
    void SetCollision(bool value);
    /// The same for the cells of `grids`, if it has them.
    void SetCustomCollision(bool value);
    /// The scene's distance stands in for one that is not above 0.
    void SetCullingDistance(float dynamiCullingDistance);

    // Carrying. Headings are in radians. Without a path grid nothing is linked.

    /// Carries `unit` at that offset and heading, both relative to this one.
    void SetDynamicLink(engine::Vector3 offset, float orient, DynamicUnit* unit);
    void RemoveLinkDynamic(const DynamicUnit* unit);
    void RemoveAllLinkDynamic();
    void OnLinkLocation(engine::Vector3 point, float orient);
    /// It stands where its carrier has let it go, unless a script has sent it on meanwhile.
    void OnLinkRemoved();
    void SetRole(DynamicState role, bool hasIt);

    // Moving, in DynamicUnit.Movement.cpp.

    /// Walks straight to the point, and tells `moveListener` `bPlayMove`.
    void Move(engine::Vector3 point, float newSpeed, bool bPlayMove);
    /// The same on the path grid, without telling.
    void Move2(engine::Vector3 point, float newSpeed);
    /// The same on the floors: it takes on the height of the point.
    void Moving(engine::Vector3 point, float newSpeed, bool bPlayMove);
    /// Heads for the point in place of the first of `paths`, and makes a step at once.
    void MoveImmediately(engine::Vector3 pTarget, float newSpeed);
    void Stop();
    /// Glides there within `time` seconds. It frees the cells within `size` of where it starts.
    void EaseMove(engine::Vector3 dest, float time, int size);
    void OnLocation(engine::Vector3 point, float orient);

    /// Asks the path grid for a way and walks it. A way that turns out to be blocked is asked for
    /// again after `retryTicks` updates; `sysInvoke` marks such a repetition.
    void FindPathMove(engine::Vector3 pTarget, float newSpeed, bool retries, int retryTicks,
                      bool sysInvoke);
    void FindPathMove(engine::Vector3 pTarget, float newSpeed, int retryTicks, bool sysInvoke);
    // They take the path, on the path grid and on the floors.
    void OnPathFindEnd(const Points& points);
    void OnFindPathOk(const Points& points);

    /// -1 idle, 0 stepping, 1 easing.
    int MoveType() const { return static_cast<int>(moveKind_); }
    // True from a start or a stop to the next update.
    bool startMove() const { return hasJustStarted_; }
    bool endMove() const { return hasJustStopped_; }

    // Probing, in DynamicUnit.Probing.cpp. Each goes toward the point in steps of `radius`, and
    // finds how far the unit would get; a free way may end up to one step beyond the point. With
    // `doneAvoid`, an obstacle right ahead gives a point one unit to the side. A unit that stands
    // inside an obstacle gets the first free point.

    engine::Vector3 TryMove(engine::Vector3 point, bool& isBlocked, bool doneAvoid);
    /// Returns whether the way is blocked, and leaves the point in `tryMoveTarget`.
    bool TryMove(engine::Vector3 point);
    /// Other units are no obstacles for this one.
    engine::Vector3 TryMoveIgnoreCollision(engine::Vector3 point, bool doneAvoid);
    /// Always on the path grid, and always avoiding.
    engine::Vector3 TryMoveTo(engine::Vector3 point);
    static bool IsValidForWalk(engine::Vector3 srcPos, engine::Vector3 dstPos, float canMoveHeight,
                               int collisionSize, float modelHeight);
    static int Sign(double value) { return MapPath::Sign(value); }
    /// Never finds a place.
    static bool TryLocationAt(engine::Vector3 postion, engine::Vector3& point);

    /// It starts (true, unless the caller says otherwise) or stops; also with its carrier.
    engine::Delegate<void(bool flag)> moveListener;
    engine::Delegate<void(const Points& points)> pathStartPointListener;  // not on the floors
    engine::Delegate<void(engine::Vector3 point)> pathNextPointListener;
    engine::Delegate<void(engine::Vector3 position)> pathInterruptedListener;  // on the floors
    engine::Action pathEndListener;

    float speed = 0;  // world units per second
    bool moving = false;
    bool isBreak = false;       // the last update stopped it at an obstacle
    engine::Vector3 target{0};  // where the straight walk or the ease ends
    bool dontComputeCollision = true;
    bool autoComputeDynCollision = true;  // probing sets `dontComputeCollision`
    float CanMoveHeight = 1;              // the highest step on the floors
    float ModelHeight = 1;                // the headroom that it needs there
    int girdType = 1;                     // of the cell that it last tested

    Points paths;             // still to walk
    bool pathFindEnd = true;  // it neither waits for a path nor walks one
    bool pathInterrupted = false;
    bool continuWithInterr = true;
    engine::Vector3 pathFindTarget{0};
    int delayTick = 0;

    bool outObstacles = false;  // the last probe began in an obstacle and found a way out
    engine::Vector3 tryMoveTarget{0};

    DynamicState mDynState = DynamicState::None;
    std::vector<DynamicLinkUnit> linkUnits;
    bool underwater = false;
    bool doneOccEffect = false;  // it shows through walls

private:
    enum class MoveKind { Idle = -1, Stepping = 0, Easing = 1 };
    class Probe;
    /// Frees the unit's own cells while it looks for a way. Then they are blocked for others again.
    class OwnCellsFree {
    public:
        explicit OwnCellsFree(DynamicUnit& unit) : unit_(unit), isBlocking_(unit.hasCollision) {
            unit.FreeCells();
        }
        ~OwnCellsFree() {
            if (isBlocking_ && !unit_.destroyed) unit_.BlockCells();
        }

    private:
        DynamicUnit& unit_;
        bool isBlocking_;
    };

    bool CanBePlaced() const;
    bool IsCarried() const;
    void SyncInstance();
    void UpdateEffects();
    void UpdateOcclusionLook();
    void RestoreMaterials();
    void UpdateShadows();
    void TestWater();

    void UpdateMovement();
    /// Stops without telling.
    void Halt();
    /// Stops, unless it stands: a listener may send it on when it is told that it has stopped.
    void EndWay();
    /// Gives up its walk, path or ease. `moving` stays, for whoever ends that.
    void ForgetWay();
    void StartSegment(engine::Vector3 point, float newSpeed);
    void StepOnGrid();
    void StepOnFloors();
    engine::Vector3 NextStep() const;
    bool HasArrived() const;
    void Arrive();
    void TakeStep();
    void Ease();
    /// Stops the unit. True when the request is over with that, as it is in the editor.
    bool RefusePath();
    void RequestPath(engine::Vector3 goal, float newSpeed, int retryTicks);
    void OnSearchDone(const Points& points);
    void BeginPath(engine::Vector3 first);

    bool IsCellFree(engine::Vector3 point) const;
    /// The cells of other units count as free.
    bool IsCellFreeOfScenery(engine::Vector3 point);
    bool CanWalk(engine::Vector3 from, engine::Vector3 to) const;
    float FloorHeightAt(engine::Vector3 point) const;

    MoveKind moveKind_ = MoveKind::Idle;
    bool hasJustStarted_ = false;
    bool hasJustStopped_ = false;
    // The straight walk.
    engine::Vector3 start_{0};
    engine::Vector3 direction_{0};
    float length_ = 0;
    float easeSeconds_ = 2;
    float easedSeconds_ = 0;
    int retryCountdown_ = 0;

    std::map<std::string, engine::OwnedAsset<engine::Material>> occlusionMaterials_;  // by name
    std::vector<std::pair<engine::Handle<engine::Renderer>, engine::Handle<engine::Material>>>
        ownMaterials_;  // of the renderers that got one of those
};

}  // namespace game
