#include "actor/Ghost.h"

#include <algorithm>
#include <string_view>
#include <typeinfo>

#include "actor/BasicInfo.h"
#include "actor/ILGhostComp.h"
#include "actor/bridge/ExtFacade.h"
#include "actor/registry/GhostCache.h"
#include "actor/registry/GhostModelHide.h"
#include "actor/titles/HeadTitleBase.h"
#include "combat/skills/CombatSystem.h"
#include "control/targeting/AutoSelectTarget.h"
#include "core/util/Debuger.h"
#include "script/hotfix/HotfixBase.h"

namespace game {
namespace {

/// A core component that scripts may add by its name.
struct NamedComp {
    std::string_view name;
    const std::type_info& type;
    std::unique_ptr<GhostComp> (*create)();
};

template <class T>
constexpr NamedComp Named(std::string_view name) {
    return {name, typeid(T), []() -> std::unique_ptr<GhostComp> { return std::make_unique<T>(); }};
}

constexpr NamedComp kNamedComps[] = {
    Named<AutoSelectTarget>("AutoSelectTarget"), Named<BasicInfo>("BasicInfo"),
    Named<CombatSystem>("CombatSystem"),         Named<GhostCache>("GhostCache"),
    Named<GhostModelHide>("GhostModelHide"),     Named<HeadTitleBase>("HeadTitleContainer"),
    Named<ILGhostComp>("ILGhostComp"),
};

const NamedComp* FindNamed(std::string_view name) {
    const auto found = std::ranges::find(kNamedComps, name, &NamedComp::name);
    return found != std::end(kNamedComps) ? found : nullptr;
}

std::unique_ptr<GhostComp> Create(const std::string& name, bool isHotfix) {
    if (isHotfix) {
        const std::shared_ptr<HotfixDomain> domain = HotfixBase::Instance().appDomain();
        return domain ? domain->CreateAs<ILGhostComp>(name) : nullptr;
    }
    const NamedComp* named = FindNamed(name);
    return named != nullptr ? named->create() : nullptr;
}

}  // namespace

GhostComp* Ghost::AddComp(const std::string& compStr, bool isIL) {
    if (const GhostComp* present = GetCompByStr(compStr)) ReportDuplicate(*present);
    std::unique_ptr<GhostComp> comp = Create(compStr, isIL);
    if (!comp) {
        Debuger::LogErrorFormat("there is no actor component {0}", compStr);
        return nullptr;
    }
    return Attach(std::move(comp));
}

GhostComp* Ghost::GetCompByStr(const std::string& compStr) const {
    const NamedComp* named = FindNamed(compStr);
    for (const auto& entry : comps_) {
        GhostComp& comp = *entry;
        const auto* byText = dynamic_cast<const ILGhostComp*>(&comp);
        if (byText != nullptr ? byText->IsNamed(compStr)
                              : named != nullptr && typeid(comp) == named->type) {
            return &comp;
        }
    }
    return nullptr;
}

GhostComp* Ghost::GetOrAddCompByStr(const std::string& compStr) {
    GhostComp* found = GetCompByStr(compStr);
    return found != nullptr ? found : AddCompByStr(compStr);
}

GhostComp* Ghost::GetOrAddILGhostComp(const std::string& compStr) {
    GhostComp* found = GetCompByStr(compStr);
    return found != nullptr ? found : AddILGhostComp(compStr);
}

bool Ghost::CheckHasCompByStr(const std::string& compStr) const {
    return GetCompByStr(compStr) != nullptr;
}

GhostComp* Ghost::GetCompByType(GhostCompType ghostType) const {
    const auto found = std::ranges::find(comps_, ghostType, &GhostComp::CompType);
    return found != comps_.end() ? found->get() : nullptr;
}

void Ghost::ResetAllComp() {
    // All stay in the list until the last has let go: they look for each other while they do.
    for (std::size_t i = 0; i < comps_.size(); ++i) comps_[i]->DisComp();
    for (auto& comp : std::exchange(comps_, {})) engine::DeleteLater(std::move(comp));
}

void Ghost::InitCommonComp() { GetOrAddComp<BasicInfo>(); }

void Ghost::InitCommonComp(int id) {
    SetEID(id);
    DefaultAnimType = AnimType::AnimComp;
    InitCommonComp();
}

void Ghost::ReportDuplicate(const GhostComp& present) {
    Debuger::LogErrorFormat("重复添加组件:{0}", present.Text());
}

GhostComp* Ghost::Attach(std::unique_ptr<GhostComp> comp) {
    GhostComp& added = *comps_.emplace_back(std::move(comp));
    const engine::Handle stillThere(&added);
    added.InitComp(EID, this);
    ExtFacade::Instance().onGhostCompInit(this, static_cast<int>(added.CompType()));
    return stillThere.get();
}

void Ghost::Detach(GhostComp* comp) {
    if (comp == nullptr) return;
    comp->DisComp();
    const auto entry = std::ranges::find(comps_, comp, &std::unique_ptr<GhostComp>::get);
    if (entry == comps_.end()) return;
    engine::DeleteLater(std::move(*entry));
    comps_.erase(entry);
}

}  // namespace game
