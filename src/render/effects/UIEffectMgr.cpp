#include "render/effects/UIEffectMgr.h"

#include <algorithm>
#include <exception>

#include "core/config/AppConst.h"
#include "core/frame/Updater.h"
#include "core/util/Debuger.h"
#include "engine/base/Time.h"
#include "engine/ui/RectTransform.h"
#include "render/effects/EffectPool.h"
#include "resource/bundles/ResourceManager.h"
#include "script/extensions/VeltExtend.h"
#include "ui/framework/windows/UIRootManager.h"

namespace game {

using engine::SceneObject;

namespace {

constexpr int kFramesPerRelease = 3;

SceneObject* Load(const std::string& path) {
    return ResourceManager::Instance().LoadBundle<SceneObject>(path, /*isHotRes=*/true,
                                                               /*isCompUnload=*/false);
}

/// Logs one line when the package lacks it, where the loader would log many.
bool CheckExists(const std::string& eftName) {
    const std::string bundle = UIEffectMgr::EFFECT_DIR_PATH + eftName + AppConst::ExtName;
    if (!ResourceManager::Instance().GetBundlePath(bundle).empty()) return true;
    Debuger::LogError("找不到资源Effect/" + eftName);
    return false;
}

SceneObject& InstantiateIn(const SceneObject& source, const SceneObject& parent) {
    SceneObject& copy = engine::Instantiate(source, &parent.GetTransform());
    copy.GetTransform().SetLocalPosition(engine::Vector3(0));
    copy.GetTransform().SetLocalScale(engine::Vector3(1));
    return copy;
}

void Tell(const UIEffectMgr::Callback& callBack, SceneObject& effect) {
    try {
        callBack(&effect);
    } catch (const std::exception& e) {
        Debuger::LogError(e);
    }
}

}  // namespace

UIEffectMgr::UIEffectMgr() {
    Updater::Instance().AddUpdate("UIEffectMgr", engine::Action::To<&UIEffectMgr::OnUpdate>(this));
}

SceneObject* UIEffectMgr::CreateEffect(const std::string& eftName, SceneObject* goRely,
                                       const Callback& callBack, bool bCoerceCreateNew) {
    const Object node = GetEmptyNode(eftName, goRely);
    if (!node || (!bCoerceCreateNew && Reuse(*node) != nullptr)) return node.get();
    if (!CheckExists(eftName)) return node.get();
    if (const SceneObject* source = Load(EFFECT_DIR_PATH + eftName)) {
        Tell(callBack, InstantiateIn(*source, *node));
    }
    return node.get();
}

SceneObject* UIEffectMgr::StepCreateEffect(const std::string& eftName, SceneObject* goRely,
                                           const Callback& callBack, bool bCoerceCreateNew,
                                           bool needSynMove) {
    const Object node = GetEmptyNode(eftName, goRely);
    if (!node) return nullptr;
    nodes_.back().follows = needSynMove;
    if (goRely != nullptr) node->GetTransform().SetPosition(goRely->GetTransform().Position());
    if (SceneObject* reused = bCoerceCreateNew ? nullptr : Reuse(*node)) {
        Tell(callBack, *reused);
        return node.get();
    }
    if (!CheckExists(eftName)) return node.get();
    const auto onLoaded = ResourceManager::LoadComp::Closure(
        [this, node, callBack](engine::Object* obj, int) { CompAction(node, obj, callBack); });
    nodes_.back().isLoading = ResourceManager::Instance().StepLoadBundle(
        EFFECT_DIR_PATH + eftName, onLoaded, 0, /*isHotRes=*/true, /*isCompUnload=*/false);
    return node.get();
}

void UIEffectMgr::CompAction(Object node, engine::Object* obj, const Callback& callBack) {
    const auto* source = dynamic_cast<SceneObject*>(obj);
    if (!node || source == nullptr) return;
    if (Node* listed = Find(node.get())) listed->isLoading = false;
    if (node->GetTransform().ChildCount() > 0) {
        Debuger::LogErrorFormat("UI特效异步完成后发现父结点已经存在其他特效:{0}", node->Name());
        VeltExtend::EX_ClearChild(node->GetTransform(), 0);
    }
    Tell(callBack, InstantiateIn(*source, *node));
}

SceneObject* UIEffectMgr::GetEmptyNode(const std::string& eftName, SceneObject* goRely) {
    const SceneObject* source = Load(NODE_BUNDLE_PATH);
    if (source == nullptr) return nullptr;
    SceneObject& node = InstantiateIn(*source, UIRootManager::Instance().UIEffectMgr());
    node.GetOrAdd<engine::RectTransform>();
    node.SetName(eftName);
    node.SetActive(true);
    nodes_.push_back({.object = &node, .rely = goRely});
    return &node;
}

SceneObject* UIEffectMgr::Reuse(SceneObject& node) {
    const auto queue = std::ranges::find(released_, node.Name(), &Queue::name);
    if (queue == released_.end()) return nullptr;
    const Object oldest = queue->nodes.front();
    engine::Transform* effect = oldest ? oldest->GetTransform().Child(0) : nullptr;
    if (effect == nullptr) return nullptr;
    // One that ended in this very frame is about to be destroyed.
    const auto* lifetime = effect->Owner().Get<DestroyForTime>();
    if (lifetime != nullptr && lifetime->mbRemove) return nullptr;
    EffectPool::ResetEffect(effect->Owner());
    effect->SetParent(&node.GetTransform(), /*keepWorld=*/false);
    return &effect->Owner();
}

UIEffectMgr::Node* UIEffectMgr::Find(const SceneObject* go) {
    if (go == nullptr) return nullptr;
    const auto found = std::ranges::find(nodes_, Object(go), &Node::object);
    return found != nodes_.end() ? &*found : nullptr;
}

void UIEffectMgr::HideEffect(SceneObject* go) {
    if (Node* node = Find(go)) node->isShown = false;
    if (go != nullptr) go->SetActive(false);
}

void UIEffectMgr::ShowEffect(SceneObject* go) {
    Node* node = Find(go);
    if (node == nullptr || node->isShown) return;
    node->isShown = true;
    go->SetActive(true);
}

void UIEffectMgr::SetEffectPos(SceneObject* go, SceneObject* goRely) {
    ShowEffect(go);
    if (Node* node = Find(go)) {
        node->rely = goRely;
        node->follows = true;
    }
}

void UIEffectMgr::AddDeleteList(SceneObject* go) {
    if (go == nullptr) return;
    std::erase_if(nodes_, [&](const Node& node) { return node.object.get() == go; });
    auto queue = std::ranges::find(released_, go->Name(), &Queue::name);
    if (queue == released_.end()) queue = released_.insert(queue, {go->Name(), {}});
    queue->nodes.emplace_back(go);
    go->SetActive(false);
}

void UIEffectMgr::OnUpdate() {
    std::erase_if(nodes_, [](const Node& node) { return !node.object; });
    for (const Node& node : nodes_) {
        if (!node.follows || !node.rely || !node.object->ActiveSelf()) continue;
        engine::Transform& transform = node.object->GetTransform();
        const engine::Vector3 goal = node.rely->GetTransform().Position();
        if (transform.Position() != goal) transform.SetPosition(goal);
    }
    if (engine::Time::FrameCount() % kFramesPerRelease != 0) return;

    std::vector<Object> over;
    for (const Node& node : nodes_) {
        const bool hasEnded = !node.isLoading && node.object->GetTransform().ChildCount() == 0;
        if (node.isShown && (!node.rely || hasEnded)) over.push_back(node.object);
    }
    for (const Object& node : over) AddDeleteList(node.get());
    StepDelete();
}

void UIEffectMgr::StepDelete() {
    // Collected first, since the end callbacks of their effects may release further nodes.
    std::vector<Object> doomed;
    for (Queue& queue : released_) {
        // Each queue loses one node even when the budget is spent.
        do {
            doomed.push_back(queue.nodes.front());
            queue.nodes.pop_front();
        } while (!queue.nodes.empty() && std::ssize(doomed) < STEP_DELET_NUM);
    }
    std::erase_if(released_, [](const Queue& queue) { return queue.nodes.empty(); });
    for (const Object& node : doomed) engine::DestroyNow(node.get());
}

}  // namespace game
