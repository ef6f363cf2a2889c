#pragma once

#include <deque>
#include <string>
#include <vector>

#include "core/frame/Singleton.h"
#include "engine/base/Delegate.h"
#include "engine/scene/SceneObject.h"

namespace game {

/// Effects over the windows. Each is the child of a node on the UI root's effect layer, and relies
/// on an object of its window: the node is released when that object is gone or the effect has
/// ended. Released nodes are destroyed a few at a time; until then their effects are reused.
class UIEffectMgr : public Singleton<UIEffectMgr> {
public:
    /// Gets the effect, not its node.
    using Callback = engine::Delegate<void(engine::SceneObject*)>;

    static constexpr int STEP_DELET_NUM = 5;
    static constexpr const char* NODE_BUNDLE_PATH = "ResFile/Effect/UIEffectNode";
    static constexpr const char* EFFECT_DIR_PATH = "ResFile/Effect/";

    /// Loads at once, and returns the node, in the middle of the screen. `callBack` is for a new
    /// instance only; `bCoerceCreateNew` never reuses one. Failures are logged.
    engine::SceneObject* CreateEffect(const std::string& eftName, engine::SceneObject* goRely,
                                      const Callback& callBack = {}, bool bCoerceCreateNew = false);
    /// Loads in steps. The node stands where `goRely` does, and with `needSynMove` follows it.
    /// `callBack` also gets a reused instance.
    engine::SceneObject* StepCreateEffect(const std::string& eftName, engine::SceneObject* goRely,
                                          const Callback& callBack = {},
                                          bool bCoerceCreateNew = false, bool needSynMove = false);
    /// Releases a node.
    void AddDeleteList(engine::SceneObject* go);
    void HideEffect(engine::SceneObject* go);
    /// Only a node that was hidden.
    void ShowEffect(engine::SceneObject* go);
    /// Shows the node; from the next frame on it follows `goRely`, and relies on it.
    void SetEffectPos(engine::SceneObject* go, engine::SceneObject* goRely);

private:
    friend class Singleton<UIEffectMgr>;
    using Object = engine::Handle<engine::SceneObject>;

    /// A node that has not been released.
    struct Node {
        Object object;
        Object rely;
        bool isShown = true;
        bool follows = false;
        bool isLoading = false;
    };
    /// Released nodes of one effect, the oldest first; never empty.
    struct Queue {
        std::string name;
        std::deque<Object> nodes;
    };

    UIEffectMgr();

    void OnUpdate();
    void StepDelete();
    /// A new node on the list; null when its template is missing.
    engine::SceneObject* GetEmptyNode(const std::string& eftName, engine::SceneObject* goRely);
    /// Moves the effect of the oldest released node of its name into `node`; null without one.
    engine::SceneObject* Reuse(engine::SceneObject& node);
    void CompAction(Object node, engine::Object* obj, const Callback& callBack);
    Node* Find(const engine::SceneObject* go);

    std::vector<Node> nodes_;
    std::vector<Queue> released_;  // in the order in which the names came
};

}  // namespace game
